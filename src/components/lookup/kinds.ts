import type { Suggestion } from '@/api/common'
import type { LookupTotals } from '@/api/license/hub'
import type { Reply } from '@/api/operation'
import type { Product } from '@/api/product'
import type { QuickInput } from '@/components/search/searchKit'
import { backTo, openPage, replacePage, type GivenArgs, type Link, type Route } from '@/stack'

export type LookupRoute = Extract<Route, `pages/license/${string}`>
type ViewerRoute = Extract<Route, `components/pageHorizontal/${string}`>

/** The page to which a tap leads: one of the look-ups, such as a record's details, or a viewer of documents. */
export type Target = Link<LookupRoute> | { [R in ViewerRoute]: Link<R> }[ViewerRoute]

/** One of several values that a field shows. `to` is its link. */
interface FieldPart {
  text: string
  to?: Target
}

/** One labelled value of a record, in a list row or on a detail page. */
export interface Field<R> {
  label: string
  value: (keyof R & string) | ((record: R) => string | number | undefined | null)
  /** A button copies the value. */
  copy?: boolean
  red?: (record: R) => boolean
  /** Without it the line is always shown. */
  showIf?: (record: R) => unknown
  /** The text for a missing value. Otherwise it is "-" on detail pages, and nothing in lists. */
  empty?: string
  cutToOneLine?: boolean
  /** The page that a tap on the value opens. Without one the tap counts for the whole row. */
  link?: (record: R) => Target | undefined | false
  /** Where the value has no link, a tap on it does nothing. A tap elsewhere in the row still opens the record. */
  tapDoesNothingWithoutLink?: boolean
  /** Several values, each with its own link. They are shown instead of `value`. */
  parts?: (record: R) => FieldPart[]
  /** Each of the `parts` has a line of its own and, with `copy`, its own copy button. */
  lineForEachPart?: boolean
  /** Runs on a tap on the value, if a `link` isn't enough. */
  onTap?: (record: R) => void
}

/** A button of a record that leads to matching records of another registry. */
export interface RegistryLink<R> {
  /** The record's field that is 1 if the other registry has matching records. Only then the link is shown. */
  flag: keyof R & string
  text: string
  /** A second condition for showing the link. */
  showIf?: (record: R) => unknown
  /** `from` says where the link was tapped: in a row of the list or on the detail page. */
  to(record: R, from: 'row' | 'detail'): Target
}

/** A link that searches another registry for the value of the field `searchKeyFrom`. */
export function linkToRegistry<R>({
  flag,
  text,
  route,
  searchKeyFrom,
}: Pick<RegistryLink<R>, 'flag' | 'text'> & {
  route: LookupRoute
  searchKeyFrom: keyof R & string
}): RegistryLink<R> {
  return { flag, text, to: (record) => lookupLink(route, record[searchKeyFrom], text) }
}

/** The link to another registry's page, which searches for `key`. Without a `navTitle` the page has its usual title. */
export function lookupLink(
  route: LookupRoute,
  key: unknown,
  navTitle = '',
  more: Link<LookupRoute>['args'] = {},
): Target {
  // With a `modeId`, the page searches for the `searchKey` as soon as it opens.
  return { route, args: { modeId: 1, searchKey: String(key ?? ''), navTitle, ...more } }
}

export function openTarget({ route, args }: Target) {
  openPage(route, args as never)
}

/**
 * Opens a look-up with another search. If the same look-up lies below this page, the new one takes its place, so that
 * the back key doesn't lead through the old search.
 */
export function openReplacingOldSearch({ route, args }: Target) {
  // If there is an old search, this closes the pages above it.
  const isOldSearchOnTop = backTo(route)
  if (isOldSearchOnTop) replacePage(route, args as never)
  else openPage(route, args as never)
}

/** Flags travel as numbers from some registries and as texts from others. */
export function isSet(flag: unknown) {
  return Number(flag) === 1
}

/** The app compares no dates. */
export const isMarkedExpired = (record: { isExpire?: number }) => isSet(record.isExpire)

/** The links for which this record has something to show. */
export function shownRegistryLinks<R>(links: RegistryLink<R>[] | undefined, record: R) {
  return (links ?? []).filter((link) => isSet(record[link.flag]) && (!link.showIf || link.showIf(record)))
}

export function fieldText<R>(field: Field<R>, record: R): string {
  const value = typeof field.value === 'function' ? field.value(record) : record[field.value]
  return String(value ?? '').trim()
}

/** Choices to the left of the search box. The `query` of the chosen option is sent with every request. */
interface Selector {
  options: { id: string | number; label: string; query: GivenArgs }[]
}

/** Filters under the search bar, whose options come with the first page of a search. */
interface LookupFilter {
  /** The field of the answer that holds the options, and of the request that takes the choice. */
  key: string
  title: string
  /** Answers the value that is sent for an option's label. Without it the label itself is sent. */
  send?: (label: string) => string | number
}

/** A label with buttons that open other views of the record, such as its certificates. */
interface Previews<R> {
  label: string
  choices: { text: string; to(record: R): Target }[]
}

/** The forms in which registries answer the rows of a search. `month` lists the months of a registry kept by month. */
type FoundRows<R> = R[] | { records?: R[]; data?: R[]; total?: number; month?: string[] }

