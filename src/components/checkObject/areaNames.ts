import { areaApi } from '@/api/area'
import { ok } from '@/api/operation'

/**
 * The names of an area and of the larger areas in which it lies, the largest first. Empty if they can't be loaded.
 */
export async function areaNames(areaId: string): Promise<string[]> {
  if (!areaId) return []
  const reply = await areaApi.listByAreaId({ areaId })
  return ok(reply) ? reply.data.map((area) => area.name) : []
}
