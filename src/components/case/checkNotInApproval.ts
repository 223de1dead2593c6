import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { tip, withLoading } from '@/utils/tipTool'

/** Stands for the answer of a deletion that wasn't sent, because `checkNotInApproval()` has refused it. */
export const NOT_DELETED: Envelope = { failed: true, officerKnows: true }

/**
 * Asks the back end whether a document's seal is in approval, because the approval may have begun since the list was
 * loaded. If it is, or if no answer comes, tells the officer that the document can't be deleted. True if it can.
 */
export async function checkNotInApproval(writCode: string, writId: string) {
  const reply = await withLoading(processApi.isRunningProcess({ writCode, writId }))
  // Without an answer the document may be in approval, so it isn't deleted.
  const mayBeInApproval = !ok(reply) || !!reply.data
  if (mayBeInApproval) tip('文书审批中，不能删除')
  return !mayBeInApproval
}
