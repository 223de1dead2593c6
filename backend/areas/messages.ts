import type { WebSocket } from '@fastify/websocket'
import { mailMessageApi, type SocketData } from '@/api/workbench'
import { answer } from '../server/answer'
import { collection } from '../server/collection'
import { route } from '../server/routes'
import { accountOf } from './accounts'
import { notices, onNotice } from './notices'

interface Mail {
  id: string
  fromId: string
  toId: string
  title: string
  content: string
  read: boolean
}

export const mails = collection<Mail>('mails', () => [
  { id: '1', fromId: '9', toId: '1', title: '检查对象名单', content: '见附件，请核对。', read: false },
  { id: '2', fromId: '10', toId: '1', title: '明日会议改期', content: '改至下午三点。', read: true },
])

export function unreadCounts(userId: string): SocketData {
  const mail = mails.filter((one) => one.toId === userId && !one.read).length
  const notify = notices.filter(
    (one) => one.status === 1 && one.recipients.includes(userId) && !one.readers.includes(userId),
  ).length
  return { total: mail + notify, mail, notify, forum: 0 }
}

answer(mailMessageApi.messageUnreadAll, ({ user }) => unreadCounts(user.id))

const pushClients = collection<{ id: string; clientId: string }>('pushClients', () => [])
answer(mailMessageApi.registerPushClient, ({ params, user }) => {
  pushClients.save({ id: user.id, clientId: params.pushClientid })
})

const sockets = new Map<string, Set<WebSocket>>()

/** Tells an officer's open apps that something has come. */
export function pushCounts(userId: string) {
  const counts = JSON.stringify(unreadCounts(userId))
  sockets.get(userId)?.forEach((socket) => socket.send(counts))
}

onNotice(pushCounts)

const PATH = '/websocket/system-server/msgRemindWebSocket/app/:userId'

route((app) => {
  app.get(PATH, { websocket: true }, (socket, request) => {
    const { userId } = request.params as { userId: string }
    const { token = '' } = request.query as { token?: string }
    if (accountOf(token)?.id !== userId) return socket.close(4001)
    const own = sockets.get(userId) ?? new Set()
    sockets.set(userId, own.add(socket))
    socket.on('close', () => own.delete(socket))
  })
})
