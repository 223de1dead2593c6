import { areaApi } from '@/api/area'
import { ok } from '@/api/operation'
import { addressWithAreaNames, partyAddress } from '@/rules/checkObject'

/**
 * The names that have been loaded, by the id of their area. Without them a request that fails on a bad network would
 * give the same party another address than before, which then looks like a colleague's change.
 */
const loadedNames = new Map<string, string[]>()

/**
 * The names of an area and of the larger areas in which it lies, the largest first. Empty if they can't be loaded.
 */
export async function areaNames(areaId: string): Promise<string[]> {
  if (!areaId) return []
  const knownNames = loadedNames.get(areaId)
  if (knownNames) return knownNames
  const reply = await areaApi.listByAreaId({ areaId })
  if (!ok(reply)) return []
  const names = reply.data.map((area) => area.name)
  loadedNames.set(areaId, names)
  return names
}

type PlacedParty = Parameters<typeof partyAddress>[0] & { area: string }

/**
 * The party's whole address, which inspections and documents propose for their place. The directory may hold only "3组"
 * as the address, so the names of the party's areas, from the province to the town, are put before it. Empty if the
 * party has no address, even if its areas are known.
 */
export async function placeOfParty(party: PlacedParty | null | undefined) {
  return party ? addressWithAreaNames(await areaNames(party.area), partyAddress(party)) : ''
}