/** The field of a request that names the month. */
export const MONTH = 'scsjStr'
type Query = GivenArgs & { current: number; searchKey: string }

/** Searches a registry. Mostly it is an operation, sometimes a function that chooses between several operations. */
interface SearchedList<R> {
  (query: Query): Promise<Reply<FoundRows<R>>>
  /** The module code under which the back end remembers the searches of an operation. A plain function has none. */
  readonly history?: string
}

export interface LookupListKind<R> {
  title: string
  placeholder: string
  /** The field that identifies a row. A list with records of several kinds needs a function that tells them apart. */
  id: (keyof R & string) | ((record: R) => string)
  list: SearchedList<R>
  suggest?(query: GivenArgs & { searchKey: string }): Promise<Reply<Suggestion[]>>
  totals?(query: GivenArgs & { searchKey: string }): Promise<Reply<LookupTotals>>
  hidesEmptyTotals?: boolean
  hidesExpiredCount?: boolean
  /** Shows how many rows the search has found, by the list's own answer. */
  showsRowCount?: boolean
  /** The end of the list offers the customer service to officers who miss a record. */
  helpAtEnd?: boolean
  /** The module code under which searches are remembered. Needed only where `list` has no `history`. */
  moduleCode?: string
  /** The module code of the popular searches, if it differs. */
  hotModuleCode?: string
  quickInput?: QuickInput
  selector?: Selector
  filters?: LookupFilter[]
  /**
   * Answers the months of a registry that is kept by month. One month is always chosen, at first the newest, and is
   * sent with every request.
   */
  months?(): Promise<Reply<string[]>>
  /**
   * A second operation of some registries. It answers all pages after the first, and all pages once the officer has
   * chosen a filter.
   */
  laterOrFiltered?(query: Query): Promise<Reply<FoundRows<R>>>
  /** Answers the parameters that the page's address adds to every request. */
  query?(args: Record<string, string | undefined>): GivenArgs
  /**
   * A link to this page may bring a search text. What becomes of it:
   * - Without a setting the page searches for it each time it is shown, until the officer searches for something else.
   * - 'notSearchedAgainOnReturn': the page searches for it when it is shown first, but not when the officer comes back to it.
   * - 'ignored': the page always begins with an empty search bar.
   */
  searchKeyFromLink?: 'notSearchedAgainOnReturn' | 'ignored'
  /** An officer who goes back comes to the hub of look-ups, unless the page was opened from one of these. */
  backLeadsToHubUnlessOpenedFrom?: Route[]
  /**
   * Arguments of a link to this page that are sent instead of its search text, until the officer searches for something
   * else.
   */
  linkArgsSentInsteadOfKey?: string[]
  /** All rows come with one answer, and there is no search bar. */
  allRowsWithoutSearchBar?: boolean
  /**
   * Scans the code on a product, and answers the `key` to search for. If there is a `queryInsteadOfKey`, that is sent,
   * and the `key` only stands in the search bar. Without an answer nothing is searched.
   */
  scan?(): Promise<{ key: string; queryInsteadOfKey?: GivenArgs } | '' | undefined>
  row: {
    title: Field<R>
    badge?(record: R): string | undefined
    badgeLink?(record: R): Target
    /** The badge is drawn at the foot of the row, not at its top. */
    badgeAtFoot?: boolean
    lines: Field<R>[]
    buttons?: Previews<R>
  }
  registryLinks?: RegistryLink<R>[]
  /**
   * The page that a row opens with the record's id, or a function that answers the link. `query` holds the parameters
   * of every request of the list, such as the month, but neither the search text nor the chosen filters.
   */
  detail: LookupRoute | ((record: R, query: GivenArgs) => Target)
}

export interface Section<R> {
  heading?: string
  fields: Field<R>[]
}

/** The product of a licence record, when the officer proceeds against it. */
export interface IllegalProduct extends Product {
  /** The same code as `lawTypeCode`. */
  productType: string
  lawTypeId: string
  /** 1 inspection, 2 investigation, 3 simple procedure. Empty until the officer has chosen one of them. */
  menuType: number | ''
  /** The name of the same choice in the menu. */
  menuName: string
}

/** A detail page. It shows one section of fields, or several that depend on the record. */
export type LookupDetailKind<R> = (Section<R> | { sections(record: R): Section<R>[] }) & {
  title: string
  /** Answers undefined if the page's address names no record. */
  load(args: Record<string, string | undefined>): Promise<Reply<R>> | undefined
  registryLinks?: RegistryLink<R>[]
  /**
   * For a case that officers begin against the product of the record: the name of its law type, and the product's data.
   */
  caseAgainstProduct?: {
    lawTypeName: string
    product(record: R): Partial<IllegalProduct>
    /** Loads the number of the maker's licence from another registry; empty if the maker has none there. */
    loadCompanyCode?(record: R): Promise<Reply<string>>
  }
  buttons?: Previews<R>
  reloadsOnShow?: boolean
}

/** These two only check the type: a screen names its record type, and TypeScript knows the rest. */
export const listKind = <R>(kind: LookupListKind<R>) => kind
export const detailKind = <R>(kind: LookupDetailKind<R>) => kind
