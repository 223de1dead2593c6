import fastifyStatic from '@fastify/static'
import { existsSync } from 'node:fs'
import { isIPv6, type AddressInfo } from 'node:net'
import { networkInterfaces } from 'node:os'
import { fileURLToPath } from 'node:url'
import { preview } from 'vite'
import { NotUsable } from './server/notUsable'

const { BACKEND: realBackend, PORT = 5180 } = process.env
// An empty HOST counts as none: the server would take it for every address of this machine.
const host = process.env.HOST || 'localhost'

/** Serves the local back end, and with it the app, if that has been built. Answers the port. */
async function serveWithLocalBackend() {
  // Set before the import, because the modules that store records and files read DATA_DIR when they are loaded.
  process.env.DATA_DIR ??= '.data'
  const { createServer } = await import('./server/server')
  // With TOOLS=on the server has routes for tests, which order faults and read the records anew.
  const app = await createServer({ tools: process.env.TOOLS === 'on' })
  const built = fileURLToPath(new URL('../dist', import.meta.url))
  if (existsSync(built)) await app.register(fastifyStatic, { root: built, preCompressed: true })
  await app.listen({ port: Number(PORT), host })
  return (app.server.address() as AddressInfo).port
}

/**
 * Serves the built app, and passes its requests on to a real back end. Answers the port: `PORT`, or the next free one
 * if that is taken.
 */
async function serveWithRealBackend(target: string) {
  if (!/^https?:\/\/./.test(target)) throw new NotUsable(`BACKEND=${target} lacks its https:// or http://.`)
  // Each request names the back end's domain, to `/api` in a header and to `/websocket` in its address. The app names
  // the domain that it was loaded from, which is replaced here.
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

/** Says in a sentence what has to be mended before the server can start; undefined for an unexpected error. */
function startHint(error: Error & { code?: string }) {
  if (error.code === 'EADDRINUSE')
    return `Port ${PORT} is taken, perhaps by a Vantelo that runs already. PORT=5190 takes another.`
  if (error.code === 'ERR_SOCKET_BAD_PORT') return `PORT=${PORT} is no number of a port.`
  if (error.code === 'EADDRNOTAVAIL' || error.code === 'ENOTFOUND')
    return `${host} is no address of this machine. HOST=0.0.0.0 listens on all of them.`
  return error instanceof NotUsable ? error.message : undefined
}

const listensOnAllAddresses = host === '0.0.0.0' || host === '::'

/** The address for a browser on this machine. If `host` is one address of the network, "localhost" doesn't answer. */
function ownAddress(port: number) {
  if (listensOnAllAddresses) return `http://localhost:${port}`
  return `http://${isIPv6(host) ? `[${host}]` : host}:${port}`
}

/** The addresses by which other machines reach this one. */
const networkAddresses = () =>
  Object.values(networkInterfaces())
    .flatMap((addresses = []) => addresses)
    .filter(({ family, internal }) => family === 'IPv4' && !internal)
    .map(({ address }) => address)

try {
  const port = await (realBackend ? serveWithRealBackend(realBackend) : serveWithLocalBackend())
  console.log(`Vantelo is ready: ${ownAddress(port)}`)
  if (listensOnAllAddresses)
    for (const address of networkAddresses())
      console.log(`For others on the network: http://${address}:${port}`)
} catch (error) {
  const hint = startHint(error as Error)
  if (!hint) throw error
  console.error(hint)
  process.exit(1)
}
