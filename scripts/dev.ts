import { createServer } from 'vite'
import { startBackend } from './backend'

/** The app with reloading on change, beside a local back end. */
export async function startDev(port: number, env: Record<string, string> = {}) {
  const backend = await startBackend(env)
  const proxy = Object.fromEntries(
    ['/api', '/tools', '/websocket', '/stand-in'].map((path) => [path, { target: backend.url, ws: true }]),
  )
  const server = await createServer({ server: { port, proxy }, logLevel: 'warn', clearScreen: false })
  await server.listen()
  return { url: server.resolvedUrls!.local[0].replace(/\/$/, ''), server, backend }
}

if (process.argv[1]?.endsWith('dev.ts')) {
  const { url } = await startDev(Number(process.env.PORT ?? 5180), {
    DATA_DIR: process.env.DATA_DIR ?? '.data',
  })
  console.log(`Vantelo is ready: ${url}`)
}
