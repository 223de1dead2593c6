import { App } from '@capacitor/app'
import type { GalleryPhoto, Photo } from '@capacitor/camera'
import { tip } from '@/utils/tipTool'
import { isPhone, osName } from './device'
import { chooseFiles } from './fileChooser'
import { askLayer, loadLayer } from './layer'
import { openAppSettings } from './permission'
import { readPhoneFile } from './phoneFiles'

/**
 * Brings a camera for browsers along, which the start needn't wait for.
 *
 * Its `getPhoto` and `pickImages` are deprecated, but stay in use. Android may end the app while the camera is
 * open: `getPhoto` still hands the photo over when the app starts again, the newer `takePhoto` loses it. The newer
 * `chooseFromGallery` ignores on Android which quality is asked for.
 */
const plugin = () => import('@capacitor/camera')

async function toFile({ webPath, format }: Photo | GalleryPhoto) {
  const extension = format === 'jpeg' ? 'jpg' : format
  return readPhoneFile(webPath!, `${Date.now()}.${extension}`, `image/${format}`)
}

/**
 * Android may end the app while its camera is open. Started again, the app hears here that the officer is
 * back, and of the photo if he took one.
 */
export function onBackFromCamera(run: (photo?: () => Promise<File>) => void) {
  if (!isPhone) return
  App.addListener('appRestoredResult', ({ pluginId, methodName, data }) => {
    if (pluginId !== 'Camera' || methodName !== 'getPhoto') return
    const photo = data as Photo | undefined
    run(photo?.webPath ? () => toFile(photo) : undefined)
  })
}

/** Undefined when the officer takes none. */
export async function takePhoto(): Promise<File | 'failed' | undefined> {
  if (!isPhone) return (await chooseFiles({ accept: 'image/*', capture: true }))[0]
  try {
    const { Camera, CameraResultType, CameraSource } = await plugin()
    return await toFile(
      await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri, quality: 90 }),
    )
  } catch (error) {
    return /cancel/i.test((error as Error).message) ? undefined : 'failed'
  }
}

/** A card, held into a frame and cut to it. Without a camera stream it is an ordinary photo. */
export async function photographCard() {
  const layer = await loadLayer(import('./CardCamera.vue'))
  if (!layer) return undefined
  const wanted = { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } }
  const stream = await navigator.mediaDevices?.getUserMedia({ video: wanted }).catch(() => undefined)
  return stream ? askLayer<File | undefined>(layer, undefined, { stream }) : takePhoto()
}

/** An iPhone's album opens for who may read it; Android's picker needs no permission. */
async function albumOpens() {
  if (osName() !== 'ios') return true
  const { Camera } = await plugin()
  const { photos } = await Camera.requestPermissions({ permissions: ['photos'] })
  if (photos === 'denied') openAppSettings()
  return photos !== 'denied'
}

/** Not every chooser knows how many are wanted. */
function first<T>(max: number, chosen: T[]) {
  if (chosen.length > max) tip(`最多可选${max}张，已取前${max}张`)
  return chosen.slice(0, max)
}

export async function pickPhotos(max = 1): Promise<File[]> {
  if (!isPhone) return first(max, await chooseFiles({ accept: 'image/*', multiple: max > 1 }))
  try {
    if (!(await albumOpens())) return []
    const { Camera, CameraResultType, CameraSource } = await plugin()
    // Android's picker of several lets him mark more than one even where only one is wanted.
    const one = { source: CameraSource.Photos, resultType: CameraResultType.Uri, quality: 90 }
    const photos =
      max === 1
        ? [await Camera.getPhoto(one)]
        : first(max, (await Camera.pickImages({ limit: max, quality: 90 })).photos)
    return await Promise.all(photos.map(toFile))
  } catch {
    return []
  }
}

export async function takeVideo(): Promise<File | undefined> {
  return (await chooseFiles({ accept: 'video/*', capture: true }))[0]
}

export async function pickVideo(): Promise<File | undefined> {
  return (await chooseFiles({ accept: 'video/*' }))[0]
}
