import { isEmpty } from '@/utils/dataTool'

/** Blanks at its ends, which forms take off, make no other text of it. */
export function isSame(one: unknown, other: unknown) {
  const [a, b] = [one, other].map((value) => JSON.stringify(typeof value === 'string' ? value.trim() : value))
  return a === b
}

/** What only back ends write into a row, and write anew with each save. */
const bookkeeping = /(id|time|status|delFlag)$/i

/** What tells a row from others: an officer stands in a list once, whoever marked him as its writer. */
function said(row: unknown) {
  if (typeof row !== 'object' || !row) return row
  const words = Object.entries(row).filter(([field, value]) => !bookkeeping.test(field) && !isEmpty(value))
  return (row as { userId?: string }).userId || JSON.stringify(words.sort())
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

const parts = (text: unknown) => ((text as string | undefined) ?? '').split(',').filter(Boolean)

/**
 * A record that a colleague saved while an officer changed it, with what both wrote. The fields named by `joined`
 * hold lists in one text.
 */
export function withBoth<R extends object>(mine: R, before: R, theirs: R, joined: string[] = []): R {
  function both(field: string, value: unknown) {
    const versions = [mine, before, theirs].map((record) => record[field as keyof R] as unknown)
    if (isSame(versions[1], versions[2])) return value
    if (joined.includes(field)) return bothLists(versions.map(parts)).join()
    return Array.isArray(value) ? bothLists(versions.map((list) => (list ?? []) as unknown[])) : value
  }
  const changed = Object.entries(mine).filter(([field, value]) => !isSame(value, before[field as keyof R]))
  return { ...theirs, ...Object.fromEntries(changed.map(([field, value]) => [field, both(field, value)])) }
}
