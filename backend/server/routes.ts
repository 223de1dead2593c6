import type { FastifyInstance } from 'fastify'

export const extraRoutes: ((app: FastifyInstance) => void)[] = []

/** Adds routes that aren't operations, such as file downloads, the message socket, and pages of stand-ins. */
export function addRoutes(add: (app: FastifyInstance) => void) {
  extraRoutes.push(add)
}

/** The address at which a path is served, in the router's writing: "/law/{id}" is served at "/api/law/:id". */
export function addressOf(path: string) {
  const address = /^\/(api|websocket|stand-in|shareApp)\//.test(path) ? path : '/api' + path
  return address.replace(/\{(\w+)\}/g, ':$1')
}
