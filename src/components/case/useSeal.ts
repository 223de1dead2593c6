import { computed, ref } from 'vue'
import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { SEAL_PROCESS } from '@/rules/sealProcess'
import { choose } from '@/stack'
import { withLoading } from '@/utils/tipTool'

const PROMPT = 'components/coverTabbar/index'
/** Of the prompts about seals. */
const prompts = { ways: 13, noSeal: 14, record: 15, noApprover: 16 }
const NO_SEAL = 2

interface Sealed {
  writId: string
  writCode: string
  /** The title of the approval. */
  signTitle: string
  /** One of the two, by procedure. */
  gpId?: string
  simpleId?: string
}

/** The button that asks for the unit's seal on a document; once that was done it shows how it goes. */
export function useSeal(about: Sealed) {
  const sign = ref<number>()
  const applied = ref(false)

  processApi.isExistHistoric({ writId: about.writId, writCode: about.writCode }).then((reply) => {
    if (!ok(reply)) return
    sign.value = reply.data.sign
    applied.value = reply.data.examineStatus > 1
  })

  async function tap() {
    const { writId, writCode, signTitle, gpId, simpleId } = about
    if (applied.value) return choose(PROMPT, { type: prompts.record, writId })
    const able = await withLoading(processApi.verifyProcessAuditor({ proDefKey: SEAL_PROCESS }))
    if (!ok(able)) {
      if (!able.told) choose(PROMPT, { type: prompts.noApprover, hasApprover: able.msg })
      return
    }
    if (sign.value === NO_SEAL) return choose(PROMPT, { type: prompts.noSeal })
    const answer = await choose(PROMPT, {
      type: prompts.ways,
      writId,
      writCode,
      signTitle,
      gpId,
      id: simpleId,
    })
    if (answer === 'applied') applied.value = true
  }

  return {
    /** Empty until it is known whether the seal was asked for. */
    text: computed(() => (sign.value === undefined ? '' : applied.value ? '流转记录' : '申请盖章')),
    tap,
  }
}
