import { computed, ref } from 'vue'
import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { SEAL_PROCESS } from '@/rules/sealProcess'
import { tipFailure } from '@/services/operations'
import { choose, onShow } from '@/stack'
import { withLoading } from '@/utils/tipTool'

const PROMPT = 'components/coverTabbar/index'
/** Of the prompts about seals. */
const prompts = { ways: 13, noSeal: 14, record: 15, noApprover: 16 }
const HAS_SEAL = 1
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
  let sign: number | undefined
  const applied = ref(false)

  /** A change of the document takes its seal away, and a colleague may have asked for one. */
  async function look() {
    const reply = await processApi.isExistHistoric({ writId: about.writId, writCode: about.writCode })
    if (ok(reply)) {
      sign = Number(reply.data.sign)
      applied.value = Number(reply.data.examineStatus) > 1
    }
    return reply
  }
  onShow(look)

  async function tap() {
    const { writId, writCode, signTitle, gpId, simpleId } = about
    const known = await withLoading(look)
    if (!ok(known)) return tipFailure(known, '查询失败')
    if (applied.value) return choose(PROMPT, { type: prompts.record, writId })
    const able = await withLoading(processApi.verifyProcessAuditor({ proDefKey: SEAL_PROCESS }))
    if (!ok(able)) {
      if (!able.told) choose(PROMPT, { type: prompts.noApprover, hasApprover: able.msg })
      return
    }
    // Of a decision anything but a yes says that there is none.
    if (simpleId ? sign !== HAS_SEAL : sign === NO_SEAL) return choose(PROMPT, { type: prompts.noSeal })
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
    text: computed(() => (applied.value ? '流转记录' : '申请盖章')),
    look,
    tap,
  }
}
