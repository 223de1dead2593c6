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

/** The rows that a colleague changed otherwise than the officer did. */
function replacedRows([mine, before, theirs]: unknown[][]) {
  const known = before.map(said)
  /** Rows are changed in their place, and new ones come last. */
  function changed(list: unknown[]) {
    let at = 0
    return known.map((row) => {
      const isNew = at < list.length && !known.includes(said(list[at]))
      if (isNew || said(list[at]) === row) at++
      return isNew && list[at - 1]
    })
  }
  const own = changed(mine)
  return without(
    changed(theirs).filter((row, i) => row && own[i]),
    mine,
  )
}

const parts = (text: unknown) => ((text as string | undefined) ?? '').split(',').filter(Boolean)

/** A field that two officers may write at once, as they know it. */
export interface SharedField<R> {
  key: string
  label: string
  /** Several lines have room for the words of both. */
  kind?: string
  /** Its text lists files, to which each officer adds his own. */
  adds?: boolean
  /** Of a list whose rows are changed each by itself: how an officer reads one. */
  row?(row: never): string
  shown?(value: never, record: R): string
}

/**
 * A record that a colleague saved while an officer changed it, with what both wrote. `together` names the fields
 * that hold the words of both, the colleague's first, `alone` those that have room for the officer's only.
 */
export function withBoth<R extends object>(mine: R, before: R, theirs: R, fields: SharedField<R>[] = []) {
  const [together, alone]: SharedField<R>[][] = [[], []]

  function both(name: string, value: unknown) {
    const versions = [mine, before, theirs].map((record) => record[name as keyof R] as unknown)
    const now = versions[2]
    if (isSame(versions[1], now) || isSame(value, now)) return value
    const field = fields.find(({ key }) => key === name)
    if (field?.adds) return bothLists(versions.map(parts)).join()
    if (Array.isArray(value)) {
      const [own, then, others] = versions.map((list) => (list ?? []) as unknown[])
      const replaced = field?.row ? replacedRows([own, then, others]) : []
      const shown = () => replaced.map((row) => field!.row!(row as never)).join('、')
      if (replaced.length) alone.push({ ...field!, shown })
      return bothLists([own, then, without(others, replaced)])
    }
    if (!field || isEmpty(now)) return value
    const several = field.kind === 'multiline'
    if (several && String(value ?? '').includes(String(now))) return value
    const list = several ? together : alone
    list.push(field)
    return several ? [now, value].filter(Boolean).join('\n') : value
  }

  const changed = Object.entries(mine).filter(([name, value]) => !isSame(value, before[name as keyof R]))
  const kept = Object.fromEntries(changed.map(([name, value]) => [name, both(name, value)]))
  return { record: { ...theirs, ...kept } as R, together, alone }
}
