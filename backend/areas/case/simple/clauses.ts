import type { Provision } from '@/api/unlawfulAct'
import { BASIS, VIOLATED, type DecisionClause } from '@/rules/penaltyClauses'
import { provincialBasis, type SampleAct } from '../../../sample/laws'

/** `type` says what a decision cites the clauses for. */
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
 * The clauses that an act violates, and those on which its penalty is based. Only those for the whole province are
 * proposed. What a city adds, officers choose from the library of laws.
 */
export function clausesOf(act: SampleAct) {
  const { affirmRegulationsList, punishRegulationsList } = provincialBasis(act)
  return [...citedClauses(VIOLATED, affirmRegulationsList), ...citedClauses(BASIS, punishRegulationsList)]
}
