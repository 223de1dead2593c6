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

/** Takes an inspection up as the back end has it now; says so when it can't be had. */
export async function takeUpCheck(checklistId = checkInHand()?.checklistId ?? '') {
  const reply = await checklistApi.detail({ checklistId })
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  data.set(KEY, reply.data)
  return reply.data
}
