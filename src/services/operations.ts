import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { normalizeAnswer, type AnswerShapes } from '@/api/normalizeAnswer'
import {
  ok,
  setOperationSender,
  GIVEN_UP,
  REQUEST_NUMBER,
  SENT_AGAIN,
  SIGNED_SINCE,
  SUCCESS,
  type Envelope,
  type OperationInfo,
} from '@/api/operation'
import { LAW_PATH, PDT_PATH } from '@/api/paths'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { FORM, http, JSON_TYPE, type RawAnswer, type RequestDescription } from '@/utils/http'
import { noteIfCovered } from '@/utils/noteIfCovered'
import { storageTool } from '@/utils/storageTool'
import { tip, withLoading } from '@/utils/tipTool'
import { givenUpSignatures } from './givenUp'

type Params = Record<string, unknown>

/** Puts the parameters of an operation where it expects them: into its path, its query or its body. */
function requestOf({ method, path, travel }: OperationInfo, params: Params): RequestDescription {
  const otherParams = { ...params }
  const url = path.replace(/\{(\w+)\}/g, (_, name: string) => {
    const value = otherParams[name]
    delete otherParams[name]
    return encodeURIComponent(String(value ?? ''))
  })
  if (travel === 'json') {
    // Some operations take a list, which the copy above has turned into a record. So the parameters themselves are sent
    // if the path needs none of them.
    const data = url === path ? params : otherParams
    return { url, method, data, header: { 'Content-Type': JSON_TYPE } }
  }
  if (travel === 'form') return { url, method, data: otherParams, header: { 'Content-Type': FORM } }
  // For a GET, `http` puts `data` into the query, too. The contract names a `Content-Type` all the same.
  if (method === 'GET') return { url, method, data: otherParams, header: { 'Content-Type': JSON_TYPE } }
  return { url, method, params: otherParams }
}

/** Returns the answer as it came. */
async function send(operation: OperationInfo, params: unknown): Promise<unknown> {
  if (operation.travel === 'multipart') {
    const { file, ...fields } = params as Params & { file: Blob }
    return http.upload(joinUrl(baseUrl, operation.path), { file, fields })
  }
  const request = requestOf(operation, (params ?? {}) as Params)
  if (operation.answer === 'anyForm') request.anyText = true
  return operation.isWrite ? sendWrite(request) : sendRequest(request)
}

/**
 * Whether a write whose answer was lost is sent again at once:
 * - True once an answer has the header `REQUEST_NUMBER`. Its back end does a write only once, even if that comes again.
 *   Any other back end would store a new record twice.
 * - False again after a write got no answer at any try. Without a network, the officer would otherwise wait three
 *   seconds for each item that he has judged.
 */
let mayRepeat = false

/**
 * Adds the header that names the signatures which the officer has agreed to lose; "-" if there are none. Without this
 * header, as from other apps, the back end takes every change and doesn't look at signatures.
 */
function sendRequest(request: RequestDescription, header?: object) {
  const givenUp = givenUpSignatures().join() || '-'
  return http.request({
    ...request,
    header: { ...request.header, ...header, [GIVEN_UP]: givenUp },
    onHeaders: (headers) => (mayRepeat ||= headers.has(REQUEST_NUMBER)),
  })
}

const UNANSWERED = 'unansweredWrites'
/**
 * How many writes the phone remembers: the latest ones. An inspection alone may bring many: one for each item that the
 * officer has judged without a network.
 */
const MOST_UNANSWERED = 500
/** Thrown when no answer came. */
const LOST = 'lost'
/** After each of these times, in milliseconds, a write whose answer was lost is sent again. */
const PAUSES = [1000, 2000]

/** By the address of an operation, the number of the write that was begun there last. */
const latestNumbers = new Map<string, string>()

/** Whether the back end may have done a request that failed with this. */
function isUnanswered(failure: unknown) {
  // When a status such as 401 has ended the login, `http` throws `undefined`.
  const loginEnded = failure === undefined
  // A status from 502 on comes from a gateway that got no answer itself. Any lower one is the back end's answer.
  // Without a network there is no status at all.
  return !loginEnded && !((failure as RawAnswer).statusCode < 502)
}

/** The numbers of the writes that got no answer, by the hash of what was sent. */
const unansweredWrites = () =>
  new Map(storageTool.data.get<[contentHash: string, number: string][]>(UNANSWERED))

