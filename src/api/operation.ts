/**
 * One declaration of a back-end operation serves both sides: the app calls it, the local back end answers it. This file
 * imports nothing and reads no settings, so that both can load it.
 */

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
/**
 * How the parameters are sent: in the address, as JSON, as fields of a form, or as a multipart form, which can hold a
 * file.
 */
export type Travel = 'query' | 'json' | 'form' | 'multipart'
type AnswerShape = 'envelope' | 'flat' | 'bare' | 'anyForm'

export const SUCCESS = 'S0000'

/**
 * The header by which the back end knows a write that comes again because its answer was lost. A back end that looks at
 * it sends the header with each answer.
 */
export const REQUEST_NUMBER = 'idempotency-key'
/**
 * The header of a write that the app sends again by itself. If the back end has done it, it answers as the first time,
 * even if the record was changed since: the officer doesn't know of that change, so his write must not replace it.
 */
export const SENT_AGAIN = 'sent-again'

/**
 * The header with the marks (`signatureMark`) of signatures that the officer has agreed to lose. It is "-" if there are
 * none: the back end then refuses any change that would remove a signature. Without the header it takes every change.
 */
export const GIVEN_UP = 'signatures-given-up'
/**
 * The code of a refused change: it would remove signatures that the officer hasn't agreed to lose. The answer names
 * them in `signatures`.
 */
export const SIGNED_SINCE = 'SIGNED'

export interface Envelope {
  /** Missing when the call itself failed. */
  code?: string
  msg?: string
  /** The call got no usable answer. */
  failed?: true
  /** A change got no readable answer, but may have been made. `failed` is set, too. Uploads are never `lost`. */
  lost?: true
  /** The officer has already been told what went wrong. */
  officerKnows?: true
  /** The officer has no right to this, so that trying again is in vain. */
  forbidden?: true
}

export type Reply<A, S extends AnswerShape = 'envelope'> = S extends 'flat'
  ? Envelope & Partial<A>
  : Envelope & { data?: A }

/**
 * A record with the time of its last change. A save sends that time back as it was read, so that the back end can
 * refuse to undo what a colleague has saved since.
 */
export interface WithUpdateTime {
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
   * Where the answer's data stand:
   * - "envelope": under `data`.
   * - "flat": beside `code`.
   * - "bare": with no envelope around them. The app puts them under `data`.
   * - "anyForm": like "bare", but they may be a text, a record or nothing.
   */
  answer?: AnswerShape
  withoutLogin?: boolean
  /** The module code under which the back end remembers this operation's `searchKey`. */
  history?: string
  /** What the officer reads when the back end refuses with one of these codes. For others he reads its own words. */
  refusals?: Record<string, string>
}

export interface OperationInfo extends OperationOptions {
  method: Method
  /** `{name}` in a path is replaced by the parameter of that name. */
  path: string
  travel: Travel
  /** It changes something. So it is sent with a number, by which the back end does it only once after a lost answer. */
  isWrite?: boolean
}

/** What all requests share that a queue sends together. */
export interface Batch {
  /**
   * Whether the app may ask the officer to give up signatures. True if he started the sending himself. Once he has
   * declined, `services/operations.ts` sets it to false, so that the next request doesn't ask him again.
   */
  mayAsk: boolean
}

/** No parameters for an operation that takes none; optional ones if all of its fields may be missing. */
type Arguments<Q> = [Q] extends [void]
  ? []
  : {} extends Q
    ? [params?: Q, batch?: Batch]
    : [params: Q, batch?: Batch]

/** A function that calls the back end, and carries its own declaration. */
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

type Sender = (
  operation: OperationInfo,
  params: unknown,
  batch?: Batch,
) => Promise<Envelope & { data?: unknown }>

let send: Sender = () => Promise.reject(new Error('Operations were called before the app was started'))

/** The app hands its HTTP client in at start. */
export function setOperationSender(sender: Sender) {
  send = sender
}

interface Declare<T extends Travel> {
  <Q, A>(path: string, options: OperationOptions & { answer: 'flat' }): Operation<Q, A, 'flat', T>
  <Q, A>(path: string, options?: OperationOptions): Operation<Q, A, 'envelope', T>
}

function declare<T extends Travel>(method: Method, travel: T, isWrite = method !== 'GET'): Declare<T> {
  return ((path: string, options: OperationOptions = {}) => {
    const info: OperationInfo = { method, path, travel, isWrite, ...options }
    return Object.assign((params?: unknown, batch?: Batch) => send(info, params, batch), info)
  }) as Declare<T>
}

export const get = declare('GET', 'query')
/**
 * For what an officer changes although the contract wants a GET. Two things stay `get`: what the app changes silently,
 * such as a message that it marks as read, and what has to be done anew each time, such as signing out.
 */
export const getToChange = declare('GET', 'query', true)
export const put = declare('PUT', 'query')
export const del = declare('DELETE', 'query')
export const post = declare('POST', 'json')
export const postQuery = declare('POST', 'query')
export const postForm = declare('POST', 'form')
export const delForm = declare('DELETE', 'form')
/** The parameter `file`, if there is one, is the file, the others are fields. */
export const postFile = declare('POST', 'multipart')

/** Mail may be refused within a success: see `isRefusal` in `mailMessage.ts`. */
export function ok<A>(reply: Envelope & { data?: A }): reply is Envelope & { data: A }
/** For "flat" answers. TypeScript then takes their optional fields for present, too, but these may be missing. */
export function ok<T extends Envelope>(reply: T): reply is T & Required<Omit<T, keyof Envelope>>
export function ok(reply: Envelope) {
  return reply.code === SUCCESS
}

/** `convert` isn't called for an answer without data, nor for a refusal, whose data may be anything. */
export async function mapReply<A, B>(asked: Promise<Reply<A>>, convert: (data: A) => B): Promise<Reply<B>> {
  const reply = await asked
  return { ...reply, data: ok(reply) && reply.data ? convert(reply.data) : undefined }
}
