import type { LookupQuery, LookupTotals, Suggestion } from '@/api/license/hub'
import type { AnyOperation } from '@/api/operation'
import { hasEnded } from '@/rules/hasEnded'
import { answer, page, refuse } from './answer'

/** A registry's operations, as `lookupApi` and `endingApi` declare them. */
interface RegistryOperations {
  list: AnyOperation
  thinkList: AnyOperation
  getTotal?: AnyOperation
  detail?: AnyOperation
}

type Query = LookupQuery & Record<string, string | undefined>

interface RegistryOptions<R> {
  /** The sample records; nobody writes to a registry. */
  rows: R[]
  /** The field that names a record. */
  id: keyof R & string
  /** Where a search looks. Every list that other screens open with a key must find that key here. */
  search: (keyof R & string)[]
  /** Whose values are suggested; the searched fields unless said otherwise. */
  suggest?: (keyof R & string)[]
  /** The last day of a record, or its whole period; `isExpire` and the totals follow from it. */
  ends?: keyof R & string
  /** Links to other registries: 1 when the other one finds something for this record. */
  flags?: Partial<Record<keyof R & string, (record: R) => boolean>>
  /** Compares a record with the fields of a search beside its key. */
  narrow?: (record: R, query: Query) => boolean
  /** The fields by which a single record can be asked for, beside its id. */
  keys?: (keyof R & string)[]
  /**
   * Fields that the officer may narrow a search by. The list operation then answers what there is to
   * choose beside its rows, in the order of `labels`; `sent` is what travels for a label.
   */
  filters?: { field: keyof R & string; labels: readonly string[]; sent?: (label: string) => string }[]
  /** Answers later pages and choices with the bare rows. */
  more?: AnyOperation
  /** Shapes a page of rows as the list operation answers it; the bare rows unless said otherwise. */
  shape?: (rows: R[], total: number, all: R[]) => unknown
}

interface Registry<R> {
  /** Whether a search for that key finds anything. */
  has(key: string | undefined): boolean
  /** Different values of the field that is suggested first. */
  names(most: number): string[]
  /** The record with its flags, as the app gets it. */
  withFlags(record: R): R
}

const registries = new Map<string, Registry<never>>()

/** The record that was asked for; without one the officer reads that there is none. */
export const requireRecord = <R>(record: R | undefined): R => record ?? refuse('未查询到相关数据')

/** Whether another registry's own search finds the key, so that no link leads to an empty list. */
export function hasMatches(name: string, key: unknown) {
  const registry = registries.get(name)
  if (!registry) throw new Error(`No registry is called ${name}`)
  return registry.has(String(key ?? ''))
}

/** What officers look for in each registry: its first names, long ones cut as people type them. */
export function usualSearches(most: number) {
  return [...registries].map(([moduleCode, one]) => ({ moduleCode, labels: one.names(most) }))
}

const simple = (text: unknown) =>
  String(text ?? '')
    // Line breaks of a name that is copied become blanks in the search field.
    .replace(/\s+/g, '')
    .toLowerCase()
    .replaceAll('（', '(')
    .replaceAll('）', ')')

const MOST_SUGGESTIONS = 20

/** A read-only registry: search, suggestions, totals and single records over one table of rows. */
export function registry<R extends object>(
  api: RegistryOperations,
  options: RegistryOptions<R>,
): Registry<R> {
  const { rows, id, search, suggest = search, ends, flags = {}, narrow, keys = [], filters, more } = options
  const texts = rows.map((row) => search.map((field) => simple(row[field])).join('\n'))
  const known = new Map<string, boolean>()

  function find(query: Query) {
    const key = simple(query.searchKey)
    const fits = (row: R) =>
      (!narrow || narrow(row, query)) &&
      (filters ?? []).every(
        ({ field, sent = String }) => !query[field] || sent(String(row[field])) === query[field],
      )
    return rows.filter((row, i) => (!key || texts[i].includes(key)) && fits(row))
  }

  /** The rows with what there is to choose among all that were found. */
  function withChoices(shown: R[], _: number, all: R[]) {
    const choices = filters!.map(({ field, labels }) => {
      const present = new Set(all.map((row) => row[field]))
      const found = labels.filter((label) => present.has(label as R[typeof field]))
      return [field, found.map((label) => ({ id: label, label }))]
    })
    return { data: shown, ...Object.fromEntries(choices) }
  }
  const shape = options.shape ?? (filters && withChoices)

  const self: Registry<R> = {
    has(key) {
      if (!key?.trim()) return false
      if (!known.has(key))
        known.set(
          key,
          texts.some((text) => text.includes(simple(key))),
        )
      return known.get(key)!
    },
    names(most) {
      const names = new Set(rows.slice(0, 4 * most).map((row) => String(row[suggest[0]] ?? '').trim()))
      return [...names].filter((name) => name && name.length <= 16).slice(0, most)
    },
    withFlags(record) {
      const dressed = Object.entries(flags).map(([flag, test]) => [
        flag,
        (test as (row: R) => boolean)(record) ? 1 : 0,
      ])
      return {
        ...record,
        ...(ends && { isExpire: hasEnded(record[ends]) ? 1 : 0 }),
        ...Object.fromEntries(dressed),
      }
    },
  }
  registries.set(api.list.path.split('/').at(-2)!, self as Registry<never>)

  const pageOf = (found: R[], query: Query) => page(found, query, self.withFlags).records

  answer(api.list, ({ params }) => {
    const found = find(params as Query)
    const shown = pageOf(found, params as Query)
    return shape ? shape(shown, found.length, found) : shown
  })
  if (more) answer(more, ({ params }) => pageOf(find(params as Query), params as Query))

  answer(api.thinkList, ({ params }) => {
    const key = simple((params as Query).searchKey)
    const labels = new Set<string>()
    for (const row of find(params as Query)) {
      for (const field of suggest) {
        const text = String(row[field] ?? '')
        if (simple(text).includes(key)) labels.add(text)
      }
      if (labels.size >= MOST_SUGGESTIONS) break
    }
    return [...labels].slice(0, MOST_SUGGESTIONS).map((label): Suggestion => ({ label }))
  })

  if (api.getTotal) {
    answer(api.getTotal, ({ params }): LookupTotals => {
      const found = find(params as Query)
      return {
        sumCount: found.length,
        expireCount: ends ? found.filter((row) => hasEnded(row[ends])).length : 0,
      }
    })
  }

  if (api.detail) {
    answer(api.detail, ({ params }) => {
      const query = params as Query
      const field = [id, ...keys].find((one) => query[one]) ?? id
      const wanted = query[field] ?? query.id
      return self.withFlags(requireRecord(rows.find((row) => wanted && String(row[field]) === wanted)))
    })
  }
  return self
}