/** Whether a write that failed with this may get its answer a moment later. */
function isWorthRepeating(failure: unknown) {
  if (!isUnanswered(failure)) return false
  // The officer has waited a minute already, or a web page came, such as the sign-in of a public Wi-Fi.
  return !['TimeoutError', 'SyntaxError'].includes((failure as Error).name)
}

/**
 * A phone often loses an answer on its way from one cell to the next, and has a network again a moment later. So the
 * write is sent again before the officer has to hear of it.
 */
async function sendUntilAnswered(request: RequestDescription, number: string) {
  const header = { [REQUEST_NUMBER]: number }
  try {
    return await sendRequest(request, header)
  } catch (failure) {
    let latestFailure = failure
    // Looked at only once: a network that goes after this, as on the way from Wi-Fi to a cell, is often back in time.
    const pauses = mayRepeat && navigator.onLine ? PAUSES : []
    for (const pause of pauses) {
      if (!isWorthRepeating(latestFailure)) break
      await new Promise((resolve) => setTimeout(resolve, pause))
      // The officer may have changed the same record once more meanwhile, and this write mustn't undo that.
      if (number !== latestNumbers.get(request.url)) break
      try {
        const answer = await sendRequest(request, { ...header, [SENT_AGAIN]: 'true' })
        const loginEnded = answer === undefined
        if (loginEnded) break
        return answer
      } catch (laterFailure) {
        latestFailure = laterFailure
      }
    }
    // Even if a later try was refused, the back end may have done the first one. So the write counts as unanswered.
    throw failure
  }
}

/**
 * Sends a request that changes something. If its answer is lost, the back end may have done it all the same. So
 * each write has a number, and the same write sent again has the same number, even after a new start of the
 * app: the back end then does it only once.
 */
async function sendWrite(request: RequestDescription) {
  const contentHash = bytesToHex(sha256(utf8ToBytes(JSON.stringify(request))))
  const earlierNumber = unansweredWrites().get(contentHash)
  const number = earlierNumber ?? bytesToHex(randomBytes(16))
  latestNumbers.set(request.url, number)
  function keepNumber() {
    const unanswered = unansweredWrites().set(contentHash, number)
    storageTool.data.set(UNANSWERED, [...unanswered].slice(-MOST_UNANSWERED))
  }
  // The officer's next try is sent only once. He may have saved something else since the first one: if the app repeated
  // this try, it would get the answer of the first one, and nothing would be done.
  const sendNow = () =>
    earlierNumber ? sendRequest(request, { [REQUEST_NUMBER]: number }) : sendUntilAnswered(request, number)
  try {
    // If something covers the app meanwhile, the phone may end it before the answer comes. So the number is kept then,
    // too.
    const answer = await noteIfCovered(sendNow, keepNumber)
    // `http` answers undefined if the back end said, by an empty `code`, that the login is gone. Nothing was done this
    // time. If the write has a number from an earlier lost answer, that stays stored.
    if (answer === undefined) return undefined
    const unanswered = unansweredWrites()
    const wasUnanswered = unanswered.delete(contentHash)
    if (wasUnanswered) storageTool.data.set(UNANSWERED, [...unanswered])
    return answer
  } catch (failure) {
    if (!isUnanswered(failure)) throw failure
    // A write that has given way to a newer one wasn't tried again, and says little about the network.
    const hasGivenWay = number !== latestNumbers.get(request.url)
    if (!hasGivenWay) mayRepeat = false
    keepNumber()
    tip('未收到服务器答复，请检查网络后重试')
    throw LOST
  }
}

let answerShapes: Promise<AnswerShapes | undefined> | undefined

/**
 * What the types promise of each answer. It is loaded with the first request, so that the app starts sooner. If that
 * fails, the result is undefined, and the next request tries again.
 */
function loadAnswerShapes() {
  return (answerShapes ??= import('virtual:answerShapes').then(
    (file) => file.default,
    () => (answerShapes = undefined),
  ))
}

/** These operations say in `message` why they failed; their `msg` is of no use. */
const REASON_IN_MESSAGE = [PDT_PATH + '/app/pdt/', LAW_PATH + '/app/nzjg/selectGoodsNameList']

type Answer = Envelope & { data?: unknown; signatures?: string[] }

