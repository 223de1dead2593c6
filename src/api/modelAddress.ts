import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'
import type { ModelAddress, Writer } from './assistant'

/** Where the language model listens, and as whom it is asked. */

export interface ModelAccount {
  appId: string
  key: string
  secret: string
}

interface ModelService {
  /** The same in every officer's request. */
  userId: string
  /** "https://", the host and the path, which also names the model. */
  chat: string
  assistantHost: string
  assistants: Record<Exclude<Writer, 'chat'>, string>
}

/** The name of each version of the model, by the path in its address. A request has to say it as its `domain`. */
const domains: Record<string, string> = {
  '/v1.1/chat': 'general',
  '/v2.1/chat': 'generalv2',
  '/v3.1/chat': 'generalv3',
  '/v3.5/chat': 'generalv3.5',
}
export const ASSISTANTS_DOMAIN = 'generalv3.5'

/** The text that tells the service who asks for a path, and when, signed with the account's secret. */
export function authorization({ key, secret }: ModelAccount, host: string, path: string, date: string) {
  const signedText = [`host: ${host}`, `date: ${date}`, `GET ${path} HTTP/1.1`].join('\n')
  const signature = hmac(sha256, utf8ToBytes(secret), utf8ToBytes(signedText))
  const items = {
    api_key: key,
    algorithm: 'hmac-sha256',
    headers: 'host date request-line',
    signature: btoa(String.fromCharCode(...signature)),
  }
  const assignments = Object.entries(items).map(([name, value]) => `${name}="${value}"`)
  return btoa(assignments.join(', '))
}

/**
 * A path with its authorization as the query. Nothing but the date's blanks is escaped, because the service reads the
 * query as it stands.
 */
export function signedPath(account: ModelAccount, host: string, path: string) {
  const date = new Date().toUTCString()
  const query = `authorization=${authorization(account, host, path, date)}&date=${date.replaceAll(' ', '%20')}&host=${host}`
  return `${path}?${query}`
}

/** The signed address to which one question is sent: to the model, or to its assistant for mails or notices. */
export function modelAddress(account: ModelAccount, service: ModelService, writer: Writer): ModelAddress {
  const url = new URL(
    writer === 'chat'
      ? service.chat
      : `https://${service.assistantHost}/v1/assistants/${service.assistants[writer]}`,
  )
  return {
    address: `wss://${url.host}${signedPath(account, url.host, url.pathname)}`,
    appId: account.appId,
    uid: service.userId,
    domain: writer === 'chat' ? (domains[url.pathname] ?? '') : ASSISTANTS_DOMAIN,
  }
}
