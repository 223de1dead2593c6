import { storeForViewer, photoOf, type Photo } from '@/components/photo/photoPage'
import { openPage } from '@/stack'

/** The pictures of an entry, whose stored paths come as one text, joined by ",". */
export function photosOf(stored = '') {
  return stored
    .split(',')
    .filter((path) => path.trim())
    .map(photoOf)
}

export function viewPhotos(photos: Photo[], index: number) {
  storeForViewer(photos, index)
  openPage('pages/forum/pageDetail/photoMax')
}
