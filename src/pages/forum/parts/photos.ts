import { handOver, photoOf, type Photo } from '@/components/photo/photoPage'
import { openPage } from '@/stack'

export interface ForumPhoto extends Photo {
  /** As the file service answered it, and as it is published. */
  path: string
}

export const forumPhoto = (path: string): ForumPhoto => ({ ...photoOf(path), path })

/** Stored paths joined by ",". */
export function photosOf(stored = '') {
  return stored
    .split(',')
    .filter((path) => path.trim())
    .map(forumPhoto)
}

export function viewPhotos(photos: Photo[], index: number) {
  handOver(photos, index)
  openPage('pages/forum/pageDetail/photoMax', { isAdd: 10 })
}
