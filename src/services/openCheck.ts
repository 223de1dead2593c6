import { checklistApi, type Checklist } from '@/api/checklist'
import { ok } from '@/api/operation'
import { storageTool } from '@/utils/storageTool'
import { tipFailure } from './operations'

/** The inspection in hand. Only this file reads and writes the key under which it is stored. */

const { data } = storageTool
const KEY = 'checkBill'

export const checkInHand = () => data.get<Checklist>(KEY)

export function closeCheck() {
  data.remove(KEY)
}

/** Asks for an inspection and takes it up as the back end has it now. */
export async function askForCheck(checklistId: string) {
  const reply = await checklistApi.detail({ checklistId })
  if (ok(reply)) data.set(KEY, reply.data)
  return reply
}

/** The same for the one in hand; says so when it can't be had. */
export async function takeUpCheck(checklistId = checkInHand()?.checklistId ?? '') {
  const reply = await askForCheck(checklistId)
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  return reply.data
}
