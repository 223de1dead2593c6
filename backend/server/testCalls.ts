import type { FastifyInstance } from 'fastify'
import { authApi } from '@/api/auth'
import type { OperationInfo } from '@/api/operation'
import { addressOf } from './routes'

/** Operations as a phone calls them, for tests that need no browser. */
export function callsTo(app: FastifyInstance) {
  async function call({ method, path, travel }: OperationInfo, params: object = {}, token = '') {
    const sent = travel === 'query' ? { query: params as Record<string, string> } : { payload: params }
    const reply = await app.inject({ method, url: addressOf(path), headers: { token }, ...sent })
    const isJson = String(reply.headers['content-type']).includes('json')
    return { status: reply.statusCode, body: reply.body, ...(isJson && reply.json()) }
  }

  async function signIn(loginName: string): Promise<string> {
    const request = { loginMethod: '2', loginAddress: '', loginName, password: 'Zhifa@2026' }
    return (await call(authApi.login, request)).token
  }
  return { call, signIn }
}
