import { siteCheckApi, type PhotoQuery } from '@/api/inspection/siteCheck'
import { ok, type Batch, type Envelope } from '@/api/operation'
import { tipLong } from '@/utils/tipTool'
import { batchForCheck, currentCheck } from './openCheck'
import { currentUser } from './session'
import {
  removeWaitingPhoto,
  inTurn,
  isShown,
  uploadPhoto,
  waitingPhotos,
  type UploadedPhoto,
} from './waitingPhotos'

/** The photos of a check on site, from where they wait on the phone into the items that they show. */

export type ItemKindName = 'subject' | 'product'

/** How photos name the item of the inspected party, or of one of its products. */
export const photoQueryOf: Record<ItemKindName, (id: string) => PhotoQuery> = {
  subject: (recordId) => ({ recordId, productRecordId: '', inspType: '1' }),
  product: (productRecordId) => ({ productRecordId, inspType: '2' }),
}

const PREFIX = 'inspectionItem'

/** Names an item where photos wait for it, with all that its photos say of it. */
export const recordKeyOf = (kind: ItemKindName, { id, name }: { id: string; name: string }) =>
  [PREFIX, currentCheck()?.checklistId, kind, id, name].join('/')

export const checklistOf = (record: string) => record.split('/')[1]

/** Puts a photo that the file service has into its item, or says why that can't be. */
export async function attachPhotoToItem(
  sent: UploadedPhoto,
  record: string,
  batch: Batch,
): Promise<{ photoId?: string } | { problem: string }> {
  const [, checklistId, kind, id, ...parts] = record.split('/')
  const name = parts.join('/')
  const refused = ({ msg, told }: Envelope) => ({
    problem: msg && !told ? `照片未上传（${name}）：${msg}` : '上传失败',
  })
  const item = photoQueryOf[kind as ItemKindName](id)
  const ownId = (stored?: { photoId: string; photoImage: string }[]) =>
    stored?.find((one) => one.photoImage === sent.path)?.photoId
  if (sent.mayBeAttached) {
    const stored = await siteCheckApi.getMainItemPicList(item)
    if (!ok(stored)) return refused(stored)
    const photoId = ownId(stored.data)
    if (photoId) return { photoId }
  }
  const photo = {
    checklistId,
    ...item,
    photoPerson: currentUser()?.name ?? '',
    photoDate: sent.time,
    photoPlace: sent.address,
    inspDesc: name,
    photoDesc: '',
    photoImage: sent.path,
    lng: sent.longitude,
    lat: sent.latitude,
  }
  const reply = await siteCheckApi.saveMainImg(photo, batchForCheck(checklistId, batch))
  if (!ok(reply)) return refused(reply)
  // Without its id it could never be deleted.
  return { photoId: reply.data || ownId((await siteCheckApi.getMainItemPicList(item)).data) }
}

/** What waits for an inspection, or for all of them. */
export const waitingItemPhotos = (checklistId?: string) =>
  waitingPhotos((record) => record.startsWith(checklistId ? `${PREFIX}/${checklistId}/` : `${PREFIX}/`))

/** What goes by itself asks nothing, until the officer sends it. */
const batch: Batch = { asks: false }

async function sendLeft(record: string) {
  // An item that is open sends its own.
  if (isShown(record)) return
  for (const photo of await waitingPhotos((one) => one === record)) {
    const sent = await uploadPhoto(photo)
    const done = 'problem' in sent ? sent : await attachPhotoToItem(sent, record, batch)
    if (!('problem' in done)) await removeWaitingPhoto(photo)
    else if (batch.asks) tipLong(done.problem)
  }
}

async function sendEach() {
  const records = new Set((await waitingItemPhotos()).map((photo) => photo.record))
  for (const record of records) await inTurn(record, () => sendLeft(record))
  return batch.asks
}

let work: Promise<boolean> | undefined

/** Sends what was left behind in items that the officer has gone on from. Answers as `sendAnswers` does. */
export function sendItemPhotos(byHand = false) {
  batch.asks ||= byHand
  return (work ??= sendEach().finally(() => {
    work = undefined
    batch.asks = false
  }))
}

export async function removeItemPhotos(checklistId: string) {
  for (const photo of await waitingItemPhotos(checklistId)) await removeWaitingPhoto(photo)
}
