import { areaApi } from '@/api/area'
import { ok } from '@/api/operation'

/** The names of an area and of those around it, from the top down; none where they can't be had. */
export async function areaNames(areaId: string): Promise<string[]> {
  if (!areaId) return []
  const reply = await areaApi.listByAreaId({ areaId })
  return ok(reply) ? reply.data.map((area) => area.name) : []
}
