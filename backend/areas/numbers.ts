import { refuse, REPEAT } from '../server/answer'
import { collection } from '../server/collection'
import { transaction } from '../server/transaction'
import type { Account } from './accounts'

/** A unit counts its documents in several series, each of which begins with 1 every year. */
export interface Series {
  unitId: string
  /** The kind of document. */
  kind: string
  year: string | number
  /** Tells apart two series of the same kind, for instance by their law type. */
  mark?: string
}

/** A number that a record has, or that was reserved for an officer. */
interface UsedNumber {
  id: string
  /** The name of its series. */
  series: string
  no: number
  /** The last number, if the record has several from `no` on. */
  last?: number
  /** Empty while the number is only reserved. */
  recordId: string
  userId: string
  /** When it was last proposed, or taken, in milliseconds. */
  at: number
}

/** A number that was reserved and neither taken nor given back is free again an hour after it was last proposed. */
const RESERVATION_LASTS = 60 * 60_000

type SampleNumber = Series & { no: string; recordId: string }
const sampleNumbers: (() => SampleNumber[])[] = []
/**
 * An area whose sample records have numbers calls this when it is loaded, so that nobody gets these again.
 */
export function addSampleNumbers(find: () => SampleNumber[]) {
  sampleNumbers.push(find)
}

/**
 * A record that is deleted keeps its numbers here: its paper may have been handed out, and no other paper may get the
 * same number.
 */
const usedNumbers = collection<UsedNumber>('numbers', () =>
  sampleNumbers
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
/** The number with which a series goes on, after an officer has skipped some. */
const starts = collection<{ id: string; unitId: string; from: number }>('numberStarts', () => [])

const nameOf = ({ unitId, kind, year, mark = '' }: Series) => [unitId, kind, mark, year].join('|')
/** The kind of document, which is the second part of its series' name. */
const kindOf = ({ series }: UsedNumber) => series.split('|')[1]

const isInUse = (one: UsedNumber) => !!one.recordId || Date.now() - one.at < RESERVATION_LASTS
const isReservedFor = (one: UsedNumber, user: Account) => !one.recordId && one.userId === user.id

const lastOf = (one: UsedNumber) => one.last ?? one.no

/**
 * The next free number. It is reserved for this officer until he takes it or gives it back, or an hour has
 * passed. If he asks again before that, he gets the same one, and the hour begins anew.
 */
export function reserveNumber(series: Series, user: Account): number {
  return transaction(() => {
    const name = nameOf(series)
    const inUse = usedNumbers.where('series', name).filter(isInUse)
    const reserved = inUse.find((one) => isReservedFor(one, user))
    if (reserved) {
      usedNumbers.save({ id: reserved.id, at: Date.now() })
      return reserved.no
    }
    let no = starts.get(name)?.from ?? 1
    // In rising order, the first gap between the used numbers is the next free one.
    for (const one of inUse.sort((a, b) => a.no - b.no)) {
      if (one.no > no) break
      no = Math.max(no, lastOf(one) + 1)
    }
    usedNumbers.save({ series: name, no, recordId: '', userId: user.id, at: Date.now() })
    return no
  })
}

/**
 * Gives a record its number, or all numbers from a first to a last one. The numbers that it had before are
 * free again. Refuses numbers that another record has, or that were reserved for another officer.
 */
export function takeNumber(
  series: Series,
  numbers: number | [first: number, last: number],
  recordId: string,
  user: Account,
  refusal: [message: string, code: string] = ['案号重复', REPEAT],
) {
  transaction(() => {
    const name = nameOf(series)
    const [no, last] = typeof numbers === 'number' ? [numbers, numbers] : numbers
    const overlapping = usedNumbers
      .where('series', name)
      .filter((one) => one.no <= last && lastOf(one) >= no && isInUse(one))
    const isOthers = (one: UsedNumber) => (one.recordId ? one.recordId !== recordId : one.userId !== user.id)
    if (overlapping.some(isOthers)) refuse(...refusal)
    const former = usedNumbers.where('recordId', recordId).filter((one) => kindOf(one) === series.kind)
    // The officer may have chosen another number than the one reserved for him, which then is free again.
    const reserved = usedNumbers.where('series', name).filter((one) => isReservedFor(one, user))
    usedNumbers.remove([...former, ...reserved].map((one) => one.id))
    usedNumbers.save({ series: name, no, last, recordId, userId: user.id, at: Date.now() })
  })
}

/** Frees a number that was only reserved for this officer; a number that a record has stays taken. */
export function giveBackNumber(series: Series, no: number, user: Account) {
  const reserved = usedNumbers
    .where('series', nameOf(series))
    .filter((one) => one.no === no && isReservedFor(one, user))
  usedNumbers.remove(reserved.map((one) => one.id))
}

/** Whether a record has the number, and not only a reservation. */
export const isNumberTaken = (series: Series, no: number) =>
  usedNumbers
    .where('series', nameOf(series))
    .some((one) => one.no <= no && lastOf(one) >= no && !!one.recordId)

export function giveBackReservedNumbers(kind: string, user: Account) {
  const reserved = usedNumbers
    .where('recordId', '')
    .filter((one) => one.userId === user.id && kindOf(one) === kind)
  usedNumbers.remove(reserved.map((one) => one.id))
}

/** From now on the series gives higher numbers than this one, even if lower ones are free. */
export function continueAfter(series: Series, no: number) {
  starts.save({ id: nameOf(series), unitId: series.unitId, from: no + 1 })
}
