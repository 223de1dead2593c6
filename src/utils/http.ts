import { baseUrl, domain, isDecrypt, joinUrl, TIMEOUT } from './appConfig'
import { storageTool } from './storageTool'
import { hideLoading, tip } from './tipTool'

export interface RequestDescription {
  /** A service prefix and the operation's path. */
  url: string
  method: string
  /** The body; of a GET the query. */
  data?: unknown
  /** Fields added to the query. */
  params?: object
  header?: Record<string, string>
  /** A text counts as an answer, whatever type it claims. */
  anyText?: boolean
}

/** What a refused request is rejected with, unless the login ended: then with nothing. */
export interface RawAnswer {
  statusCode: number
  data: unknown
  headers: Headers
  config: RequestDescription
}

/** How the back end ended a login: "expired" is followed by a prompt, the others by the login page. */
export type LoginEnd = 'expired' | 'refused' | 'gone'

const hands = {
  deviceId: async () => '',
  sentName: (name: string) => name,
  loginEnded: (_how: LoginEnd, _text: string): void => {},
}

/** The app tells the client who the device is, how it sends a file's name, and what follows a lost login. */
export function connectHttp(given: Partial<typeof hands>) {
  Object.assign(hands, given)
}

export const FORM = 'application/x-www-form-urlencoded; charset=utf-8'
export const JSON_TYPE = 'application/json'

/** Answers that are files and are never encrypted. */
const httpsUrl = [
  '/pdt-server/law/lawDiscretion/import/template',
  '/pdt-server/law/lawRegulations/import/template',
  '/system-server/sys/user/export',
  '/system-server/sys/user/import/template',
  '/file-server/file/downloadFile1',
  '/file-server/file/downloadFile',
  '/file/pdfDownload',
  '/agri-law-server/check/objects/download/template',
  '/pdt-server/supervises/download/template',
  '/flowable-server/flowable/process/resource/read',
  '/flowable-server/getAppFlowChart/{procDefId}/{procInsId}',
  '/api/flowable-server/flowable/task/download',
  '/api/agri-law-server/check/objects/importData',
  '/api/pdt-server/supervises/download/template',
  '/api/agri-law-server/check/objects/download/template',
  '/api/agri-law-server/checkPerson/download/template',
  '/api/system-server/sys/device/template',
  '/api/system-server/database/dataexcel/dataExcel/downloadTemple',
].join(' ')

/** Nested fields are named `outer.inner`, list items `list[0]`. */
function formFields(value: unknown, name = ''): [string, string][] {
  if (value === undefined) return []
  if (value === null) return [[name, '']]
  if (Array.isArray(value)) return value.flatMap((item, i) => formFields(item, `${name}[${i}]`))
  if (typeof value === 'object') {
    return Object.entries(value).flatMap(([key, inner]) => formFields(inner, name ? `${name}.${key}` : key))
  }
  return [[name, String(value)]]
}

/** Top-level fields as they are; what is not given is not sent, an empty text is. */
function plainFields(record: object): [string, string][] {
  return Object.entries(record).flatMap(([name, value]) =>
    value === undefined || value === null
      ? []
      : [[name, typeof value === 'object' ? JSON.stringify(value) : String(value)]],
  )
}

async function identity() {
  const headers: Record<string, string> = { domain }
  const token = storageTool.data.get<string>('token')
  if (token) headers.token = token
  if (storageTool.data.get('isAgree') === true) {
    const device = storageTool.data.get<{ deviceId?: string }>('deviceInfo')
    const deviceCode = device?.deviceId || (await hands.deviceId())
    if (deviceCode) headers.deviceCode = deviceCode
  }
  return headers
}

function parse(text: string, contentType: string, anyText = false): unknown {
  try {
    return JSON.parse(text)
  } catch (error) {
    // A broken record is a failure, and so is a page that something on the way put in the answer's place.
    if (anyText ? /^\s*</.test(text) : contentType.includes('json')) throw error
    return text
  }
}

/** Services write null for what a record lacks. Here it is missing, so that no screen has to know both. */
function withoutNulls<T>(value: T): T {
  if (typeof value !== 'object' || !value) return value
  for (const [key, inner] of Object.entries(value)) {
    if (inner === null && !Array.isArray(value)) delete value[key as keyof T]
    else withoutNulls(inner)
  }
  return value
}

/** The cipher text comes bare or as JSON text. */
function decrypted(body: string) {
  const text = storageTool.crypto.AES.decrypt(body.trim().replace(/^"|"$/g, ''))
  try {
    const value = JSON.parse(text) as unknown
    return typeof value === 'object' && value ? value : text
  } catch {
    return text
  }
}

/** An answer to a request of an earlier login says nothing about the present one. */
function endLogin(how: LoginEnd, text: string, token: string | undefined) {
  if (token === (storageTool.data.get<string>('token') ?? undefined)) hands.loginEnded(how, text)
}

/** Ends in time, also on a phone, where requests leave by a road of its own that knows no signal. */
function send(url: string, how: RequestInit, signal = AbortSignal.timeout(TIMEOUT)) {
  const late = new Promise<never>((_, fail) =>
    signal.addEventListener('abort', () => fail(signal.reason as Error)),
  )
  return Promise.race([fetch(url, { ...how, signal }), late])
}

