import type { WebSocket } from '@fastify/websocket'
import { mailMessageApi, type SocketData, type SysMessage } from '@/api/mailMessage'
import { answer, page } from '../server/answer'
import { collection } from '../server/collection'
import { addRoutes } from '../server/routes'
import { afterCommit } from '../server/transaction'
import { accountOf, type Account } from './accounts'
import { latestFirst } from '../server/now'

/**
 * A message to an officer about one record. Messages aren't stored: each area makes them from its records.
 */
interface Message {
  recordId: string
  /** Differs from that of earlier messages about the same record, so that the officer has to read this one, too. */
  occasion?: string
  title: string
  time: string
  /** The record itself shows that the officer has read it. */
  read?: boolean
}

type Source = (user: Account) => Message[]
const sources: [type: string, source: Source][] = []

/** Each area that has messages for officers calls this when it is loaded. */
export function addMessageSource(type: string, source: Source) {
  sources.push([type, source])
}

/** The messages that officers have opened in their list, or marked as read all at once. */
const markedAsRead = collection<{ id: string }>('seenMessages', () => [])
const markId = (user: Account, messageId: string) => `${user.id}:${messageId}`

function messagesOf(user: Account): SysMessage[] {
  return sources
    .flatMap(([messageType, source]) =>
      source(user).map(({ recordId, occasion = '', title, time, read }) => {
        const id = `${messageType}${recordId}${occasion}`
        return {
          id,
          messageType,
          messageTitle: title,
          recordId,
          // 1: the officer has read it.
          messageStatus: read || markedAsRead.get(markId(user, id)) ? 1 : 0,
          receiveTime: time,
        }
      }),
    )
    .sort((a, b) => latestFirst(a.receiveTime, b.receiveTime))
}

function unreadCounts(user: Account): SocketData {
  const unread = messagesOf(user).filter((one) => !one.messageStatus)
  const count = (type: string) => unread.filter((one) => one.messageType === type).length
  return { total: unread.length, mail: count('mail'), notify: count('notify'), forum: count('forum') }
}

answer(mailMessageApi.messageUnreadAll, ({ user }) => unreadCounts(user))
answer(mailMessageApi.getMessageList, ({ params, user }) => page(messagesOf(user), params))
answer(mailMessageApi.readMessageList, ({ params, user }) => {
  markedAsRead.save({ id: markId(user, params.id) })
  pushUnreadCounts(user.id)
})
answer(mailMessageApi.oneKeyMessageRead, ({ user }) => {
  const unread = messagesOf(user).filter((one) => !one.messageStatus)
  for (const { id } of unread) markedAsRead.save({ id: markId(user, id) })
  pushUnreadCounts(user.id)
})

const announcements = [
  ['system', '系统将于 12 月 24 日 22:00 至 23:00 升级，期间请勿提交文书。', '2026-12-18 16:00:00'],
  [
    'lawProduct',
    '市场抽检发现标称“丰禾牌”的 5% 阿维菌素乳油检出未登记成分，请各大队排查本辖区门店，发现同批次产品先行登记保存。',
    '2026-12-15 10:20:00',
  ],
]
announcements.forEach(([type, title, time], i) =>
  addMessageSource(type, () => [{ recordId: String(i + 1), title, time }]),
)

/** The id of each officer's phone for push messages. This back end stores it, but sends no such messages. */
const pushClients = collection<{ id: string; clientId: string }>('pushClients', () => [])
answer(mailMessageApi.registerPushClient, ({ params, user }) => {
  pushClients.save({ id: user.id, clientId: params.pushClientid })
})

/** The connections of the apps that are open, each with the login that opened it. */
const connections = new Set<{ socket: WebSocket; token: string }>()

/**
 * Sends the officer's open apps how many messages he hasn't read; called after each change of these counts. Also closes
 * all connections whose login has ended, whosever they are.
 */
export function pushUnreadCounts(userId: string) {
  afterCommit(() => {
    for (const { socket, token } of connections) {
      const user = accountOf(token)
      if (!user) socket.close(LOGIN_OVER)
      else if (user.id === userId) socket.send(JSON.stringify(unreadCounts(user)))
    }
  })
}

/** The code with which connections are closed whose login has ended. */
const LOGIN_OVER = 4001
const PATH = '/websocket/system-server/msgRemindWebSocket/app/:userId'

addRoutes((app) => {
  app.get(PATH, { websocket: true }, (socket, request) => {
    const { userId } = request.params as { userId: string }
    const { token = '' } = request.query as { token?: string }
    if (accountOf(token)?.id !== userId) return socket.close(LOGIN_OVER)
    const connection = { socket, token }
    connections.add(connection)
    socket.on('close', () => connections.delete(connection))
  })
})
