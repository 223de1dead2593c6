import { createHmac, randomBytes } from 'node:crypto'
import { modelApi, type Writer } from '@/api/assistant'
import { answer, refuse } from '../../server/answer'
import { setting } from '../../server/settings'

export interface Account {
  appId: string
  key: string
  secret: string
}

/** Where the language model listens: a service with an account in the settings, or the stand-in beside this file. */
const service = setting('MODEL_APP_ID') && {
  account: {
    appId: setting('MODEL_APP_ID'),
    key: setting('MODEL_API_KEY'),
    secret: setting('MODEL_API_SECRET'),
  },
  chat: new URL(setting('MODEL_CHAT_URL')),
}

const hex = (bytes: number) => randomBytes(bytes).toString('hex')

/** The stand-in's own, for as long as it runs. */
export const standInAccount: Account = { appId: hex(4), key: hex(16), secret: hex(16) }
export const STAND_IN = { host: 'localhost', chat: '/model/v3.5/chat', assistants: '/model/v1/assistants/' }

const domains: Record<string, string> = {
  '/v1.1/chat': 'general',
  '/v2.1/chat': 'generalv2',
  '/v3.1/chat': 'generalv3',
  '/v3.5/chat': 'generalv3.5',
}
const ASSISTANTS = 'generalv3.5'

/** What the service checks: who asks for that path, and when. */
export function signature({ key, secret }: Account, host: string, path: string, date: string) {
  const signed = [`host: ${host}`, `date: ${date}`, `GET ${path} HTTP/1.1`].join('\n')
  const items = {
    api_key: key,
    algorithm: 'hmac-sha256',
    headers: 'host date request-line',
    signature: createHmac('sha256', secret).update(signed).digest('base64'),
  }
  const authorization = Object.entries(items).map(([name, value]) => `${name}="${value}"`)
  return Buffer.from(authorization.join(', ')).toString('base64')
}

export function signedQuery(account: Account, host: string, path: string, date: string) {
  const authorization = signature(account, host, path, date)
  return `?authorization=${authorization}&date=${date.replaceAll(' ', '%20')}&host=${host}`
}

function placeOf(writer: Writer) {
  if (!service)
    return { host: STAND_IN.host, path: writer === 'chat' ? STAND_IN.chat : STAND_IN.assistants + writer }
  if (writer === 'chat') return { host: service.chat.host, path: service.chat.pathname }
  const id = setting(writer === 'mail' ? 'MODEL_MAIL_ASSISTANT' : 'MODEL_NOTICE_ASSISTANT')
  return { host: setting('MODEL_ASSISTANT_HOST'), path: `/v1/assistants/${id}` }
}

const writers: string[] = ['chat', 'mail', 'notice'] satisfies Writer[]

answer(modelApi.address, ({ params }) => {
  if (!writers.includes(params.writer)) refuse('智能助手不存在')
  const writer = params.writer as Writer
  const { host, path } = placeOf(writer)
  const account = service ? service.account : standInAccount
  return {
    address:
      (service ? `wss://${host}` : '') + path + signedQuery(account, host, path, new Date().toUTCString()),
    appId: account.appId,
    uid: setting('MODEL_USER_ID') || 'vantelo001',
    domain: writer === 'chat' ? (domains[path.replace(/^\/model/, '')] ?? '') : ASSISTANTS,
  }
})
