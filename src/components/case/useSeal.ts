import { computed, ref } from 'vue'
import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { SEAL_PROCESS } from '@/rules/sealProcess'
import { tipFailure } from '@/services/operations'
import { choose, onShow } from '@/stack'
import { sealsByRegion } from '@/utils/appConfig'
import { promptTypes } from '@/utils/promptTypes'
import { withLoading } from '@/utils/tipTool'
import { sealModes, sealRequest, type Sealed } from './sealRequest'

const PROMPT = 'components/coverTabbar/index'
const PENALTY = 'gp_punish_decision'
const YES = 1
const NO = 2

/** The button that asks for the unit's seal on a document; once that was done it shows how it goes. */
export function useSeal(about: Sealed) {
  const { writId, writCode } = about
  const request = sealRequest(about)
  const looked = ref(false)
  const applied = ref(false)
  let hasSeal = false

  /** A change takes the seal away, and another officer may have asked for it. */
  async function look() {
    const reply = await processApi.isExistHistoric({ writId, writCode })
    looked.value = true
    if (!ok(reply)) return reply
    const { sign, examineStatus } = reply.data ?? {}
    // A fine on the spot is told of each seal that there is, other documents only that there is none.
    hasSeal = writCode === PENALTY ? Number(sign) === YES : Number(sign) !== NO
    applied.value = Number(examineStatus) > 1
    return reply
  }
  onShow(look)

  async function tap() {
    const { signTitle, gpId, simpleId } = about
    const found = await withLoading(look())
    if (!ok(found)) return tipFailure(found, '查询失败')
    if (applied.value) return choose(PROMPT, { type: promptTypes.flowRecord, writId })
    const able = await withLoading(processApi.verifyProcessAuditor({ proDefKey: SEAL_PROCESS }))
    if (!ok(able)) {
      if (!able.told) choose(PROMPT, { type: promptTypes.noApprover, hasApprover: able.msg })
      return
    }
    if (!hasSeal) return choose(PROMPT, { type: promptTypes.noSeal })
    if (gpId && sealsByRegion) {
      if (await withLoading(request(sealModes.regional))) applied.value = true
      return
    }
    const answer = await choose(PROMPT, {
      type: promptTypes.stampMode,
      writId,
      writCode,
      signTitle,
      gpId,
      id: simpleId,
    })
    if (answer === 'applied') applied.value = true
  }

  return {
    /** Empty until it was asked how the seal stands. */
    text: computed(() => (!looked.value ? '' : applied.value ? '流转记录' : '申请盖章')),
    applied,
    look,
    tap,
  }
}
