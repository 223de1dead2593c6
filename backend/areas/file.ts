import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { commonApi } from '@/api/common'
import { equipmentApi } from '@/api/equipment'
import { filesApi, type PhotoCaption } from '@/api/file'
import { FILE_PATH } from '@/api/paths'
import { drawCaption } from '../documents/caption'
import { readPicture } from '../documents/readPicture'
import { answer, HttpRefusal, refuse, type SentFile } from '../server/answer'
import { collection } from '../server/collection'
import { contentType, readStoredFile, removeStoredFile, storedPath, storeFile } from '../server/files'
import { pixelCountOf } from '../server/pixels'
import { requireOwn } from '../server/rights'
import { addRoutes } from '../server/routes'
import { accountOf, type Account } from './accounts'
import { APPLICATIONS_FOLDER, mayCompleteApplication } from './applicants'

/**
 * Files that a desktop runs at a click, or that a browser runs with the rights of the app that shows them.
 */
const runnableTypes = new Set(
  '.exe .bat .cmd .com .msi .scr .ps1 .sh .vbs .js .jar .apk .html .htm .svg'.split(' '),
)

/** Who sent each file: only he may delete it. The `id` is the file's stored path. */
const uploads = collection<{ id: string; userId: string }>('uploads', () => [])

export const isSentBy = (address: string, user: Account) =>
  uploads.get(storedPath(address))?.userId === user.id

const LONGEST_CAPTION = 1000

/** Writes the place, time and officer that were sent with a photo onto it; other files stay as they are. */
async function withCaption(file: SentFile, caption: Partial<PhotoCaption>) {
  const { longitude, latitude, userName, date, address } = caption
  const lines = [longitude, latitude, userName, date, address].filter((line) => line !== undefined)
  if (!lines.length) return file
  if (lines.join('').length > LONGEST_CAPTION) refuse('水印内容过长')
  const bytes = await drawCaption(file.bytes, lines).catch(() => refuse('图片无法识别'))
  return { bytes, filename: file.filename.replace(/(\.\w+)?$/, '.jpg') }
}

/** Refuses a broken picture, because nobody could read a paper that holds one. */
async function refuseBrokenPicture({ bytes, filename }: SentFile) {
  const isPicture = pixelCountOf(bytes) !== undefined || /\.(png|jpe?g)$/i.test(filename)
  if (!isPicture) return
  await readPicture(bytes).catch(() => refuse('图片无法识别'))
}

answer(filesApi.upload, async ({ params, file, user, deviceCode }) => {
  const folder = params.uploadPath || 'files'
  const isApplicant = folder === APPLICATIONS_FOLDER && mayCompleteApplication(deviceCode)
  if (!user && !isApplicant) throw new HttpRefusal(401, '登录已失效，请重新登录')
  if (!file?.bytes.length) refuse('文件为空')
  if (runnableTypes.has(extname(file.filename).toLowerCase())) refuse('不支持上传该类型的文件')
  if (!/^[\w/-]+$/.test(folder)) refuse('上传目录有误')
  await refuseBrokenPicture(file)
  const { bytes, filename } = await withCaption(file, params)
  const address = storeFile(bytes, filename, folder)
  if (user) uploads.save({ id: storedPath(address), userId: user.id })
  return address
})

answer(filesApi.delete, ({ params, user }) => {
  const path = storedPath(params.path)
  requireOwn(uploads.get(path) ?? refuse('文件不存在'), user)
  removeStoredFile(path)
  // As a list, because a text would be split at each ",", and the path may hold one.
  uploads.remove([path])
})

/**
 * Stands in for the service that rejects indecent pictures: here one is rejected for this word in its name.
 */
const UNFIT = '敏感'
answer(filesApi.imageContentCheck, ({ params }) => {
  const pictures = params.fileUrls.split(',').filter(Boolean)
  const accepted = pictures.filter((address) => !decodeURIComponent(address).includes(UNFIT))
  return { saveImgs: accepted.join(), disCount: pictures.length - accepted.length }
})

