import type { FastifyInstance } from 'fastify'
import { authApi } from '@/api/auth'
import type { OperationInfo } from '@/api/operation'
import { readPdf } from '../documents/readPdf'
import { readStored, storedPlace } from './files'
import { addressOf } from './routes'

/** Operations as a phone calls them, for tests that need no browser. */
export function callsTo(app: FastifyInstance) {
  async function call({ method, path, travel }: OperationInfo, params: object = {}, token = '') {
    const sent = travel === 'query' ? { query: params as Record<string, string> } : { payload: params }
    const given = params as Record<string, string | undefined>
    const filled = path.replace(/\{(\w+)\}/g, (gap, name: string) => encodeURIComponent(given[name] ?? gap))
    const reply = await app.inject({ method, url: addressOf(filled), headers: { token }, ...sent })
    const isJson = String(reply.headers['content-type']).includes('json')
    return { status: reply.statusCode, body: reply.body, ...(isJson && reply.json()) }
  }

  async function signIn(loginName: string): Promise<string> {
    const request = { loginMethod: '2', loginAddress: '', loginName, password: 'Zhifa@2026' }
    return (await call(authApi.login, request)).token
  }
  return { call, signIn }
}

/** Signs the nth sample officer in; answers how he calls operations. What is refused by status says only that. */
export async function signIn(app: FastifyInstance, officer: number) {
  const { call, signIn: token } = callsTo(app)
  const own = await token(`138000000${String(officer).padStart(2, '0')}`)
  return async (operation: OperationInfo, params: object = {}) => {
    const { status, body } = await call(operation, params, own)
    return status === 200 ? JSON.parse(body) : { status }
  }
}

/** What can be read on a stored paper. */
export const readPaper = async (address: string) => readPdf((await readStored(storedPlace(address)))!)
