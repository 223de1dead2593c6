import { equipmentApi } from '@/api/equipment'
import { ok } from '@/api/operation'
import { baseUrl, joinUrl } from '@/utils/appConfig'
import { getQueryParam } from '@/utils/dataTool'

/**
 * The parameters by which the file service finds a stored file. `path` is an address that has them, or a text such as
 * "folder/file&name=…".
 */
export function storedFile(path: string): { uploadPath: string; name?: string } {
  const name = getQueryParam(path, 'name') || undefined
  return { uploadPath: getQueryParam(path, 'uploadPath') || path.split('&name=')[0], name }
}

/** From where a player reads a stored video or recording; nothing when the file service doesn't say. */
export async function videoAddress(path: string): Promise<string | undefined> {
  const reply = await equipmentApi.getvideoUrl(storedFile(path))
  if (!ok(reply)) return undefined
  return /^https?:/.test(reply.data) ? reply.data : joinUrl(baseUrl, reply.data)
}
