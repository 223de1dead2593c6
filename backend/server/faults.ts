import type { FastifyReply, FastifyRequest } from 'fastify'
import type { OperationInfo } from '@/api/operation'
import { addressOf } from './routes'

/**
 * What the server does instead of answering: a status, an answer with an empty `code` ("lost"), half an
 * answer ("broken"), a late answer ("slow"), none while the connection stays open ("silent"), or a
 * connection that ends ("cut").
 */
export type Fault =
  400 | 401 | 402 | 403 | 404 | 408 | 500 | 503 | 'lost' | 'slow' | 'silent' | 'broken' | 'cut'

export interface FaultOrder extends Pick<OperationInfo, 'method' | 'path'> {
  fault: Fault
  /** How often it happens; always, unless said otherwise. */
  times?: number
  /** What the answer says. */
  text?: string
}

const LATE = 3000

let ordered: Required<FaultOrder>[] = []

export function orderFault(order: FaultOrder) {
  ordered.push({ times: Infinity, text: '', ...order })
}

export function clearFaults() {
  ordered = []
}

const breaking = new WeakSet<FastifyRequest>()

/** A socket was told to be "broken": it ends in the middle of what it says. */
export const isToBreakOff = (request: FastifyRequest) => breaking.has(request)

/** Stands before every route, so that downloads and sockets can fail like operations. */
export async function playOrderedFault(request: FastifyRequest, reply: FastifyReply) {
  const found = ordered.find(
    ({ method, path, times }) =>
      times > 0 && method === request.method && addressOf(path) === request.routeOptions.url,
  )
  if (!found) return
  found.times--
  switch (found.fault) {
    case 'slow':
      return void (await new Promise((done) => setTimeout(done, LATE)))
    case 'silent':
      return void reply.hijack()
    case 'cut':
      reply.hijack()
      return void request.raw.socket.destroy()
    case 'lost':
      return reply.send({ code: '', msg: found.text })
    case 'broken':
      if (request.ws) return void breaking.add(request)
      return reply.type('application/json').send('{"code":"S0000","data":')
    default:
      return reply.code(found.fault).send(found.text)
  }
}
