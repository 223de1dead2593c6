import fastifyStatic from '@fastify/static'
import { existsSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { preview } from 'vite'

const { BACKEND: target, PORT = 5180 } = process.env
// Set but empty it would mean every address.
const host = process.env.HOST || 'localhost'

/** Serves the built app, and answers it from here. */
async function serveBoth() {
  // The collections read it when they are loaded.
  process.env.DATA_DIR ??= '.data'
  const { createServer } = await import('./server/server')
  const app = await createServer({ tools: process.env.TOOLS === 'on' })
  const built = fileURLToPath(new URL('../dist', import.meta.url))
  if (existsSync(built)) await app.register(fastifyStatic, { root: built, preCompressed: true })
  await app.listen({ port: Number(PORT), host })
  return (app.server.address() as AddressInfo).port
}

/** Serves the built app, and passes what it asks on to a real back end. */
async function serveFor(target: string) {
  // The app takes its own address for the back end's, and says so in every request.
  const domain = new URL(target).host
  const rewrite = (path: string) => path.replace(/([?&]domain=)[^&]*/, `$1${domain}`)
  const proxy = {
    '/api': { target, changeOrigin: true, headers: { domain } },
    '/websocket': { target, changeOrigin: true, ws: true, rewrite },
  }
  const server = await preview({
    preview: { port: Number(PORT), host, proxy, allowedHosts: true },
    logLevel: 'warn',
  })
  return (server.httpServer.address() as AddressInfo).port
}

const port = await (target ? serveFor(target) : serveBoth())
console.log(`Vantelo is ready: http://localhost:${port}`)
