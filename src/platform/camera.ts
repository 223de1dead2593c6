import { App } from '@capacitor/app'
import { Camera, CameraResultType, CameraSource, type GalleryPhoto, type Photo } from '@capacitor/camera'
import { answer } from './answers'
import { isPhone } from './device'
import { chooseFiles } from './fileChooser'
import { askLayer } from './layer'
import { readStored } from './phoneFiles'

/** For what the phone's camera and album answer. Cancelled and failed are the same: no photo. */
async function toFile({ webPath, format }: Photo | GalleryPhoto) {
  const extension = format === 'jpeg' ? 'jpg' : format
  return readStored(webPath!, `${Date.now()}.${extension}`, `image/${format}`)
}

let found: Photo | undefined

/**
 * Android may end the app while its camera is open. Started again, the app hears of the photo here, and the
 * next one that is asked for is that photo.
 */
export function onPhotoFound(run: () => void) {
  if (answer('photoFound')) run()
  if (!isPhone) return
  App.addListener('appRestoredResult', ({ pluginId, methodName, data }) => {
    if (pluginId !== 'Camera' || methodName !== 'getPhoto') return
    found = data as Photo | undefined
    run()
  })
}

export async function takePhoto(): Promise<File | undefined> {
  const photo = found
  found = undefined
  if (photo) return toFile(photo)
  if (!isPhone) return (await chooseFiles({ accept: 'image/*', capture: true }))[0]
  try {
    return await toFile(
      await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri, quality: 90 }),
    )
  } catch {
    return undefined
  }
}

/** A card, held into a frame and cut to it. Without a camera stream it is an ordinary photo. */
export async function photographCard(): Promise<File | undefined> {
  const { default: CardCamera } = await import('./CardCamera.vue')
  const wanted = { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } }
  const stream = await navigator.mediaDevices?.getUserMedia({ video: wanted }).catch(() => undefined)
  return stream ? askLayer<File | undefined>(CardCamera, undefined, { stream }) : takePhoto()
}

export async function pickPhotos(max = 1): Promise<File[]> {
  if (!isPhone) return (await chooseFiles({ accept: 'image/*', multiple: max > 1 })).slice(0, max)
  try {
    const { photos } = await Camera.pickImages({ limit: max, quality: 90 })
    return await Promise.all(photos.slice(0, max).map(toFile))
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
