import { checklistApi, type Checklist, type InspectedObject } from '@/api/checklist'
import type { CheckObjectRecord } from '@/api/checkObject'
import { ok, type Batch } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'
import { tipFailure } from './operations'

/** The inspection in hand, its party with the id that the directory knows. */
export interface OpenCheck extends Checklist {
  inspObject?: InspectedObject & CheckObjectRecord
}

function held(check: Checklist): OpenCheck {
  const { inspObject } = check
  return {
    ...check,
    inspObject: inspObject && { ...inspObject, checkObjectsDirectoryId: inspObject.checkObjectId },
  }
}

/** Only this file reads and writes the key under which it is stored. */

const { data } = storageTool
const KEY = 'checkBill'

export const checkInHand = () => data.get<OpenCheck>(KEY)

/** What waits for several inspections goes together; the officer is asked about the one before him alone. */
export const batchOf = (checklistId: string, batch: Batch): Batch =>
  checklistId === checkInHand()?.checklistId ? batch : { asks: false }

export function closeCheck() {
  data.remove(KEY)
}

/** Asks for an inspection and takes it up as the back end has it now. */
export async function askForCheck(checklistId: string) {
  const reply = await checklistApi.detail({ checklistId })
  const check = reply.data && held(reply.data)
  if (ok(reply)) data.set(KEY, check)
  return { ...reply, data: check }
}

/** The same for the one in hand; says so when it can't be had. */
export async function takeUpCheck(checklistId = checkInHand()?.checklistId ?? '') {
  const reply = await askForCheck(checklistId)
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  return reply.data
}
