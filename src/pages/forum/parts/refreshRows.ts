import type { Page } from '@/api/operation'
import type { PagedList } from '@/components/list/usePagedList'

/**
 * Brings the shown rows up to date and removes deleted ones, without a reload, so that the officer keeps his place in
 * the list. `page` holds the list from its first row on, as long as it was when it was last loaded. New rows aren't
 * added; they come with the next reload.
 */
export function refreshRows<T extends object>(
  list: PagedList<T>,
  page: Page<T>,
  idField: keyof T,
  removeRows = (isGone: (row: T) => boolean) => list.remove(isGone),
) {
  const { records, total } = page
  const newRows = new Map(records.map((row) => [String(row[idField]), row]))
  // If new rows have pushed old ones out of the page, a missing row isn't surely deleted.
  if (records.length >= total) removeRows((row) => !newRows.has(String(row[idField])))
  for (const row of list.rows) {
    const newRow = newRows.get(String(row[idField]))
    if (newRow) list.patch((one) => one === row, newRow)
  }
}
