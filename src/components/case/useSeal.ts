import { computed, ref } from 'vue'
import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { ON_THE_SPOT_DECISION, SEAL_PROCESS, sealModes, sealStates } from '@/rules/sealProcess'
import { tipFailure } from '@/services/operations'
import { choose, onShow } from '@/stack'
import { backEndDecidesSealing } from '@/utils/appConfig'
import { promptTypes } from '@/utils/promptTypes'
import { withLoading } from '@/utils/tipTool'
import { sealRequest, type DocumentToSeal } from './sealRequest'

const PROMPT = 'components/coverTabbar/index'
const YES = 1
const NO = 2

interface ShownDocument extends DocumentToSeal {
  /**
   * Shows the document anew if a colleague has changed it, because nobody may seal words that he hasn't read. Answers
   * undefined if the officer has read all of them, otherwise what he is told.
   */
  refreshIfChanged: () => Promise<Envelope | undefined>
}

/**
 * Text and tap of the button that asks for the unit's seal on a document. Once somebody has asked for it, the button
 * leads to the steps of the approval.
 */
export function useSeal(about: ShownDocument) {
  const { writId, writCode } = about
  /** Only for documents of an investigation, whose title stays the same. That of a fine on the spot may change. */
  const requestForInvestigation = sealRequest(about)
  /** The first answer about the seal has come, even if it was a failure: a tap then asks again. */
  const hasAnswer = ref(false)
  /** Somebody has asked for the seal, or the document is sealed. */
  const applied = ref(false)
  /** The unit has a seal that can be put on the document. */
  let hasSeal = false

  /**
   * Reads whether the document is sealed or waits for its seal. That may have changed since the page was last shown: a
   * change of the document removes its seal, and a colleague may have asked for one.
   */
  async function loadState() {
    const reply = await processApi.isExistHistoric({ writId, writCode })
    hasAnswer.value = true
    if (!ok(reply)) return reply
    const { sign, examineStatus } = reply.data ?? {}
    // For a fine on the spot the back end says that the unit has a seal, for other documents only that it has none.
    hasSeal = writCode === ON_THE_SPOT_DECISION ? Number(sign) === YES : Number(sign) !== NO
    applied.value = Number(examineStatus) >= sealStates.running
    return reply
  }
  onShow(loadState)

  async function tap() {
    // The title is read at each tap, because that of a fine on the spot holds its number, which may have changed.
    const { signTitle, gpId, simpleId } = about
    const state = await withLoading(loadState())
    if (!ok(state)) return tipFailure(state, '查询失败')
    if (applied.value) return choose(PROMPT, { type: promptTypes.flowRecord, writId })
    const approvers = await withLoading(processApi.verifyProcessAuditor({ proDefKey: SEAL_PROCESS }))
    if (!ok(approvers)) {
      // Despite its name, `hasApprover` is the message that the officer reads.
      if (!approvers.officerKnows)
        choose(PROMPT, { type: promptTypes.noApprover, hasApprover: approvers.msg })
      return
    }
    if (!hasSeal) return choose(PROMPT, { type: promptTypes.noSeal })
    const fault = await withLoading(about.refreshIfChanged())
    if (fault) return tipFailure(fault, '查询失败')
    // Only documents of an investigation have a `gpId`.
    if (gpId && backEndDecidesSealing) {
      if (await withLoading(requestForInvestigation(sealModes.asBackEndDecides))) applied.value = true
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
    /** Empty until the back end has answered for the first time. */
    text: computed(() => {
      if (!hasAnswer.value) return ''
      return applied.value ? '流转记录' : '申请盖章'
    }),
    applied,
    loadState,
    tap,
  }
}
