import { isEmpty } from '@/utils/dataTool'

/** Blanks at its ends, which forms take off, make no other text of it. */
export function isSame(one: unknown, other: unknown) {
  const [a, b] = [one, other].map((value) => JSON.stringify(typeof value === 'string' ? value.trim() : value))
  return a === b
}

/** What only back ends write into a row, and write anew with each save. */
const bookkeeping = /(id|time|status|delFlag)$/i

/** What tells a row from others: an officer or an act stands in a list once, whatever else its row says. */
function said(row: unknown) {
  if (typeof row !== 'object' || !row) return row
  const words = Object.entries(row).filter(([field, value]) => !bookkeeping.test(field) && !isEmpty(value))
  const { userId, lawEhaviorId } = row as Record<string, unknown>
  return userId || lawEhaviorId || JSON.stringify(words.sort())
}

function without(rows: unknown[], others: unknown[]) {
  const known = others.map(said)
  return rows.filter((row) => !known.includes(said(row)))
}

/** The officer's list as he left it, without what his colleague took out, and then what that one put in. */
const bothLists = ([mine, before, theirs]: unknown[][]) => [
  ...without(mine, without(before, theirs)),
  ...without(without(theirs, before), mine),
]

interface Thing {
  name: string
}

/**
 * Things by what they were before: the one with the same words, if there is none one of their name, as several
 * may have. New ones stand under their own words.
 */
function things(rows: Thing[], before: Thing[]) {
  const left = new Set(before)
  const origins = new Map<Thing, Thing>()
  const ways = [
    (row: Thing, one: Thing) => said(row) === said(one) && rows.indexOf(row) === before.indexOf(one),
    (row: Thing, one: Thing) => said(row) === said(one),
    (row: Thing, one: Thing) => row.name === one.name,
  ]
  for (const isIt of ways)
    for (const row of rows) {
      const origin = origins.has(row) ? undefined : [...left].find((one) => isIt(row, one))
      if (!origin) continue
      origins.set(row, origin)
      left.delete(origin)
    }
  const known = new Map<unknown, Thing>()
  for (const row of rows) {
    let key = origins.get(row) ?? `new ${String(said(row))}`
    while (known.has(key)) key += '+'
    known.set(key, row)
  }
  return known
}

/** Each thing as whoever changed it left it, and those that a colleague changed otherwise than the officer did. */
function bothThings([ofMine, before, ofTheirs]: Thing[][]) {
  const [own, others] = [ofMine, ofTheirs].map((rows) => things(rows, before))
  const [mine, theirs] = [own, others].map(
    (list) => new Set([...list.keys()].filter((key) => said(list.get(key)) !== said(key))),
  )
  const stays = (key: unknown) => mine.has(key) || theirs.has(key) || (own.has(key) && others.has(key))
  const keys = [...new Set([...own.keys(), ...others.keys()])].filter(stays)
  const clashes = keys.filter(
    (key) => mine.has(key) && theirs.has(key) && said(own.get(key)) !== said(others.get(key)),
  )
  return {
    list: keys.map((key) => (mine.has(key) ? own : others).get(key)),
    replaced: clashes.map((key) => others.get(key)),
  }
}

const sentences = (text: string) => text.match(/[^。；！？\n]+[。；！？]*\n*/g) ?? []

/** The sentences that a text has besides those of another one; undefined where it lacks some of them. */
function besides(text: string, other: string) {
  const left = sentences(other).map((one) => one.trim())
  const more = sentences(text).filter((one) => one.trim() !== left[0] || !left.shift())
  return left.length ? undefined : more.join('').trim()
}

/** Whether a text goes on from another one or has its sentences: "不知情" doesn't hold "知情". */
const holds = (text: string, other: string) =>
  text.startsWith(other.trim()) || besides(text, other) !== undefined

const parts = (text: unknown) => ((text as string | undefined) ?? '').split(',').filter(Boolean)

/** What two officers have chosen from one list, without what either took out of it. */
export const mergeChoices = <T>(mine: T[], before: T[], theirs: T[]) =>
  mergeChanges({ chosen: mine }, { chosen: before }, { chosen: theirs }).record.chosen

/** A field that two officers may write at once, as they know it. */
export interface SharedField<R> {
  key: string
  label: string
  /** Several lines have room for the words of both. */
  kind?: string
  /** Its text lists files, to which each officer adds his own. */
  listsFiles?: boolean
  /** Of a list of things, each with its `name`: how an officer reads one. */
  rowText?(row: never): string
  shown?(value: never, record: R): string
}

/**
 * A record that a colleague saved while an officer changed it, with what both wrote. `merged` names the fields
 * that hold the words of both, the colleague's first, `conflicts` those that have room for the officer's only.
 */
export function mergeChanges<R extends object>(mine: R, before: R, theirs: R, fields: SharedField<R>[] = []) {
  const [merged, conflicts]: SharedField<R>[][] = [[], []]

  function both(name: string, value: unknown) {
    const versions = [mine, before, theirs].map((record) => record[name as keyof R] as unknown)
    const now = versions[2]
    if (isSame(versions[1], now) || isSame(value, now)) return value
    const field = fields.find(({ key }) => key === name)
    if (field?.listsFiles) return bothLists(versions.map(parts)).join()
    if (Array.isArray(value)) {
      const lists = versions.map((list) => (list ?? []) as unknown[])
      const { rowText: row } = field ?? {}
      if (!row) return bothLists(lists)
      const { list, replaced } = bothThings(lists as Thing[][])
      const shown = () => replaced.map((one) => row(one as never)).join('、')
      if (replaced.length) conflicts.push({ ...field!, shown })
      return list
    }
    if (!field) return value
    if (field.kind !== 'multiline') {
      if (isEmpty(now)) return value
      conflicts.push(field)
      return value
    }
    const [own, then, others] = versions.map((text) => String(text ?? ''))
    const isStruck = !holds(others, then)
    // He has the colleague's words already, and none that the colleague has struck out.
    if (holds(own, others) && !(isStruck && holds(own, then))) return value
    merged.push(field)
    // A part of a sentence says nothing conflicts.
    const added = isStruck ? own : (besides(own, then) ?? own)
    return [others, added].filter(Boolean).join('\n')
  }

  const changed = Object.entries(mine).filter(([name, value]) => !isSame(value, before[name as keyof R]))
  const kept = Object.fromEntries(changed.map(([name, value]) => [name, both(name, value)]))
  return { record: { ...theirs, ...kept } as R, merged, conflicts }
}
