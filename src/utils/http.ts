import { baseUrl, domain, isDecrypt as answersAreEncrypted, joinUrl, TIMEOUT } from './appConfig'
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
  /** A text counts as an answer, even if it claims to be JSON and can't be read as such. */
  anyText?: boolean
  onHeaders?: (headers: Headers) => void
}

/** The error with which a refused request rejects. If the login has ended, the error is `undefined` instead. */
export interface RawAnswer {
  statusCode: number
  data: unknown
  headers: Headers
  config: RequestDescription
}

/** How the back end ended a login. After "expired" a prompt opens, after "refused" and "gone" the login page. */
export type LoginEnd = 'expired' | 'refused' | 'gone'

/** What this file needs of other parts of the app. */
const connections = {
  deviceId: async () => '',
  /** The name under which `fetch` is given a file. On phones it would spoil some letters of the file's own name. */
  sentName: (name: string) => name,
  /** Posts a form with a file that is larger than `LARGEST_FOR_FETCH`. Where it is missing, `fetch` posts any form. */
  postLargeForm: undefined as
    ((url: string, headers: Record<string, string>, form: FormData) => Promise<Response>) | undefined,
  /** Ends the session on the phone, and leads to a new one. */
  loginEnded: (_how: LoginEnd, _text: string): void => {},
}

/** Called at the start of the app. */
export function connectHttp(given: Partial<typeof connections>) {
  Object.assign(connections, given)
}

export const FORM = 'application/x-www-form-urlencoded; charset=utf-8'
export const JSON_TYPE = 'application/json'

/** By contract these operations answer with files, which are never encrypted. `src/api` declares none of them. */
const pathsOfFiles = [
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
]

/** All fields of a form. Those of a record within are named `outer.inner`, items of a list `list[0]`. */
function nestedFields(value: unknown, name = ''): [string, string][] {
  if (value === undefined) return []
  if (value === null) return [[name, '']]
  if (Array.isArray(value)) return value.flatMap((item, i) => nestedFields(item, `${name}[${i}]`))
  if (typeof value === 'object') {
    return Object.entries(value).flatMap(([key, inner]) => nestedFields(inner, name ? `${name}.${key}` : key))
  }
  return [[name, String(value)]]
}

/**
 * The fields of a query or form, records and lists within as JSON. Missing fields are left out, empty texts
 * aren't.
 */
function plainFields(record: object): [string, string][] {
  const fields: [string, string][] = []
  for (const [name, value] of Object.entries(record)) {
    if (value === undefined || value === null) continue
    fields.push([name, typeof value === 'object' ? JSON.stringify(value) : String(value)])
  }
  return fields
}

/** The phone is named only once the officer has agreed to that. */
async function identityHeaders() {
  const headers: Record<string, string> = { domain }
  const token = storageTool.data.get<string>('token')
  if (token) headers.token = token
  if (storageTool.data.get('isAgree') === true) {
    const device = storageTool.data.get<{ deviceId?: string }>('deviceInfo')
    const deviceCode = device?.deviceId || (await connections.deviceId())
    if (deviceCode) headers.deviceCode = deviceCode
  }
  return headers
}

/** Throws if the text can't be the answer. */
function parse(text: string, contentType: string, anyText = false): unknown {
  try {
    return JSON.parse(text)
  } catch (error) {
    // The back end never answers a web page: something on the way, such as the sign-in of a public Wi-Fi, has
    // put it in the answer's place.
    const isWebPage = /^\s*</.test(text)
    const isDamaged = contentType.includes('json') && !anyText
    if (isWebPage || isDamaged) throw error
    return text
  }
}

/** Back ends write null for missing fields. */
function withoutNulls<T>(value: T): T {
  if (typeof value !== 'object' || !value) return value
  for (const [key, inner] of Object.entries(value)) {
    if (inner === null && !Array.isArray(value)) delete value[key as keyof T]
    else withoutNulls(inner)
  }
  return value
}

/** Reads an encrypted answer, which may stand in quotation marks. Anything but a record or a list stays a text. */
function decrypted(body: string) {
  const text = storageTool.crypto.AES.decrypt(body.trim().replace(/^"|"$/g, ''))
  try {
    const value = JSON.parse(text) as unknown
    return typeof value === 'object' && value ? value : text
  } catch {
    return text
  }
}

/**
 * `token` was sent with the request. If it belongs to an earlier login, the answer doesn't end the present one.
 */
