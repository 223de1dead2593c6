import { FileOpener } from '@capacitor-community/file-opener'
import { Media } from '@capacitor-community/media'
import { apkName } from '@/utils/appConfig'
import { isPhone, osName } from './device'
import { chooseFiles, separateRefused, type PickedFiles, type PickOptions } from './fileChooser'
import { safeName, storeFile } from './phoneFiles'

/** If the officer cancels, both lists of the answer are empty. */
export async function pickFiles(options: PickOptions = {}): Promise<PickedFiles> {
  const { formats = [], max = 1 } = options
  const accept = formats.map((format) => `.${format}`).join()
  const chosen = await chooseFiles({ accept, multiple: max > 1 })
  return separateRefused(chosen, options)
}

function download(blob: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(blob)
  link.download = safeName(name)
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** Types of files that a browser shows without running any script in them. */
const scriptlessTypes = /^(application\/pdf|text\/plain|image\/(jpeg|png|gif|webp|bmp)|(video|audio)\/.+)$/

async function openOnPhone(blob: Blob, name: string) {
  const hasExtension = /\.[a-z\d]{2,5}$/i.test(name)
  // Servers may send a type that no app opens, such as "application/octet-stream", or one with a character set behind
  // it. Without a type, the phone goes by the name's extension.
  const contentType = hasExtension ? '' : blob.type
  try {
    await FileOpener.open({ filePath: await storeFile(blob, name), contentType })
    return true
  } catch {
    return false
  }
}

/**
 * Opens a document in the system's own viewer. False if the phone has no app for it, or can't store it. A browser shows
 * it in a new tab or downloads it.
 */
export async function openDocument(blob: Blob, name: string): Promise<boolean> {
  if (isPhone) return openOnPhone(blob, name)
  const tab = scriptlessTypes.test(blob.type) && window.open(URL.createObjectURL(blob), '_blank')
  if (!tab) download(blob, name)
  return true
}

/** The path of this app's own album on Android, which is created if it is missing. An iPhone needs none. */
async function albumPath() {
  if (osName() === 'ios') return undefined
  // This fails if the album is already there.
  await Media.createAlbum({ name: apkName }).catch(() => undefined)
  const { path } = await Media.getAlbumsPath()
  return `${path}/${apkName}`
}

/** Puts a picture or a video into the phone's album, or among a browser's downloads; false if that fails. */
export async function saveToAlbum(blob: Blob, name: string): Promise<boolean> {
  if (!isPhone) {
    download(blob, name)
    return true
  }
  try {
    const options = { path: await storeFile(blob, name), albumIdentifier: await albumPath() }
    if (blob.type.startsWith('video/')) await Media.saveVideo(options)
    else await Media.savePhoto(options)
    return true
  } catch {
    return false
  }
}

/**
 * Opens the package of a new version in the system's installer. The installer asks the officer, and refuses a package
 * that wasn't signed by this app's owner.
 */
export function installPackage(content: Blob, name: string): Promise<boolean> {
  // The phone goes by this type only if the name has no extension.
  return openDocument(new Blob([content], { type: 'application/vnd.android.package-archive' }), name)
}
