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
  id: number
  /** Another officer on the same phone doesn't see it. */
  officer: string
  /** Where the file service has put it. */
  path?: string
}

export interface SentPhoto extends PhotoFacts {
  path: string
}

/** Pictures are too large for the device's other store. */
function store<T>(mode: IDBTransactionMode, work: (photos: IDBObjectStore) => IDBRequest<T>): Promise<T> {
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

const officer = () => currentUser()?.id ?? ''

/** Notes a photo on the phone before anything can happen to it. */
export async function keepPhoto(photo: NewPhoto): Promise<WaitingPhoto> {
  const kept = { ...photo, officer: officer() }
  return { ...kept, id: Number(await store('readwrite', (photos) => photos.add(kept))) }
}

export async function waitingPhotos(isWanted: (record: string) => boolean): Promise<WaitingPhoto[]> {
  const all = await store<WaitingPhoto[]>('readonly', (photos) => photos.getAll())
  return all.filter((photo) => photo.officer === officer() && isWanted(photo.record))
}

export async function dropPhoto({ id }: WaitingPhoto) {
  await store('readwrite', (photos) => photos.delete(id))
}

/** Sends a photo unless that is done already, and says what went wrong. */
export async function sendPhoto(photo: WaitingPhoto): Promise<SentPhoto | { problem: string }> {
  const { picture, name = 'photo.jpg', uploadPath, isRedirect, caption, facts } = photo
  if (photo.path) return { ...facts, path: photo.path }
  const file = new File([picture], name, { type: picture.type || 'image/jpeg' })
  const reply = await filesApi.upload({ file, uploadPath, isRedirect, ...caption })
  if (!ok(reply)) return { problem: reply.msg || '上传失败' }
  // What comes next may fail too; the picture need not travel again.
  photo.path = reply.data
  await store('readwrite', (photos) => photos.put(photo))
  return { ...facts, path: reply.data }
}
