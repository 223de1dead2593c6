import type { TypedClause } from '@/api/case/simple'
import type { Provision } from '@/api/unlawfulAct'

/** A provision as a decision cites it: 1 what was violated, 2 on what the penalty rests. */
export const clause =
  (type: number) =>
  (provision: Provision): TypedClause => ({
    type,
    code: `${provision.lawRegulationsId}-${provision.code}`,
    lawName: provision.lawName,
    articleNo: provision.articleNo,
    splitContent: provision.splitContent,
    lawRegulationsFull: provision.lawName + provision.articleNo + provision.splitContent,
  })
