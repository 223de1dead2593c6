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
import { pixelsOf } from '../server/pixels'
import { requireOwn } from '../server/rights'
import { addRoutes } from '../server/routes'
import { accountOf, type Account } from './accounts'
import { APPLICATIONS, mayApply } from './applicants'

/** What a desktop runs at a click, and a browser with the rights of the app that shows it. */
const runnable = new Set(
  '.exe .bat .cmd .com .msi .scr .ps1 .sh .vbs .js .jar .apk .html .htm .svg'.split(' '),
)

/** Who sent which file, and so may delete it. */
const uploads = collection<{ id: string; userId: string }>('uploads', () => [])

export const isSentBy = (address: string, user: Account) =>
  uploads.get(storedPath(address))?.userId === user.id

const LONGEST_CAPTION = 1000

/** A photo with the lines that came with it, written onto it in the order in which a caption names them. */
async function captioned(file: SentFile, caption: Partial<PhotoCaption>) {
  const { longitude, latitude, userName, date, address } = caption
  const lines = [longitude, latitude, userName, date, address].filter((line) => line !== undefined)
  if (!lines.length) return file
  if (lines.join('').length > LONGEST_CAPTION) refuse('水印内容过长')
  const bytes = await drawCaption(file.bytes, lines).catch(() => refuse('图片无法识别'))
  return { bytes, filename: file.filename.replace(/(\.\w+)?$/, '.jpg') }
}

/** A paper with a broken one could be read by nobody. */
async function checkPicture({ bytes, filename }: SentFile) {
  if (pixelsOf(bytes) === undefined && !/\.(png|jpe?g)$/i.test(filename)) return
  await readPicture(bytes).catch(() => refuse('图片无法识别'))
}

answer(filesApi.upload, async ({ params, file, user, deviceCode }) => {
  const folder = params.uploadPath || 'files'
  if (!user && !(folder === APPLICATIONS && mayApply(deviceCode)))
    throw new HttpRefusal(401, '登录已失效，请重新登录')
  if (!file?.bytes.length) refuse('文件为空')
  if (runnable.has(extname(file.filename).toLowerCase())) refuse('不支持上传该类型的文件')
  if (!/^[\w/-]+$/.test(folder)) refuse('上传目录有误')
  await checkPicture(file)
  const { bytes, filename } = await captioned(file, params)
  const address = storeFile(bytes, filename, folder)
  if (user) uploads.save({ id: storedPath(address), userId: user.id })
  return address
})

answer(filesApi.delete, ({ params, user }) => {
  const place = storedPath(params.path)
  requireOwn(uploads.get(place), user, '文件不存在')
  removeStoredFile(place)
  uploads.remove([place])
})

/** Stands in for the service that looks at pictures: it goes by their names. */
const UNFIT = '敏感'
answer(filesApi.imageContentCheck, ({ params }) => {
  const asked = params.fileUrls.split(',').filter(Boolean)
  const fit = asked.filter((address) => !decodeURIComponent(address).includes(UNFIT))
  return { saveImgs: fit.join(), disCount: asked.length - fit.length }
})

answer(commonApi.getPreviewFileUrl, ({ params }) => encodeURIComponent(params.path))

/** Players and applicants ask without a login; a ticket names the one file that they may read, for a while. */
const tickets = new Map<string, { uploadPath: string; name: string; until: number }>()
const TICKET_LASTS = 2 * 60 * 60_000

function giveTicket(uploadPath: string, name: string) {
  const ticket = randomUUID()
  tickets.set(ticket, { uploadPath, name, until: Date.now() + TICKET_LASTS })
  return ticket
}

export function withTicket(address: string) {
  const name = new URLSearchParams(address.split('?')[1]).get('name') ?? ''
  return `${address}&ticket=${giveTicket(storedPath(address), name)}`
}
export const withoutTicket = (address: string) => address.replace(/&ticket=[\w-]*/, '')

answer(equipmentApi.getvideoUrl, async ({ params }) => {
  const { uploadPath, name = '' } = params
  if (!((await readStoredFile(uploadPath)) ?? (await readStoredFile(`${uploadPath}/${name}`))))
    refuse('文件不存在')
  return `${FILE_PATH}/file/play?ticket=${giveTicket(uploadPath, name)}`
})

function ticketFor(request: FastifyRequest) {
  const found = tickets.get((request.query as { ticket?: string }).ticket ?? '')
  return found && found.until > Date.now() ? found : undefined
}

async function download(request: FastifyRequest, reply: FastifyReply) {
  const ticket = ticketFor(request)
  if (!ticket && !accountOf(String(request.headers.token ?? '')))
    return reply.code(401).send('登录已失效，请重新登录')
  const { uploadPath = '', name = '' } = ticket ?? (request.query as Record<string, string>)
  // The address holds the file's whole path, or its folder beside its name.
  const whole = await readStoredFile(uploadPath)
  const bytes = whole ?? (await readStoredFile(`${uploadPath}/${name}`))
  if (!bytes) return reply.code(404).send('文件不存在')
  reply
    // What it is stored as, not what this request calls it.
    .type(contentType(whole ? uploadPath : name))
    .header('Content-Security-Policy', 'sandbox')
    .header('X-Content-Type-Options', 'nosniff')
    .header('Content-Disposition', `inline; filename*=UTF-8''${encodeURIComponent(name)}`)
    .header('Accept-Ranges', 'bytes')
  return sendPart(bytes, request.headers.range, reply) ?? reply.send(bytes)
}

/** Players ask for parts, to jump within a film; phones play nothing without. */
function sendPart(bytes: Buffer, range: string | undefined, reply: FastifyReply) {
  const [, first, last] = range?.match(/^bytes=(\d*)-(\d*)$/) ?? []
  if (!first && !last) return undefined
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
