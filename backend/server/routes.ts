import type { FastifyInstance } from 'fastify'

export const extraRoutes: ((app: FastifyInstance) => void)[] = []

/** Adds routes that aren't operations, such as file downloads, the message socket, and pages of stand-ins. */
export function addRoutes(add: (app: FastifyInstance) => void) {
  extraRoutes.push(add)
}

/** Routes that aren't operations are named by their whole address. Its first part is one of these. */
const WHOLE_ADDRESS = /^\/(api|websocket|stand-in|shareApp)\//

/**
 * The address at which an operation or another route is served, in the router's writing: "/law/{id}" is served at
 * "/api/law/:id".
 */
export function addressOf(path: string) {
  const address = WHOLE_ADDRESS.test(path) ? path : '/api' + path
  return address.replace(/\{(\w+)\}/g, ':$1')
}
