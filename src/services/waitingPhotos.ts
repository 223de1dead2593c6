import { filesApi, type PhotoCaption } from '@/api/file'
import { ok } from '@/api/operation'
import { createQueue } from '@/utils/queue'
import { currentUser } from './session'

export interface PhotoFacts {
  /** Written as in the photo's caption; empty if the picture doesn't tell. */
  time: string
  longitude: number | ''
  latitude: number | ''
  address: string
}

export interface NewPhoto {
  /** Names the record that the photo belongs to, in the form that its page has chosen. */
  record: string
  picture: Blob
  /** The file's name, if it is no photo. */
  name?: string
  uploadPath: string
  /** A field that the file service takes with recordings, copied papers and photos of shops. */
  isRedirect?: 'no'
  caption?: PhotoCaption
  facts: PhotoFacts
}

/** A photo that stays on the phone until its record has it. */
export interface WaitingPhoto extends NewPhoto {
  /** Below 0 for a photo that the phone couldn't store. It is lost when the app ends. */
  id: number
  /** The id of the officer who took it. Others who use the same phone don't see it. */
  officer: string
  /** The path that the file service has given it; missing until it is uploaded. */
  path?: string
}

export interface UploadedPhoto extends PhotoFacts {
  path: string
  /** The record may have the photo already: an earlier attempt may have lost only the answer. */
  isPossiblyAttached?: boolean
}

/** Pictures are too large for `storageTool`. */
function withPhotoStore<T>(
  mode: IDBTransactionMode,
  work: (photos: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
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
      // The database closes only when the transaction has ended.
      database.close()
    }
  })
}

const STORE_TIMEOUT = 8000

/** Rejects when the phone takes too long, though it may still do the work later. Some phones never answer. */
function inTime<T>(work: Promise<T>): Promise<T> {
  const tooLate = new Promise<never>((_, fail) => setTimeout(fail, STORE_TIMEOUT))
  return Promise.race([work, tooLate])
}

const withPhotoStoreInTime: typeof withPhotoStore = (mode, work) => inTime(withPhotoStore(mode, work))

const officerId = () => currentUser()?.id ?? ''

/** Photos that live in memory only, because a full phone or a private window can't store them. */
let unstoredPhotos: WaitingPhoto[] = []
let lastUnstoredId = 0

/** Keeps a new photo on the phone, so that it isn't lost if the upload fails or the app ends. */
export async function addWaitingPhoto(photo: NewPhoto): Promise<WaitingPhoto> {
  const newPhoto = { ...photo, officer: officerId() }
  const adding = withPhotoStore('readwrite', (photos) => photos.add(newPhoto))
  try {
    const id = await inTime(adding)
    return { ...newPhoto, id: Number(id) }
  } catch {
    // From here on memory keeps the photo. A copy that the phone stores late would be sent as a second photo.
    adding.then((id) => withPhotoStore('readwrite', (photos) => photos.delete(id))).catch(() => {})
    lastUnstoredId--
    const unstoredPhoto = { ...newPhoto, id: lastUnstoredId }
    unstoredPhotos.push(unstoredPhoto)
    return unstoredPhoto
  }
}

export async function waitingPhotos(isWanted: (record: string) => boolean): Promise<WaitingPhoto[]> {
  const readingAll = withPhotoStoreInTime<WaitingPhoto[]>('readonly', (photos) => photos.getAll())
  const storedPhotos = await readingAll.catch(() => [])
  return [...storedPhotos, ...unstoredPhotos].filter(
    (photo) => photo.officer === officerId() && isWanted(photo.record),
  )
}

export async function removeWaitingPhoto({ id }: WaitingPhoto) {
  // A photo that the phone can't remove is offered to its record again later. That mustn't hold up the record's save.
  if (id > 0) await withPhotoStoreInTime('readwrite', (photos) => photos.delete(id)).catch(() => {})
  else unstoredPhotos = unstoredPhotos.filter((photo) => photo.id !== id)
}

/** Stores a photo that has changed, unless it was deleted from the phone meanwhile. */
async function updateWaitingPhoto(photo: WaitingPhoto) {
  // `unstoredPhotos` holds this same object, so the change is in memory already.
  if (photo.id < 0) return
  const updating = withPhotoStoreInTime('readwrite', (photos) => {
    const search = photos.openCursor(photo.id)
    search.onsuccess = () => search.result?.update(photo)
    return search
  })
  await updating.catch(() => {})
}

const queues = new Map<string, ReturnType<typeof createQueue>>()

/**
 * Starts `work` on the photos of a record once all earlier work on them has ended, so that no photo is sent
 * twice.
 */
export function inTurn<T>(record: string, work: () => Promise<T>): Promise<T> {
  const queue = queues.get(record) ?? createQueue()
  queues.set(record, queue)
  return queue(work)
}

/** A record is listed once for each open page that shows it. */
const shownRecords: string[] = []
export const isShown = (record: string) => shownRecords.includes(record)

/**
 * Says that a page shows this record and sends its photos, so that `itemPhotos.ts` doesn't send them as well. Returns a
 * function to call when the page shows it no longer.
 */
export function markAsShown(record: string) {
  shownRecords.push(record)
  return () => {
    shownRecords.splice(shownRecords.indexOf(record), 1)
  }
}

/** Sends a photo to the file service, unless it is there already. Returns where it lies, or what went wrong. */
export async function uploadPhoto(photo: WaitingPhoto): Promise<UploadedPhoto | { problem: string }> {
  const { picture, name = 'photo.jpg', uploadPath, isRedirect, caption, facts } = photo
  if (photo.path) return { ...facts, path: photo.path, isPossiblyAttached: true }
  const file = new File([picture], name, { type: picture.type || 'image/jpeg' })
  const reply = await filesApi.upload({ file, uploadPath, isRedirect, ...caption })
  if (!ok(reply)) return { problem: reply.msg || '上传失败' }
  // The path is kept: if the photo can't be added to its record now, the next attempt needn't upload it again.
  photo.path = reply.data
  await updateWaitingPhoto(photo)
  return { ...facts, path: reply.data }
}
