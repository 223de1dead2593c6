import { http } from '@/utils/http'
import { shrinkForTile } from '@/utils/picture'

/** Pictures already here, by address: lists show the same ones again and again. */
const fetched = new Map<string, Promise<string>>()
const MOST = 150

function keep(address: string, picture: Promise<string>) {
  fetched.set(address, picture)
  picture.catch(() => fetched.delete(address))
  if (fetched.size <= MOST) return
  const [oldest, url] = [...fetched][0]
  fetched.delete(oldest)
  url.then(URL.revokeObjectURL, () => {})
}

export function fetchPicture(address: string) {
  const known = fetched.get(address)
  if (known) return known
  const picture = http.fetchFile(address).then((blob) => {
    if (blob.type.startsWith('text/')) throw new Error('This is no picture')
    // File services name the type of a picture wrongly or not at all; the browser sees what it is.
    return URL.createObjectURL(
      blob.type.startsWith('image/') ? blob : new Blob([blob], { type: 'image/png' }),
    )
  })
  keep(address, picture)
  return picture
}

async function shrunk(whole: Promise<string>) {
  const picture = await (await fetch(await whole)).blob()
  return URL.createObjectURL(await shrinkForTile(picture).catch(() => picture))
}

/** The same picture, small. */
export function fetchPreview(address: string) {
  const name = `small ${address}`
  const known = fetched.get(name)
  if (known) return known
  const small = shrunk(fetchPicture(address))
  keep(name, small)
  return small
}

/** A picture that this phone has just sent need not travel back, and may not without a login. */
export function rememberPicture(address: string, picture: Blob) {
  keep(address, Promise.resolve(URL.createObjectURL(picture)))
}
