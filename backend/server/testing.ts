import type { FastifyInstance } from 'fastify'
import { authApi } from '@/api/auth'
import { ordered } from '@/api/inOrder'
import { GIVEN_UP, SUCCESS, type OperationInfo } from '@/api/operation'
import { signatureMark } from '@/rules/signatureMark'
import { readPdf } from '../documents/readPdf'
import { readStoredFile, storedPath } from './files'
import { answerShapes } from './answerShapes'
import { addressOf } from './routes'

/** An answer as the app reads it, without the envelope where none came. */
function received(operation: OperationInfo, body: string) {
  // Whatever else it is, only a refusal comes in an envelope there.
  const sent = operation.answer === 'any' && !body.startsWith('{"code"') ? undefined : JSON.parse(body)
  if (operation.answer === 'bare' && !sent?.code)
    return ordered(operation, { code: SUCCESS, data: sent }, answerShapes).data
  return ordered(operation, sent ?? { code: SUCCESS, data: body }, answerShapes)
}

/** Operations as a phone calls them, for tests that need no browser. */
export function callsTo(app: FastifyInstance) {
  async function call(operation: OperationInfo, params: object = {}, token = '', more: object = {}) {
    const { method, path, travel } = operation
    const sent = travel === 'query' ? { query: params as Record<string, string> } : { payload: params }
    const given = params as Record<string, string | undefined>
    const filled = path.replace(/\{(\w+)\}/g, (gap, name: string) => encodeURIComponent(given[name] ?? gap))
    const reply = await app.inject({ method, url: addressOf(filled), headers: { token, ...more }, ...sent })
    const answer = reply.statusCode === 200 ? received(operation, reply.body) : undefined
    return { status: reply.statusCode, body: reply.body, answer, ...answer }
  }

  async function signIn(loginName: string): Promise<string> {
    const request = { loginMethod: '2', loginAddress: '', loginName, password: 'Zhifa@2026' }
    return (await call(authApi.login, request)).token
  }
  return { call, signIn }
}

/**
 * Signs the nth sample officer in; answers how he calls operations. What is refused by status says only that. An app
 * that says which signatures he has given up is refused to remove others.
 */
export async function signIn(app: FastifyInstance, officer: number) {
  const { call, signIn: token } = callsTo(app)
  const own = await token(`138000000${String(officer).padStart(2, '0')}`)
  return async (operation: OperationInfo, params: object = {}, givenUp?: string[]) => {
    const marks = givenUp && { [GIVEN_UP]: givenUp.map(signatureMark).join() || '-' }
    const { status, answer } = await call(operation, params, own, marks)
    return answer ?? { status }
  }
}

/** What can be read on a stored paper. */
export const readPaper = async (address: string) => readPdf((await readStoredFile(storedPath(address)))!)
