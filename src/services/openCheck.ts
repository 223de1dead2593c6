import { checklistApi, type Checklist, type InspectedObject } from '@/api/checklist'
import type { CheckObjectRecord } from '@/api/checkObject'
import { ok, type Batch } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'
import { tipFailure } from './operations'

/** The inspection in hand, its party with the id that the directory knows. */
export interface CurrentCheck extends Checklist {
  inspObject?: InspectedObject & CheckObjectRecord
}

function held(check: Checklist): CurrentCheck {
  const { inspObject } = check
  return {
    ...check,
    inspObject: inspObject && { ...inspObject, checkObjectsDirectoryId: inspObject.checkObjectId },
  }
}

/** Only this file reads and writes the key under which it is stored. */

const { data } = storageTool
const KEY = 'checkBill'

export const currentCheck = () => data.get<CurrentCheck>(KEY)

/** What waits for several inspections goes together; the officer is asked about the one before him alone. */
export const batchForCheck = (checklistId: string, batch: Batch): Batch =>
  checklistId === currentCheck()?.checklistId ? batch : { asks: false }

export function closeCheck() {
  data.remove(KEY)
}

/** Asks for an inspection and takes it up as the back end has it now. */
export async function loadCurrentCheck(checklistId: string) {
  const reply = await checklistApi.detail({ checklistId })
  const check = reply.data && held(reply.data)
  if (ok(reply)) data.set(KEY, check)
  return { ...reply, data: check }
}

/** The same for the one in hand; says so when it can't be had. */
export async function loadCurrentCheckOrTip(checklistId = currentCheck()?.checklistId ?? '') {
  const reply = await loadCurrentCheck(checklistId)
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  return reply.data
}
