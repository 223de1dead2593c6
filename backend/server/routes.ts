import type { FastifyInstance } from 'fastify'

export const extraRoutes: ((app: FastifyInstance) => void)[] = []

/** For what is no operation: file downloads, the message socket, stand-ins with a page of their own. */
export function route(add: (app: FastifyInstance) => void) {
  extraRoutes.push(add)
}
