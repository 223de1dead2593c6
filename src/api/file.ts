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
  /** Answers the stored file's address, which stands behind the base address. */
  upload: postFile<{ uploadPath?: string; isRedirect?: string; file: Blob } & Partial<PhotoCaption>, string>(
    FILE_PATH + '/file/upload',
    { open: true },
  ),
  /** Sends no file: only those stored paths that may be published come back. */
  imageContentCheck: postFile<{ fileUrls: string }, { saveImgs?: string; disCount: number }>(
    FILE_PATH + '/file/imageContentCheck',
  ),
  delete: get<{ path: string; fileName: string }, void>(FILE_PATH + '/file/deleteFile'),
}
