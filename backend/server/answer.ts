import { SUCCESS, type AnyOperation, type OperationInfo, type Page, type PageQuery } from '@/api/operation'
import type { Account } from './account'

/** A value that travels as text; undefined only if the value may be missing. */
type Text<V> = string | Extract<V, undefined>

/** A query as it arrives: each field is a text. A list or a record arrives as its JSON. */
export type Sent<Q> = { [K in keyof Q]: Text<Q[K]> }

/** A form as it arrives: lists and records stay what they are, and each value in them is a text. */
type SentForm<Q> = Q extends object ? { [K in keyof Q]: SentForm<Q[K]> } : Text<Q>

type ArrivedParams<Q, Travel> = Travel extends 'json' ? Q : Travel extends 'form' ? SentForm<Q> : Sent<Q>

/** What the handler of an operation gets. */
type Params<O> = O extends { types?: { query: infer Q }; travel: infer T }
  ? [Q] extends [void]
    ? Record<string, never>
    : ArrivedParams<Q, T>
  : never

/** What the handler of an operation has to answer. */
type Payload<O> = O extends { types?: { answer: infer A } } ? A | void : never

export interface SentFile {
  filename: string
  mimetype: string
  bytes: Buffer
}

export interface Call<P = unknown> {
  params: P
  /** The officer who asks; not set where an operation works `withoutLogin` and nobody is signed in. */
  user: Account
  /** The token of the officer's login. */
  token: string
  deviceCode: string
  /** The file of a multipart request. */
  file?: SentFile
}

export interface OperationHandler {
  operation: OperationInfo
  handler: (call: Call) => unknown
}

export const operationHandlers: OperationHandler[] = []

/** Answers an operation with its payload; the server puts the envelope around it. */
export function answer<O extends AnyOperation>(
  operation: O,
  handler: (call: Call<Params<O>>) => Payload<O> | Promise<Payload<O>>,
) {
  operationHandlers.push({ operation, handler: handler as OperationHandler['handler'] })
}

/**
 * Ends an operation. The answer then has this code instead of the one for success, and the officer reads the
 * message.
 */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    /** Further fields of the answer. */
    readonly extra: object = {},
  ) {
    super(message)
  }
}

/** The code of a refusal because the same record exists already, or its number or name is taken. */
export const REPEAT = 'A0507'
export const MAY_NOT_DELETE = 'A0420'
/** The code for a text with a word that isn't allowed. */
export const SENSITIVE_TEXT = 'A0431'

/**
 * Ends an operation with a refusal that the officer reads. What the operation has saved is undone, except what
 * `commitSoFar()` has written. In an `async` handler, only what was saved within the same `transaction()` is undone.
 */
export function refuse(message: string, code = 'A0500', extra?: object): never {
  throw new Refusal(code, message, extra)
}

/** Ends an operation with an HTTP status, such as 403 for a missing right. */
export class HttpRefusal extends Error {
  constructor(
    readonly status: number,
    message = '',
  ) {
    super(message)
  }
}

export function forbid(): never {
  throw new HttpRefusal(403, '权限不足')
}

/** The envelope of a success, with more fields beside its code: mostly `data`. */
export function success(fields: object = {}) {
  return { code: SUCCESS, msg: '操作成功', message: '操作成功', ...fields }
}

/** The number that a text stands for, or `otherwise` if it stands for none. */
export function num(text: unknown, otherwise = 0) {
  const isMissing = text === undefined || text === null || text === ''
  const value = Number(text)
  return isMissing || Number.isNaN(value) ? otherwise : value
}

/**
 * Whether a value that may have travelled as text says yes. A plain condition would take even the text "false" for
 * true.
 */
export function isTrue(text: unknown) {
  return text === true || text === 'true' || text === '1' || text === 1
}

export const idsIn = (text = '') => text.split(',').filter(Boolean)

/** The first ten of the texts, as a search field suggests them while somebody types. */
export const suggestions = (texts: Iterable<string>) => [...texts].slice(0, 10).map((label) => ({ label }))

type Paging = Sent<PageQuery> | PageQuery
type PageOf<T> = Page<T> & { current: number; size: number }

/**
 * One page of the rows, each as `convert` changes it for the answer. A `size` of -1 (or any other that isn't above 0)
 * asks for all rows.
 */
export function page<T>(rows: readonly T[], query: Paging): PageOf<T>
export function page<T, S>(rows: readonly T[], query: Paging, convert: (row: T) => S): PageOf<S>
export function page<T>(rows: readonly T[], query: Paging, convert = (row: T): unknown => row) {
  // Never 0, because the number of rows is divided by it.
  const size = num(query.size, 10) > 0 ? num(query.size, 10) : Math.max(rows.length, 1)
  const current = Math.max(num(query.current, 1), 1)
  return {
    records: rows.slice((current - 1) * size, current * size).map((row) => convert(row)),
    total: rows.length,
    pages: Math.ceil(rows.length / size),
    current,
    size,
  }
}
