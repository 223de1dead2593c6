import fastifyStatic from '@fastify/static'
import { existsSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { networkInterfaces } from 'node:os'
import { fileURLToPath } from 'node:url'
import { preview } from 'vite'
import { NotUsable } from './server/notUsable'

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
  if (!/^https?:\/\/./.test(target)) throw new NotUsable(`BACKEND=${target} lacks its https:// or http://.`)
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

/** What whoever starts it can mend, in a sentence. */
function reason(error: Error & { code?: string }) {
  if (error.code === 'EADDRINUSE')
    return `Port ${PORT} is taken, perhaps by a Vantelo that runs already. PORT=5190 takes another.`
  if (error.code === 'ERR_SOCKET_BAD_PORT') return `PORT=${PORT} is no number of a port.`
  if (error.code === 'EADDRNOTAVAIL' || error.code === 'ENOTFOUND')
    return `${host} is no address of this machine. HOST=0.0.0.0 listens on all of them.`
  return error instanceof NotUsable ? error.message : undefined
}

/** By which other machines reach this one. */
const addresses = () =>
  Object.values(networkInterfaces()).flatMap((one = []) =>
    one.filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address),
  )

try {
  const port = await (target ? serveFor(target) : serveBoth())
  console.log(`Vantelo is ready: http://localhost:${port}`)
  if (host === '0.0.0.0')
    for (const address of addresses()) console.log(`For others on the network: http://${address}:${port}`)
} catch (error) {
  const known = reason(error as Error)
  if (!known) throw error
  console.error(known)
  process.exit(1)
}
