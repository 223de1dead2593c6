import { database } from './database'
import { makeRecordsWithFiles } from './files'
import { refuseUnlessMayLoseSignatures } from './signatures'
import { addStep, keepFirstAnswer, runningWrites, transaction } from './transaction'

export interface Collection<T> {
  readonly idField: keyof T
  all(): readonly T[]
  get(id: string | number | undefined): T | undefined
  find(test: (row: T) => boolean): T | undefined
  filter(test: (row: T) => boolean): T[]
  /** An index finds them quickly. */
  where(field: keyof T, value: string): T[]
  /** Merges the fields into the record with that id, or adds a record. A field that is undefined keeps its value. */
  save(row: Partial<T>): T
  /** Removes the records with these ids (a text may hold several, joined by ","), and answers how many there were. */
  remove(ids: string | number | readonly (string | number)[]): number
}

export const collections = new Map<string, Collection<object>>()

/** What this file does with each collection, and nobody else may do. */
const internals: { storeSamples(): void; forgetLoaded(): void }[] = []

/** Freezes a record with all that it holds, so that nobody changes it by accident: only `save` makes a new one. */
function freeze<T>(value: T): T {
  if (typeof value === 'object' && value && !Object.isFrozen(value)) {
    Object.freeze(value)
    Object.values(value).forEach(freeze)
  }
  return value
}

const LAST_SAMPLE = 1000

interface Settings<T> {
  /** New records get ids after this one. If it isn't given, the ids up to 1000 are left to samples. */
  idsAfter?: number
  /** The fields that hold signatures. Before `save` empties one, it asks `refuseUnlessMayLoseSignatures`. */
  signatures?: (keyof T)[]
}

/**
 * Records that are kept between runs. Samples are stored when a folder of records is begun, and are records like
 * others from then on: no later version of the code changes what officers work on.
 */
