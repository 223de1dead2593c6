import { areaApi } from '@/api/area'
import { ok } from '@/api/operation'
import type { AreaStep } from '@/components/filterForm/areaPath'
import { tipFailure } from '@/services/operations'
import { currentUser } from '@/services/session'
import { withLoading } from '@/utils/tipTool'

/** The area of the officer's unit, as the steps from its province down; empty if it can't be loaded. */
export async function loadUnitArea(): Promise<AreaStep[]> {
  const areaId = currentUser()?.companyDTO.area ?? ''
  const reply = await withLoading(areaApi.listByAreaId({ areaId }))
  if (ok(reply)) return reply.data
  tipFailure(reply)
  return []
}

export const areaText = (path: AreaStep[]) => path.map((step) => step.name).join('/')

/** The codes of an area's province, city, county and town; an empty text for each level below the area. */
export const areaCodes = (path: AreaStep[]) => [0, 1, 2, 3].map((level) => path[level]?.code ?? '')

/** The same codes under the names by which the statistics of shops ask for them. */
export function regionIds(path: AreaStep[]) {
  const [provinceId, cityId, countyId, xiangzhengId] = areaCodes(path)
  return { provinceId, cityId, countyId, xiangzhengId }
}
