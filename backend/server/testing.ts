import type { FastifyInstance } from 'fastify'
import { getDocument, OPS } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { authApi } from '@/api/auth'
import type { OperationInfo } from '@/api/operation'
import { readStored, storedPlace } from './files'
import { addressOf } from './routes'

/** Calls an operation as the app would. */
export async function call(
  app: FastifyInstance,
  { method, path, travel }: OperationInfo,
  params: object = {},
  token = '',
) {
  const how = { method, url: addressOf(path) }
  const reply =
    travel === 'query'
      ? await app.inject({ ...how, headers: { token }, query: params as Record<string, string> })
      : travel === 'form'
        ? await app.inject({
            ...how,
            headers: { token, 'content-type': 'application/x-www-form-urlencoded; charset=utf-8' },
            payload: new URLSearchParams(params as Record<string, string>).toString(),
          })
        : await app.inject({ ...how, headers: { token }, payload: params })
  return reply.statusCode === 200 ? reply.json() : { status: reply.statusCode }
}

/** Signs the nth sample officer in; answers how he calls operations. */
export async function signIn(app: FastifyInstance, officer: number) {
  const loginName = `138000000${String(officer).padStart(2, '0')}`
  const login = { loginMethod: '2', loginAddress: '', loginName, password: 'Zhifa@2026' }
  const { token } = await call(app, authApi.login, login)
  return (operation: OperationInfo, params: object = {}) => call(app, operation, params, token as string)
}

/** What can be read on a stored paper, and how many pictures stand on it, signatures among them. */
export async function readPaper(address: string) {
  const file = new Uint8Array((await readStored(storedPlace(address)))!)
  const paper = await getDocument({ data: file, verbosity: 0 }).promise
  const read = { text: '', pictures: 0 }
  for (let i = 1; i <= paper.numPages; i++) {
    const page = await paper.getPage(i)
    const { items } = await page.getTextContent()
    const { fnArray } = await page.getOperatorList()
    read.text += items.map((item) => ('str' in item ? item.str : '')).join('')
    read.pictures += fnArray.filter((one) => one === OPS.paintImageXObject).length
  }
  return read
}
