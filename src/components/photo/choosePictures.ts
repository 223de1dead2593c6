import { pick } from '@/components/dialog/prompts'
import { photographCard, pickPhotos, takePhoto } from '@/platform/camera'
import { cropPhoto } from '@/platform/crop'
import { photosNeedNoPermission } from '@/platform/permission'
import { recoveredPhoto } from '@/services/backFromCamera'
import { ensurePermission } from '@/services/permissions'
import { tip } from '@/utils/tipTool'

const CAMERA = 1
const ALBUM = 2

interface PictureRequest {
  /**
   * Tells the officer why the app asks for the camera. If he has refused it for good, he reads it again with the way to
   * the settings.
   */
  why: string
  max?: number
  /**
   * The picture is one of an identity card or a licence, and is cut to its edges. Only where the app can't show the
   * camera's picture itself, a new photo stays whole.
   */
  card?: boolean
}

const CARD = { width: 750, height: 474 }

async function photograph(card: boolean) {
  const photo = await (card ? photographCard() : takePhoto())
  if (photo === 'failed') tip('打开相机失败')
  return photo && photo !== 'failed' ? [photo] : []
}

/** Lets the officer cut the photo of a card to the card's edges. Other photos stay whole. */
async function cropIf(isCard: boolean, photos: File[]) {
  if (!isCard || !photos.length) return photos
  const cut = await cropPhoto(photos[0], CARD).catch(() => tip('图片信息获取失败！'))
  return cut ? [cut] : []
}

/**
 * Lets the officer take a photo or choose pictures from the album; the list is empty if he does neither. `fresh` is true
 * for a photo taken just now.
 */
export async function choosePictures({ why, max = 1, card = false }: PictureRequest) {
  const source = await pick({
    cancel: '取消',
    options: [
      { text: '拍摄', value: CAMERA },
      { text: '从相册选择', value: ALBUM },
    ],
  })
  const noPictures = { pictures: [] as File[], fresh: false }
  if (!source) return noPictures
  // Where the phone's album needs a permission, `pickPhotos()` asks for it.
  if (source === ALBUM) return { ...noPictures, pictures: await cropIf(card, await pickPhotos(max)) }
  // The phone may have ended the app while its camera was open: that photo comes first. It may be of another day or
  // place, so it isn't fresh.
  const recovered = await recoveredPhoto()
  if (recovered) return { ...noPictures, pictures: await cropIf(card, [recovered]) }
  // A browser opens its chooser only right after a tap, so no other question may come between.
  const needsPermission = card || !photosNeedNoPermission()
  if (needsPermission && !(await ensurePermission('camera', { title: '允许使用相机', why })))
    return noPictures
  return { pictures: await photograph(card), fresh: true }
}
