import { documentApi } from '@/api/case/documentApi'
import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { ask } from '@/components/dialog/prompts'
import {
  hasSignature,
  kindOf,
  emptiedSignatures,
  signaturesOn,
  type DocumentKindName,
} from '@/rules/documentKinds'
import { sealStates } from '@/rules/sealProcess'
import { giveUpSignatures } from '@/services/givenUp'
import { caseReference, caseReferenceFor } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { tip, withLoading } from '@/utils/tipTool'

const SIGNED = '文书已签字或盖章。内容修改后，签名和印章将失效，需要重新签字和盖章。'
const MAY_BE_SEALED = '未能查询文书是否已盖章。如已盖章，内容修改后印章将失效，需要重新盖章。'
const NOT_WITHDRAWN = '原签名未能撤销，内容未修改，请重试'

/**
 * Asks before the officer changes a paper that bears one of these marks: a signature's path, or `true` for a seal. If
 * he agrees, the signatures are noted as given up. The back end refuses a change that would remove a signature which
 * isn't noted, such as one that the party gave on a colleague's phone meanwhile.
 */
export async function mayChangeSigned(...marks: (string | boolean | undefined)[]) {
  if (!marks.some(Boolean)) return true
  const agrees = await ask({ title: '修改', message: SIGNED, confirm: '继续修改' })
  if (agrees) giveUpSignatures(marks.filter((one) => typeof one === 'string'))
  return agrees
}

/**
 * How far the unit's seal on a document is, as in `sealStates`. 0 or `NaN` means the same as `none`: nobody has asked
 * for the seal. Undefined if the back end couldn't be asked.
 */
export async function sealStateOf(name: DocumentKindName, writId: string) {
  const { code: writCode, sealed } = kindOf(name)
  if (!sealed || !writId) return sealStates.none
  const reply = await processApi.isExistHistoric({ writId, writCode })
  return ok(reply) ? Number(reply.data?.examineStatus) : undefined
}

/** Asks before the officer changes a document that is signed or sealed, or whose seal couldn't be looked up. */
export async function mayChangeDocument(
  name: DocumentKindName,
  record: object,
  sealState: number | undefined,
) {
  const kind = kindOf(name)
  // About a signed document he is asked below, in words that name the seal, too.
  if (sealState === undefined && !hasSignature(kind, record))
    return ask({ title: '修改', message: MAY_BE_SEALED, confirm: '继续修改' })
  return mayChangeSigned(...signaturesOn(kind, record), sealState === sealStates.sealed)
}

/** The `status` that back ends expect with each change of a document. A signature is sent without it. */
export const SAVED_STATUS = 2

/**
 * Takes the signatures off a document that is about to change. The local back end does that by itself, but others may
 * not. After the change it would be too late: if the answer to that is lost, nobody knows that the signatures stand
 * under other words. False: they couldn't be taken off, which the officer was told.
 */
export async function withdrawSignatures(name: DocumentKindName, id: string) {
  const reply = await documentApi<Record<string, unknown>>(name).save({
    ...caseReferenceFor(name),
    [kindOf(name).idField]: id,
    ...emptiedSignatures(kindOf(name)),
    status: SAVED_STATUS,
  })
  if (!ok(reply)) tipFailure(reply, NOT_WITHDRAWN)
  return ok(reply)
}

/**
 * Runs a change of a document that is made outside its form, such as one of its products. Asks first if the document is
 * signed or sealed, and takes the signatures off. So `change` has to send at once: what the officer may still cancel
 * comes before this call. Undefined: the document is as it was, and the officer knows why.
 */
export async function changeDocument<T>(name: DocumentKindName, id: string, change: () => Promise<T>) {
  const { gpId } = caseReference()
  const [reply, sealState] = await withLoading(
    Promise.all([documentApi(name).detail({ id, gpId }), sealStateOf(name, id)]),
  )
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  const record = reply.data ?? {}
  // Otherwise the signatures would be taken off, and the change itself refused after that.
  if (sealState === sealStates.running) return void tip('文书审批中，不能修改')
  if (!(await mayChangeDocument(name, record, sealState))) return
  const kind = kindOf(name)
  // For a kind that is saved whole, a save of the signatures alone would lose the other fields. There the back end has
  // to take them off by itself.
  const mustWithdraw = hasSignature(kind, record) && !kind.savedWhole
  if (mustWithdraw && !(await withdrawSignatures(name, id))) return
  return change()
}
