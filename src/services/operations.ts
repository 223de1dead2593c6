import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, randomBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { ordered, type AnswerShapes } from '@/api/inOrder'
import {
  connectOperations,
  GIVEN_UP,
  REQUEST_NUMBER,
  SIGNED_SINCE,
  SUCCESS,
  type Envelope,
  type OperationInfo,
} from '@/api/operation'
import { LAW_PATH, PDT_PATH } from '@/api/paths'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { FORM, http, JSON_TYPE, type RawAnswer, type RequestDescription } from '@/utils/http'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'
import { givenUpSignatures } from './givenUp'

type Params = Record<string, unknown>

function describe({ method, path, travel }: OperationInfo, params: Params): RequestDescription {
  const rest = { ...params }
  const url = path.replace(/\{(\w+)\}/g, (_, name: string) => {
    const value = rest[name]
    delete rest[name]
    return encodeURIComponent(String(value ?? ''))
  })
  if (travel === 'json')
    return { url, method, data: url === path ? params : rest, header: { 'Content-Type': JSON_TYPE } }
  if (travel === 'form') return { url, method, data: rest, header: { 'Content-Type': FORM } }
  if (method === 'GET') return { url, method, data: rest, header: { 'Content-Type': JSON_TYPE } }
  return { url, method, params: rest }
}

async function send(operation: OperationInfo, params: unknown): Promise<unknown> {
  if (operation.travel === 'multipart') {
    const { file, ...fields } = params as Params & { file: Blob }
    return http.upload(joinUrl(baseUrl, operation.path), { file, fields })
  }
  const request = {
    ...describe(operation, (params ?? {}) as Params),
    ...(operation.answer === 'any' && { anyText: true }),
  }
  // Where nothing is read from the answer, a GET does something too.
  const reads = operation.method === 'GET' && operation.answer !== 'any'
  return reads ? exchange(request) : write(request)
}

/** What the officer has agreed to lose is no part of what a write is known by. */
const exchange = (request: RequestDescription, header?: object) =>
  http.request({
    ...request,
    header: { ...request.header, ...header, [GIVEN_UP]: givenUpSignatures().join() || '-' },
  })

/** Where the numbers of writes stand that got no answer, by what was sent. */
const UNANSWERED = 'unansweredWrites'
const MOST = 20
const LOST = 'lost'

const unanswered = () => new Map(storageTool.data.get<[content: string, number: string][]>(UNANSWERED))

/**
 * A write without an answer may have been done all the same. Sent again as it was, it carries the same
 * number, also when the app was ended in between, so that the back end does it once; changed, it is another.
 */
async function write(request: RequestDescription) {
  const content = bytesToHex(sha256(utf8ToBytes(JSON.stringify(request))))
  const number = unanswered().get(content) ?? bytesToHex(randomBytes(16))
  try {
    const answer = await exchange(request, { [REQUEST_NUMBER]: number })
    const open = unanswered()
    if (open.delete(content)) storageTool.data.set(UNANSWERED, [...open])
    return answer
  } catch (failure) {
    // What a gateway says from 502 on is not the back end's answer.
    if (!failure || (failure as RawAnswer).statusCode < 502) throw failure
    storageTool.data.set(UNANSWERED, [...unanswered().set(content, number)].slice(-MOST))
    tip('未收到服务器答复，请检查网络后重试')
    throw LOST
  }
}

/** Comes along with the first answer, so that the start doesn't wait for it. */
let shapes: Promise<AnswerShapes | undefined> | undefined

function answerShapes() {
  return (shapes ??= import('virtual:answerShapes').then(
    (file) => file.default,
    () => (shapes = undefined),
  ))
}

/** They say in `message` what went wrong, and nothing of use in `msg`: the registries, and the products of a shop. */
const SAY_IN_MESSAGE = [PDT_PATH + '/app/pdt/', LAW_PATH + '/app/nzjg/selectGoodsNameList']

type Answer = Envelope & { data?: unknown; signatures?: string[] }

/** Operations never throw: whatever happens, the screen gets an answer that it can test with `ok`. */
async function answerTo(operation: OperationInfo, params: unknown): Promise<Answer> {
  try {
    answerShapes()
    const answer = await send(operation, params)
    if (answer === undefined) return { failed: true, told: true }
    const envelope = answer as Envelope & { message?: string }
    // Only a refusal comes in an envelope there.
    if (['bare', 'any'].includes(operation.answer ?? '') && !envelope?.code)
      return ordered(operation, { code: SUCCESS, data: answer }, await answerShapes())
    if (typeof envelope !== 'object' || !envelope) return { failed: true }
    const { code = '', msg, message } = envelope
    const said = SAY_IN_MESSAGE.some((path) => operation.path.startsWith(path))
      ? message || msg
      : msg || message
    const reason = operation.refusals?.[code] || said
    return ordered(operation, { ...envelope, msg: reason }, await answerShapes())
  } catch (failure) {
    if (failure === LOST) return { failed: true, lost: true, told: true }
    const status = (failure as RawAnswer | undefined)?.statusCode ?? 0
    return {
      failed: true,
      ...(status === 403 && { forbidden: true as const }),
      // Of a failed upload only a lost login has been told.
      ...((failure === undefined ||
        (operation.travel !== 'multipart' && [403, 404, 500].includes(status))) && {
        told: true,
      }),
    }
  }
}

/** `mayLose` asks the officer about signatures that a change would take off without his knowledge. */
export function startOperations(mayLose = async (..._signatures: string[]) => false) {
  let question: Promise<boolean> | undefined
  connectOperations(async function carry(operation, params, batch = { asks: true }): Promise<Answer> {
    const before = givenUpSignatures().join()
    const reply = await answerTo(operation, params)
    const { code, signatures } = reply
    if (code !== SIGNED_SINCE || !signatures) return reply
    // He may have agreed to it while this was on its way.
    if (givenUpSignatures().join() === before) {
      if (!batch.asks) return reply
      question ??= mayLose(...signatures).finally(() => (question = undefined))
      batch.asks = await question
      // Who was asked knows why nothing has changed.
      if (!batch.asks) return { ...reply, told: true }
    }
    return carry(operation, params, batch)
  })
}

/** Says why an operation failed, unless the officer has already been told. */
export function tipFailure(reply: Envelope, otherwise?: string) {
  if (!reply.told) tip(reply.msg || otherwise)
}
