import type { FastifyReply, FastifyRequest } from 'fastify'
import type { OperationInfo } from '@/api/operation'
import { addressOf } from './routes'

/**
 * What the server does instead of answering as usual, so that tests can see the app cope: a status, an answer with an
 * empty `code`, by which the app knows that its login is gone ("loginGone"), half an answer ("broken"), a late answer
 * ("slow"), no answer while the connection stays open ("silent"), or a connection that ends ("cut"). Only with
 * "slow" is the operation itself done, after the delay.
 */
export type Fault =
  400 | 401 | 402 | 403 | 404 | 408 | 500 | 503 | 'loginGone' | 'slow' | 'silent' | 'broken' | 'cut'

export interface FaultOrder extends Pick<OperationInfo, 'method' | 'path'> {
  fault: Fault
  /** How often it happens; always, unless said otherwise. */
  times?: number
  /** What the answer says. */
  text?: string
}

/** How long a "slow" answer is held back, in milliseconds. */
const DELAY = 3000

let orders: Required<FaultOrder>[] = []

export function orderFault(order: FaultOrder) {
  orders.push({ times: Infinity, text: '', ...order })
}

export function clearFaults() {
  orders = []
}

const socketsToBreakOff = new WeakSet<FastifyRequest>()

/** Whether the "broken" fault was ordered for this socket. Only the socket of the language model heeds it. */
export const isToBreakOff = (request: FastifyRequest) => socketsToBreakOff.has(request)

/** Runs before every route, so that downloads and sockets can fail as operations do. */
export async function playOrderedFault(request: FastifyRequest, reply: FastifyReply) {
  const order = orders.find(
    ({ method, path, times }) =>
      times > 0 && method === request.method && addressOf(path) === request.routeOptions.url,
  )
  if (!order) return
  order.times--
  switch (order.fault) {
    case 'slow':
      await new Promise((done) => setTimeout(done, DELAY))
      return
    case 'silent':
      reply.hijack()
      return
    case 'cut':
      reply.hijack()
      request.raw.socket.destroy()
      return
    case 'loginGone':
      return reply.send({ code: '', msg: order.text })
    case 'broken':
      if (request.ws) {
        socketsToBreakOff.add(request)
        return
      }
      return reply.type('application/json').send('{"code":"S0000","data":')
    default:
      return reply.code(order.fault).send(order.text)
  }
}
