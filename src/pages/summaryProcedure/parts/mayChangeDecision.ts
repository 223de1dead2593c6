import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { mayChangeSigned, sealStates } from '@/components/case/mayChangeSigned'
import { tip, withLoading } from '@/utils/tipTool'

/** Asks before the officer writes what would be refused, or what would take signature and seal away. */
export async function mayChangeDecision({
  id,
  litigantSign,
  companySign,
}: {
  id: string
  litigantSign: string
  companySign: string
}) {
  const about = { writId: id, writCode: 'gp_punish_decision' }
  const seal = await withLoading(processApi.isExistHistoric(about))
  if (!ok(seal) || Number(seal.data?.examineStatus) !== sealStates.running)
    return mayChangeSigned(litigantSign, companySign)
  tip('文书审批中，不能修改')
  return false
}
