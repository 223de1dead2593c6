import { refuse } from '../server/answer'
import { collection } from '../server/collection'
import { transaction } from '../server/transaction'
import type { Account } from './accounts'

/** What is counted together: the documents of one kind, law type and year of a unit, say. */
export interface Series {
  unitId: string
  kind: string
  year: string | number
  /** What else tells two series apart. */
  mark?: string
}

interface GivenNumber {
  id: string
  series: string
  no: number
  /** Of one that stands for several. */
  last?: number
  /** Empty while the number was only proposed. */
  recordId: string
  userId: string
  at: number
}

/** A number that was proposed and neither taken nor given back is free again after an hour. */
const HELD = 60 * 60_000

type OnSample = Series & { no: string; recordId: string }
const onSamples: (() => OnSample[])[] = []
/** Numbers that stand on samples; who keeps those says so as it is loaded. */
export const addSampleNumbers = (find: () => OnSample[]) => void onSamples.push(find)

const given = collection<GivenNumber>('numbers', () =>
  onSamples
    .flatMap((find) => find())
    .map((one, i) => ({
      id: String(i + 1),
      series: nameOf(one),
      no: Number(one.no),
      recordId: one.recordId,
      userId: '',
      at: 0,
    })),
)
/** From where a series goes on after an officer has skipped numbers. */
const starts = collection<{ id: string; unitId: string; from: number }>('numberStarts', () => [])

const nameOf = ({ unitId, kind, year, mark = '' }: Series) => [unitId, kind, mark, year].join('|')

const isHeld = (one: GivenNumber) => !!one.recordId || Date.now() - one.at < HELD

const lastOf = ({ no, last = no }: GivenNumber) => last

/** The next free number, kept for this officer until he takes it, gives it back or forgets it. */
export function proposeNumber(series: Series, user: Account): number {
  return transaction(() => {
    const name = nameOf(series)
    const known = given.where('series', name).filter(isHeld)
    const own = known.find((one) => !one.recordId && one.userId === user.id)
    if (own) return own.no
    let no = starts.get(name)?.from ?? 1
    for (const one of known.sort((a, b) => a.no - b.no)) {
      if (one.no > no) break
      no = Math.max(no, lastOf(one) + 1)
    }
    given.save({ series: name, no, recordId: '', userId: user.id, at: Date.now() })
    return no
  })
}

/**
 * Writes a number down for a record, or several from the first to the last, which gives its former ones up;
 * refuses those that others have.
 */
export function takeNumber(
  series: Series,
  numbers: number | [first: number, last: number],
  recordId: string,
  user: Account,
  refusal: [message: string, code: string] = ['案号重复', 'A0507'],
) {
  transaction(() => {
    const name = nameOf(series)
    const [no, last] = typeof numbers === 'number' ? [numbers, numbers] : numbers
    const same = given
      .where('series', name)
      .filter((one) => one.no <= last && lastOf(one) >= no && isHeld(one))
    const others = same.some((one) => (one.recordId ? one.recordId !== recordId : one.userId !== user.id))
    if (others) refuse(...refusal)
    const former = given.where('recordId', recordId).filter((one) => one.series.split('|')[1] === series.kind)
    // He has chosen another one than he was proposed.
    const proposed = given.where('series', name).filter((one) => !one.recordId && one.userId === user.id)
    given.remove([...former, ...same, ...proposed].map((one) => one.id))
    given.save({ series: name, no, last, recordId, userId: user.id, at: Date.now() })
  })
}

/** What was only proposed to this officer is free at once; a number that stands on paper never is. */
export function giveBackNumber(series: Series, no: number, user: Account) {
  const own = given
    .where('series', nameOf(series))
    .filter((one) => one.no === no && !one.recordId && one.userId === user.id)
  given.remove(own.map((one) => one.id))
}

/** Whether a record has it already. */
export const isNumberTaken = (series: Series, no: number) =>
  given.where('series', nameOf(series)).some((one) => one.no === no && !!one.recordId)

/** The same for whatever was proposed to him for documents of that kind. */
export function giveBackNumbers(kind: string, user: Account) {
  const own = given.where('recordId', '').filter((one) => one.userId === user.id)
  given.remove(own.filter((one) => one.series.split('|')[1] === kind).map((one) => one.id))
}

/** Later numbers go on from here. */
export function skipNumbers(series: Series, no: number) {
  starts.save({ id: nameOf(series), unitId: series.unitId, from: no + 1 })
}
