/** Blanks at its ends, which forms take off, make no other text of it. */
export function isSame(one: unknown, other: unknown) {
  const [a, b] = [one, other].map((value) => JSON.stringify(typeof value === 'string' ? value.trim() : value))
  return a === b
}

const without = (rows: unknown[], others: unknown[]) =>
  rows.filter((row) => !others.some((other) => isSame(row, other)))

/** What either officer put into a list stays in it, and what either took out stays out. */
const bothLists = ([mine, before, theirs]: unknown[][]) => [
  ...without(theirs, without(before, mine)),
  ...without(without(mine, before), theirs),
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
