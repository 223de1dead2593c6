import { mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { randomUUID } from 'node:crypto'
import { dirname, extname, resolve, sep } from 'node:path'
import { FILE_PATH } from '@/api/paths'
import { afterCommit } from './transaction'

/** The folder of the stored files. Most tests have none. */
const folder = process.env.DATA_DIR && resolve(process.env.DATA_DIR, 'files')
/** All stored files if there is no folder, and always the lazy files that were asked for since the start. */
const memory = new Map<string, Buffer>()

/** The functions that make files when these are first asked for, by the file's path. */
const makers = new Map<string, () => Buffer | Promise<Buffer>>()
/** Whether `makeRecordsWithFiles` is at work. */
let isStoringLazyFiles = false

/** Undefined for a path that leads out of the store. */
function locate(path: string) {
  const memoryKey = path.replaceAll('\\', '/').replace(/^\/+/, '')
  const root = folder ?? '/'
  const diskPath = resolve(root, memoryKey)
  const liesInStore = diskPath.startsWith(root.endsWith(sep) ? root : root + sep)
  return liesInStore && !memoryKey.split('/').includes('..') ? { memoryKey, diskPath } : undefined
}

export function fileAddress(path: string, name: string) {
  // A blank that is written "+" would be read as a plus sign.
  const query = String(new URLSearchParams({ uploadPath: path, name })).replaceAll('+', '%20')
  return `${FILE_PATH}/file/download?${query}`
}

/** Stores a file under a path that no other file has, and answers the address under which the app downloads it. */
export function storeFile(bytes: Buffer, name: string, into = 'files') {
  const path = `${into}/${randomUUID()}${extname(name).toLowerCase()}`
  write(path, bytes)
  return fileAddress(path, name)
}

function write(path: string, bytes: Buffer) {
  const location = locate(path)
  if (!location) throw new Error(`${path} lies outside the store`)
  if (!folder) {
    memory.set(location.memoryKey, bytes)
    return
  }
  mkdirSync(dirname(location.diskPath), { recursive: true })
  // The file gets its own name only when it is complete, so that nobody reads half of it.
  const unfinishedFile = location.diskPath + '.part'
  try {
    writeFileSync(unfinishedFile, bytes, { flush: true })
    renameSync(unfinishedFile, location.diskPath)
  } catch (error) {
    // On a full disk the unfinished file would take the space that is left.
    rmSync(unfinishedFile, { force: true })
    throw error
  }
}

/** The path of a stored file, by the address under which the app downloads it. */
export function storedPath(address: string) {
  return new URLSearchParams(address.split('?')[1]).get('uploadPath') ?? ''
}

/**
 * Whether all addresses (joined by ",") lead to the store of files, and into its folder `into` if that is given.
 * Whether the files exist isn't checked, and a text without any address passes. Each officer's app downloads with his
 * own login what colleagues attached, so an attachment must not name another address.
 */
export function areFileStoreAddresses(addresses: string, into = '') {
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
  const location = locate(path)
  if (!location) return
  afterCommit(() => {
    memory.delete(location.memoryKey)
    if (folder) rmSync(location.diskPath, { force: true })
  })
}

/**
 * Answers the address of a file that `make` makes when somebody first asks for it. While `makeRecordsWithFiles` is at
 * work, a file that goes to the disk is made at once.
 */
export function lazyFile(path: string, name: string, make: () => Buffer | Promise<Buffer>) {
  // A path that has a maker was named by an earlier call. Then nothing has to be stored here: either that call has
  // stored the file, or it runs at every start, and the file can be made again whenever somebody asks for it.
  if (isStoringLazyFiles && folder && !makers.has(path)) {
    const bytes = make()
    // A promise can't be awaited here, so its file isn't stored. Samples may name such a file only if its `lazyFile`
    // call runs at every start, for instance at the top level of a module.
    if (bytes instanceof Buffer) write(path, bytes)
  }
  makers.set(path, make)
  return fileAddress(path, name)
}

/**
 * Makes records, and at once makes and stores the lazy files that they name. The records are stored for good and never
 * made again, so at the next start nothing would say how to make these files.
 */
export function makeRecordsWithFiles<T>(makeRecords: () => T): T {
  // Samples are made of other samples, so that one call may stand within another.
  const wasStoring = isStoringLazyFiles
  isStoringLazyFiles = true
  try {
    return makeRecords()
  } finally {
    isStoringLazyFiles = wasStoring
  }
}

export async function readStoredFile(path: string): Promise<Buffer | undefined> {
  const location = locate(path)
  if (!location) return undefined
  const bytes = memory.get(location.memoryKey) ?? (await makers.get(location.memoryKey)?.())
  if (bytes) {
    memory.set(location.memoryKey, bytes)
    return bytes
  }
  try {
    return folder ? readFileSync(location.diskPath) : undefined
  } catch {
    return undefined
  }
}

/** There is no HTML among these types: a page would run as part of the app, with the login of whoever opens it. */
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
