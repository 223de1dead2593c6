import type { Page } from '@/api/operation'
import type { PagedList } from '@/components/list/usePagedList'

/**
 * Brings the rows on show up to date from one answer that holds as many as the back end last counted, so
 * that the place in the list stays. New rows come with a reload; until then they may push old ones out of it.
 */
export function refreshRows<T extends object>(
  list: PagedList<T>,
  { records, total }: Page<T>,
  id: keyof T,
  lose = (gone: (row: T) => boolean) => list.remove(gone),
) {
  const known = new Map(records.map((row) => [String(row[id]), row]))
  if (records.length >= total) lose((row) => !known.has(String(row[id])))
  for (const row of list.rows) {
    const now = known.get(String(row[id]))
    if (now) list.patch((one) => one === row, now)
  }
}
