import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { onChange, type Kind } from '@/services/changes'
import { tipFailure } from '@/services/operations'

/** "end": all rows are here. "failed": the page that didn't come can be asked for again. */
type ListState = 'idle' | 'loading' | 'end' | 'failed'

/** How list operations answer their rows: as a list, or in one of these fields. */
type Rows<T> =
  | T[]
  | {
      records?: T[]
      content?: T[]
      list?: T[]
      data?: T[]
      total?: number
      totalElements?: number
      pages?: number
    }
  | null

export interface PagedList<T> {
  readonly rows: T[]
  /** How many rows there are in all; 0 where the back end doesn't say it. */
  readonly total: number
  readonly state: ListState
  /** All rows are here, and there are none: the back end answered none, or the last one was removed since. */
  readonly empty: boolean
  /** All rows come with the first answer. */
  readonly allAtOnce: boolean
  /** 0 until the list has its first page. Grows by one whenever a reload brings that page again. */
  readonly timesFirstPageArrived: number
  /** The row's id; undefined if the back end gives it none. */
  idOf(row: T): string | undefined
  searchKey: string
  /** The same as writing `searchKey`, for widgets, which must not write into their props. */
  setSearchKey(key: string): void
  /** Starts again from the first page. The rows stay in view until that has come. */
  reload(): Promise<void>
  /** Starts again from the first page with an empty list, where the old rows would be a wrong answer meanwhile. */
  reloadFromEmpty(): Promise<void>
  /** Loads the next page, or the one that failed. */
  next(): Promise<void>
  /** Empties the list and loads nothing. The search text stays. */
  clear(): void
  patch(test: (row: T) => boolean, change: Partial<T>): void
  /** Takes out rows that the back end no longer has in this list. */
  remove(test: (row: T) => boolean): void
}

interface Options<T, A> {
  /** What tells a row from the others: a field, or a text that is put together from several fields. */
  key?: (keyof T & string) | ((row: T) => string)
  /** The kind of record in the rows. If another page changes or removes such a record, the list shows that. */
  follows?: Kind
  /** Runs with the data of each answer and the number of its page, before the rows are shown. */
  onAnswer?(data: A, page: number): void
  /** The first answer holds all rows. */
  allAtOnce?: boolean
  /**
   * A page with fewer rows is the last one. Lists whose back end doesn't say how many rows there are in all give the
   * size of a page here. Without it only a page without rows is the last one.
   */
  minRowsToGoOn?: number
}

/**
 * Rows that come page by page. Only the latest request counts, and answers to earlier ones are dropped. The page number
 * grows only after a success, so that a failed page is asked for again instead of being skipped.
 */
