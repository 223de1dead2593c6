import { SUCCESS, type AnyOperation, type OperationInfo, type Page, type PageQuery } from '@/api/operation'
import type { Account } from './account'

type Text<V> = string | Extract<V, undefined>

/** What travels as query arrives as text; a list or a record as its JSON. */
export type Sent<Q> = { [K in keyof Q]: Text<Q[K]> }

/** A form keeps its lists and records; what they hold is text. */
type SentForm<Q> = Q extends object ? { [K in keyof Q]: SentForm<Q[K]> } : Text<Q>

type Arrived<Q, Travel> = Travel extends 'json' ? Q : Travel extends 'form' ? SentForm<Q> : Sent<Q>

type Params<O> = O extends { types?: { query: infer Q }; travel: infer T }
  ? [Q] extends [void]
    ? Record<string, never>
    : Arrived<Q, T>
  : never

type Payload<O> = O extends { types?: { answer: infer A } } ? A | void : never

export interface SentFile {
  filename: string
  mimetype: string
  bytes: Buffer
}

export interface Call<P = unknown> {
  params: P
  /** The officer who asks; not set where an operation is `open` and nobody is signed in. */
  user: Account
  /** Names the officer's session. */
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

/** An answer with a code other than success. */
export class Refusal extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly extra: object = {},
  ) {
    super(message)
  }
}

/** Ends an operation with a refusal that the officer reads. */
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

export function success(payload: object = {}) {
  return { code: SUCCESS, msg: '操作成功', message: '操作成功', ...payload }
}

export function num(text: unknown, otherwise = 0) {
  const value = Number(text)
  return text === undefined || text === '' || Number.isNaN(value) ? otherwise : value
}

/** A truth value that travelled as text: "false" is true otherwise. */
export function isTrue(text: unknown) {
  return text === true || text === 'true' || text === '1' || text === 1
}

/** What a search field offers while somebody types. */
export const suggestions = (texts: Iterable<string>) => [...texts].slice(0, 10).map((label) => ({ label }))

type Paging = Sent<PageQuery> | PageQuery
type PageOf<T> = Page<T> & { current: number; size: number }

/** One page of the rows, each as `shown` makes it; size -1 is all of them. */
export function page<T>(rows: readonly T[], query: Paging): PageOf<T>
export function page<T, S>(rows: readonly T[], query: Paging, shown: (row: T) => S): PageOf<S>
export function page<T>(rows: readonly T[], query: Paging, shown = (row: T): unknown => row) {
  const size = num(query.size, 10) > 0 ? num(query.size, 10) : Math.max(rows.length, 1)
  const current = Math.max(num(query.current, 1), 1)
  return {
    records: rows.slice((current - 1) * size, current * size).map((row) => shown(row)),
    total: rows.length,
    pages: Math.ceil(rows.length / size),
    current,
    size,
  }
}
