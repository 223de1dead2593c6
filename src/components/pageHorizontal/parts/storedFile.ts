import { FILE_PATH } from '@/api/paths'
import { baseUrl, joinUrl } from '@/utils/appConfig'

interface Stored {
  downloadPath?: string
  newFileName?: string
}

/** The address from which a stored file is loaded; empty if its folder or its name is missing. */
export function fileAddress({ downloadPath, newFileName }: Stored, sourceName?: string) {
  if (!downloadPath || !newFileName) return ''
  const query = new URLSearchParams({
    uploadPath: downloadPath,
    name: newFileName,
    sourceName: sourceName || newFileName,
  })
  return joinUrl(baseUrl, `${FILE_PATH}/file/downloadFile1?${query}`)
}
