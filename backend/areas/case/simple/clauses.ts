import type { Provision } from '@/api/unlawfulAct'
import { BASIS, VIOLATED, type DecisionClause } from '@/rules/penaltyClauses'
import type { SampleAct } from '../../../sample/laws'

/** Provisions of a law as clauses that a decision cites. `type` says what it cites them for. */
const citedClauses = (type: number, provisions: Provision[]) =>
  provisions.map(({ lawRegulationsId, code, lawName, articleNo, splitContent }): DecisionClause => ({
    type,
    lawName,
    articleNo,
    splitContent,
    code: `${lawRegulationsId}-${code}`,
    lawRegulationsFull: lawName + articleNo + splitContent,
  }))

/**
 * The clauses that an act violates, and those on which its penalty is based. They are from the law of the province;
 * officers choose those that a city adds from the library of laws.
 */
export function clausesOf(act: SampleAct) {
  const [basis] = act.basis[0].regulationsDataAreaVOList
  return [
    ...citedClauses(VIOLATED, basis.affirmRegulationsList),
    ...citedClauses(BASIS, basis.punishRegulationsList),
  ]
}