function endLogin(how: LoginEnd, text: string, token: string | undefined) {
  const currentToken = storageTool.data.get<string>('token') ?? undefined
  if (token === currentToken) connections.loginEnded(how, text)
}

/**
 * Like `fetch`, but always ends when `signal` aborts. `fetch` alone doesn't on phones: there the system may send the
 * request in place of the web view, and it ignores the signal.
 */
function fetchInTime(url: string, options: RequestInit, signal = AbortSignal.timeout(TIMEOUT)) {
  const aborted = new Promise<never>((_, fail) =>
    signal.addEventListener('abort', () => fail(signal.reason as Error)),
  )
  return Promise.race([fetch(url, { ...options, signal }), aborted])
}

/** Throws a `RawAnswer` if the request was refused. If the login has ended, `undefined` is returned or thrown. */
async function request<T = unknown>(config: RequestDescription): Promise<T | undefined> {
  const method = config.method.toUpperCase()
  const headers = { ...config.header, ...(await identityHeaders()) }
  const query = new URLSearchParams(plainFields(config.params ?? {}))
  let body: string | undefined
  if (method === 'GET') {
    for (const [name, value] of plainFields((config.data as object) ?? {})) query.append(name, value)
  } else if (config.data !== undefined) {
    const type = config.header?.['Content-Type'] ?? ''
    if (type.startsWith('application/x-www-form-urlencoded')) {
      // The back end expects nested names only in a POST of exactly the type `FORM`. Any other form holds records as
      // JSON.
      const hasNestedNames = method === 'POST' && type === FORM
      const fields = hasNestedNames ? nestedFields(config.data) : plainFields(config.data as object)
      body = new URLSearchParams(fields).toString()
    } else {
      headers['Content-Type'] = type || JSON_TYPE
      body = typeof config.data === 'string' ? config.data : JSON.stringify(config.data)
    }
  }
  const queryText = query.toString()
  let url = joinUrl(baseUrl, config.url)
  if (queryText) url += (config.url.includes('?') ? '&' : '?') + queryText
  const response = await fetchInTime(url, { method, headers, body })
  config.onHeaders?.(response.headers)
  const text = await response.text()

  if (response.status !== 200) return throwRefusal(response, text, config, headers.token)
  // By contract the request's path may be any part of a listed one: without "/api" in front, or only its beginning.
  const answersFile = pathsOfFiles.some((listedPath) => listedPath.includes(config.url))
  const isEncrypted = answersAreEncrypted && !answersFile
  const contentType = response.headers.get('content-type') ?? ''
  const answer = withoutNulls(isEncrypted ? decrypted(text) : parse(text, contentType, config.anyText))
  // An empty code says that the login is gone.
  if ((answer as { code?: unknown } | null)?.code === '') {
    endLogin('gone', '', headers.token)
    return undefined
  }
  return answer as T
}

/**
 * Throws the `RawAnswer` of a refused request or, if the login has ended, `undefined`. The officer is told of an ended
 * login and of the statuses 403, 404 and 500. Of any other refusal the caller tells him.
 */
function throwRefusal(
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
    // By contract the loading box goes, too.
    tip('服务器异常')
    hideLoading()
  }
  if (status === 403) tip('权限不足')
  const answer: RawAnswer = { statusCode: status, data: text, headers: response.headers, config }
  throw answer
}

/** In bytes. On phones `fetch` turns a whole file into text, which takes three times its size in memory. */
const LARGEST_FOR_FETCH = 20_000_000

/** How long a slow network, of 1 Mbit/s, takes to send a megabyte. In milliseconds. */
const TIME_PER_MEGABYTE = 8000

/**
 * Sends a file as a multipart form. Unlike `request`, it takes the whole address as `url`, and leaves it to the caller
 * to tell the officer of errors. Only when the login has expired, he is told here, and `undefined` is thrown.
 */
