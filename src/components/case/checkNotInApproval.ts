import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { tip, withLoading } from '@/utils/tipTool'

/** Stands for the answer of a deletion that wasn't sent, because `checkNotInApproval()` has refused it. */
export const NOT_DELETED: Envelope = { failed: true, officerKnows: true }

/**
 * Asks the back end whether the approval of its seal keeps a document from being deleted, because the row on the screen
 * may be older than the approval. Then the officer reads that, even if the back end only failed to answer. True if the
 * document is free.
 */
export async function checkNotInApproval(writCode: string, writId: string) {
  const reply = await withLoading(processApi.isRunningProcess({ writCode, writId }))
  // Without an answer the document may be in approval, so it isn't deleted.
  const mayBeInApproval = !ok(reply) || !!reply.data
  if (mayBeInApproval) tip('文书审批中，不能删除')
  return !mayBeInApproval
}
