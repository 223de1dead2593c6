import type { Provision } from '@/api/unlawfulAct'
import { BASIS, VIOLATED, type DecisionClause } from '@/rules/penaltyClauses'
import type { SampleAct } from '../../../sample/laws'

/** Provisions as a decision cites them. */
const cited = (type: number, provisions: Provision[]) =>
  provisions.map(({ lawRegulationsId, code, lawName, articleNo, splitContent }): DecisionClause => ({
    type,
    lawName,
    articleNo,
    splitContent,
    code: `${lawRegulationsId}-${code}`,
    lawRegulationsFull: lawName + articleNo + splitContent,
  }))

/** What an act rests on: the province's own law. What a city adds is chosen from the library. */
export function clausesOf(act: SampleAct) {
  const [basis] = act.basis[0].regulationsDataAreaVOList
  return [...cited(VIOLATED, basis.affirmRegulationsList), ...cited(BASIS, basis.punishRegulationsList)]
}
