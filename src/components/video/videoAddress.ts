import { equipmentApi } from '@/api/equipment'
import { ok } from '@/api/operation'
import { baseUrl, joinUrl } from '@/utils/appConfig'

/** From where a player reads a stored video or recording; nothing when the file service doesn't say. */
export async function videoAddress(path: string): Promise<string | undefined> {
  const { searchParams } = new URL(joinUrl(baseUrl, path))
  const uploadPath = searchParams.get('uploadPath') ?? path
  const reply = await equipmentApi.getvideoUrl({ uploadPath, name: searchParams.get('name') ?? undefined })
  if (!ok(reply)) return undefined
  return /^https?:/.test(reply.data) ? reply.data : joinUrl(baseUrl, reply.data)
}
