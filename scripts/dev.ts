import { createServer } from 'vite'
import { startBackend } from './backend'

/**
 * Serves the app beside a local back end. A change of the code reloads the app, but not the back end. `env` is for the
 * back end. Port 0 stands for any free one.
 */
export async function startDev(port: number, env: Record<string, string> = {}) {
  const backend = await startBackend(env)
  const toBackend = { target: backend.url, ws: true }
  const proxy = {
    '/api': toBackend,
    '/tools': toBackend,
    '/websocket': toBackend,
    '/stand-in': toBackend,
  }
  const server = await createServer({ server: { port, proxy }, logLevel: 'warn', clearScreen: false })
  await server.listen()
  const [url] = server.resolvedUrls!.local
  return { url: url.replace(/\/$/, ''), server, backend }
}

// Other scripts import this file. Only `npm run dev` runs it.
if (process.argv[1]?.endsWith('dev.ts')) {
  const { url } = await startDev(Number(process.env.PORT ?? 5180), {
    DATA_DIR: process.env.DATA_DIR ?? '.data',
  })
  console.log(`Vantelo is ready: ${url}`)
}
