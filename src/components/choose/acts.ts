import { gpBasicApi, type CaseAct } from '@/api/case/investigation'
import { ok, type Envelope } from '@/api/operation'
import { ask } from '@/components/dialog/prompts'
import { mergeChoices } from '@/components/form/bothChanges'
import { mayReplace } from '@/components/form/useDraft'
import { isDecided } from '@/rules/decisionForm'
import { changeInvestigation } from '@/services/openCase'

const CLEARS_FIELDS = '更改后所填内容将部分被清空，请谨慎操作！'

/** Asks before another illegal act is chosen, because what was filled in for the former one is lost. */
export const mayReplaceAct = () => ask({ title: '确定更改违法行为吗？', message: CLEARS_FIELDS })

/**
 * Asks before the officer replaces an act that a colleague has chosen meanwhile in a fine on the spot. If its penalty
 * is decided, the question also says that more than the act is lost.
 */
export function mayReplaceColleaguesAct(stored: { lawEhaviorName: string; clauseBasis: string }) {
  const lines = [`违法行为：${stored.lawEhaviorName}`]
  if (isDecided(stored)) lines.push(CLEARS_FIELDS)
  return mayReplace(lines)
}

/**
 * Acts that a colleague has added meanwhile stay. `initialChoice` are the acts that the investigation had when this
 * officer began to choose.
 */
export async function saveActsInCase(
  { gpId, lawTypeCode }: { gpId: string; lawTypeCode: string },
  chosen: CaseAct[],
  initialChoice: CaseAct[],
): Promise<Envelope> {
  const latest = await gpBasicApi.queryLawEhaviorClassifyById({ lawTypeCode, id: gpId })
  if (!ok(latest)) return latest
  const ehaviorList = mergeChoices(chosen, initialChoice, latest.data.gpBasicEhaviorList)
  return changeInvestigation(gpId, { ehaviorList })
}

/** What the routes that show `ChooseActs` take and answer. */
export interface ChoosesActs {
  args: {
    lawTypeCode: string
    /** The investigation. The page begins with its acts, unless acts are handed over or `single` is set. */
    gpId?: string
    /** The fine on the spot that the choice is saved in. */
    onsitePunishId?: string
    /** 1: the choice is saved in the investigation `gpId`. */
    save?: string
    /** 1: exactly one act can be chosen. */
    single?: string
    /** The class of acts that is open at first. */
    classifyId?: string
    classifyName?: string
  }
  /** The acts that were chosen before. */
  handed: CaseAct[]
  answer: CaseAct[]
}
