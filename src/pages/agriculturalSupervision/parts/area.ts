import { areaApi } from '@/api/area'
import { ok } from '@/api/operation'
import type { AreaStep } from '@/components/filterForm/areaPath'
import { tipFailure } from '@/services/operations'
import { currentUser } from '@/services/session'

/** From the province down to the area of the officer's unit. */
export async function ownArea(): Promise<AreaStep[]> {
  const reply = await areaApi.listByAreaId({ areaId: currentUser()?.companyDTO.area ?? '' })
  if (ok(reply)) return reply.data
  tipFailure(reply)
  return []
}

export const areaText = (path: AreaStep[]) => path.map((step) => step.name).join('/')

/** The codes of the path's first four levels; an empty text for a level that it doesn't reach. */
export const codesOf = (path: AreaStep[]) => [0, 1, 2, 3].map((level) => path[level]?.code ?? '')

export function regionIds(path: AreaStep[]) {
  const [provinceId, cityId, countyId, xiangzhengId] = codesOf(path)
  return { provinceId, cityId, countyId, xiangzhengId }
}
