import { Camera, CameraResultType, CameraSource, type GalleryPhoto, type Photo } from '@capacitor/camera'
import { isPhone } from './device'
import { chooseFiles } from './fileChooser'
import { readStored } from './phoneFiles'

/** For what the phone's camera and album answer. Cancelled and failed are the same: no photo. */
async function toFile({ webPath, format }: Photo | GalleryPhoto) {
  const extension = format === 'jpeg' ? 'jpg' : format
  return readStored(webPath!, `${Date.now()}.${extension}`, `image/${format}`)
}

export async function takePhoto(): Promise<File | undefined> {
  if (!isPhone) return (await chooseFiles({ accept: 'image/*', capture: true }))[0]
  try {
    return await toFile(
      await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri, quality: 90 }),
    )
  } catch {
    return undefined
  }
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
