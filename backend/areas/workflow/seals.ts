import { processApi, type SealRequest } from '@/api/workflow'
import { SEAL_TABLE, sealModes, sealStates } from '@/rules/sealProcess'
import { sampleSealRequests } from '../../sample/approvals'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { requireSameUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { sealOf } from '../units'
import { approvedAt, instances, onApproval, requireWaitingStep } from './engine'

/** A document that can carry the unit's seal. */
interface Sealable {
  unitId: string
  /** One of `sealStates`. */
  examineStatus: number
  /** The address of the seal's picture. */
  seal?: string
}

/** The new state of a document, and the seal that it bears from now on. An empty `seal` takes the seal off. */
type SealChange = { examineStatus: number; seal: string | undefined }

/** Reads and changes the documents of one kind. */
interface SealableKind {
  find(id: string): Sealable | undefined
  /** Whether the officer may request a seal for the document. Refuses if something has to be filled in before. */
  mayRequestSeal(id: string, user: Account): boolean
  change(id: string, change: SealChange): void
  /** The address of the document's paper as it is now. */
  paper(id: string, user: Account): Promise<string>
}

const sealableKinds = new Map<string, SealableKind>()

/** Lets documents be sealed. Their own area stores the seal; a request only names the code of the kind and an id. */
export function addSealable(writCode: string, kind: SealableKind) {
  sealableKinds.set(writCode, kind)
}

interface StoredRequest extends SealRequest {
  id: string
  userId: string
  unitId: string
}

const sealRequests = collection<StoredRequest>('sealRequests', sampleSealRequests)

/** A second request would remove the seal that was approved first. */
function refuseIfRequested({ examineStatus }: Sealable) {
  if (examineStatus === sealStates.running) refuse('文书正在审批中')
  if (examineStatus === sealStates.sealed) refuse('文书已盖章，不能重复申请')
}

function requireDocument(writCode: string, writId: string, user: Account) {
  const kind = sealableKinds.get(writCode)
  const document = requireSameUnit(kind?.find(writId) ?? refuse('文书不存在'), user)
  return { kind: kind!, document }
}

answer(processApi.processEleSigExaSave, ({ params, user }) => {
  const { writCode, writId, examineType, gpId, simpleId } = params
  const { kind, document } = requireDocument(writCode, writId, user)
  if (!kind.mayRequestSeal(writId, user)) forbid()
  refuseIfRequested(document)
  if (!sealOf(user.unitId)) refuse('本单位暂无电子签章')
  const request = { writCode, writId, examineType, gpId, simpleId, userId: user.id, unitId: user.unitId }
  return { businessId: sealRequests.save(request).id }
})

/** In spite of its name, this answers whether the unit has a seal, and in which state the document is. */
answer(processApi.isExistHistoric, ({ params, user }) => {
  const { writCode, writId } = params
  const document = writCode ? requireDocument(writCode, writId, user).document : undefined
  // `sign` 2: the unit has no seal.
  return { sign: sealOf(user.unitId) ? 1 : 2, examineStatus: document?.examineStatus ?? sealStates.none }
})
answer(processApi.isRunningProcess, ({ params: { writCode, writId }, user }) => {
  // The app asks before it deletes a document. If that is gone already, the deletion says so.
  if (!sealableKinds.get(writCode)?.find(writId)) return false
  return requireDocument(writCode, writId, user).document.examineStatus === sealStates.running
})

function requireRequest(id: string, user: Account) {
  const request = requireSameUnit(sealRequests.get(id) ?? refuse('用印申请不存在'), user)
  return { request, ...requireDocument(request.writCode, request.writId, user) }
}

answer(processApi.signQueryById, async ({ params, user }) => {
  const { request, kind, document } = requireRequest(params.id, user)
  return {
    ...request,
    companySign: document.seal ?? '',
    filePath: await kind.paper(request.writId, user),
  }
})

/** Only the officer for whom the approval waits may put the seal on, or take it off, by hand. */
function requireWaitingRequest(id: string, user: Account) {
  requireWaitingStep(SEAL_TABLE, id, user)
  return requireRequest(id, user)
}

answer(processApi.sealStamp, ({ params, user }) => {
  const { request, kind } = requireWaitingRequest(params.id, user)
  kind.change(request.writId, { examineStatus: sealStates.running, seal: sealOf(request.unitId) })
})
answer(processApi.revokeSeal, ({ params, user }) => {
  const { request, kind } = requireWaitingRequest(params.id, user)
  kind.change(request.writId, { examineStatus: sealStates.running, seal: '' })
})

/** Changes the document of a request. Does nothing if one of them is gone meanwhile. */
function changeDocument(requestId: string, changeOf: (document: Sealable) => SealChange) {
  const request = sealRequests.get(requestId)
  if (!request) return
  const kind = sealableKinds.get(request.writCode)
  const document = kind?.find(request.writId)
  if (document) kind!.change(request.writId, changeOf(document))
}

onApproval(SEAL_TABLE, {
  started({ instance }) {
    const request = sealRequests.get(instance.businessId)
    if (!request || request.userId !== instance.starterId) refuse('用印申请不存在')
    if (approvedAt(SEAL_TABLE, request.id)) refuse('审批已通过，不能重复发起')
    const seal = Number(request.examineType) === sealModes.atOnce ? sealOf(instance.unitId) : ''
    changeDocument(instance.businessId, (document) => {
      // Two officers may have asked for the seal, and the other one's approval has started since.
      refuseIfRequested(document)
      return { examineStatus: sealStates.running, seal }
    })
  },
  ended({ instance, passed }) {
    // The approval itself puts the seal on, if its officer hasn't done so or has taken the seal off again.
    changeDocument(instance.businessId, ({ seal, unitId }) =>
      passed
        ? { examineStatus: sealStates.sealed, seal: seal || sealOf(unitId) }
        : { examineStatus: sealStates.none, seal: '' },
    )
  },
  withdrawn({ instance }) {
    changeDocument(instance.businessId, () => ({ examineStatus: sealStates.none, seal: '' }))
  },
})

/** The latest process that was to seal a document. A process only names its request, which names the document. */
export const sealProcessOf = (writId: string, unitId: string) =>
  instances
    .filter(
      ({ unitId: unit, businessTable, businessId }) =>
        unit === unitId && businessTable === SEAL_TABLE && sealRequests.get(businessId)?.writId === writId,
    )
    .at(-1)
