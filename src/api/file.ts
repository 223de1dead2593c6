import { get, postFile } from './operation'
import { FILE_PATH } from './paths'

/** Lines that the file service draws on a stored photo, each with its label. */
export interface PhotoCaption {
  longitude: string
  latitude: string
  userName: string
  date: string
  address: string
}

export const filesApi = {
  /** Answers the stored file's path, to be put behind the base address. */
  upload: postFile<{ uploadPath?: string; isRedirect?: string; file: Blob } & Partial<PhotoCaption>, string>(
    FILE_PATH + '/file/upload',
    // Applicants, who can't sign in yet, send photos, too.
    { withoutLogin: true },
  ),
  /** Checks stored pictures. Answers the paths of those that may be published, and how many may not (`disCount`). */
  imageContentCheck: postFile<{ fileUrls: string }, { saveImgs?: string; disCount: number }>(
    FILE_PATH + '/file/imageContentCheck',
  ),
  /** `path` is the whole stored path, and `fileName` repeats the `name` in it. */
  delete: get<{ path: string; fileName: string }, void>(FILE_PATH + '/file/deleteFile'),
}
