import { Directory, Filesystem } from '@capacitor/filesystem'
import { isPhone, osName } from './device'

/**
 * The phone takes the content of a file only as text (Base64). It is handed over in pieces of so many bytes, because a
 * long video as one text would be too large.
 */
const PIECE = 3 * 1024 * 1024

function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    // The result is an address, "data:image/png;base64,…".
    reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** Phones store names of up to 255 bytes, and a letter may take three of them. */
const LONGEST_NAME = 85

/**
 * Changes a file name that came from outside, so that it can't lead into another folder and isn't too long for a phone.
 */
export function safeName(name: string) {
  const harmlessName = name.replace(/[\\/:*?"<>|\x00-\x1f]/g, '_').replace(/^\.+/, '') || 'file'
  if (harmlessName.length <= LONGEST_NAME) return harmlessName
  const extension = /\.\w{1,9}$/.exec(harmlessName)?.[0] ?? ''
  return harmlessName.slice(0, LONGEST_NAME - extension.length) + extension
}

export async function storeFile(blob: Blob, name: string) {
  const path = safeName(name)
  const directory = Directory.Cache
  const firstPiece = await toBase64(blob.slice(0, PIECE))
  const { uri } = await Filesystem.writeFile({ path, directory, data: firstPiece, recursive: true })
  for (let from = PIECE; from < blob.size; from += PIECE) {
    const data = await toBase64(blob.slice(from, from + PIECE))
    await Filesystem.appendFile({ path, directory, data })
  }
  return uri
}

const FOLDERS_OF_USED_FILES = [
  /** Files that were opened, printed or saved to the album. */
  { directory: Directory.Cache, path: '' },
  /** Photos that Android's camera took for this app. */
  { directory: Directory.External, path: 'Pictures/' },
]

/**
 * Removes papers and photos that the officer has used, when he signs out. Folders beside these files belong to the
 * system and stay.
 */
export async function removeUsedFiles() {
  if (!isPhone) return
  for (const { directory, path } of FOLDERS_OF_USED_FILES) {
    // An iPhone has no such folder for photos.
    const { files } = await Filesystem.readdir({ directory, path }).catch(() => ({ files: [] }))
    for (const { name, type } of files) {
      // A file that can't be removed now is tried again when somebody signs out next.
      if (type === 'file') await Filesystem.deleteFile({ directory, path: path + name }).catch(() => {})
    }
  }
}

/**
 * The name that has to be given to a file so that the back end receives `name`. Phones write the name into the request
 * without escaping it. Android writes only the lower byte of each letter: it needs a name of which each letter is one
 * byte of the UTF-8 text.
 */
export function uploadFileName(name: string) {
  if (!isPhone) return name
  const escaped = name.replace(/["\r\n]/g, encodeURIComponent)
  if (osName() === 'ios') return escaped
  const bytes = new TextEncoder().encode(escaped)
  return String.fromCharCode(...bytes)
}

type WebFetch = typeof fetch

/** Reads a file of the phone, such as a new photo, which the phone offers under an address of the app itself. */
export async function readPhoneFile(address: string, name: string, type: string) {
  // Capacitor replaces the usual `fetch` by one that goes out to the network, and keeps the browser's own here.
  const browserFetch = (globalThis as { CapacitorWebFetch?: WebFetch }).CapacitorWebFetch ?? fetch
  const response = await browserFetch(address)
  return new File([await response.blob()], name, { type })
}