async function request<T = unknown>(config: RequestDescription): Promise<T | undefined> {
  const method = config.method.toUpperCase()
  const headers = { ...config.header, ...(await identity()) }
  const type = config.header?.['Content-Type'] ?? ''
  const query = new URLSearchParams(plainFields(config.params ?? {}))
  let body: string | undefined
  if (method === 'GET')
    plainFields((config.data as object) ?? {}).forEach(([name, value]) => query.append(name, value))
  else if (config.data !== undefined) {
    const form = type.startsWith('application/x-www-form-urlencoded')
    const nested = config.method === 'POST' && type === FORM
    if (form)
      body = new URLSearchParams((nested ? formFields : plainFields)(config.data as object)).toString()
    else {
      headers['Content-Type'] = type || JSON_TYPE
      body = typeof config.data === 'string' ? config.data : JSON.stringify(config.data)
    }
  }
  const text = query.toString()
  const url = joinUrl(baseUrl, config.url) + (text && (config.url.includes('?') ? '&' : '?') + text)
  const response = await send(url, { method, headers, body })
  const answer = await response.text()

  if (response.status !== 200) return fail(response, answer, config, headers.token)
  const encrypted = isDecrypt && !httpsUrl.includes(config.url)
  const result = withoutNulls(
    encrypted ? decrypted(answer) : parse(answer, response.headers.get('content-type') ?? '', config.anyText),
  )
  if ((result as { code?: unknown } | null)?.code === '') {
    endLogin('gone', '', headers.token)
    return undefined
  }
  return result as T
}

function fail(
  response: Response,
  text: string,
  config: RequestDescription,
  token: string | undefined,
): never {
  const { status } = response
  if (status === 401 || status === 408) {
    endLogin('expired', text, token)
    throw undefined
  }
  if (status === 402) {
    endLogin('refused', text, token)
    throw undefined
  }
  if (status === 500 || status === 404) {
    tip('服务器异常')
    hideLoading()
  }
  if (status === 403) tip('权限不足')
  const answer: RawAnswer = { statusCode: status, data: text, headers: response.headers, config }
  throw answer
}

/** Sends a file as a multipart form, outside the road above: the caller says what went wrong. */
async function upload(
  url: string,
  { file, name = 'file', fields = {} }: { file?: Blob; name?: string; fields?: object },
): Promise<unknown> {
  const form = new FormData()
  plainFields(fields).forEach(([field, value]) => form.append(field, value))
  if (file) form.append(name, file, hands.sentName(file instanceof File ? file.name : 'file'))
  const headers = await identity()
  const response = await send(url, { method: 'POST', headers, body: form })
  const answer = await response.text()
  if (response.status !== 200) {
    if (response.status === 401 || response.status === 408) endLogin('expired', answer, headers.token)
    throw { statusCode: response.status, data: answer, headers: response.headers } satisfies Omit<
      RawAnswer,
      'config'
    >
  }
  return withoutNulls(isDecrypt ? decrypted(answer) : JSON.parse(answer))
}

/** A large file may take long on a slow network, as long as something goes on arriving. */
function patience() {
  const silence = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const end = () => clearTimeout(timer)
  const heard = () => {
    end()
    timer = setTimeout(() => silence.abort(new DOMException('Nothing more arrived', 'TimeoutError')), TIMEOUT)
  }
  heard()
  return { signal: silence.signal, heard, end }
}

const firstLetters = { '%PDF-': 'application/pdf', '\x89PNG': 'image/png', '\xff\xd8\xff': 'image/jpeg' }

/** File services name a file's type wrongly or not at all; its first letters tell what it is. */
async function typed(file: Blob) {
  const start = String.fromCharCode(...new Uint8Array(await file.slice(0, 5).arrayBuffer()))
  const known = Object.entries(firstLetters).find(([letters]) => start.startsWith(letters))
  return known ? new Blob([file], { type: known[1] }) : file
}

/**
 * Whether an address does nothing but download a stored file. Others chose it, and it is fetched with the
 * reader's login: any other operation would be done in his name.
 */
export function isDownload(address: string) {
  const url = new URL(/^https?:/i.test(address) ? address : joinUrl(baseUrl, address))
  const path = url.href.startsWith(baseUrl) ? url.pathname.replace(/\/{2,}/g, '/') : ''
  return /^\/api\/file-server\/file\/\w*download\w*$/i.test(path)
}

const urlOf = (address: string) =>
  new URL(/^https?:/i.test(address) ? address : joinUrl(baseUrl, address)).href

/** What the back end has made for this officer lies wherever it wants. */
const made = new Set<string>()

/** To be called with the path that such an operation answered, and with no other. */
export const trustGeneratedFile = (path: string) => void made.add(urlOf(path))

/**
 * Fetches a file. The login goes only to where the app's own back end keeps stored ones, or has made one.
 * `onProgress` hears the share that has arrived, 0 once the server has answered.
 */
async function fetchFile(address: string, onProgress?: (share: number) => void): Promise<Blob> {
  const url = urlOf(address)
  const isOwn = isDownload(url) || (made.has(url) && url.startsWith(baseUrl))
  const headers = isOwn ? await identity() : undefined
  // A new paper may lie where the former one did.
  const cache = made.has(url) ? 'no-cache' : 'default'
  const wait = patience()
  try {
    const response = await send(url, { headers, cache }, wait.signal)
    if (!response.ok) throw new Error(`${response.status}`)
    const type = response.headers.get('content-type') ?? ''
    // An envelope in place of a file says why there is none.
    if (type.includes('json')) throw new Error(((await response.json()) as { msg?: string }).msg)
    if (!response.body) return await typed(await response.blob())
    const length = Number(response.headers.get('content-length'))
    const parts: BlobPart[] = []
    let loaded = 0
    onProgress?.(0)
    for (const reader = response.body.getReader(); ;) {
      const { done, value } = await reader.read()
      if (done) return await typed(new Blob(parts, { type }))
      wait.heard()
      parts.push(value)
      loaded += value.length
      if (length) onProgress?.(Math.min(loaded / length, 1))
    }
  } finally {
    wait.end()
  }
}

export const http = { request, upload, fetchFile }
