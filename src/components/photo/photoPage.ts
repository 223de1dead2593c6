import { openPage } from '@/stack'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

export interface Photo {
  /** The full address from which the picture is shown. */
  filePath: string
  /** The path under which the file service has stored the picture. */
  path?: string
  index?: number
  /** The id of an inspection's photo. Such photos are records of their own. */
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

/**
 * The path by which a record refers to a picture. No record refers to the pictures that come with the app: for them it
 * is the whole address.
 */
export function storedPath({ filePath, path }: Photo) {
  return path ?? (filePath.startsWith(baseUrl) ? filePath.slice(baseUrl.length) : filePath)
}

/** The picture that a record has stored under this path. Whole addresses don't work here. */
export function photoOf(path: string): StoredPhoto {
  return { filePath: joinUrl(baseUrl, path), path }
}

/** Stores the pictures under the key from which the photo viewer reads them when it opens. */
export function storeForViewer(photos: Photo[], currentIndex: number) {
  const pageList = photos.map((photo, index) => ({ ...photo, index, path: storedPath(photo) }))
  const page: PhotoPage = { pageList, currentItem: pageList[currentIndex], currentIndex }
  storageTool.data.set('photoPage', page)
}

/**
 * With this value of `isAdd`, the photo viewer and the pages of a check on site only show things and change nothing.
 */
export const VIEW_ONLY = '10'

/**
 * Shows the pictures over the whole screen. Unless they are `readonly`, the officer can delete them there: those with a
 * `photoId` at once, the others only when their form is saved.
 */
export function showPhotos(photos: Photo[], currentIndex: number, { readonly }: { readonly: boolean }) {
  storeForViewer(photos, currentIndex)
  const isFormOpen = true
  return openPage(
    'pages/lawEnforcementCheck/liveCheck/photoMax',
    { isAdd: readonly ? VIEW_ONLY : '' },
    isFormOpen,
  )
}
