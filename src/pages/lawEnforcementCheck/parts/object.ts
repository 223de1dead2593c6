import type { CheckObjectRecord } from '@/api/checkObject'
import { changed } from '@/services/changes'
import { checkInHand } from '@/services/openCheck'
import { choose } from '@/stack'

/** Shows the party as the directory has it now, or an empty form, and makes it the party of the inspection in hand. */
export async function enterObject(object?: CheckObjectRecord) {
  const id = checkInHand()?.checklistId ?? ''
  const objectId = object?.checkObjectsDirectoryId
  const about = { id, objectId, steps: 'true', isLawEnforcement: 'true' }
  // What the directory doesn't know stands in the inspection alone.
  const entered = await choose(
    'pages/invesEvidence/basicInfo/manualEntry',
    about,
    objectId ? undefined : object,
  )
  if (entered) changed('checklist', id)
  return entered
}