/** The app appends the answer to the address of a preview service. */
answer(commonApi.getPreviewFileUrl, ({ params }) => encodeURIComponent(params.path))

/** Players and applicants fetch files without a login. A ticket opens one file to them for two hours. */
const tickets = new Map<string, { uploadPath: string; name: string; until: number }>()
const TICKET_LASTS = 2 * 60 * 60_000

function newTicket(uploadPath: string, name: string) {
  const ticket = randomUUID()
  tickets.set(ticket, { uploadPath, name, until: Date.now() + TICKET_LASTS })
  return ticket
}

export function withTicket(address: string) {
  const name = new URLSearchParams(address.split('?')[1]).get('name') ?? ''
  return `${address}&ticket=${newTicket(storedPath(address), name)}`
}
export const withoutTicket = (address: string) => address.replace(/&ticket=[\w-]*/, '')

/** An address holds either the file's whole path, or its folder in `uploadPath` and the rest in `name`. */
async function findFile(uploadPath: string, name: string) {
  const bytesAtPath = await readStoredFile(uploadPath)
  if (bytesAtPath) return { bytes: bytesAtPath, type: contentType(uploadPath) }
  const bytesInFolder = await readStoredFile(`${uploadPath}/${name}`)
  return bytesInFolder && { bytes: bytesInFolder, type: contentType(name) }
}

answer(equipmentApi.getvideoUrl, async ({ params }) => {
  const { uploadPath, name = '' } = params
  if (!(await findFile(uploadPath, name))) refuse('文件不存在')
  return `${FILE_PATH}/file/play?ticket=${newTicket(uploadPath, name)}`
})

function ticketOf(request: FastifyRequest) {
  const { ticket: id = '' } = request.query as { ticket?: string }
  const ticket = tickets.get(id)
  return ticket && ticket.until > Date.now() ? ticket : undefined
}

async function download(request: FastifyRequest, reply: FastifyReply) {
  const ticket = ticketOf(request)
  if (!ticket && !accountOf(String(request.headers.token ?? '')))
    return reply.code(401).send('登录已失效，请重新登录')
  const { uploadPath = '', name = '' } = ticket ?? (request.query as Record<string, string>)
  const file = await findFile(uploadPath, name)
  if (!file) return reply.code(404).send('文件不存在')
  reply
    .type(file.type)
    // These two keep a file that somebody has sent from running as a part of the app.
    .header('Content-Security-Policy', 'sandbox')
    .header('X-Content-Type-Options', 'nosniff')
    .header('Content-Disposition', `inline; filename*=UTF-8''${encodeURIComponent(name)}`)
    .header('Accept-Ranges', 'bytes')
  return sendPart(file.bytes, request.headers.range, reply) ?? reply.send(file.bytes)
}

/**
 * Sends the part of a film that a player asks for, to jump within it; phones play no film that comes whole.
 * Nothing is sent when the request asks for no part.
 */
function sendPart(bytes: Buffer, range: string | undefined, reply: FastifyReply) {
  const [, first, last] = range?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!first && !last) return undefined
  // "bytes=-500" asks for the last 500 bytes.
  const from = first ? Number(first) : Math.max(bytes.length - Number(last), 0)
  const to = first && last ? Math.min(Number(last), bytes.length - 1) : bytes.length - 1
  if (from > to) return reply.code(416).header('Content-Range', `bytes */${bytes.length}`).send()
  return reply
    .code(206)
    .header('Content-Range', `bytes ${from}-${to}/${bytes.length}`)
    .send(bytes.subarray(from, to + 1))
}

addRoutes((app) => {
  for (const path of ['download', 'downloadFile', 'downloadFile1', 'play'])
    app.get(`/api${FILE_PATH}/file/${path}`, download)
})
