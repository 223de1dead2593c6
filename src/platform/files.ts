import { FileOpener } from '@capacitor-community/file-opener'
import { Media } from '@capacitor-community/media'
import { apkName } from '@/utils/appConfig'
import { isPhone, osName } from './device'
import { chooseFiles, separateRefused, type PickedFiles, type PickOptions } from './fileChooser'
import { safeName, storeFile } from './phoneFiles'

/** Lets the officer choose files; none of either kind when he cancels. */
export async function pickFiles(wish: PickOptions = {}): Promise<PickedFiles> {
  const accept = (wish.formats ?? []).map((format) => `.${format}`).join()
  return separateRefused(await chooseFiles({ accept, multiple: (wish.max ?? 1) > 1 }), wish)
}

/** In a browser, among the downloads. */
function download(blob: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(blob)
  link.download = safeName(name)
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

/** What a browser shows without running any script in it. */
const shownSafely = /^(application\/pdf|text\/plain|image\/(jpeg|png|gif|webp|bmp)|(video|audio)\/.+)$/

/** Opens a document in the system's own viewer; false where nothing on the phone can show it. */
export async function openDocument(blob: Blob, name: string): Promise<boolean> {
  if (isPhone) {
    try {
      // No app offers itself for "application/octet-stream" or for a type with its letters' code behind it, as file
      // services name them; without a type, the name's ending decides.
      const contentType = /\.[a-z\d]{2,5}$/i.test(name) ? '' : blob.type
      await FileOpener.open({ filePath: await storeFile(blob, name), contentType })
      return true
    } catch {
      return false
    }
  }
  const shown = shownSafely.test(blob.type) && window.open(URL.createObjectURL(blob), '_blank')
  if (!shown) download(blob, name)
  return true
}

/** Android keeps each app's pictures in an album of its own. */
async function ownAlbum() {
  if (osName() === 'ios') return undefined
  await Media.createAlbum({ name: apkName }).catch(() => undefined)
  return `${(await Media.getAlbumsPath()).path}/${apkName}`
}

/** Puts a picture or a video into the phone's album, in a browser among the downloads. */
export async function saveToAlbum(blob: Blob, name: string): Promise<boolean> {
  if (!isPhone) {
    download(blob, name)
    return true
  }
  try {
    const wish = { path: await storeFile(blob, name), albumIdentifier: await ownAlbum() }
    await (blob.type.startsWith('video/') ? Media.saveVideo(wish) : Media.savePhoto(wish))
    return true
  } catch {
    return false
  }
}

/**
 * Hands an app package to the system's installer, which lets the officer decide and takes no package of
 * another signer in place of this app.
 */
export function installPackage(content: Blob, name: string): Promise<boolean> {
  return openDocument(new Blob([content], { type: 'application/vnd.android.package-archive' }), name)
}
