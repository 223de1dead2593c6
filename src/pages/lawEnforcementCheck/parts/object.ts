import { checklistApi } from '@/api/checklist'
import type { CheckObjectRecord } from '@/api/checkObject'
import { ok } from '@/api/operation'
import type { Party } from '@/components/checkObject/party'
import { partyAddress } from '@/rules/checkObject'
import { changed } from '@/services/changes'
import { currentCheck, loadCurrentCheckOrTip, type CurrentCheck } from '@/services/openCheck'
import { tipFailure } from '@/services/operations'
import { placeOfParty } from '@/services/partyPlace'
import { choose } from '@/stack'
import { withLoading } from '@/utils/tipTool'

/**
 * The address of the party is proposed as the place of the check. If the officer replaces the party and the place is
 * still the address of the former one, empties it. Answers whether the place was emptied.
 */
async function clearFormerAddress(former: CurrentCheck['inspObject'], party: Party) {
  const isSameParty = former?.checkObjectsDirectoryId === party.checkObjectsDirectoryId
  if (!former || isSameParty) return false
  const check = await loadCurrentCheckOrTip()
  if (!check?.address) return false
  const [formerPlace, place] = await Promise.all([placeOfParty(former), placeOfParty(party)])
  // Inspections that were begun with an earlier version may have the address without the names of its areas.
  const isFormerAddress = [formerPlace, partyAddress(former)].includes(check.address)
  const isAlsoNewAddress = check.address === place
  if (!isFormerAddress || isAlsoNewAddress) return false
  const reply = await checklistApi.updateCheckInfo({ checklistId: check.checklistId, address: '' })
  if (!ok(reply)) tipFailure(reply, '请核对检查地址')
  return ok(reply)
}

/**
 * Opens the form of a party, filled with what the directory says of it now, or empty without `object`. What
 * the officer confirms there becomes the party of the current inspection. Undefined if he went back without a party.
 */
export async function enterObject(object?: CheckObjectRecord) {
  const { checklistId: id = '', inspObject: former } = currentCheck() ?? {}
  const objectId = object?.checkObjectsDirectoryId
  // `steps`: the form has a button for the next step. `isLawEnforcement`: it saves the party in the inspection.
  const args = { id, objectId, steps: 'true', isLawEnforcement: 'true' }
  // Other back ends may answer an inspection whose party has no entry in the directory. The form can't load that one by
  // an id, so it gets it from here.
  const entered = await choose(
    'pages/invesEvidence/basicInfo/manualEntry',
    args,
    objectId ? undefined : object,
  )
  if (!entered) return
  const isPlaceEmptied = await withLoading(clearFormerAddress(former, entered.party))
  changed('checklist', id)
  // The step after the party is the place. If it was just emptied, the officer goes there whichever button he tapped.
  return { goesToNextStep: isPlaceEmptied || entered.next }
}
