import type { WebSocket } from '@fastify/websocket'
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Letter } from '@/api/assistant'
import { authorization } from '@/api/modelAddress'
import type { ChatTurn, ModelFrame, ModelRequest } from '@/api/modelWire'
import { isToBreakOff } from '../../server/faults'
import { addRoutes } from '../../server/routes'
import { standIn } from './address'
import { compose } from './compose'

/**
 * Stands in for the language model, on the same wire: it checks who asks, takes one request, and sends its
 * answer word by word.
 */
const SOCKETS = '/websocket'
const PACE = 40
/** How far the caller's clock may be off. */
const LATE = 5 * 60_000

async function admit(request: FastifyRequest, reply: FastifyReply) {
  const path = request.url.split('?')[0].slice(SOCKETS.length)
  const { authorization: given = '', date = '' } = request.query as Record<string, string | undefined>
  // A query turns "+" into a blank.
  const isSigned = given.replaceAll(' ', '+') === authorization(standIn.account, standIn.host, path, date)
  if (!isSigned || !(Math.abs(Date.now() - Date.parse(date)) < LATE)) return reply.code(401).send()
}

function frame(status: number, content: string): ModelFrame {
  return { header: { code: 0, status }, payload: { choices: { text: [{ content }] } } }
}

const isTurn = (turn: ChatTurn | null) => typeof turn?.role === 'string' && typeof turn.content === 'string'

function questionIn(message: string) {
  try {
    const { header, payload } = JSON.parse(message) as ModelRequest
    const turns = payload.message.text
    const isMine = header.app_id === standIn.account.appId
    return isMine && Array.isArray(turns) && turns.every(isTurn) && turns.at(-1)?.role === 'user'
      ? turns
      : undefined
  } catch {
    return undefined
  }
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })

/** Part by part: the time that it takes grows with the square of a text's length. */
const wordsOf = (text: string) =>
  (text.match(/[^]{1,1000}/gu) ?? []).flatMap((part) =>
    Array.from(segmenter.segment(part), (one) => one.segment),
  )

function talk(socket: WebSocket, request: FastifyRequest) {
  const { letter } = request.params as { letter?: Letter }
  const send = (one: ModelFrame) => socket.send(JSON.stringify(one))
  let timer: ReturnType<typeof setInterval> | undefined
  socket.on('close', () => clearInterval(timer))
  socket.once('message', (message) => {
    const turns = questionIn(String(message))
    if (!turns) {
      send({ header: { code: 1, message: 'invalid request' } })
      return socket.close()
    }
    const pieces = wordsOf(compose(turns, letter))
    const breakAt = isToBreakOff(request) ? Math.floor(pieces.length / 2) : Infinity
    let at = 0
    timer = setInterval(() => {
      if (at >= breakAt) return socket.terminate()
      const isLast = at === pieces.length - 1
      send(frame(isLast ? 2 : at ? 1 : 0, pieces[at]))
      at++
      if (isLast) clearInterval(timer)
    }, PACE)
  })
}

addRoutes((app) => {
  const options = { websocket: true, preValidation: admit } as const
  app.get(SOCKETS + standIn.chat, options, talk)
  app.get(`${SOCKETS}${standIn.assistants}:letter`, options, talk)
})
