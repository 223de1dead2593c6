import { http } from '@/utils/http'
import { shrinkForTile } from '@/utils/picture'

/** Object URLs of the pictures that were loaded last, by address: lists show the same pictures again and again. */
const objectUrls = new Map<string, Promise<string>>()
const MAX_PICTURES = 150

function remember(address: string, picture: Promise<string>) {
  objectUrls.set(address, picture)
  picture.catch(() => objectUrls.delete(address))
  if (objectUrls.size <= MAX_PICTURES) return
  const [oldest, url] = [...objectUrls][0]
  objectUrls.delete(oldest)
  url.then(URL.revokeObjectURL, () => {})
}

/** Answers an object URL for a stored picture, which only a signed-in officer can load. */
export function fetchPicture(address: string) {
  const remembered = objectUrls.get(address)
  if (remembered) return remembered
  const picture = http.fetchFile(address).then((blob) => {
    if (blob.type.startsWith('text/')) throw new Error('This is no picture')
    // File services name the type of a picture wrongly or not at all; the browser sees what it is.
    return URL.createObjectURL(
      blob.type.startsWith('image/') ? blob : new Blob([blob], { type: 'image/png' }),
    )
  })
  remember(address, picture)
  return picture
}

async function shrink(pictureUrl: Promise<string>) {
  const response = await fetch(await pictureUrl)
  const picture = await response.blob()
  const smallPicture = await shrinkForTile(picture).catch(() => picture)
  return URL.createObjectURL(smallPicture)
}

export function fetchPreview(address: string) {
  const name = `small ${address}`
  const remembered = objectUrls.get(name)
  if (remembered) return remembered
  const small = shrink(fetchPicture(address))
  remember(name, small)
  return small
}

/**
 * Keeps a picture that this phone has just sent, so that it needn't be loaded. Loading takes a login, which somebody
 * who applies for an account doesn't have.
 */
export function rememberPicture(address: string, picture: Blob) {
  remember(address, Promise.resolve(URL.createObjectURL(picture)))
}
