import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { tip, withLoading } from '@/utils/tipTool'

/** Stands for the answer of a deletion that wasn't sent, because `mayDeleteDocument()` has refused it. */
export const NOT_DELETED: Envelope = { failed: true, officerKnows: true }

/**
 * Whether a document can be deleted. If not, the officer reads that it is in approval, even if the back end only failed
 * to answer. The back end is asked, because the row on the screen may be older than the approval.
 */
export async function mayDeleteDocument(writCode: string, writId: string) {
  const reply = await withLoading(processApi.isRunningProcess({ writCode, writId }))
  // Without an answer the document may be in approval, so it isn't deleted.
  const mayBeInApproval = !ok(reply) || !!reply.data
  if (mayBeInApproval) tip('文书审批中，不能删除')
  return !mayBeInApproval
}
