import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { SEAL_PROCESS, SEAL_TABLE } from '@/rules/sealProcess'
import { tipFailure } from '@/services/operations'
import { tip } from '@/utils/tipTool'

export interface DocumentToSeal {
  writId: string
  writCode: string
  /** The title of the approval. */
  signTitle: string
  /** The id of an investigation. A case of the simple procedure has `simpleId` instead. */
  gpId?: string
  simpleId?: string
}

/**
 * Makes a function that asks for the unit's seal on a document. It takes one of `sealModes`, and answers true once the
 * approval has begun.
 */
export function sealRequest({ writId, writCode, signTitle, gpId = '', simpleId = '' }: DocumentToSeal) {
  /**
   * The ids of saved requests whose approval hasn't begun, by seal mode. A second try goes on with the same request.
   */
  const unstarted = new Map<number, string>()

  return async (sealMode: number) => {
    if (!unstarted.has(sealMode)) {
      const about = { writId, writCode, examineType: sealMode, gpId, simpleId }
      const request = await processApi.processEleSigExaSave(about)
      if (!ok(request)) return void tipFailure(request, '流程保存失败')
      unstarted.set(sealMode, request.businessId)
    }
    const reply = await processApi.start({
      procDefKey: SEAL_PROCESS,
      businessTable: SEAL_TABLE,
      businessId: unstarted.get(sealMode)!,
      title: signTitle,
      examineType: sealMode,
    })
    if (!ok(reply)) return void tipFailure(reply)
    // If a change takes the seal off again, the document needs a new request.
    unstarted.delete(sealMode)
    tip('发起审批成功')
    return true
  }
}
