import { randomBytes } from 'node:crypto'
import { modelApi, type Writer } from '@/api/assistant'
import { ASSISTANTS_DOMAIN, modelAddress, signedPath, type ModelAccount } from '@/api/modelAddress'
import { answer, refuse } from '../../server/answer'
import { setting } from '../../server/settings'

const hex = (bytes: number) => randomBytes(bytes).toString('hex')

/**
 * Where `standIn.ts` answers in place of the language model, if the settings name no account with one. The
 * stand-in's own account is made anew with each start of the server.
 */
export const standIn = {
  account: { appId: hex(4), key: hex(16), secret: hex(16) } as ModelAccount,
  host: 'localhost',
  chat: '/model/v3.5/chat',
  assistants: '/model/v1/assistants/',
}

const writers: string[] = ['chat', 'mail', 'notice'] satisfies Writer[]

/** The signed address under which the app reaches the language model for one kind of writing. */
answer(modelApi.address, ({ params }) => {
  if (!writers.includes(params.writer)) refuse('智能助手不存在')
  const writer = params.writer as Writer
  const appId = setting('MODEL_APP_ID')
  const userId = setting('APP_MODEL_USER_ID')
  if (!appId) {
    const { account, host, chat, assistants } = standIn
    const path = writer === 'chat' ? chat : assistants + writer
    return {
      address: signedPath(account, host, path),
      appId: account.appId,
      uid: userId,
      // The model wants the `domain` that belongs to its path. The stand-in takes any.
      domain: ASSISTANTS_DOMAIN,
    }
  }
  const account = { appId, key: setting('MODEL_API_KEY'), secret: setting('MODEL_API_SECRET') }
  const service = {
    userId,
    chat: setting('APP_MODEL_CHAT_URL'),
    assistantHost: setting('APP_MODEL_ASSISTANT_HOST'),
    assistants: {
      mail: setting('APP_MODEL_MAIL_ASSISTANT'),
      notice: setting('APP_MODEL_NOTICE_ASSISTANT'),
    },
  }
  return modelAddress(account, service, writer)
})
