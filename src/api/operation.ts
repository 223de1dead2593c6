/**
 * One declaration of a back-end operation serves both sides: the app calls it, the local back end
 * answers it. This file imports nothing and reads no settings, so that both can load it.
 */

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
export type Travel = 'query' | 'json' | 'form' | 'multipart'
type AnswerShape = 'envelope' | 'flat' | 'bare' | 'any'

export const SUCCESS = 'S0000'

/** The header by which the back end knows a write that comes again because its answer was lost. */
export const REQUEST_NUMBER = 'idempotency-key'

/** The header that names the signatures which the officer has agreed to lose, by their marks; "-" for none. */
export const GIVEN_UP = 'signatures-given-up'
/** The code that refuses to remove others; `signatures` says which. */
export const SIGNED_SINCE = 'SIGNED'

export interface Envelope {
  /** Missing when the call itself failed. */
  code?: string
  msg?: string
  /** The call got no usable answer. */
  failed?: true
  /** None came at all: what was asked for may have been done. */
  lost?: true
  /** The officer has already been told what went wrong. */
  officerKnows?: true
  /** He has no right to it, so that trying again is in vain. */
  forbidden?: true
}

export type Reply<A, S extends AnswerShape = 'envelope'> = S extends 'flat'
  ? Envelope & Partial<A>
  : Envelope & { data?: A }

export type Success<A, S extends AnswerShape = 'envelope'> = S extends 'flat'
  ? Envelope & A
  : Envelope & { data: A }

/** Sent back as it was read, so that the back end can refuse to undo what a colleague saved since. */
export interface Dated {
  updateTime?: string
}

/** One page of a list. */
export interface Page<T> {
  records: T[]
  total: number
  pages?: number
}

export interface PageQuery {
  current?: number
  size?: number
}

interface OperationOptions {
  /**
   * Where the payload stands: under `data`, beside `code`, or with no envelope around it (put under `data`).
   * "any" answers as it likes, with a text, a record or nothing: only a refusal says something.
   */
  answer?: AnswerShape
  /** Needs no login. */
  open?: boolean
  /** The module code under which the back end remembers this operation's `searchKey`. */
  history?: string
  /** What the officer reads where it is refused with one of these codes; otherwise what the back end says. */
  refusals?: Record<string, string>
}

export interface OperationInfo extends OperationOptions {
  method: Method
  /** `{name}` in a path is replaced by the parameter of that name. */
  path: string
  travel: Travel
}

/** What is sent together from a queue. */
export interface Batch {
  /** The officer sends it himself and can be asked; false as soon as he has declined. */
  mayAsk: boolean
}

type Arguments<Q> = [Q] extends [void]
  ? []
  : {} extends Q
    ? [params?: Q, batch?: Batch]
    : [params: Q, batch?: Batch]

export interface Operation<
  Q,
  A,
  S extends AnswerShape = 'envelope',
  T extends Travel = Travel,
> extends Readonly<OperationInfo> {
  (...args: Arguments<Q>): Promise<Reply<A, S>>
  readonly travel: T
  /** Types only: never set. */
  readonly types?: { query: Q; answer: A }
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- any operation at all
export type AnyOperation = Operation<any, any, any, any>

type Carrier = (
  operation: OperationInfo,
  params: unknown,
  batch?: Batch,
) => Promise<Envelope & { data?: unknown }>

let carry: Carrier = () => Promise.reject(new Error('Operations were called before the app was started'))

/** The app hands its HTTP client in at start. */
export function setOperationSender(carrier: Carrier) {
  carry = carrier
}

interface Declare<T extends Travel> {
  <Q, A>(path: string, options: OperationOptions & { answer: 'flat' }): Operation<Q, A, 'flat', T>
  <Q, A>(path: string, options?: OperationOptions): Operation<Q, A, 'envelope', T>
}

function declare<T extends Travel>(method: Method, travel: T): Declare<T> {
  return ((path: string, options: OperationOptions = {}) => {
    const info: OperationInfo = { method, path, travel, ...options }
    return Object.assign((params?: unknown, batch?: Batch) => carry(info, params, batch), info)
  }) as Declare<T>
}

export const get = declare('GET', 'query')
export const put = declare('PUT', 'query')
export const del = declare('DELETE', 'query')
export const post = declare('POST', 'json')
/** What it takes stands in the address all the same. */
export const postQuery = declare('POST', 'query')
export const postForm = declare('POST', 'form')
export const delForm = declare('DELETE', 'form')
/** Sends a file: the parameter `file` is the file, the others are fields of the form. */
export const postFile = declare('POST', 'multipart')

/** The one test of success. */
export function ok<A>(reply: Envelope & { data?: A }): reply is Envelope & { data: A }
export function ok<T extends Envelope>(reply: T): reply is T & Required<Omit<T, keyof Envelope>>
export function ok(reply: Envelope) {
  return reply.code === SUCCESS
}

/** An answer, with what is made of its data. */
export async function mapReply<A, B>(asked: Promise<Reply<A>>, read: (data: A) => B): Promise<Reply<B>> {
  const reply = await asked
  return { ...reply, data: reply.data && read(reply.data) }
}
