import type { WebSocket } from '@fastify/websocket'
import type { FastifyReply, FastifyRequest } from 'fastify'
import type { LetterKind } from '@/api/assistant'
import { authorization } from '@/api/modelAddress'
import type { ChatTurn, ModelFrame, ModelRequest } from '@/api/modelWire'
import { isToBreakOff } from '../../server/faults'
import { addRoutes } from '../../server/routes'
import { standIn } from './address'
import { compose } from './compose'

/**
 * This file stands in for the language model, on the same wire: it checks who asks, takes one request, and sends its
 * answer word by word.
 */

/** Where the paths of all sockets begin. */
const SOCKETS = '/websocket'
/** Milliseconds between two words of an answer. */
const PACE = 40
/** How long an address can be used, in milliseconds. */
const ADDRESS_LASTS = 5 * 60_000

/** Refuses callers whose address `address.ts` hasn't signed within the last minutes. */
async function checkSignature(request: FastifyRequest, reply: FastifyReply) {
  const path = request.url.split('?')[0].slice(SOCKETS.length)
  const { authorization: signature = '', date = '' } = request.query as Record<string, string | undefined>
  const expected = authorization(standIn.account, standIn.host, path, date)
  // Reading the query has turned each "+" into a blank.
  const isSigned = signature.replaceAll(' ', '+') === expected
  const isRecent = Date.now() - Date.parse(date) < ADDRESS_LASTS
  if (!isSigned || !isRecent) return reply.code(401).send()
}

/** The status of a frame says which part of the answer it holds. */
const FIRST = 0
const MIDDLE = 1
const LAST = 2

function frame(status: number, content: string): ModelFrame {
  return { header: { code: 0, status }, payload: { choices: { text: [{ content }] } } }
}

const isTurn = (turn: ChatTurn | null) => typeof turn?.role === 'string' && typeof turn.content === 'string'

/** The talk so far, if the message is a valid request whose last turn is the officer's. */
function turnsIn(message: string) {
  try {
    const { header, payload } = JSON.parse(message) as ModelRequest
    const turns = payload.message.text
    const hasAccount = header.app_id === standIn.account.appId
    if (!hasAccount || !Array.isArray(turns) || !turns.every(isTurn)) return undefined
    return turns.at(-1)?.role === 'user' ? turns : undefined
  } catch {
    return undefined
  }
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })

/** Splits a text into words, a part at a time: the time grows with the square of the length. */
const splitIntoWords = (text: string) =>
  (text.match(/[^]{1,1000}/gu) ?? []).flatMap((part) =>
    Array.from(segmenter.segment(part), (one) => one.segment),
  )

function talk(socket: WebSocket, request: FastifyRequest) {
  // An assistant writes one kind of letter. The free chat has none.
  const { letterKind } = request.params as { letterKind?: LetterKind }
  const send = (one: ModelFrame) => socket.send(JSON.stringify(one))
  let timer: ReturnType<typeof setInterval> | undefined
  socket.on('close', () => clearInterval(timer))
  socket.once('message', (message) => {
    const turns = turnsIn(String(message))
    if (!turns) {
      send({ header: { code: 1, message: 'invalid request' } })
      return socket.close()
    }
    const words = splitIntoWords(compose(turns, letterKind))
    // Tests can have the connection break off in the middle of the answer.
    const breakIndex = isToBreakOff(request) ? Math.floor(words.length / 2) : Infinity
    let index = 0
    timer = setInterval(() => {
      if (index >= breakIndex) return socket.terminate()
      const isLast = index === words.length - 1
      let status = index === 0 ? FIRST : MIDDLE
      if (isLast) status = LAST
      send(frame(status, words[index]))
      index++
      if (isLast) clearInterval(timer)
    }, PACE)
  })
}

addRoutes((app) => {
  const options = { websocket: true, preValidation: checkSignature } as const
  app.get(SOCKETS + standIn.chat, options, talk)
  app.get(`${SOCKETS}${standIn.assistants}:letterKind`, options, talk)
})