export function collection<T extends object>(
  name: string,
  sample: () => T[],
  idField = 'id' as keyof T,
  { idsAfter = LAST_SAMPLE, signatures = [] }: Settings<T> = {},
): Collection<T> {
  if (collections.has(name)) throw new Error(`Two collections are called ${name}`)
  /**
   * The records by their ids, once they have been read. A record that is being removed leaves `undefined` in its
   * place until the transaction is written, so that an undone removal doesn't change the order.
   */
  let loaded: Map<string, T | undefined> | undefined
  let lastId: number
  /** For each field that was asked for by `where`: the records by that field's value, and then by their ids. */
  const indexes = new Map<keyof T, Map<string, Map<string, T>>>()

  const idOf = (row: Partial<T>) => String(row[idField] ?? '')
  const byId = (rows: readonly T[]) => new Map(rows.map((row) => [idOf(row), row]))

  let samples: readonly T[] | undefined
  function load(): Map<string, T | undefined> {
    if (loaded) return loaded
    if (database?.isBegun()) {
      // `record` is null only in a folder that isn't begun yet (see `storeSamples`).
      const stored = database.rows(name).map(({ record }) => JSON.parse(record!) as T)
      loaded = byId(freeze(stored))
      lastId = Math.max(idsAfter, database.lastId(name))
    } else {
      // There is no database, or `beginRecords` makes the samples that it stores there.
      samples ??= freeze(makeRecordsWithFiles(sample))
      loaded = byId(samples)
      const numericIds = [...loaded.keys()].filter((id) => /^\d{1,15}$/.test(id)).map(Number)
      lastId = Math.max(idsAfter, database?.lastId(name) ?? 0, ...numericIds)
    }
    return loaded
  }

  function forgetLoaded() {
    loaded = undefined
    indexes.clear()
  }

  /**
   * Stores the samples when a folder of records is being begun. A folder of an older version already holds what
   * officers changed of the samples (null for a deleted one), and the records that they added. All of this is kept.
   */
  function storeSamples() {
    const all = new Map<string, string | null>()
    for (const [id, row] of load()) all.set(id, JSON.stringify(row))
    for (const { id, record } of database!.rows(name)) {
      all.set(id, record)
      // Removed and written again below, so that the rows stand in the order of the samples.
      database!.remove(name, id)
    }
    for (const [id, record] of all) if (record) database!.save(name, id, record)
    database!.saveLastId(name, lastId)
    forgetLoaded()
  }

  /** Runs when a transaction is written, and so only if there is a database. */
  function writeToDatabase(id: string) {
    const row = load().get(id)
    if (row) database!.save(name, id, JSON.stringify(row))
    else database!.remove(name, id)
  }

  /** Without a row it removes the record. */
  function replace(id: string, row: T | undefined) {
    const rows = load()
    const stored = rows.get(id)
    // True also for a record that is being removed: until the transaction is written, its place holds undefined.
    const hasPlace = rows.has(id)
    // Noted for `repeated.ts`: this write may replace what an earlier request wrote. If that request is sent again, it
    // may have to be done anew.
    runningWrites.getStore()?.records.add(`${name} ${id}`)
    // A colleague's later change mustn't cause a creation or removal to be done again: that would create a second
    // record, or find nothing to remove. The table in `repeated.ts` shows all cases.
    if (!stored || !row) keepFirstAnswer()
    addStep({
      write: () => writeToDatabase(id),
      committed() {
        if (!rows.get(id)) rows.delete(id)
      },
      undo() {
        if (hasPlace) rows.set(id, stored)
        else rows.delete(id)
        indexes.clear()
      },
    })
    rows.set(id, row)
    for (const [field, index] of indexes) {
      // A record that keeps the field's value isn't taken out first, so that it keeps its place among the others.
      const keepsValue = stored && row && row[field] === stored[field]
      if (stored && !keepsValue) index.get(String(stored[field]))?.delete(id)
      if (row) addToIndex(index, row[field], id, row)
    }
  }

  function addToIndex(index: Map<string, Map<string, T>>, value: unknown, id: string, row: T) {
    const text = String(value)
    if (!index.has(text)) index.set(text, new Map())
    index.get(text)!.set(id, row)
  }

  function indexBy(field: keyof T) {
    const existing = indexes.get(field)
    if (existing) return existing
    const index = new Map<string, Map<string, T>>()
    for (const [id, row] of load()) if (row) addToIndex(index, row[field], id, row)
    indexes.set(field, index)
    return index
  }

  function newId() {
    do lastId++
    while (load().has(String(lastId)))
    const id = lastId
    addStep({ write: () => database!.saveLastId(name, id) })
    return String(id)
  }

  function filter(test: (row: T) => boolean) {
    const matches: T[] = []
    for (const row of load().values()) if (row && test(row)) matches.push(row)
    return matches
  }

  const self: Collection<T> = {
    idField,
    all: () => filter(() => true),
    get: (id) => (id === undefined ? undefined : load().get(String(id))),
    find(test) {
      for (const row of load().values()) if (row && test(row)) return row
      return undefined
    },
    filter,
    where: (field, value) => [...(indexBy(field).get(value)?.values() ?? [])],
    save: (change) =>
      transaction(() => {
        const stored = load().get(idOf(change))
        const changedFields = Object.entries(change).filter(([, value]) => value !== undefined)
        const id = idOf(change) || newId()
        // Cloned, because `freeze` would otherwise freeze lists and records that the caller still changes.
        const row = { ...stored, ...structuredClone(Object.fromEntries(changedFields)), [idField]: id } as T
        if (stored) refuseUnlessMayLoseSignatures(signatures, stored, row)
        // A colleague's change mustn't cause a signing to be done again: that would put the signature under the words
        // that the colleague has written since.
        if (signatures.some((field) => row[field] && row[field] !== stored?.[field])) keepFirstAnswer()
        replace(id, freeze(row))
        return row
      }),
    remove: (ids) =>
      transaction(() => {
        const list = Array.isArray(ids) ? ids : String(ids).split(',')
        const storedIds = [...new Set(list.map(String))].filter((id) => load().get(id))
        storedIds.forEach((id) => replace(id, undefined))
        return storedIds.length
      }),
  }
  collections.set(name, self as unknown as Collection<object>)
  internals.push({ storeSamples, forgetLoaded })
  return self
}

/** Stores the samples of all collections, if that hasn't been done in this folder of records. */
export function beginRecords() {
  if (database?.isBegun()) return
  // The first call of `all` makes a collection's samples. Some are made of other samples, so that all of them have to
  // be made before an officer changes any.
  for (const one of collections.values()) one.all()
  database?.begin(() => internals.forEach((one) => one.storeSamples()))
}

/** For tests: reads all records anew. Without a database, only the samples are left then. */
export function resetCollections() {
  internals.forEach((one) => one.forgetLoaded())
  beginRecords()
}
