import { pick } from '@/components/dialog/prompts'
import { photographCard, pickPhotos, takePhoto } from '@/platform/camera'
import { cropPhoto } from '@/platform/crop'
import { photosNeedPermission } from '@/platform/permission'
import { recoveredPhoto } from '@/services/backFromCamera'
import { ensurePermission } from '@/services/permissions'
import { tip } from '@/utils/tipTool'

const CAMERA = 1
const ALBUM = 2

interface PictureRequest {
  /** Why the app asks for the camera. An officer who has refused it for good reads this, and is led to the settings. */
  why: string
  max?: number
  /**
   * The picture is one of an identity card or a licence, and is cut to its edges. Exception: where the app can't show a
   * frame for the card over the camera's picture, a new photo stays whole.
   */
  cutToCard?: boolean
}

/** The size in pixels to which the photo of a card is cut. */
const CARD_SIZE = { width: 750, height: 474 }

async function photograph(isCard: boolean) {
  const photo = await (isCard ? photographCard() : takePhoto())
  if (photo === 'failed') tip('打开相机失败')
  return photo && photo !== 'failed' ? [photo] : []
}

/** Lets the officer cut the photo of a card to the card's edges. */
async function cropIf(isCard: boolean, photos: File[]) {
  if (!isCard || !photos.length) return photos
  const cut = await cropPhoto(photos[0], CARD_SIZE).catch(() => tip('图片信息获取失败！'))
  return cut ? [cut] : []
}

/**
 * Lets the officer take a photo or choose pictures from the album; the list is empty if he does neither. `fresh` is
 * true for a photo taken just now.
 */
export async function choosePictures({ why, max = 1, cutToCard = false }: PictureRequest) {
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
  if (source === ALBUM) return { ...noPictures, pictures: await cropIf(cutToCard, await pickPhotos(max)) }
  // The phone may have ended the app while its camera was open: that photo comes first. It may be of another day or
  // place, so it isn't fresh.
  const recovered = await recoveredPhoto()
  if (recovered) return { ...noPictures, pictures: await cropIf(cutToCard, [recovered]) }
  // For a card the app itself shows the camera's picture, and that always needs the permission. Other photos need none
  // in a browser. Its file chooser opens only right after a tap, so no question may come before it.
  const needsPermission = cutToCard || photosNeedPermission()
  if (needsPermission && !(await ensurePermission('camera', { title: '允许使用相机', why })))
    return noPictures
  return { pictures: await photograph(cutToCard), fresh: true }
}
