import { postFile } from './operation'
import { FILE_PATH } from './paths'

export const filesApi = {
  /** Answers the stored file's address, which stands behind the base address. */
  upload: postFile<{ uploadPath?: string; isRedirect?: string; file: Blob }, string>(
    FILE_PATH + '/file/upload',
    {
      open: true,
    },
  ),
}
