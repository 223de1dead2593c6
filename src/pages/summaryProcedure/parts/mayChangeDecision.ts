import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { mayChangeSigned } from '@/components/case/mayChangeSigned'
import { ON_THE_SPOT_DECISION, sealStates } from '@/rules/sealProcess'
import { tip, withLoading } from '@/utils/tipTool'

/**
 * Whether the officer may change a decision. While it is in approval he is told that he can't. If it is signed or
 * sealed, he is asked first, because a change removes signatures and seal. If the approval can't be looked up, he may
 * go on, and the back end decides when the change is saved.
 */
export async function mayChangeDecision({
  id,
  litigantSign,
  companySign,
}: {
  id: string
  litigantSign: string
  companySign: string
}) {
  const query = { writId: id, writCode: ON_THE_SPOT_DECISION }
  const reply = await withLoading(processApi.isExistHistoric(query))
  const isInApproval = ok(reply) && Number(reply.data?.examineStatus) === sealStates.running
  if (!isInApproval) return mayChangeSigned(litigantSign, !!companySign)
  tip('文书审批中，不能修改')
  return false
}
