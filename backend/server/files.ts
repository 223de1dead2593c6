import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { randomUUID } from 'node:crypto'
import { dirname, extname, resolve, sep } from 'node:path'
import { FILE_PATH } from '@/api/paths'
import { afterCommit } from './transaction'

const folder = process.env.DATA_DIR && resolve(process.env.DATA_DIR, 'files')
const memory = new Map<string, Buffer>()

/** Files that are made when they are first asked for, such as sample pictures. */
const makers = new Map<string, () => Buffer | Promise<Buffer>>()
let keeping = false

/** The place of a stored file; undefined for a path that leads out of the store. */
function place(path: string) {
  const clean = path.replaceAll('\\', '/').replace(/^\/+/, '')
  const root = folder ?? '/'
  const full = resolve(root, clean)
  return full.startsWith(root.endsWith(sep) ? root : root + sep) && !clean.split('/').includes('..')
    ? { clean, full }
    : undefined
}

export function fileAddress(path: string, name: string) {
  // A blank that is written "+" would be read as one.
  const query = String(new URLSearchParams({ uploadPath: path, name })).replaceAll('+', '%20')
  return `${FILE_PATH}/file/download?${query}`
}

/** Stores a file under a name of its own; answers the address at which the app finds it. */
export function storeFile(bytes: Buffer, name: string, into = 'files') {
  const path = `${into}/${randomUUID()}${extname(name).toLowerCase()}`
  write(path, bytes)
  return fileAddress(path, name)
}

function write(path: string, bytes: Buffer) {
  const at = place(path)
  if (!at) throw new Error(`${path} lies outside the store`)
  if (folder) {
    mkdirSync(dirname(at.full), { recursive: true })
    // Its own name comes last, so that a half written file is never found.
    const part = at.full + '.part'
    try {
      writeFileSync(part, bytes, { flush: true })
      renameSync(part, at.full)
    } catch (error) {
      // On a full disk it would take what is left.
      rmSync(part, { force: true })
      throw error
    }
  } else memory.set(at.clean, bytes)
}

/** Where a stored file lies, by the address that the app knows it under. */
export function storedPath(address: string) {
  return new URLSearchParams(address.split('?')[1]).get('uploadPath') ?? ''
}

/**
 * Everybody's app fetches with its own login what others attached, so that can be nothing but stored files.
 * `addresses` are joined by ",".
 */
export function areStoredFiles(addresses: string, into = '') {
  return addresses
    .split(',')
    .filter(Boolean)
    .every(
      (address) =>
        address.replace(/^\/?/, '/').startsWith(`${FILE_PATH}/file/download?`) &&
        storedPath(address).startsWith(into),
    )
}

export function removeStoredFile(path: string) {
  const at = place(path)
  if (!at) return
  afterCommit(() => {
    memory.delete(at.clean)
    if (folder) rmSync(at.full, { force: true })
  })
}

export function lazyFile(path: string, name: string, make: () => Buffer | Promise<Buffer>) {
  const made = keeping && folder && !makers.has(path) && make()
  if (made instanceof Buffer) write(path, made)
  makers.set(path, make)
  return fileAddress(path, name)
}

/** What `make` names is stored with the records that it makes: the code names it once. */
export function storingLazyFiles<T>(make: () => T): T {
  const before = keeping
  keeping = true
  try {
    return make()
  } finally {
    keeping = before
  }
}

export async function readStoredFile(path: string): Promise<Buffer | undefined> {
  const at = place(path)
  if (!at) return undefined
  const made = memory.get(at.clean) ?? (await makers.get(at.clean)?.())
  if (made) {
    memory.set(at.clean, made)
    return made
  }
  try {
    return folder ? readFileSync(at.full) : undefined
  } catch {
    return undefined
  }
}

/** No pages: they would run as the app, with its reader's login. */
const types: Record<string, string> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.pdf': 'application/pdf',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.txt': 'text/plain; charset=utf-8',
}

export function contentType(path: string) {
  return types[extname(path).toLowerCase()] ?? 'application/octet-stream'
}
