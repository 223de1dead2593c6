import { pick } from '@/components/dialog/prompts'
import { photographCard, pickPhotos, takePhoto } from '@/platform/camera'
import { cropPhoto } from '@/platform/crop'
import { photosNeedNoPermission } from '@/platform/permission'
import { recoveredPhoto } from '@/services/backFromCamera'
import { ensurePermission } from '@/services/permissions'
import { tip } from '@/utils/tipTool'

const CAMERA = 1
const ALBUM = 2

interface Wish {
  /** Tells the officer why the camera is asked for; it ends with the way to the settings if he refused for good. */
  why: string
  max?: number
  /** An identity card or a licence, held into a frame and cut to it. */
  card?: boolean
}

const CARD = { width: 750, height: 474 }

async function photograph(card: boolean) {
  const photo = await (card ? photographCard() : takePhoto())
  if (photo === 'failed') tip('打开相机失败')
  return photo && photo !== 'failed' ? [photo] : []
}

async function cutTo(card: boolean, photos: File[]) {
  if (!card || !photos.length) return photos
  const cut = await cropPhoto(photos[0], CARD)
  return cut ? [cut] : []
}

/** The one road to pictures: camera or album, with what the camera needs. Empty when the officer gives none. */
export async function choosePictures({ why, max = 1, card = false }: Wish) {
  const way = await pick({
    cancel: '取消',
    options: [
      { text: '拍摄', value: CAMERA },
      { text: '从相册选择', value: ALBUM },
    ],
  })
  const none = { pictures: [] as File[], fresh: false }
  if (!way) return none
  // The album asks for itself.
  if (way === ALBUM) return { ...none, pictures: await cutTo(card, await pickPhotos(max)) }
  const found = await recoveredPhoto()
  if (found) return { ...none, pictures: await cutTo(card, [found]) }
  // A browser opens its chooser only right after the tap.
  const free = photosNeedNoPermission() && !card
  if (!free && !(await ensurePermission('camera', { title: '允许使用相机', why }))) return none
  return { pictures: await photograph(card), fresh: true }
}
