import { database } from './database'
import { storingLazyFiles } from './files'
import { refuseUnlessGivenUp } from './signatures'
import { changedRecords, addStep, transaction } from './transaction'

export interface Collection<T> {
  /** The field that holds a record's id. */
  readonly idField: keyof T
  all(): readonly T[]
  get(id: string | number | undefined): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  /** Those with that value, found without a look at the others: the documents of a case, say. */
  where(field: keyof T, value: string): T[]
  /**
   * For counting many: what follows from each record, by its id, in groups of those that count alike. Only for
   * records that changed since it was last asked for is it worked out anew.
   */
  groupFacts<F>(of: (row: T) => F, groupOf: (fact: F) => string): () => Iterable<ReadonlyMap<string, F>>
  /** Merges into the record with that id, or adds one: a field that is not sent keeps its value. */
  save(row: Partial<T>): T
  /** `ids` may be several, joined by ",". Answers how many were removed. */
  remove(ids: string | number | readonly (string | number)[]): number
}

/** Every collection by its name, for what concerns them all. */
export const collections = new Map<string, Collection<object>>()
const resets: (() => void)[] = []
const begins: (() => void)[] = []

/** A record that was read can't be changed by accident: only `save` does that, and answers the new one. */
function freeze<T>(value: T): T {
  if (typeof value === 'object' && value && !Object.isFrozen(value)) {
    Object.freeze(value)
    Object.values(value).forEach(freeze)
  }
  return value
}

const LAST_SAMPLE = 1000

interface Settings<T> {
  /** Ids up to there are for samples. */
  lastSample?: number
  /** The fields that hold signatures: none of them goes without the officer's consent. */
  signatures?: (keyof T)[]
}

/**
 * Records that are kept between runs. Samples are stored when a folder of records is begun, and are records like
 * others from then on: no later version of the code changes what officers work on.
 */
