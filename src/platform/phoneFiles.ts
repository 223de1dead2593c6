import { Directory, Filesystem } from '@capacitor/filesystem'
import { isPhone, osName } from './device'

/** Files cross to the phone as text; in pieces, a long video does so too. */
const PIECE = 3 * 1024 * 1024

function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(blob)
  })
}

/** A name from outside that can't lead into another folder. */
export function safeName(name: string) {
  return name.replace(/[\\/:*?"<>|\x00-\x1f]/g, '_').replace(/^\.+/, '') || 'file'
}

/** Writes a file on the phone and answers its address there. */
export async function storeFile(blob: Blob, name: string) {
  const [path, directory] = [safeName(name), Directory.Cache]
  const { uri } = await Filesystem.writeFile({
    path,
    directory,
    data: await toBase64(blob.slice(0, PIECE)),
    recursive: true,
  })
  for (let from = PIECE; from < blob.size; from += PIECE)
    await Filesystem.appendFile({ path, directory, data: await toBase64(blob.slice(from, from + PIECE)) })
  return uri
}

/** Where files lie that were opened, printed or saved here, and the photos that Android's camera took. */
const FOLDERS = [
  { directory: Directory.Cache, path: '' },
  { directory: Directory.External, path: 'Pictures/' },
]

/** Removes papers and photos that the officer has used. The system keeps files of its own in folders beside them. */
export async function removeUsedFiles() {
  if (!isPhone) return
  for (const { directory, path } of FOLDERS) {
    // An iPhone has no such folder for photos.
    const { files } = await Filesystem.readdir({ directory, path }).catch(() => ({ files: [] }))
    for (const { name, type } of files) {
      // What can't be removed now is tried again when somebody signs out next.
      if (type === 'file') await Filesystem.deleteFile({ directory, path: path + name }).catch(() => {})
    }
  }
}

/**
 * A phone writes a file's name into the request as it is; Android, only the lower byte of each letter, so that
 * it arrives whole when given as bytes.
 */
export function uploadFileName(name: string) {
  if (!isPhone) return name
  const safe = name.replace(/["\r\n]/g, encodeURIComponent)
  return osName() === 'ios' ? safe : String.fromCharCode(...new TextEncoder().encode(safe))
}

type WebFetch = typeof fetch

/** Reads a file that the phone has put at the app's own address. */
export async function readPhoneFile(address: string, name: string, type: string) {
  // Capacitor sends the usual `fetch` out to the network.
  const local = (globalThis as { CapacitorWebFetch?: WebFetch }).CapacitorWebFetch ?? fetch
  return new File([await (await local(address)).blob()], name, { type })
}
