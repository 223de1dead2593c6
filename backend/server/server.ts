import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import fastify, { type FastifyReply, type FastifyRequest } from 'fastify'
import { readdirSync } from 'node:fs'
import { LARGEST_FILE } from '@/api/file'
import { GIVEN_UP, REQUEST_NUMBER, SENT_AGAIN, SUCCESS } from '@/api/operation'
import { accountOf } from '../areas/accounts'
import { mayCompleteApplication } from '../areas/applicants'
import {
  operationHandlers,
  HttpRefusal,
  refuse,
  Refusal,
  success,
  type OperationHandler,
  type Call,
  type SentFile,
} from './answer'
import { cleanParams } from './cleanParams'
import { clearFaults, playOrderedFault, orderFault, type FaultOrder } from './faults'
import { parseForm } from './form'
import { cleanAnswer } from './cleanAnswer'
import { rememberSearch } from './history'
import { pixelCountOf } from './pixels'
import { beginRecords, resetCollections } from './collection'
import { doOnce } from './repeated'
import { addressOf, extraRoutes } from './routes'
import { givenUpSignatures } from './signatures'

/** The most bytes of a request without a file. */
const MAX_TEXT = 1024 * 1024
/** Few phones take photos with more pixels. Unpacked, such a picture fills half a gigabyte of memory. */
const MOST_PIXELS = 120e6

/** Each feature area is a file that answers its operations when it is loaded. */
async function loadAreas() {
  const folder = new URL('../areas/', import.meta.url)
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).sort()
  for (const file of files) if (/(?<!\.test)\.ts$/.test(file)) await import(new URL(file, folder).href)
}

async function readMultipart(request: FastifyRequest) {
  const params: Record<string, unknown> = {}
  let file: SentFile | undefined
  for await (const part of request.parts()) {
    if (part.type === 'file')
      file = { filename: part.filename, mimetype: part.mimetype, bytes: await part.toBuffer() }
    else params[part.fieldname] = part.value
  }
  if (file && (pixelCountOf(file.bytes) ?? 0) > MOST_PIXELS) refuse('图片过大')
  return { params, file }
}

async function respond(
  { operation, handler }: OperationHandler,
  request: FastifyRequest,
  reply: FastifyReply,
) {
  reply.header(REQUEST_NUMBER, 'known')
  const token = String(request.headers.token ?? '')
  const user = accountOf(token)
  const deviceCode = String(request.headers.devicecode ?? '')
  const isFile = operation.travel === 'multipart'
  // Without a login only somebody who applies for an account may send a file. Nobody else's file is even read.
  const isAllowedWithoutLogin = operation.withoutLogin && (!isFile || mayCompleteApplication(deviceCode))
  if (!user && !isAllowedWithoutLogin) return reply.code(401).send('登录已失效，请重新登录')
  // A mere text is valid JSON too, but each of its characters would be taken for a field.
  if (typeof (request.body ?? {}) !== 'object') return reply.code(400).send('请求有误')

  try {
    const sent = isFile ? await readMultipart(request) : { params: request.body as object }
    const fields = { ...(request.query as object), ...(request.params as object), ...sent.params }
    const call = {
      ...sent,
      // Some operations take a list instead of fields.
      params: cleanParams(operation, Array.isArray(sent.params) ? sent.params : fields),
      user,
      token,
      deviceCode,
    } as Call
    const requestNumber = request.headers[REQUEST_NUMBER]
    // The same number sent to another operation is another request.
    const pathWithNumber = requestNumber && `${operation.path} ${requestNumber}`
    // The signatures that the officer has agreed to lose, by their marks (`signatureMark`). Other apps don't send this
    // header: their changes are never refused because of a signature.
    const givenUpMarks = request.headers[GIVEN_UP]?.toString().split(',')
    const answer = await givenUpSignatures.run(givenUpMarks, () =>
      doOnce(user?.id ?? deviceCode, pathWithNumber, () => handler(call), SENT_AGAIN in request.headers),
    )
    if (user && operation.history) rememberSearch(user.id, operation.history, call.params)
    const payload = cleanAnswer(operation, answer)
    // Answers of the kinds 'anyForm' and 'bare' have no envelope.
    // With 'anyForm', a text is sent as it is, and a record as JSON.
    if (operation.answer === 'anyForm') return reply.send(payload ?? '')
    // With 'bare', a text is sent as JSON, too.
    if (operation.answer === 'bare')
      return reply.type('application/json').send(JSON.stringify(payload ?? null))
    // With 'flat', the data stand beside the envelope's code.
    return success(operation.answer === 'flat' ? (payload as object) : { data: payload })
  } catch (error) {
    if (error instanceof HttpRefusal) return reply.code(error.status).send(error.message)
    if (!(error instanceof Refusal)) throw error
    // Of some operations the app reads `message`, of all others `msg`.
    return { code: error.code, msg: error.message, message: error.message, ...error.extra }
  }
}

/**
 * With `tools`, the server has two more routes for tests: one orders a fault, the other ends all faults and reads the
 * records anew. Without a folder of records, that leaves only the samples.
 */
export async function createServer({ tools = false } = {}) {
  const app = fastify({
    logger: false,
    bodyLimit: LARGEST_FILE,
    // The app joins its addresses with one "/". Other clients may join a base that ends with one and a path that begins
    // with one.
    rewriteUrl: (request) => request.url!.replace(/^([^?]*)/, (path) => path.replace(/\/{2,}/g, '/')),
    routerOptions: { maxParamLength: 500 },
    // A dictated text is sent in the address, where each Chinese character takes nine.
    http: { maxHeaderSize: 256 * 1024 },
  })
  await app.register(multipart, { limits: { fileSize: LARGEST_FILE } })
  await app.register(websocket, { options: { maxPayload: MAX_TEXT } })
  const asText = { parseAs: 'string', bodyLimit: MAX_TEXT } as const
  app.addContentTypeParser('application/x-www-form-urlencoded', asText, (_, body, done) =>
    done(null, parseForm(String(body))),
  )
  // Fastify's own parser refuses an empty body, but some operations send one that is declared as JSON.
  app.removeContentTypeParser(['application/json', 'text/plain'])
  app.addContentTypeParser('application/json', asText, (_, body, done) => {
    try {
      done(null, body ? JSON.parse(String(body)) : {})
    } catch {
      done(Object.assign(new Error('This is not JSON'), { statusCode: 400 }))
    }
  })
  app.setErrorHandler((error: Error & { statusCode?: number }, request, reply) => {
    if (!error.statusCode || error.statusCode >= 500)
      console.error(request.method, request.url.split('?')[0], error)
    return reply.code(error.statusCode ?? 500).send(error.statusCode ? error.message : '服务器异常')
  })

  app.addHook('preHandler', playOrderedFault)

  await loadAreas()
  // Only now, because a new folder of records gets the samples of all areas.
  beginRecords()
  for (const one of operationHandlers) {
    app.route({
      method: one.operation.method,
      url: addressOf(one.operation.path),
      handler: (request, reply) => respond(one, request, reply),
    })
  }
  for (const add of extraRoutes) add(app)

  if (tools) {
    app.post('/tools/fault', async (request) => {
      orderFault(request.body as FaultOrder)
      return { code: SUCCESS }
    })
    app.post('/tools/reset', async () => {
      resetCollections()
      clearFaults()
      return { code: SUCCESS }
    })
  }
  return app
}
