import type { FastifyInstance } from 'fastify'

export const extraRoutes: ((app: FastifyInstance) => void)[] = []

/** For what is no operation: file downloads, the message socket, stand-ins with a page of their own. */
export function addRoutes(add: (app: FastifyInstance) => void) {
  extraRoutes.push(add)
}

/** Where a path is served: operations under "/api", their `{name}` as the router writes it. */
export function addressOf(path: string) {
  const address = /^\/(api|websocket|stand-in|shareApp)\//.test(path) ? path : '/api' + path
  return address.replace(/\{(\w+)\}/g, ':$1')
}
