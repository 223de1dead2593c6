import { FILE_PATH } from '@/api/paths'
import { baseUrl, joinUrl } from '@/utils/appConfig'

interface Stored {
  downloadPath?: string
  newFileName?: string
}

/** Where a file of that folder and name is fetched; empty when one of them is missing. */
export function fileAddress({ downloadPath, newFileName }: Stored, sourceName?: string) {
  if (!downloadPath || !newFileName) return ''
  const name = { name: newFileName, sourceName: sourceName || newFileName }
  const query = new URLSearchParams({ uploadPath: downloadPath, ...name })
  return joinUrl(baseUrl, `${FILE_PATH}/file/downloadFile1?${query}`)
}
