import type { FastifyInstance } from 'fastify'
import { authApi } from '@/api/auth'
import { normalizeAnswer } from '@/api/normalizeAnswer'
import { GIVEN_UP, SUCCESS, type OperationInfo } from '@/api/operation'
import { signatureMark } from '@/rules/signatureMark'
import { readPdf } from '../documents/readPdf'
import { readStoredFile, storedPath } from './files'
import { answerShapes } from './answerShapes'
import { addressOf } from './routes'

/**
 * The answer as the app reads it. If a 'bare' operation succeeded, its data alone, so that tests read their fields as
 * the back end sent them.
 */
function readAnswer(operation: OperationInfo, body: string) {
  // An operation of the kind 'anyForm' answers a mere text. Only its refusals are JSON, in an envelope.
  if (operation.answer === 'anyForm' && !body.startsWith('{"code"'))
    return normalizeAnswer(operation, { code: SUCCESS, data: body }, answerShapes)
  const sent = JSON.parse(body)
  // An operation of the kind 'bare' puts no envelope around its answer, except around refusals.
  if (operation.answer === 'bare' && !sent?.code)
    return normalizeAnswer(operation, { code: SUCCESS, data: sent }, answerShapes).data
  return normalizeAnswer(operation, sent, answerShapes)
}

/** Calls operations for tests that need no browser. Their parameters go into the address or, as JSON, into the body. */
export function callsTo(app: FastifyInstance) {
  /**
   * Answers the HTTP status, the body as it came, and the `answer` as the app reads it. The fields of the `answer`,
   * such as `code` and `data`, also stand beside it.
   */
  async function call(operation: OperationInfo, params: object = {}, token = '', headers: object = {}) {
    const { method, path, travel } = operation
    const sent = travel === 'query' ? { query: params as Record<string, string> } : { payload: params }
    const texts = params as Record<string, string | undefined>
    const filledPath = path.replace(/\{(\w+)\}/g, (gap, name: string) =>
      encodeURIComponent(texts[name] ?? gap),
    )
    const reply = await app.inject({
      method,
      url: addressOf(filledPath),
      headers: { token, ...headers },
      ...sent,
    })
    const answer = reply.statusCode === 200 ? readAnswer(operation, reply.body) : undefined
    return { status: reply.statusCode, body: reply.body, answer, ...answer }
  }

  async function tokenFor(loginName: string): Promise<string> {
    // Method "2" is the login by password. All sample accounts have this password.
    const request = { loginMethod: '2', loginAddress: '', loginName, password: 'Zhifa@2026' }
    const { token, body } = await call(authApi.login, request)
    // Without a login every later call would only be refused, and some tests would pass without having tested anything.
    if (!token) throw new Error(`The login was refused: ${body}`)
    return token
  }
  return { call, tokenFor }
}

/**
 * Signs the nth sample officer in, and answers a function with which he calls operations. A call that is refused by
 * an HTTP status answers only that status. With `givenUp`, the call names the signatures that the officer agreed to
 * lose, so that the back end refuses to remove others. Without it, the back end removes any.
 */
export async function signIn(app: FastifyInstance, officer: number) {
  const { call, tokenFor } = callsTo(app)
  const token = await tokenFor(`138000000${String(officer).padStart(2, '0')}`)
  return async (operation: OperationInfo, params: object = {}, givenUp?: string[]) => {
    // "-" stands for no signature at all.
    const marks = givenUp && { [GIVEN_UP]: givenUp.map(signatureMark).join() || '-' }
    const { status, answer } = await call(operation, params, token, marks)
    return answer ?? { status }
  }
}

/** Reads a stored paper: its text, and how many pictures stand on it. */
export const readPaper = async (address: string) => readPdf((await readStoredFile(storedPath(address)))!)
