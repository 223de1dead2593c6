import { checklistApi, type Checklist, type InspectedObject } from '@/api/checklist'
import type { CheckObjectRecord } from '@/api/checkObject'
import { ok, type Batch } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'
import { tipFailure } from './operations'
import { placeOfParty } from './partyPlace'

/**
 * The inspection that the officer has open. The id of its party stands in `checkObjectId` and, as in the directory of
 * parties, in `checkObjectsDirectoryId`.
 */
export interface CurrentCheck extends Checklist {
  inspObject?: InspectedObject & CheckObjectRecord
  /** Where the party is. As long as the inspection has no address, this one is proposed. */
  proposedAddress?: string
}

async function toCurrentCheck(check: Checklist): Promise<CurrentCheck> {
  const { inspObject, address } = check
  return {
    ...check,
    inspObject: inspObject && { ...inspObject, checkObjectsDirectoryId: inspObject.checkObjectId },
    proposedAddress: address ? undefined : await placeOfParty(inspObject),
  }
}

const { data } = storageTool
/** Only this file reads and writes the key under which the phone keeps the current inspection. */
const KEY = 'checkBill'

export const currentCheck = () => data.get<CurrentCheck>(KEY)

/**
 * The batch with which an answer or photo of this inspection is sent. What waits on the phone is sent for all
 * inspections at once, but the officer may be asked about lost signatures of the current one only. For another one, the
 * answer or photo goes on waiting.
 */
export const askOnlyForCurrentCheck = (checklistId: string, batch: Batch): Batch =>
  checklistId === currentCheck()?.checklistId ? batch : { mayAsk: false }

/** The inspection that was last asked for; undefined once the officer has left it. */
let wantedId: string | undefined

export function forgetOpenCheck() {
  wantedId = undefined
  data.remove(KEY)
}

/**
 * Loads an inspection from the back end and makes it the current one, unless the officer has left it or opened another
 * one before the answer comes.
 */
export async function loadCurrentCheck(checklistId: string) {
  wantedId = checklistId
  const reply = await checklistApi.detail({ checklistId })
  const check = reply.data && (await toCurrentCheck(reply.data))
  if (ok(reply) && wantedId === checklistId) data.set(KEY, check)
  return { ...reply, data: check }
}

/**
 * Loads an inspection like `loadCurrentCheck`, by default the current one anew. If that fails, the officer is told, and
 * the answer is undefined.
 */
export async function loadCurrentCheckOrTip(checklistId = currentCheck()?.checklistId ?? '') {
  const reply = await loadCurrentCheck(checklistId)
  if (ok(reply)) return reply.data
  tipFailure(reply, '查询失败')
  return undefined
}