async function upload(
  url: string,
  { file, name = 'file', fields = {} }: { file?: Blob; name?: string; fields?: object },
): Promise<unknown> {
  const size = file?.size ?? 0
  const postLargeForm = size > LARGEST_FOR_FETCH ? connections.postLargeForm : undefined
  const form = new FormData()
  plainFields(fields).forEach(([field, value]) => form.append(field, value))
  const fileName = file instanceof File ? file.name : 'file'
  if (file) form.append(name, file, postLargeForm ? fileName : connections.sentName(fileName))
  const headers = await identityHeaders()
  // No answer can come while a large file is still on its way, so each full megabyte adds to the time.
  const megabytes = Math.floor(size / 1_000_000)
  const signal = AbortSignal.timeout(TIMEOUT + megabytes * TIME_PER_MEGABYTE)
  const response = postLargeForm
    ? await postLargeForm(url, headers, form)
    : await fetchInTime(url, { method: 'POST', headers, body: form }, signal)
  const answer = await response.text()
  if (response.status !== 200) {
    if (response.status === 401 || response.status === 408) {
      endLogin('expired', answer, headers.token)
      throw undefined
    }
    const refusal: Omit<RawAnswer, 'config'> = {
      statusCode: response.status,
      data: answer,
      headers: response.headers,
    }
    throw refusal
  }
  return withoutNulls(answersAreEncrypted ? decrypted(answer) : JSON.parse(answer))
}

/**
 * A large file may take long on a slow network. So this signal aborts only when nothing has arrived for a
 * while: `restart` is called with each piece, `stop` at the end.
 */
function silenceTimeout() {
  const controller = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  const restart = () => {
    stop()
    timer = setTimeout(
      () => controller.abort(new DOMException('Nothing more arrived', 'TimeoutError')),
      TIMEOUT,
    )
  }
  restart()
  return { signal: controller.signal, restart, stop }
}

const typeByFirstLetters = {
  '%PDF-': 'application/pdf',
  '\x89PNG': 'image/png',
  '\xff\xd8\xff': 'image/jpeg',
}

/** File services name the type of a file wrongly or not at all. */
async function withRealType(file: Blob) {
  const firstBytes = new Uint8Array(await file.slice(0, 5).arrayBuffer())
  const firstLetters = String.fromCharCode(...firstBytes)
  for (const [letters, type] of Object.entries(typeByFirstLetters)) {
    if (firstLetters.startsWith(letters)) return new Blob([file], { type })
  }
  return file
}

/**
 * Whether an address only downloads a stored file. Such addresses stand in records that others wrote, and are fetched
 * with the reader's login. If such a record named another operation of the back end, fetching it with the login would
 * do that operation in the reader's name.
 */
export function isDownload(address: string) {
  const url = urlOf(address)
  const path = url.href.startsWith(baseUrl) ? url.pathname.replace(/\/{2,}/g, '/') : ''
  return /^\/api\/file-server\/file\/\w*download\w*$/i.test(path)
}

/** The full address of a file, which may be given as a path of the back end. */
const urlOf = (address: string) => new URL(/^https?:/i.test(address) ? address : joinUrl(baseUrl, address))

/** Files that the back end has made for this officer. Their addresses have no common form. */
const generatedFiles = new Set<string>()

/**
 * Lets `fetchFile` send the login to this path. Call it only with a path that the back end itself has just
 * answered.
 */
export function trustGeneratedFile(path: string) {
  generatedFiles.add(urlOf(path).href)
}

/**
 * The login is sent only for files that the app's own back end stores or has made. `onProgress` gets the share that has
 * arrived, from 0 to 1, for the first time when the server answers.
 */
async function fetchFile(address: string, onProgress?: (share: number) => void): Promise<Blob> {
  const url = urlOf(address).href
  const isGenerated = generatedFiles.has(url)
  const isOfBackEnd = isDownload(url) || (isGenerated && url.startsWith(baseUrl))
  const headers = isOfBackEnd ? await identityHeaders() : undefined
  // A paper that was made anew may have the address of the former one.
  const cache = isGenerated ? 'no-cache' : 'default'
  const timeout = silenceTimeout()
  try {
    const response = await fetchInTime(url, { headers, cache }, timeout.signal)
    if (!response.ok) throw new Error(`${response.status}`)
    const type = response.headers.get('content-type') ?? ''
    // An answer in JSON isn't the file, but says why there is none.
    if (type.includes('json')) throw new Error(((await response.json()) as { msg?: string }).msg)
    if (!response.body) return await withRealType(await response.blob())
    const length = Number(response.headers.get('content-length'))
    const parts: BlobPart[] = []
    let loaded = 0
    onProgress?.(0)
    const reader = response.body.getReader()
    for (;;) {
      const { done, value } = await reader.read()
      if (done) return await withRealType(new Blob(parts, { type }))
      timeout.restart()
      parts.push(value)
      loaded += value.length
      if (length) onProgress?.(Math.min(loaded / length, 1))
    }
  } finally {
    timeout.stop()
  }
}

export const http = { request, upload, fetchFile }
