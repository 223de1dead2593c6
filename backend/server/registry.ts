import type { Suggestion } from '@/api/common'
import type { LookupQuery, LookupTotals } from '@/api/license/hub'
import type { AnyOperation } from '@/api/operation'
import { hasEnded } from '@/rules/hasEnded'
import { answer, page, refuse } from './answer'

/** A registry's operations, as `lookupApi` and `expiringLookupApi` declare them. */
interface RegistryOperations {
  list: AnyOperation
  /** Suggests texts while the officer types. */
  thinkList: AnyOperation
  /** Answers how many records match a search, and how many of these have expired. */
  getTotal?: AnyOperation
  detail?: AnyOperation
}

type Query = LookupQuery & Record<string, string | undefined>

interface RegistryOptions<R> {
  /** The sample records; nobody writes to a registry. */
  rows: R[]
  /** The field that holds a record's id. */
  id: keyof R & string
  /**
   * The fields in which a search looks for its key. Links of other screens also bring a key, such as a licence number:
   * its field must be among these.
   */
  search: (keyof R & string)[]
  /** The fields whose values are suggested to somebody who types; without it the searched fields. */
  suggest?: (keyof R & string)[]
  /** The field that holds a record's last day, or its whole period. `isExpire` and the totals follow from it. */
  ends?: keyof R & string
  /** Fields that say whether another registry has something about a record, each with the test for it. */
  flags?: Partial<Record<keyof R & string, (record: R) => boolean>>
  /** Whether a record fits the fields that a search sends beside its key. */
  fitsQuery?: (record: R, query: Query) => boolean
  /** The fields by which a single record can be asked for, beside its id. */
  keys?: (keyof R & string)[]
  /**
   * Fields by which the officer may narrow a search. Beside its rows, the list operation then answers which of the
   * `labels` there are to choose from. `sent` makes of a label what the app sends for it, if that isn't the label
   * itself.
   */
  filters?: { field: keyof R & string; labels: readonly string[]; sent?: (label: string) => string }[]
  /** A second operation, for further pages and for chosen filters. It answers the rows alone. */
  laterOrFiltered?: AnyOperation
  /** Makes the answer of the list operation from a page of rows, the number of all matches, and all matches. */
  listAnswer?: (rows: R[], total: number, matches: R[]) => unknown
}

interface Registry<R> {
  /** Whether a search for that key finds anything. */
  has(key: string | undefined): boolean
  /** Some values of the first suggested field, at most so many. */
  names(most: number): string[]
  /** The record as the app gets it: with `isExpire`, and with its flags as 1 or 0. */
  withFlags(record: R): R
}

/** All registries by the module codes that their paths name. */
const registries = new Map<string, Registry<never>>()

export const requireRecord = <R>(record: R | undefined): R => record ?? refuse('未查询到相关数据')

/** Whether another registry's own search finds the key, so that no link leads to an empty list. */
export function hasMatches(moduleCode: string, key: unknown) {
  const registry = registries.get(moduleCode)
  if (!registry) throw new Error(`No registry is called ${moduleCode}`)
  return registry.has(String(key ?? ''))
}

/** For each registry some names from its first records, as examples of what officers look for. */
export function usualSearches(most: number) {
  return [...registries].map(([moduleCode, registry]) => ({ moduleCode, labels: registry.names(most) }))
}

/** The text without what a search ignores: blanks, capitals, and the width of brackets. */
const simplified = (text: unknown) =>
  String(text ?? '')
    // Line breaks of a name that is copied become blanks in the search field.
    .replace(/\s+/g, '')
    .toLowerCase()
    .replaceAll('（', '(')
    .replaceAll('）', ')')

const MOST_SUGGESTIONS = 20
/** Longer names don't fit among the examples of what officers look for. */
const LONGEST_EXAMPLE = 16

