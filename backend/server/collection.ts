import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Without a folder the records live in memory only, as in tests. */
const folder = process.env.DATA_DIR

const everyCollection = new Map<string, { reset(): void }>()

export interface Collection<T> {
  all(): readonly T[]
  get(id: string | number | undefined): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  /** Merges into the record with that id, or adds one: a field that is not sent keeps its value. */
  save(row: Partial<T>): T
  /** `ids` may be several, joined by ",". Answers how many were removed. */
  remove(ids: string | number | readonly (string | number)[]): number
}

/**
 * Records that are kept between runs, in one file a collection. When the sample data changes, the
 * collection starts afresh. Rows are shared, so change them only through `save`.
 */
export function collection<T extends object>(
  name: string,
  sample: () => T[],
  key = 'id' as keyof T,
): Collection<T> {
  if (everyCollection.has(name)) throw new Error(`Two collections are called ${name}`)
  let rows: T[] | undefined
  let byId = new Map<string, T>()
  let nextId = 0
  let sampleMark = ''

  const idOf = (row: Partial<T>) => String(row[key] ?? '')

  function index() {
    byId = new Map(rows!.map((row) => [idOf(row), row]))
    nextId = rows!.reduce((most, row) => Math.max(most, Number(idOf(row)) || 0), 1000)
  }

  function load(): T[] {
    if (rows) return rows
    rows = structuredClone(sample())
    if (folder) {
      sampleMark = createHash('sha1').update(JSON.stringify(rows)).digest('hex')
      const file = join(folder, name + '.json')
      if (existsSync(file)) {
        try {
          const kept = JSON.parse(readFileSync(file, 'utf8')) as { sample: string; rows: T[] }
          if (kept.sample === sampleMark) rows = kept.rows
        } catch {
          console.warn(`${file} can't be read; ${name} starts afresh`)
        }
      }
    }
    index()
    return rows
  }

  function keep() {
    if (!folder) return
    mkdirSync(folder, { recursive: true })
    const file = join(folder, name + '.json')
    writeFileSync(file + '.new', JSON.stringify({ sample: sampleMark, rows }))
    renameSync(file + '.new', file)
  }

  everyCollection.set(name, { reset: () => (rows = undefined) })

  return {
    all: () => load(),
    get(id) {
      load()
      return id === undefined ? undefined : byId.get(String(id))
    },
    find: (test) => load().find(test),
    filter: (test) => load().filter(test),
    save(change) {
      load()
      const id = idOf(change)
      const known = id ? byId.get(id) : undefined
      const sent = Object.fromEntries(
        Object.entries(change).filter(([, value]) => value !== undefined),
      ) as Partial<T>
      const row = known ? Object.assign(known, sent) : ({ ...sent, [key]: id || String(++nextId) } as T)
      if (!known) {
        rows!.push(row)
        byId.set(idOf(row), row)
      }
      keep()
      return row
    },
    remove(ids) {
      const gone = new Set((Array.isArray(ids) ? ids : String(ids).split(',')).map(String))
      const before = load().length
      rows = rows!.filter((row) => !gone.has(idOf(row)))
      gone.forEach((id) => byId.delete(id))
      if (rows.length !== before) keep()
      return before - rows.length
    },
  }
}

export function resetCollections() {
  everyCollection.forEach((one) => one.reset())
}
