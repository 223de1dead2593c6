import { App } from '@capacitor/app'
import type { GalleryPhoto, Photo } from '@capacitor/camera'
import { tip } from '@/utils/tipTool'
import { isPhone, osName } from './device'
import { chooseFiles } from './fileChooser'
import { askLayer, loadLayerOrTip } from './layer'
import { goPhoneSet } from './permission'
import { readPhoneFile } from './phoneFiles'

/**
 * Loads the camera's plugin when it is first needed: it contains a whole camera for browsers, which would slow the
 * app's start.
 *
 * The app uses its `getPhoto` and `pickImages` although they are deprecated. Android may end the app while the camera
 * is open: `getPhoto` still hands the photo over when the app starts again, but the newer `takePhoto` loses it. The
 * newer `chooseFromGallery` ignores on Android which quality is asked for.
 */
const loadPlugin = () => import('@capacitor/camera')

async function toFile({ webPath, format }: Photo | GalleryPhoto) {
  const extension = format === 'jpeg' ? 'jpg' : format
  return readPhoneFile(webPath!, `${Date.now()}.${extension}`, `image/${format}`)
}

/**
 * Android may end the app while the camera is open, and starts it again when the officer comes back. `run` is called
 * then. If he took a photo, it gets a function that reads it.
 */
export function onBackFromCamera(run: (readPhoto?: () => Promise<File>) => void) {
  if (!isPhone) return
  App.addListener('appRestoredResult', ({ pluginId, methodName, data }) => {
    if (pluginId !== 'Camera' || methodName !== 'getPhoto') return
    const photo = data as Photo | undefined
    run(photo?.webPath ? () => toFile(photo) : undefined)
  })
}

export async function takePhoto(): Promise<File | 'failed' | undefined> {
  if (!isPhone) {
    const [photo] = await chooseFiles({ accept: 'image/*', capture: true })
    return photo
  }
  try {
    const { Camera, CameraResultType, CameraSource } = await loadPlugin()
    const photo = await Camera.getPhoto({
      source: CameraSource.Camera,
      resultType: CameraResultType.Uri,
      quality: 90,
    })
    return await toFile(photo)
  } catch (error) {
    return /cancel/i.test((error as Error).message) ? undefined : 'failed'
  }
}

/**
 * Lets the officer photograph a card under a frame, and cuts the photo to the frame. If the app can't show the
 * camera's picture itself, he takes an ordinary photo.
 */
export async function photographCard() {
  const layer = await loadLayerOrTip(import('./CardCamera.vue'))
  if (!layer) return undefined
  const video = { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } }
  const stream = await navigator.mediaDevices?.getUserMedia({ video }).catch(() => undefined)
  if (!stream) return takePhoto()
  const answerIfClosed = undefined
  return askLayer<File | undefined>(layer, answerIfClosed, { stream })
}

/**
 * On an iPhone asks the officer whether the app may read his album. If he has refused, opens the app's settings, where
 * he can allow it. Android's picker needs no permission.
 */
async function askToReadAlbum() {
  if (osName() !== 'ios') return true
  const { Camera } = await loadPlugin()
  const { photos } = await Camera.requestPermissions({ permissions: ['photos'] })
  if (photos === 'denied') goPhoneSet()
  return photos !== 'denied'
}

/** Some choosers can't be told how many photos are wanted. This keeps the first ones and says so. */
function limitPhotos<T>(photos: T[], max: number) {
  if (photos.length > max) tip(`最多可选${max}张，已取前${max}张`)
  return photos.slice(0, max)
}

async function pickOneFromAlbum() {
  const { Camera, CameraResultType, CameraSource } = await loadPlugin()
  return Camera.getPhoto({ source: CameraSource.Photos, resultType: CameraResultType.Uri, quality: 90 })
}

async function pickSeveralFromAlbum(max: number) {
  const { Camera } = await loadPlugin()
  const { photos } = await Camera.pickImages({ limit: max, quality: 90 })
  return limitPhotos(photos, max)
}

/** Empty if the officer chooses none, or if the album can't be read. */
export async function pickPhotos(max = 1): Promise<File[]> {
  if (!isPhone) {
    const photos = await chooseFiles({ accept: 'image/*', multiple: max > 1 })
    return limitPhotos(photos, max)
  }
  try {
    if (!(await askToReadAlbum())) return []
    // Android's picker for several photos lets him mark more than one even with a limit of 1.
    const photos = max === 1 ? [await pickOneFromAlbum()] : await pickSeveralFromAlbum(max)
    return await Promise.all(photos.map(toFile))
  } catch {
    return []
  }
}

export async function takeVideo(): Promise<File | undefined> {
  const [video] = await chooseFiles({ accept: 'video/*', capture: true })
  return video
}

export async function pickVideo(): Promise<File | undefined> {
  const [video] = await chooseFiles({ accept: 'video/*' })
  return video
}
