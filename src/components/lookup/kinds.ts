import type { LookupTotals, Suggestion } from '@/api/license/hub'
import type { Reply } from '@/api/operation'
import type { Product } from '@/api/product'
import { backTo, openPage, replacePage, type GivenArgs, type Link, type Route } from '@/stack'

export type LookupRoute = Extract<Route, `pages/license/${string}`>
type ViewerRoute = Extract<Route, `components/pageHorizontal/${string}`>

/** Where a tap leads: to another registry, or to a viewer of documents. */
export type Target = Link<LookupRoute> | { [R in ViewerRoute]: Link<R> }[ViewerRoute]

/** One value of a field that holds several, each perhaps with a link of its own. */
interface FieldPart {
  text: string
  to?: Target
}

/** One labelled value of a record, in a list row or on a detail page. */
export interface Field<R> {
  label: string
  value: (keyof R & string) | ((record: R) => string | number | undefined | null)
  copy?: boolean
  red?: (record: R) => boolean
  /** The line is there only then. */
  showIf?: (record: R) => unknown
  /** Shown for a missing value, in place of "-" on detail pages. */
  empty?: string
  /** Cut to one line. */
  oneLine?: boolean
  /** Where a tap on the value leads; without a target it does nothing of its own. */
  link?: (record: R) => Target | undefined | false
  /** Without a target a tap does nothing, instead of opening the record. */
  inert?: boolean
  /** In place of `value`: several values, each with its own link. */
  parts?: (record: R) => FieldPart[]
  /** Each of the parts has a line and a copy button of its own. */
  ownLines?: boolean
  /** Opens a stored document. */
  open?: (record: R) => (() => void) | undefined | false
}

/** Leads from a record to what another registry knows of it. */
export interface Chip<R> {
  /** The record's field that is 1 when the other registry has something. */
  flag: keyof R & string
  text: string
  /** The chip is there only then. */
  showIf?: (record: R) => unknown
  to(record: R, from: 'row' | 'detail'): Target
}

/** A chip that opens another look-up with a key of this record. */
export function listChip<R>(
  flag: keyof R & string,
  text: string,
  route: LookupRoute,
  key: keyof R & string,
): Chip<R> {
  return { flag, text, to: (record) => lookupLink(route, record[key], text) }
}

/** Another look-up that searches for the key at once. */
export function lookupLink(
  route: LookupRoute,
  key: unknown,
  navTitle: string,
  more: Link<LookupRoute>['args'] = {},
): Target {
  return { route, args: { modeId: 1, searchKey: String(key ?? ''), navTitle, ...more } }
}

export function openTarget({ route, args }: Target) {
  openPage(route, args as never)
}

/** In place of the list that led here, so that back goes where it would have gone from there. */
export function searchAgain({ route, args }: Target) {
  if (!backTo(route) || !replacePage(route, args as never)) openPage(route, args as never)
}

/** Flags travel as numbers from some registries and as texts from others. */
export function isSet(flag: unknown) {
  return Number(flag) === 1
}

export const isExpired = (record: { isExpire?: number }) => isSet(record.isExpire)

export function shownChips<R>(chips: Chip<R>[] | undefined, record: R) {
  return (chips ?? []).filter((chip) => isSet(record[chip.flag]) && (!chip.showIf || chip.showIf(record)))
}

export function fieldText<R>(field: Field<R>, record: R): string {
  const value = typeof field.value === 'function' ? field.value(record) : record[field.value]
  return String(value ?? '').trim()
}

/** Choices to the left of the search box; what is chosen goes with every request. */
interface Selector {
  options: { id: string | number; label: string; query: GivenArgs }[]
}

/** Filters under the search bar, whose options come with the first page of a search. */
interface LookupFilter {
  /** The field of the answer that holds the options, and of the request that takes the choice. */
  key: string
  title: string
  /** What is sent for an option's label; the label itself unless said otherwise. */
  send?: (label: string) => string | number
}

/** What can be looked at beside the record, behind its name. */
interface Previews<R> {
  label: string
  choices: { text: string; to(record: R): Target }[]
}

type Found<R> = R[] | { records?: R[]; data?: R[]; total?: number; month?: string[] }

