import fastifyStatic from '@fastify/static'
import { createServer } from './server/server'

const port = Number(process.env.PORT) || 5180
const app = await createServer({ tools: process.env.TOOLS === 'on' })
await app.register(fastifyStatic, { root: new URL('../dist', import.meta.url).pathname })
await app.listen({ port, host: process.env.HOST || '0.0.0.0' })
console.log(`Vantelo is ready: http://localhost:${port}`)
