import { processApi, type SealRequest } from '@/api/workflow'
import { SEAL_TABLE } from '@/rules/sealProcess'
import { sampleSealRequests } from '../../sample/approvals'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { sealOf } from '../units'
import { approvedAt, onApproval, requireWaitingStep } from './engine'
import { addSealFinder } from './tasks'

/** A document that can carry the unit's seal. */
interface Sealable {
  unitId: string
  /** 1 not sealed, 2 its approval runs, 3 sealed. */
  examineStatus: number
  /** The address of the seal's picture. */
  seal?: string
}

interface Keeper {
  find(id: string): Sealable | undefined
  /** Whether the officer may ask for a seal on it. */
  mayAsk(id: string, user: Account): boolean
  change(id: string, change: Pick<Sealable, 'examineStatus'> & { seal?: string }): void
  /** The address of its paper as it stands. */
  paper(id: string, user: Account): Promise<string>
}

const keepers = new Map<string, Keeper>()

/** The areas of the documents keep the seals on them; an approval knows the code of the kind and an id. */
export function addSealable(writCode: string, keeper: Keeper) {
  keepers.set(writCode, keeper)
}

interface Examination extends SealRequest {
  id: string
  userId: string
  unitId: string
}

const examinations = collection<Examination>('sealRequests', sampleSealRequests)

/** Another request would take off the seal that was approved. */
function mayBeSealed({ examineStatus }: Sealable) {
  if (examineStatus === 2) refuse('文书正在审批中')
  if (examineStatus === 3) refuse('文书已盖章，不能重复申请')
}

function kept(writCode: string, writId: string, user: Account) {
  const keeper = keepers.get(writCode)
  const document = keeper?.find(writId)
  return { keeper: keeper!, document: requireSameUnit(document, user, '文书不存在') }
}

answer(processApi.processEleSigExaSave, ({ params, user }) => {
  const { writCode, writId, examineType, gpId, simpleId } = params
  const { keeper, document } = kept(writCode, writId, user)
  if (!keeper.mayAsk(writId, user)) forbid()
  mayBeSealed(document)
  if (!sealOf(user.unitId)) refuse('本单位暂无电子签章')
  const request = { writCode, writId, examineType, gpId, simpleId, userId: user.id, unitId: user.unitId }
  return { businessId: examinations.save(request).id }
})

answer(processApi.isExistHistoric, ({ params, user }) => {
  const document = params.writCode ? kept(params.writCode, params.writId, user).document : undefined
  return { sign: sealOf(user.unitId) ? 1 : 2, examineStatus: document?.examineStatus ?? 1 }
})
answer(
  processApi.isRunningProcess,
  ({ params, user }) => kept(params.writCode, params.writId, user).document.examineStatus === 2,
)

/** The request, for whoever has a task of its approval or belongs to its unit. */
function examination(id: string, user: Account) {
  const found = requireSameUnit(examinations.get(id), user, '用印申请不存在')
  return { found, ...kept(found.writCode, found.writId, user) }
}

answer(processApi.signQueryById, async ({ params, user }) => {
  const { found, keeper, document } = examination(params.id, user)
  return {
    ...found,
    companySign: document.seal ?? '',
    filePath: await keeper.paper(found.writId, user),
  }
})

/** Only who has the approval in hand puts the seal on or takes it off. */
function inHand(id: string, user: Account) {
  requireWaitingStep(SEAL_TABLE, id, user)
  return examination(id, user)
}

answer(processApi.sealStamp, ({ params, user }) => {
  const { found, keeper } = inHand(params.id, user)
  keeper.change(found.writId, { examineStatus: 2, seal: sealOf(found.unitId) })
})
answer(processApi.revokeSeal, ({ params, user }) => {
  const { found, keeper } = inHand(params.id, user)
  keeper.change(found.writId, { examineStatus: 2, seal: '' })
})

/** The seal follows the approval, unless its use was reported beforehand. */
const AT_ONCE = 2

function changed(businessId: string, change: (document: Sealable) => Parameters<Keeper['change']>[1]) {
  const request = examinations.get(businessId)
  const keeper = request && keepers.get(request.writCode)
  const document = keeper?.find(request!.writId)
  if (document) keeper!.change(request!.writId, change(document))
}

onApproval(SEAL_TABLE, {
  started({ instance }) {
    const request = examinations.get(instance.businessId)
    if (!request || request.userId !== instance.starterId) refuse('用印申请不存在')
    if (approvedAt(SEAL_TABLE, request.id)) refuse('审批已通过，不能重复发起')
    const seal = Number(request.examineType) === AT_ONCE ? sealOf(instance.unitId) : ''
    changed(instance.businessId, (document) => {
      // Two officers may have asked at once.
      mayBeSealed(document)
      return { examineStatus: 2, seal }
    })
  },
  ended({ instance, passed }) {
    changed(instance.businessId, ({ seal, unitId }) =>
      passed ? { examineStatus: 3, seal: seal || sealOf(unitId) } : { examineStatus: 1, seal: '' },
    )
  },
  withdrawn: ({ instance }) => changed(instance.businessId, () => ({ examineStatus: 1, seal: '' })),
})

addSealFinder(({ businessTable, businessId }) =>
  businessTable === SEAL_TABLE ? examinations.get(businessId)?.writId : undefined,
)
