import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Without a folder the records live in memory only, as in tests. */
const folder = process.env.DATA_DIR

export interface Collection<T> {
  /** The field that holds a record's id. */
  readonly key: keyof T
  all(): readonly T[]
  get(id: string | number | undefined): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  /** Merges into the record with that id, or adds one: a field that is not sent keeps its value. */
  save(row: Partial<T>): T
  /** `ids` may be several, joined by ",". Answers how many were removed. */
  remove(ids: string | number | readonly (string | number)[]): number
}

/** Every collection by its name, for what concerns them all. */
export const collections = new Map<string, Collection<object>>()
const resets: (() => void)[] = []

/** A record that was read can't be changed by accident: only `save` does that, and answers the new one. */
function freeze<T>(value: T): T {
  if (typeof value === 'object' && value && !Object.isFrozen(value)) {
    Object.freeze(value)
    Object.values(value).forEach(freeze)
  }
  return value
}

/** Days don't count: samples that are dated from today look different every day. */
const markOf = (rows: unknown[]) =>
  createHash('sha1')
    .update(JSON.stringify(rows).replace(/\b20\d\d\b([-年/.]\d\d?[-月/.]\d\d?)?/g, ''))
    .digest('hex')

/**
 * Records that are kept between runs, in one file a collection. When the sample data changes, the
 * collection starts afresh.
 */
export function collection<T extends object>(
  name: string,
  sample: () => T[],
  key = 'id' as keyof T,
): Collection<T> {
  if (collections.has(name)) throw new Error(`Two collections are called ${name}`)
  let rows: Map<string, T> | undefined
  let nextId = 0
  let sampleMark = ''

  const idOf = (row: Partial<T>) => String(row[key] ?? '')

  function load(): Map<string, T> {
    if (rows) return rows
    let found = sample()
    if (folder) {
      sampleMark = markOf(found)
      const file = join(folder, name + '.json')
      if (existsSync(file)) {
        try {
          const kept = JSON.parse(readFileSync(file, 'utf8')) as { sample: string; rows: T[] }
          if (kept.sample === sampleMark) found = kept.rows
        } catch {
          console.warn(`${file} can't be read; ${name} starts afresh`)
        }
      }
    }
    nextId = 1000
    rows = new Map()
    freeze(found).forEach(put)
    return rows
  }

  function put(row: T) {
    const id = idOf(row)
    if (/^\d{1,15}$/.test(id)) nextId = Math.max(nextId, Number(id))
    rows!.set(id, row)
  }

  function keep() {
    if (!folder) return
    mkdirSync(folder, { recursive: true })
    const file = join(folder, name + '.json')
    writeFileSync(file + '.new', JSON.stringify({ sample: sampleMark, rows: [...rows!.values()] }))
    renameSync(file + '.new', file)
  }

  const self: Collection<T> = {
    key,
    all: () => [...load().values()],
    get: (id) => (id === undefined ? undefined : load().get(String(id))),
    find: (test) => [...load().values()].find(test),
    filter: (test) => [...load().values()].filter(test),
    save(change) {
      const known = load().get(idOf(change))
      const sent = Object.entries(change).filter(([, value]) => value !== undefined)
      const id = idOf(change) || String(nextId + 1)
      const row = freeze(structuredClone({ ...known, ...Object.fromEntries(sent), [key]: id } as T))
      put(row)
      keep()
      return row
    },
    remove(ids) {
      const gone = (Array.isArray(ids) ? ids : String(ids).split(',')).map(String)
      const removed = gone.filter((id) => load().delete(id)).length
      if (removed) keep()
      return removed
    },
  }
  collections.set(name, self as unknown as Collection<object>)
  resets.push(() => (rows = undefined))
  return self
}

export function resetCollections() {
  resets.forEach((reset) => reset())
}
