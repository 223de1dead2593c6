import { siteCheckApi, type PhotoQuery } from '@/api/inspection/siteCheck'
import { ok, type Batch, type Envelope } from '@/api/operation'
import { tipLong } from '@/utils/tipTool'
import { changed } from './changes'
import { askOnlyForCurrentCheck, currentCheck } from './openCheck'
import { currentUser } from './session'
import {
  removeWaitingPhoto,
  inTurn,
  isShown,
  uploadPhoto,
  waitingPhotos,
  type UploadedPhoto,
} from './waitingPhotos'
import { createWaitingSender } from './waitingSender'

/**
 * The photos that officers take for the items of an inspection on site. They wait on the phone until the file
 * service has the picture and the item has the photo.
 */

/** An item of the inspected party itself, or of one of its products. */
export type ItemKindName = 'subject' | 'product'

/**
 * The ids by which requests name the item of a photo. For an item of the party, `productRecordId` is sent too, as an
 * empty text.
 */
export function photoQueryOf(kind: ItemKindName, itemId: string): PhotoQuery {
  return kind === 'subject'
    ? { recordId: itemId, productRecordId: '', inspType: '1' }
    : { productRecordId: itemId, inspType: '2' }
}

const PREFIX = 'inspectionItem'

/**
 * The `record` of a waiting photo: the item of the current inspection that it belongs to. `readRecordKey` reads
 * it.
 */
export const recordKeyOf = (kind: ItemKindName, { id, name }: { id: string; name: string }) =>
  [PREFIX, currentCheck()?.checklistId, kind, id, name].join('/')

export function readRecordKey(key: string) {
  const [, checklistId, kind, itemId, ...nameParts] = key.split('/')
  // The name stands last because it may contain "/" itself.
  return { checklistId, kind: kind as ItemKindName, itemId, itemName: nameParts.join('/') }
}

/**
 * Adds an uploaded photo to its item. Returns the photo's id there, which is missing if the back end doesn't tell it.
 * If the photo couldn't be added, returns the reason as `problem`.
 */
export async function attachPhotoToItem(
  uploaded: UploadedPhoto,
  recordKey: string,
  batch: Batch,
): Promise<{ photoId?: string } | { problem: string }> {
  const { checklistId, kind, itemId, itemName } = readRecordKey(recordKey)
  const item = photoQueryOf(kind, itemId)
  // A reason that the officer has read already isn't repeated.
  const problemOf = ({ msg, officerKnows }: Envelope) => ({
    problem: msg && !officerKnows ? `照片未上传（${itemName}）：${msg}` : '上传失败',
  })
  const idAmong = (photos?: { photoId: string; photoImage: string }[]) =>
    photos?.find((photo) => photo.photoImage === uploaded.path)?.photoId

  if (uploaded.isPossiblyAttached) {
    const stored = await siteCheckApi.getMainItemPicList(item)
    if (!ok(stored)) return problemOf(stored)
    const photoId = idAmong(stored.data)
    if (photoId) return { photoId }
  }
  const photo = {
    checklistId,
    ...item,
    photoPerson: currentUser()?.name ?? '',
    photoDate: uploaded.time,
    photoPlace: uploaded.address,
    inspDesc: itemName,
    photoDesc: '',
    photoImage: uploaded.path,
    lng: uploaded.longitude,
    lat: uploaded.latitude,
  }
  // The officer is asked about the signatures of the inspection that he has open, never about those of another one.
  const batchOfCheck = askOnlyForCurrentCheck(checklistId, batch)
  const reply = await siteCheckApi.saveMainImg(photo, batchOfCheck)
  if (!ok(reply)) return problemOf(reply)
  if (reply.data) return { photoId: reply.data }
  // The back end didn't answer the id. The officer needs it to delete the photo, so it is looked up.
  const stored = await siteCheckApi.getMainItemPicList(item)
  // The photo goes on waiting, and the next try finds it stored.
  if (!ok(stored)) return problemOf(stored)
  return { photoId: idAmong(stored.data) }
}

/** The photos of this officer that wait for items of an inspection, or of all inspections. */
export function waitingItemPhotos(checklistId?: string) {
  // An empty id is that of no inspection, and must not stand for all of them.
  const start = checklistId === undefined ? `${PREFIX}/` : `${PREFIX}/${checklistId}/`
  return waitingPhotos((record) => record.startsWith(start))
}

/**
 * Says by `mayAsk` whether the officer may be asked to give up signatures while photos are sent: only if he sends them
 * himself (`sendItemPhotos(true)`), and only until he declines.
 */
const sharedBatch: Batch = { mayAsk: false }

async function sendPhotosOf(recordKey: string) {
  // The page that shows the item sends its photos itself.
  if (isShown(recordKey)) return
  const photosOfRecord = () => waitingPhotos((key) => key === recordKey)
  for (const photo of await photosOfRecord()) {
    const uploaded = await uploadPhoto(photo)
    // The officer may have deleted the photo during its upload.
    const stillWaits = (await photosOfRecord()).some(({ id }) => id === photo.id)
    if (!stillWaits) continue
    const result =
      'problem' in uploaded ? uploaded : await attachPhotoToItem(uploaded, recordKey, sharedBatch)
    if ('problem' in result) {
      // Only an officer who sends the photos himself (`mayAsk`) reads why one goes on waiting.
      if (sharedBatch.mayAsk) tipLong(result.problem)
      continue
    }
    await removeWaitingPhoto(photo)
    // The officer may have returned to the item meanwhile.
    changed('itemPhoto', readRecordKey(recordKey).itemId)
  }
}

async function sendEach() {
  const recordKeys = new Set((await waitingItemPhotos()).map((photo) => photo.record))
  for (const recordKey of recordKeys) await inTurn(recordKey, () => sendPhotosOf(recordKey))
}

/**
 * Sends the photos that still wait for items which the officer has left. With `true` he sends them himself, so he may
 * be asked to give up signatures.
 */
export const sendItemPhotos = createWaitingSender(sharedBatch, sendEach)

export async function removeWaitingItemPhotos(checklistId: string) {
  for (const photo of await waitingItemPhotos(checklistId)) await removeWaitingPhoto(photo)
}