export function collection<T extends object>(
  name: string,
  sample: () => T[],
  key = 'id' as keyof T,
  { lastSample = LAST_SAMPLE, signatures = [] }: Settings<T> = {},
): Collection<T> {
  if (collections.has(name)) throw new Error(`Two collections are called ${name}`)
  /** What is being removed keeps its place, without its record, until that is certain. */
  let rows: Map<string, T | undefined> | undefined
  let lastId: number
  /** By field and value, the records that have it: a list of thousands is read without looking each of them up. */
  const indexes = new Map<keyof T, Map<string, Map<string, T>>>()
  /** Of everything that is grouped, the ids whose records have changed since. */
  const outdated = new Set<Set<string>>()

  const idOf = (row: Partial<T>) => String(row[key] ?? '')

  let samples: readonly T[] | undefined
  function load() {
    if (rows) return rows
    const stored = database?.isBegun() && database.rows(name).map(({ record }) => JSON.parse(record!) as T)
    const found = stored || (samples ??= storingLazyFiles(sample))
    rows = new Map(freeze(found).map((row) => [idOf(row), row]))
    const taken = stored ? [] : [...rows.keys()].filter((id) => /^\d{1,15}$/.test(id)).map(Number)
    lastId = Math.max(lastSample, database?.lastId(name) ?? 0, ...taken)
    return rows
  }

  function write(id: string) {
    const row = load().get(id)
    if (row) database!.save(name, id, JSON.stringify(row))
    else database!.remove(name, id)
  }

  /** Stores the samples beside what officers wrote while these were made anew at each start. */
  function begin() {
    const all = new Map<string, string | null>()
    for (const [id, row] of load()) all.set(id, JSON.stringify(row))
    for (const { id, record } of database!.rows(name)) {
      all.set(id, record)
      database!.remove(name, id)
    }
    for (const [id, record] of all) if (record) database!.save(name, id, record)
    database!.giveId(name, lastId)
    forget()
  }

  function forget() {
    rows = undefined
    indexes.clear()
  }

  function put(id: string, row: T | undefined) {
    const rows = load()
    const before = rows.get(id)
    changedRecords.getStore()?.add(`${name} ${id}`)
    addStep({
      write: () => write(id),
      committed: () => void (rows.get(id) ?? rows.delete(id)),
      undo() {
        if (before) rows.set(id, before)
        else rows.delete(id)
        indexes.clear()
        outdated.forEach((ids) => ids.add(id))
      },
    })
    rows.set(id, row)
    outdated.forEach((ids) => ids.add(id))
    for (const [field, found] of indexes) {
      // What keeps its value keeps its place.
      if (before && !(row && row[field] === before[field])) found.get(String(before[field]))?.delete(id)
      if (row) enter(found, row[field], id, row)
    }
  }

  function enter(found: Map<string, Map<string, T>>, value: unknown, id: string, row: T) {
    const text = String(value)
    if (!found.has(text)) found.set(text, new Map())
    found.get(text)!.set(id, row)
  }

  function indexOf(field: keyof T) {
    const known = indexes.get(field)
    if (known) return known
    const found = new Map<string, Map<string, T>>()
    for (const [id, row] of load()) if (row) enter(found, row[field], id, row)
    indexes.set(field, found)
    return found
  }

  function newId() {
    do lastId++
    while (load().has(String(lastId)))
    const given = lastId
    addStep({ write: () => database!.giveId(name, given) })
    return String(given)
  }

  function filter(test: (row: T) => boolean) {
    const found: T[] = []
    for (const row of load().values()) if (row && test(row)) found.push(row)
    return found
  }

  function group<F>(of: (row: T) => F, groupOf: (fact: F) => string) {
    const changed = new Set<string>()
    outdated.add(changed)
    const groups = new Map<string, Map<string, F>>()
    const places = new Map<string, Map<string, F>>()
    let from: typeof rows
    return () => {
      const rows = load()
      if (from !== rows) {
        from = rows
        groups.clear()
        places.clear()
        changed.clear()
        for (const id of rows.keys()) changed.add(id)
      }
      for (const id of changed) {
        places.get(id)?.delete(id)
        places.delete(id)
        const row = rows.get(id)
        if (!row) continue
        const fact = of(row)
        const name = groupOf(fact)
        const own = groups.get(name) ?? new Map<string, F>()
        groups.set(name, own.set(id, fact))
        places.set(id, own)
      }
      changed.clear()
      return groups.values()
    }
  }

  const self: Collection<T> = {
    idField: key,
    all: () => filter(() => true),
    get: (id) => (id === undefined ? undefined : load().get(String(id))),
    find(test) {
      for (const row of load().values()) if (row && test(row)) return row
      return undefined
    },
    filter,
    where: (field, value) => [...(indexOf(field).get(value)?.values() ?? [])],
    groupFacts: group,
    save: (change) =>
      transaction(() => {
        const known = load().get(idOf(change))
        const sent = Object.entries(change).filter(([, value]) => value !== undefined)
        const id = idOf(change) || newId()
        const row = { ...known, ...structuredClone(Object.fromEntries(sent)), [key]: id } as T
        if (known) refuseUnlessGivenUp(signatures, known, row)
        put(id, freeze(row))
        return row
      }),
    remove: (ids) =>
      transaction(() => {
        const gone = new Set((Array.isArray(ids) ? ids : String(ids).split(',')).map(String))
        const known = [...gone].filter((id) => load().get(id))
        known.forEach((id) => put(id, undefined))
        return known.length
      }),
  }
  collections.set(name, self as unknown as Collection<object>)
  begins.push(begin)
  resets.push(forget)
  return self
}

/** Samples are made of other samples, so all of them before an officer writes. */
export function beginRecords() {
  if (database?.isBegun()) return
  for (const one of collections.values()) one.all()
  database?.begin(() => begins.forEach((begin) => begin()))
}

export function resetCollections() {
  resets.forEach((reset) => reset())
  beginRecords()
}
