import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { onChange, type Kind } from '@/services/changes'
import { tipFailure } from '@/services/operations'

/** "end" says that all rows are here; "failed" that the next page can be asked for again. */
type ListState = 'idle' | 'loading' | 'end' | 'failed'

/** The places in which list operations answer their rows. */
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
  /** As the back end counts; 0 where it doesn't. */
  readonly total: number
  readonly state: ListState
  /** Nothing was found. */
  readonly empty: boolean
  /** Comes in one piece. */
  readonly whole: boolean
  /** How many first pages have come: each begins the list anew. */
  readonly rounds: number
  /** What tells the row from others; undefined where nothing does. */
  idOf(row: T): string | undefined
  searchKey: string
  /** For widgets, which must not write what they are given. */
  setKey(key: string): void
  /** Starts again from the first page. Answers that are still on their way are dropped. */
  reload(): Promise<void>
  /** The same with no rows in view, where they are no answer to what is asked now. */
  renew(): Promise<void>
  next(): Promise<void>
  clear(): void
  /** Changes the rows that pass the test. */
  patch(test: (row: T) => boolean, change: Partial<T>): void
  /** Takes out what the back end has deleted; the rows behind it have moved up there. */
  remove(test: (row: T) => boolean): void
}

interface Options<T, A> {
  /** Tells rows apart: a field, or what is put together from several. */
  key?: (keyof T & string) | ((row: T) => string)
  /** What the rows are: the list follows when one is changed or removed elsewhere. */
  kind?: Kind
  /** Told of each answer before its rows are shown. */
  onAnswer?(answer: A, current: number): void
  /** The first answer holds all rows. */
  whole?: boolean
  /** How many rows a page has, where the back end doesn't say how many there are: fewer end the list. */
  size?: number
}

/**
 * Rows that come page by page. One request runs at a time, and the page number grows only after a
 * success, so that a failed page is asked for again instead of being skipped.
 */
export function usePagedList<T>(
  load: (current: number, searchKey: string) => Promise<Reply<Rows<T>>>,
  {
    key: idField = 'id' as keyof T & string,
    kind,
    onAnswer,
    whole = false,
    size = 1,
  }: Options<T, NonNullable<Rows<T>>> = {},
): PagedList<T> {
  const rows = shallowRef<T[]>([])
  const total = ref(0)
  const state = ref<ListState>('idle')
  const searchKey = ref('')
  const asked = ref(false)
  const rounds = ref(0)
  let current = 0
  let pageSize = 0
  let removed = false
  let round = 0
  /** What the first page was asked with; the officer may already be typing something else. */
  let key = ''

  function idOf(row: T) {
    const id: unknown = typeof idField === 'function' ? idField(row) : (row as Partial<T> | null)?.[idField]
    // An id that the back end left out arrives as an empty text.
    return id === undefined || id === null || id === '' ? undefined : String(id)
  }

  /** What is new above pushes rows into the next page that are already here. */
  function unknown(found: T[], known: T[]) {
    const ids = new Set(known.map(idOf))
    return found.filter((row) => idOf(row) === undefined || !ids.has(idOf(row)))
  }

  async function ask() {
    const own = round
    state.value = 'loading'
    if (!current) key = searchKey.value
    // After a removal the next row is found among some that are already here.
    const moved = current > 0 && removed
    const asking = moved ? Math.floor(rows.value.length / pageSize) + 1 : current + 1
    const reply = await load(asking, key)
    if (own !== round) return
    asked.value = true
    if (!ok(reply)) {
      state.value = 'failed'
      tipFailure(reply)
      return
    }
    const { data } = reply
    if (data) onAnswer?.(data, asking)
    const found = Array.isArray(data)
      ? data
      : ([data?.records, data?.content, data?.list, data?.data].find((rows) => rows?.length) ?? [])
    const known = current ? rows.value : []
    rows.value = [...known, ...unknown(found.slice(moved ? known.length % pageSize : 0), known)]
    if (!current) rounds.value++
    current = asking
    removed = false
    if (asking === 1) pageSize = found.length
    total.value = (!Array.isArray(data) && (data?.total ?? data?.totalElements)) || 0
    const lastPage = (!Array.isArray(data) && data?.pages) || Infinity
    const complete =
      whole ||
      found.length < size ||
      asking >= lastPage ||
      (total.value > 0 && rows.value.length >= total.value)
    state.value = complete ? 'end' : 'idle'
  }

  function clear() {
    round++
    current = 0
    rows.value = []
    total.value = 0
    asked.value = false
    state.value = 'idle'
  }

  const list = {
    rows,
    total,
    state,
    whole,
    rounds,
    idOf,
    searchKey,
    setKey: (key: string) => void (searchKey.value = key),
    empty: computed(() => asked.value && !rows.value.length && state.value === 'end'),
    async reload() {
      // The rows stay in view until the new ones are here.
      round++
      current = 0
      await ask()
    },
    renew() {
      clear()
      return ask()
    },
    async next() {
      if (state.value === 'idle' || state.value === 'failed') await ask()
    },
    clear,
    patch(test: (row: T) => boolean, change: Partial<T>) {
      rows.value = rows.value.map((row) => (test(row) ? { ...row, ...change } : row))
    },
    remove(test: (row: T) => boolean) {
      const before = rows.value.length
      rows.value = rows.value.filter((row) => !test(row))
      total.value = Math.max(total.value - (before - rows.value.length), 0)
      removed ||= rows.value.length < before
      if (state.value === 'end' || !current) return
      // A page on its way was counted before the removal.
      round++
      state.value = 'idle'
      if (!rows.value.length) ask()
    },
  }
  if (kind)
    onChange(kind, ({ id, patch, removed: gone }) => {
      if (!asked.value) return
      const isIt = (row: T) => idOf(row) === id
      const here = rows.value.some(isIt)
      if (here && patch) list.patch(isIt, patch as Partial<T>)
      else if (here && gone && !whole) list.remove(isIt)
      // What comes in one piece may hold the record deeper inside, or show the next one in its place.
      else if (whole || (!gone && !patch)) list.reload()
    })
  // Read as plain fields, so that a screen writes `list.rows` in script and template alike.
  return proxyRefs(list)
}