/** A read-only registry: search, suggestions, totals and single records over one table of rows. */
export function registry<R extends object>(
  api: RegistryOperations,
  options: RegistryOptions<R>,
): Registry<R> {
  const {
    rows,
    id,
    search,
    suggest = search,
    ends,
    flags = {},
    fitsQuery,
    keys = [],
    filters,
    laterOrFiltered,
  } = options
  const searchTexts = rows.map((row) => search.map((field) => simplified(row[field])).join('\n'))
  /** What `has` answered before, by the key: the `flags` of other registries ask again with each row that is shown. */
  const hasKey = new Map<string, boolean>()

  function findRows(query: Query) {
    const key = simplified(query.searchKey)
    const fitsFilters = (row: R) =>
      (filters ?? []).every(
        ({ field, sent = String }) => !query[field] || sent(String(row[field])) === query[field],
      )
    return rows.filter(
      (row, index) =>
        (!key || searchTexts[index].includes(key)) &&
        (!fitsQuery || fitsQuery(row, query)) &&
        fitsFilters(row),
    )
  }

  /** The answer of a list with `filters`: its rows, and for each filter the labels that occur among all matches. */
  function withChoices(shown: R[], _total: number, matches: R[]) {
    const answered: Record<string, unknown> = { data: shown }
    for (const { field, labels } of filters!) {
      const values = new Set(matches.map((row) => row[field]))
      const occurring = labels.filter((label) => values.has(label as R[typeof field]))
      answered[field] = occurring.map((label) => ({ id: label, label }))
    }
    return answered
  }
  const listAnswer = options.listAnswer ?? (filters && withChoices)

  const self: Registry<R> = {
    has(key) {
      if (!key?.trim()) return false
      const answeredBefore = hasKey.get(key)
      if (answeredBefore !== undefined) return answeredBefore
      const isFound = searchTexts.some((text) => text.includes(simplified(key)))
      hasKey.set(key, isFound)
      return isFound
    },
    names(most) {
      // More rows than names, because some names are missing, repeated or too long.
      const firstRows = rows.slice(0, 4 * most)
      const names = new Set(firstRows.map((row) => String(row[suggest[0]] ?? '').trim()))
      return [...names].filter((name) => name && name.length <= LONGEST_EXAMPLE).slice(0, most)
    },
    withFlags(record) {
      const answered = { ...record } as Record<string, unknown>
      if (ends) answered.isExpire = hasEnded(record[ends]) ? 1 : 0
      for (const [flag, isSet] of Object.entries(flags))
        answered[flag] = (isSet as (record: R) => boolean)(record) ? 1 : 0
      return answered as R
    },
  }
  // The path of the list ends with "/<module code>/list".
  const moduleCode = api.list.path.split('/').at(-2)!
  registries.set(moduleCode, self as Registry<never>)

  const pageOf = (matches: R[], query: Query) => page(matches, query, self.withFlags).records

  answer(api.list, ({ params }) => {
    const matches = findRows(params as Query)
    const shown = pageOf(matches, params as Query)
    return listAnswer ? listAnswer(shown, matches.length, matches) : shown
  })
  if (laterOrFiltered)
    answer(laterOrFiltered, ({ params }) => pageOf(findRows(params as Query), params as Query))

  answer(api.thinkList, ({ params }) => {
    const key = simplified((params as Query).searchKey)
    const labels = new Set<string>()
    for (const row of findRows(params as Query)) {
      for (const field of suggest) {
        const text = String(row[field] ?? '')
        if (simplified(text).includes(key)) labels.add(text)
      }
      if (labels.size >= MOST_SUGGESTIONS) break
    }
    return [...labels].slice(0, MOST_SUGGESTIONS).map((label): Suggestion => ({ label }))
  })

  if (api.getTotal) {
    answer(api.getTotal, ({ params }): LookupTotals => {
      const matches = findRows(params as Query)
      return {
        sumCount: matches.length,
        expireCount: ends ? matches.filter((row) => hasEnded(row[ends])).length : 0,
      }
    })
  }

  if (api.detail) {
    answer(api.detail, ({ params }) => {
      const query = params as Query
      const field = [id, ...keys].find((one) => query[one]) ?? id
      // The id may also be sent as `id`, whatever its field is called.
      const value = query[field] ?? query.id
      const record = value ? rows.find((row) => String(row[field]) === value) : undefined
      return self.withFlags(requireRecord(record))
    })
  }
  return self
}
