import { checklistApi } from '@/api/checklist'
import type { CheckObjectRecord } from '@/api/checkObject'
import { ok } from '@/api/operation'
import type { Party } from '@/components/checkObject/party'
import { partyAddress } from '@/rules/checkObject'
import { changed } from '@/services/changes'
import { currentCheck, loadCurrentCheckOrTip, type CurrentCheck } from '@/services/openCheck'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { withLoading } from '@/utils/tipTool'

/** Where the former party lives was proposed as the place of the check; another one was hardly checked there. */
async function leavesPlace(former: CurrentCheck['inspObject'], party: Party) {
  const place = former && partyAddress(former)
  const isSame = former?.checkObjectsDirectoryId === party.checkObjectsDirectoryId
  if (!place || isSame || place === partyAddress(party)) return false
  const check = await loadCurrentCheckOrTip()
  if (check?.address !== place) return false
  const reply = await checklistApi.updateCheckInfo({ checklistId: check.checklistId, address: '' })
  if (!ok(reply)) tipFailure(reply, '请核对检查地址')
  return ok(reply)
}

/**
 * Shows the party as the directory has it now, or an empty form, and makes it the party of the inspection in hand.
 * Who has replaced the party goes on to the place of the check if that went with the former one.
 */
export async function enterObject(object?: CheckObjectRecord) {
  const { checklistId: id = '', inspObject: former } = currentCheck() ?? {}
  const objectId = object?.checkObjectsDirectoryId
  const about = { id, objectId, steps: 'true', isLawEnforcement: 'true' }
  // What the directory doesn't know stands in the inspection alone.
  const entered = await choose(
    'pages/invesEvidence/basicInfo/manualEntry',
    about,
    objectId ? undefined : object,
  )
  if (!entered) return
  const next = (await withLoading(leavesPlace(former, entered.party))) || entered.next
  changed('checklist', id)
  return { ...entered, next }
}
