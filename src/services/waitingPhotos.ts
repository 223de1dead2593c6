import { filesApi, type PhotoCaption } from '@/api/file'
import { ok } from '@/api/operation'
import { currentUser } from './session'

/** What a photo's record may want to say of it. */
export interface PhotoFacts {
  /** As captions write it; empty for a picture that doesn't know. */
  time: string
  longitude: number | ''
  latitude: number | ''
  address: string
}

export interface NewPhoto {
  /** The record that it belongs to. */
  record: string
  picture: Blob
  /** Of another file than a photo. */
  name?: string
  uploadPath: string
  isRedirect?: 'no'
  caption?: PhotoCaption
  facts: PhotoFacts
}

/** A photo that stays on the phone until its record has it. */
export interface WaitingPhoto extends NewPhoto {
  /** Below 0 for one that this phone can't store: it lives as long as the app. */
  id: number
  /** Another officer on the same phone doesn't see it. */
  officer: string
  /** Where the file service has put it. */
  path?: string
}

export interface UploadedPhoto extends PhotoFacts {
  path: string
  /** Its record may have it already: an earlier try ended before the phone knew. */
  mayBeAttached?: boolean
}

/** Pictures are too large for the device's other store. Some phones never answer. */
function openStore<T>(mode: IDBTransactionMode, work: (photos: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  return new Promise((done, fail) => {
    const opening = indexedDB.open('waitingPhotos', 1)
    opening.onupgradeneeded = () =>
      opening.result.createObjectStore('photos', { keyPath: 'id', autoIncrement: true })
    opening.onerror = () => fail(opening.error)
    opening.onsuccess = () => {
      const database = opening.result
      const transaction = database.transaction('photos', mode)
      const request = work(transaction.objectStore('photos'))
      transaction.oncomplete = () => done(request.result)
      transaction.onabort = () => fail(transaction.error)
      database.close()
    }
  })
}

const LONGEST = 8000

/** Fails when the phone takes too long, though it may still do the work later. */
function inTime<T>(work: Promise<T>): Promise<T> {
  const tooLate = new Promise<never>((_, fail) => setTimeout(fail, LONGEST))
  return Promise.race([work, tooLate])
}

const store: typeof openStore = (mode, work) => inTime(openStore(mode, work))

const officer = () => currentUser()?.id ?? ''

/** A full phone or a private window can't store any. */
let unstored: WaitingPhoto[] = []
let lastUnstored = 0

/** Notes a photo on the phone before anything can happen to it. */
export async function addWaitingPhoto(photo: NewPhoto): Promise<WaitingPhoto> {
  const kept = { ...photo, officer: officer() }
  const adding = openStore('readwrite', (photos) => photos.add(kept))
  try {
    const id = await inTime(adding)
    return { ...kept, id: Number(id) }
  } catch {
    // From here on memory keeps the photo. A copy that the phone stores late would be sent as a second photo.
    adding.then((id) => openStore('readwrite', (photos) => photos.delete(id))).catch(() => {})
    const unstoredPhoto = { ...kept, id: --lastUnstored }
    unstored.push(unstoredPhoto)
    return unstoredPhoto
  }
}

export async function waitingPhotos(isWanted: (record: string) => boolean): Promise<WaitingPhoto[]> {
  const stored = await store<WaitingPhoto[]>('readonly', (photos) => photos.getAll()).catch(() => [])
  return [...stored, ...unstored].filter((photo) => photo.officer === officer() && isWanted(photo.record))
}

export async function removeWaitingPhoto({ id }: WaitingPhoto) {
  if (id > 0) await store('readwrite', (photos) => photos.delete(id))
  else unstored = unstored.filter((photo) => photo.id !== id)
}

const turns = new Map<string, Promise<unknown>>()

/** Whoever sends the photos of a record lets others finish with them first, so that none arrives twice. */
export function inTurn<T>(record: string, work: () => Promise<T>): Promise<T> {
  const turn = (turns.get(record) ?? Promise.resolve()).then(work, work)
  turns.set(record, turn)
  return turn
}

const shown: string[] = []
export const isShown = (record: string) => shown.includes(record)

/** A page that shows a record sends its photos; answers a function that ends this. */
export function markAsShown(record: string) {
  shown.push(record)
  return () => void shown.splice(shown.indexOf(record), 1)
}

/** Sends a photo unless that is done already, and says what went wrong. */
export async function uploadPhoto(photo: WaitingPhoto): Promise<UploadedPhoto | { problem: string }> {
  const { picture, name = 'photo.jpg', uploadPath, isRedirect, caption, facts } = photo
  if (photo.path) return { ...facts, path: photo.path, mayBeAttached: true }
  const file = new File([picture], name, { type: picture.type || 'image/jpeg' })
  const reply = await filesApi.upload({ file, uploadPath, isRedirect, ...caption })
  if (!ok(reply)) return { problem: reply.msg || '上传失败' }
  // What comes next may fail too; the picture need not travel again.
  photo.path = reply.data
  if (photo.id > 0) await store('readwrite', (photos) => photos.put(photo)).catch(() => {})
  return { ...facts, path: reply.data }
}