/** Never throws: whatever happens, the screen gets an answer that it can test with `ok`. */
async function answerTo(operation: OperationInfo, params: unknown): Promise<Answer> {
  try {
    // Begins to load while the request is on its way. The result is awaited below.
    loadAnswerShapes()
    const answer = await send(operation, params)
    // `http` answers undefined if an empty code in the answer said that the login is gone. The login page opens by
    // itself. A status that ends the login, such as 401, doesn't come here: `http` throws then, and `failedAnswer`
    // makes the answer.
    if (answer === undefined) return { failed: true, officerKnows: true }
    const envelope = answer as Envelope & { message?: string }
    // These operations answer without an envelope. Only a refusal has one, with a code.
    const hasNoEnvelope = ['bare', 'anyForm'].includes(operation.answer ?? '')
    if (hasNoEnvelope && !envelope?.code)
      return normalizeAnswer(operation, { code: SUCCESS, data: answer }, await loadAnswerShapes())
    if (typeof envelope !== 'object' || !envelope) return { failed: true }
    const { code = '', msg, message } = envelope
    const prefersMessage = REASON_IN_MESSAGE.some((path) => operation.path.startsWith(path))
    const reason = prefersMessage ? message || msg : msg || message
    // For some codes the operation itself says what the officer reads.
    const shownReason = operation.refusals?.[code] || reason
    return normalizeAnswer(operation, { ...envelope, msg: shownReason }, await loadAnswerShapes())
  } catch (failure) {
    return failedAnswer(operation, failure)
  }
}

function failedAnswer(operation: OperationInfo, failure: unknown): Answer {
  if (failure === LOST) return { failed: true, lost: true, officerKnows: true }
  const status = (failure as RawAnswer | undefined)?.statusCode ?? 0
  const answer: Answer = { failed: true }
  if (status === 403) answer.forbidden = true
  // `http` itself tells the officer that his login has ended. It also tells him of the statuses below, except when a
  // file was sent.
  const loginEnded = failure === undefined
  const wasTold = operation.travel !== 'multipart' && [403, 404, 500].includes(status)
  if (loginEnded || wasTold) answer.officerKnows = true
  return answer
}

/**
 * Makes operations work. The back end refuses a change that would remove signatures, unless the officer has agreed to
 * lose them. Then `mayLose` asks him and, if he agrees, adds them to `givenUpSignatures`. Each request but an
 * upload names these, so the change succeeds when it is sent again.
 *
 * All changes that a queue sends together share one `batch`. Once the officer has declined, he isn't asked about the
 * others.
 */
export function startOperations(mayLose = async (..._signatures: string[]) => false) {
  /** One question at a time: other refused changes wait for the same answer. */
  let question: Promise<boolean> | undefined
  setOperationSender(async function carryOut(operation, params, batch = { mayAsk: true }): Promise<Answer> {
    const givenUpBefore = givenUpSignatures().join()
    const reply = await answerTo(operation, params)
    const { code, signatures } = reply
    if (code !== SIGNED_SINCE || !signatures) return reply
    // The officer may have agreed while the request was on its way. Then it is sent again without a question.
    const hasAgreedMeanwhile = givenUpSignatures().join() !== givenUpBefore
    if (!hasAgreedMeanwhile) {
      // The change goes on waiting in its queue, which decides what the officer is told.
      if (!batch.mayAsk) return reply
      question ??= mayLose(...signatures).finally(() => (question = undefined))
      const hasAgreed = await question
      if (!hasAgreed) {
        batch.mayAsk = false
        // An officer who declined knows why nothing has changed, so he isn't told.
        return { ...reply, officerKnows: true }
      }
    }
    return carryOut(operation, params, batch)
  })
}

/**
 * Says why an operation failed, unless the officer has already been told. If neither the answer nor `otherwise` has a
 * text, `tip` says that the network failed.
 */
export function tipFailure(reply: Envelope, otherwise?: string) {
  if (!reply.officerKnows) tip(reply.msg || otherwise)
}

/**
 * Waits for a request, and returns whether it succeeded. If it failed, the officer reads why or, if the answer doesn't
 * say, `otherwise`.
 */
export async function succeedOrTip(request: Promise<Envelope>, otherwise?: string) {
  const reply = await withLoading(request)
  if (!ok(reply)) tipFailure(reply, otherwise)
  return ok(reply)
}