export function usePagedList<T>(
  load: (page: number, searchKey: string) => Promise<Reply<Rows<T>>>,
  {
    key = 'id' as keyof T & string,
    follows,
    onAnswer,
    allAtOnce = false,
    minRowsToGoOn = 1,
  }: Options<T, NonNullable<Rows<T>>> = {},
): PagedList<T> {
  const rows = shallowRef<T[]>([])
  const total = ref(0)
  const state = ref<ListState>('idle')
  const searchKey = ref('')
  const hasAnswer = ref(false)
  const timesFirstPageArrived = ref(0)
  /** The number of the page that came latest; 0 before the first one. */
  let latestPage = 0
  let pageSize = 0
  /** Rows were removed since the last page came, so the back end's pages begin elsewhere now. */
  let hasRemoved = false
  /** Grows whenever requests that are on their way lose their meaning: their answers are dropped. */
  let requestRound = 0
  /** The search text of the first page. Later pages need the same one, though the officer may be typing another. */
  let firstPageKey = ''
  /** The changes made by `patch` since the latest request. Its answer may have been read before them. */
  let patchesSinceRequest: ((row: T) => T)[] = []

  function idOf(row: T) {
    const id: unknown = typeof key === 'function' ? key(row) : (row as Partial<T> | null)?.[key]
    // An id that the back end left out arrives as an empty text.
    return id === undefined || id === null || id === '' ? undefined : String(id)
  }

  /** Drops rows that are in the list already: a new record at the top pushes them into the next page once more. */
  function withoutRepeated(newRows: T[], shownRows: T[]) {
    const shownIds = new Set(shownRows.map(idOf))
    return newRows.filter((row) => idOf(row) === undefined || !shownIds.has(idOf(row)))
  }

  function rowsIn(data: Rows<T> | undefined): T[] {
    if (Array.isArray(data)) return data
    const lists = [data?.records, data?.content, data?.list, data?.data]
    return lists.find((list) => list?.length) ?? []
  }

  async function loadPage() {
    const ownRound = requestRound
    state.value = 'loading'
    patchesSinceRequest = []
    const isFirst = latestPage === 0
    if (isFirst) firstPageKey = searchKey.value
    // After a removal the next row lies on a page that was partly loaded: that page is asked for again. With pages of
    // 10 and 19 rows left, that is page 2, of which the first 9 rows are skipped.
    const isPartlyShown = !isFirst && hasRemoved
    const page = isPartlyShown ? Math.floor(rows.value.length / pageSize) + 1 : latestPage + 1

    const reply = await load(page, firstPageKey)
    if (ownRound !== requestRound) return
    hasAnswer.value = true
    if (!ok(reply)) {
      state.value = 'failed'
      tipFailure(reply)
      return
    }

    // Read only now, because rows may have been patched while the page was on its way.
    const shownRows = isFirst ? [] : rows.value
    const { data } = reply
    if (data) onAnswer?.(data, page)
    let pageRows = rowsIn(data)
    for (const patchRow of patchesSinceRequest) pageRows = pageRows.map(patchRow)
    const newRows = isPartlyShown ? pageRows.slice(shownRows.length % pageSize) : pageRows
    rows.value = [...shownRows, ...withoutRepeated(newRows, shownRows)]
    if (isFirst) timesFirstPageArrived.value++
    latestPage = page
    hasRemoved = false
    if (page === 1) pageSize = pageRows.length

    const counts = Array.isArray(data) ? undefined : data
    total.value = (counts?.total ?? counts?.totalElements) || 0
    const isComplete =
      allAtOnce ||
      pageRows.length < minRowsToGoOn ||
      page >= (counts?.pages || Infinity) ||
      (total.value > 0 && rows.value.length >= total.value)
    state.value = isComplete ? 'end' : 'idle'
  }

  function clear() {
    requestRound++
    latestPage = 0
    rows.value = []
    total.value = 0
    hasAnswer.value = false
    state.value = 'idle'
  }

  const list = {
    rows,
    total,
    state,
    allAtOnce,
    timesFirstPageArrived,
    idOf,
    searchKey,
    setSearchKey(key: string) {
      searchKey.value = key
    },
    empty: computed(() => hasAnswer.value && !rows.value.length && state.value === 'end'),
    async reload() {
      requestRound++
      latestPage = 0
      await loadPage()
    },
    reloadFromEmpty() {
      clear()
      return loadPage()
    },
    async next() {
      if (state.value === 'idle' || state.value === 'failed') await loadPage()
    },
    clear,
    patch(test: (row: T) => boolean, change: Partial<T>) {
      const patchRow = (row: T) => (test(row) ? { ...row, ...change } : row)
      rows.value = rows.value.map(patchRow)
      if (state.value === 'loading') patchesSinceRequest.push(patchRow)
    },
    remove(test: (row: T) => boolean) {
      const countBefore = rows.value.length
      rows.value = rows.value.filter((row) => !test(row))
      const removedCount = countBefore - rows.value.length
      total.value = Math.max(total.value - removedCount, 0)
      if (removedCount) hasRemoved = true
      // `reload` sets `latestPage` to 0, and the old rows stay until the first page has arrived.
      const showsOldRows = latestPage === 0
      if (showsOldRows) {
        // The first page may have been read before the removal, and would then bring the row back.
        if (removedCount || state.value === 'loading') list.reload()
        return
      }
      // All rows are here.
      if (state.value === 'end') return
      // After a removal the back end's pages begin elsewhere. A page that is on its way may therefore skip a row, so it
      // is dropped. `PagedList` sees that the state is "idle", and asks for the next page again if the end is near.
      requestRound++
      state.value = 'idle'
      if (!rows.value.length) loadPage()
    },
  }

  if (follows)
    onChange(follows, ({ id, patch, removed: isRemoved }) => {
      if (!hasAnswer.value) {
        // The first page may have been read before the change, so it is asked for again.
        if (state.value === 'loading') list.reload()
        return
      }
      const isChangedRow = (row: T) => idOf(row) === id
      const isShown = rows.value.some(isChangedRow)
      // A list that comes whole may hold the record deeper inside, or show another record in its place. So it is loaded
      // again, unless one of its rows can be patched.
      if (isRemoved && !allAtOnce) return list.remove(isChangedRow)
      // Even if no row shows the record yet, a page that is on its way may bring it as it was. `patch` changes it
      // there, too.
      if (patch && (isShown || !allAtOnce)) return list.patch(isChangedRow, patch as Partial<T>)
      // Only the back end knows what a record without a patch says now, or where a new one stands.
      list.reload()
    })
  // Read as plain fields, so that a screen writes `list.rows` in script and template alike.
  return proxyRefs(list)
}
