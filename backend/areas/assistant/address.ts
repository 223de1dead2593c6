import { createHmac, randomBytes } from 'node:crypto'
import { modelApi, type Writer } from '@/api/assistant'
import { answer, refuse } from '../../server/answer'
import { setting } from '../../server/settings'

interface Account {
  appId: string
  key: string
  secret: string
}

const hex = (bytes: number) => randomBytes(bytes).toString('hex')

/** The stand-in beside this file answers where the settings name no account; its own lasts as long as it runs. */
export const standIn = {
  account: { appId: hex(4), key: hex(16), secret: hex(16) } as Account,
  host: 'localhost',
  chat: '/model/v3.5/chat',
  assistants: '/model/v1/assistants/',
}

const domains: Record<string, string> = {
  '/v1.1/chat': 'general',
  '/v2.1/chat': 'generalv2',
  '/v3.1/chat': 'generalv3',
  '/v3.5/chat': 'generalv3.5',
}
const ASSISTANTS = 'generalv3.5'

const assistants = { mail: 'MODEL_MAIL_ASSISTANT', notice: 'MODEL_NOTICE_ASSISTANT' }

/** Where a writer listens, and as whom he is asked. */
function reach(writer: Writer) {
  const appId = setting('MODEL_APP_ID')
  if (!appId) {
    const { account, host, chat, assistants } = standIn
    return writer === 'chat'
      ? { account, host, path: chat, domain: ASSISTANTS }
      : { account, host, path: assistants + writer, domain: ASSISTANTS }
  }
  const account: Account = { appId, key: setting('MODEL_API_KEY'), secret: setting('MODEL_API_SECRET') }
  if (writer === 'chat') {
    const { host, pathname: path } = new URL(setting('MODEL_CHAT_URL'))
    return { account, host, path, domain: domains[path] ?? '' }
  }
  const path = `/v1/assistants/${setting(assistants[writer])}`
  return { account, host: setting('MODEL_ASSISTANT_HOST'), path, domain: ASSISTANTS }
}

/** Tells the service who asks for that path, and when. */
export function authorization({ key, secret }: Account, host: string, path: string, date: string) {
  const signed = [`host: ${host}`, `date: ${date}`, `GET ${path} HTTP/1.1`].join('\n')
  const items = {
    api_key: key,
    algorithm: 'hmac-sha256',
    headers: 'host date request-line',
    signature: createHmac('sha256', secret).update(signed).digest('base64'),
  }
  const text = Object.entries(items).map(([name, value]) => `${name}="${value}"`)
  return Buffer.from(text.join(', ')).toString('base64')
}

const writers: string[] = ['chat', 'mail', 'notice'] satisfies Writer[]

answer(modelApi.address, ({ params }) => {
  if (!writers.includes(params.writer)) refuse('智能助手不存在')
  const { account, host, path, domain } = reach(params.writer as Writer)
  const date = new Date().toUTCString()
  // The service reads the signature as it stands, and of the date only its blanks in another form.
  const query = `authorization=${authorization(account, host, path, date)}&date=${date.replaceAll(' ', '%20')}&host=${host}`
  return {
    address: `${account === standIn.account ? '' : `wss://${host}`}${path}?${query}`,
    appId: account.appId,
    uid: setting('MODEL_USER_ID'),
    domain,
  }
})
