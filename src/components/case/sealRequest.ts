import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { SEAL_PROCESS, SEAL_TABLE } from '@/rules/sealProcess'
import { tipFailure } from '@/services/operations'
import { tip } from '@/utils/tipTool'

/** When the seal comes: after the approval, at once with the approval following, or as the unit's region has it. */
export const sealModes = { approved: 1, atOnce: 2, regional: 3 }

export interface Sealed {
  writId: string
  writCode: string
  /** The title of the approval. */
  signTitle: string
  /** One of the two, by procedure. */
  gpId?: string
  simpleId?: string
}

/** Answers a function that asks for the unit's seal on a document, and says true once that was done. */
export function sealRequest({ writId, writCode, signTitle, gpId = '', simpleId = '' }: Sealed) {
  /** A second try goes on with the request that was saved. */
  const saved = new Map<number, string>()

  return async (examineType: number) => {
    if (!saved.has(examineType)) {
      const about = { writId, writCode, examineType, gpId, simpleId }
      const request = await processApi.processEleSigExaSave(about)
      if (!ok(request)) return void tipFailure(request, '流程保存失败')
      saved.set(examineType, request.businessId)
    }
    const reply = await processApi.start({
      procDefKey: SEAL_PROCESS,
      businessTable: SEAL_TABLE,
      businessId: saved.get(examineType)!,
      title: signTitle,
      examineType,
    })
    if (!ok(reply)) return void tipFailure(reply)
    tip('发起审批成功')
    return true
  }
}
