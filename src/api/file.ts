import { getToChange, postFile } from './operation'
import { FILE_PATH } from './paths'

/** Lines that the file service draws on an uploaded photo. Each text begins with its label, such as "经度：". */
export interface PhotoCaption {
  longitude: string
  latitude: string
  userName: string
  date: string
  address: string
}

/**
 * The largest file that the app sends and the local back end accepts, in bytes. A phone films for about five minutes
 * until a file is so large.
 */
export const LARGEST_FILE = 500 * 1024 * 1024

export const filesApi = {
  /**
   * Answers the stored file's path, to be put behind the base address. The file service expects `isRedirect` with some
   * uploads, such as attachments.
   */
  upload: postFile<{ uploadPath?: string; isRedirect?: 'no'; file: Blob } & Partial<PhotoCaption>, string>(
    FILE_PATH + '/file/upload',
    // Applicants, who can't sign in yet, send photos, too.
    { withoutLogin: true },
  ),
  /**
   * Checks stored pictures, whose paths are joined by ",". Answers the paths of those that may be published
   * (`saveImgs`), and how many may not (`disCount`).
   */
  imageContentCheck: postFile<{ fileUrls: string }, { saveImgs?: string; disCount: number }>(
    FILE_PATH + '/file/imageContentCheck',
  ),
  /** `path` is what `upload` answered, and `fileName` is the value of the parameter `name` in that path. */
  delete: getToChange<{ path: string; fileName: string }, void>(FILE_PATH + '/file/deleteFile'),
}
