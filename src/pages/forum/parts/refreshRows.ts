import type { Page } from '@/api/operation'
import type { PagedList } from '@/components/list/usePagedList'

/** The size of one page that holds a whole list, unless the list has grown since its `total` was read. */
export const sizeOfWholeList = (total: number) => Math.max(total, 10)

/**
 * Brings the shown rows up to date without a reload, so that the officer keeps his place in the list. `page` is the
 * first one, of the size `sizeOfWholeList`. Rows that have left the list are removed, unless `onMissing` does something
 * else with them. New rows aren't added; they come with the next reload.
 */
export function refreshRows<T extends object>(
  list: PagedList<T>,
  page: Page<T>,
  idField: keyof T,
  onMissing = (isMissing: (row: T) => boolean) => list.remove(isMissing),
) {
  const { records, total } = page
  const newRows = new Map(records.map((row) => [String(row[idField]), row]))
  // If the page doesn't hold the whole list, a missing row may only have been pushed out of it by new ones.
  if (records.length >= total) onMissing((row) => !newRows.has(String(row[idField])))
  for (const row of list.rows) {
    const newRow = newRows.get(String(row[idField]))
    if (newRow) list.patch((one) => one === row, newRow)
  }
}
