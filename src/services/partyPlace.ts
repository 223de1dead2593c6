import { areaApi } from '@/api/area'
import { ok } from '@/api/operation'
import { addressWithAreaNames, partyAddress } from '@/rules/checkObject'

/**
 * The names of an area and of the larger areas in which it lies, the largest first. Empty if they can't be loaded.
 */
export async function areaNames(areaId: string): Promise<string[]> {
  if (!areaId) return []
  const reply = await areaApi.listByAreaId({ areaId })
  return ok(reply) ? reply.data.map((area) => area.name) : []
}

type PlacedParty = Parameters<typeof partyAddress>[0] & { area: string }

/**
 * The party's address with its town, as inspections and documents propose it for their place. The directory keeps the
 * town apart from an address such as "3组", which says nothing without it.
 */
export async function placeOfParty(party: PlacedParty | null | undefined) {
  return party ? addressWithAreaNames(await areaNames(party.area), partyAddress(party)) : ''
}
