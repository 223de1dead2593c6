import { ok } from '@/api/operation'
import { siteCheckApi } from '@/api/inspection/siteCheck'
import { photoOf, type Photo } from '@/components/photo/photoPage'
import { checkInHand } from '@/services/openCheck'
import { currentUser } from '@/services/session'
import { dropPhoto, sendPhoto, waitingPhotos, type SentPhoto } from '@/services/waitingPhotos'
import { itemKinds, type ItemKindName, type WalkedItem } from './checkedItems'

const PREFIX = 'inspectionItem'

/** Names an item where photos wait for it, with all that its photos say of it. */
export const recordOf = (kind: ItemKindName, { id, name }: WalkedItem) =>
  [PREFIX, checkInHand()?.checklistId, kind, id, name].join('/')

/** Puts a photo that the file service has into its item. */
export async function attachPhoto(sent: SentPhoto, record: string): Promise<Photo | undefined> {
  const [, checklistId, kind, id, ...name] = record.split('/')
  const item = itemKinds[kind as ItemKindName].photoOf(id)
  const reply = await siteCheckApi.saveMainImg({
    checklistId,
    ...item,
    photoPerson: currentUser()?.name ?? '',
    photoDate: sent.time,
    photoPlace: sent.address,
    inspDesc: name.join('/'),
    photoDesc: '',
    photoImage: sent.path,
    lng: sent.longitude,
    lat: sent.latitude,
  })
  if (!ok(reply)) return undefined
  // Without its id it could never be deleted.
  const stored = reply.data ? [] : ((await siteCheckApi.getMainItemPicList(item)).data ?? [])
  const photoId = reply.data || stored.find((one) => one.photoImage === sent.path)?.photoId
  return { photoId, ...photoOf(sent.path) }
}

const leftPhotos = () => waitingPhotos((record) => record.startsWith(`${PREFIX}/`)).catch(() => [])

/** Sends what was left behind in items that the officer has gone on from; answers how many have to wait on. */
export async function sendLeftPhotos() {
  const left = await leftPhotos()
  let waiting = left.length
  for (const photo of left) {
    const sent = await sendPhoto(photo)
    if ('problem' in sent || !(await attachPhoto(sent, photo.record))) continue
    await dropPhoto(photo)
    waiting--
  }
  return waiting
}

export async function forgetLeftPhotos() {
  for (const photo of await leftPhotos()) await dropPhoto(photo)
}
