import { openPage } from '@/stack'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** A picture as lists hand it on: where it is shown from, and where it is stored. */
export interface Photo {
  /** The full address. */
  filePath: string
  /** As the file service answered it. */
  path?: string
  index?: number
  /** Of an inspection's photo, which the back end keeps by itself. */
  photoId?: string
}

export interface StoredPhoto extends Photo {
  path: string
}

/** What the photo viewer shows, kept under the key `photoPage`. */
export interface PhotoPage {
  pageList: Photo[]
  currentItem: Photo
  currentIndex: number
}

/** What a record keeps of a picture; one of the app's own stays as it is. */
export function storedPath({ filePath, path }: Photo) {
  return path ?? (filePath.startsWith(baseUrl) ? filePath.slice(baseUrl.length) : filePath)
}

export function photoOf(path: string): StoredPhoto {
  return { filePath: joinUrl(baseUrl, path), path }
}

/** Puts the pictures where a viewer looks for them when it opens. */
export function storeForViewer(photos: Photo[], currentIndex: number) {
  const pageList = photos.map((photo, index) => ({ ...photo, index, path: storedPath(photo) }))
  const page: PhotoPage = { pageList, currentItem: pageList[currentIndex], currentIndex }
  storageTool.data.set('photoPage', page)
}

/** Shows the pictures over the whole screen. `isRequest` names their owner, `isAdd` 10 forbids deleting. */
export function showPhotos(
  photos: Photo[],
  currentIndex: number,
  args: { isRequest?: number; isAdd?: number | '' },
) {
  storeForViewer(photos, currentIndex)
  return openPage('pages/lawEnforcementCheck/liveCheck/photoMax', args)
}
