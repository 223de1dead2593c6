import { gpBasicApi, type CaseAct } from '@/api/case/investigation'
import { ok, type Envelope } from '@/api/operation'
import { ask } from '@/components/dialog/prompts'
import { mergeChoices } from '@/components/form/bothChanges'
import { changeInvestigation } from '@/services/openCase'

/** What was written for the former act goes with it. */
export const mayReplaceAct = () =>
  ask({ title: '确定更改违法行为吗？', message: '更改后所填内容将部分被清空，请谨慎操作！' })

/** An investigation has room for what both officers have chosen; `seen` is what this one found there. */
export async function saveActsInCase(
  { gpId, lawTypeCode }: { gpId: string; lawTypeCode: string },
  chosen: CaseAct[],
  seen: CaseAct[],
): Promise<Envelope> {
  const latest = await gpBasicApi.queryLawEhaviorClassifyById({ lawTypeCode, id: gpId })
  if (!ok(latest)) return latest
  const ehaviorList = mergeChoices(chosen, seen, latest.data.gpBasicEhaviorList)
  return changeInvestigation(gpId, { ehaviorList })
}

/** What every screen that chooses illegal behaviours takes and answers. */
export interface ChoosesActs {
  args: {
    lawTypeCode: string
    /** The case in which they happened; its own behaviours are chosen where none are handed over. */
    gpId?: string
    /** A case of the simple procedure, which keeps the choice. */
    onsitePunishId?: string
    /** 1: the case keeps the choice. */
    save?: string
    /** 1: exactly one. */
    single?: string
    /** The class that is opened at once. */
    classifyId?: string
    classifyName?: string
  }
  /** What was chosen before. */
  handed: CaseAct[]
  answer: CaseAct[]
}
