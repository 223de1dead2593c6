import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { tip, withLoading } from '@/utils/tipTool'

/** In the place of a deletion's answer. */
export const IN_APPROVAL: Envelope = { failed: true, told: true }

/** Whether a document has to stay, which the officer is told. Its row may be older than its approval. */
export async function inApproval(writCode: string, writId: string) {
  const reply = await withLoading(processApi.isRunningProcess({ writCode, writId }))
  const stays = !ok(reply) || !!reply.data
  if (stays) tip('文书审批中，不能删除')
  return stays
}