/** The field of a request that names the month. */
export const MONTH = 'scsjStr'
type Query = GivenArgs & { current: number; searchKey: string }

/** Searches a registry: usually an operation of its API, sometimes a function that chooses between several. */
interface SearchedList<R> {
  (query: Query): Promise<Reply<Found<R>>>
  /** Only operations have it: the module code under which the back end remembers their searches. */
  readonly history?: string
}

export interface LookupListKind<R> {
  title: string
  placeholder: string
  /** The field that names a record; where several kinds stand in one list, what tells them apart as well. */
  id: (keyof R & string) | ((record: R) => string)
  list: SearchedList<R>
  suggest?(query: GivenArgs & { searchKey: string }): Promise<Reply<Suggestion[]>>
  totals?(query: GivenArgs & { searchKey: string }): Promise<Reply<LookupTotals>>
  /** Totals of nothing are not shown. */
  hidesEmptyTotals?: boolean
  /** The totals show how many there are, not how many have ended. */
  hidesExpiredCount?: boolean
  /** The list itself says how many there are. */
  showsRowCount?: boolean
  /** Offers help to those who missed something at the end of the list. */
  helpAtEnd?: boolean
  /** The module code under which searches are remembered. Needed only where `list` has no `history`. */
  moduleCode?: string
  hotModuleCode?: string
  quick?: number
  /** Chosen years go in between parentheses. */
  yearBrackets?: boolean
  selector?: Selector
  filters?: LookupFilter[]
  /** Records are kept by month: one is always chosen, the newest at first, and goes with every request. */
  months?(): Promise<Reply<string[]>>
  /** Rows after the first page, and those of a choice, where they come from another operation. */
  filtered?(query: Query): Promise<Reply<Found<R>>>
  /** What the page's address adds to every request. */
  query?(args: Record<string, string | undefined>): GivenArgs
  /**
   * When a key that came with the address is searched: each time the page is shown (the rule), only once,
   * or never.
   */
  openWithKey?: 'everyShow' | 'once' | 'never'
  /** Back leads to the hub unless one of these lies below. */
  hubUnlessBelow?: Route[]
  /** Keys of the address that go with the requests until the officer searches for something else. */
  firstSearchArgs?: string[]
  /** The whole list comes at once and is neither searched nor paged. */
  whole?: boolean
  /** Reads a product's code; what it finds is searched, narrowed by its query. */
  scan?(): Promise<{ key: string; query?: GivenArgs } | '' | undefined>
  row: {
    title: Field<R>
    badge?(record: R): string | undefined
    badgeLink?(record: R): Target
    /** The badge stands at the row's foot. */
    badgeBelow?: boolean
    lines: Field<R>[]
    buttons?: Previews<R>
  }
  chips?: Chip<R>[]
  /** The page that a row opens with its id, or what else it leads to; `query` is what narrows the list. */
  detail: LookupRoute | ((record: R, query: GivenArgs) => Target)
}

export interface Section<R> {
  heading?: string
  fields: Field<R>[]
}

/** What a record hands over when its product is to be prosecuted. */
export interface IllegalProduct extends Product {
  productType: string
  lawTypeId: string
  /** 1 inspection, 2 investigation, 3 simple procedure. */
  menuType: number | ''
  menuName: string
}

/** What is told of a record is one section, or several that depend on it. */
export type LookupDetailKind<R> = (Section<R> | { sections(record: R): Section<R>[] }) & {
  title: string
  /** Nothing when the address names no record. */
  load(args: Record<string, string | undefined>): Promise<Reply<R>> | undefined
  chips?: Chip<R>[]
  /** The law type's name, and what the record says of its product. */
  enforce?: {
    lawWord: string
    product(record: R): Partial<IllegalProduct>
    companyCode?(record: R): Promise<string>
  }
  buttons?: Previews<R>
  /** Asked for again each time the page is shown. */
  reloads?: boolean
}

/** Lets a screen write its kind with its record's type and nothing more. */
export const listKind = <R>(kind: LookupListKind<R>) => kind
export const detailKind = <R>(kind: LookupDetailKind<R>) => kind
