import fastifyStatic from '@fastify/static'
import { existsSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { createServer } from './server/server'

const app = await createServer({ tools: process.env.TOOLS === 'on' })
const built = fileURLToPath(new URL('../dist', import.meta.url))
if (existsSync(built)) await app.register(fastifyStatic, { root: built })
await app.listen({ port: Number(process.env.PORT ?? 5180), host: process.env.HOST ?? '0.0.0.0' })
console.log(`Vantelo is ready: http://localhost:${(app.server.address() as AddressInfo).port}`)
