import type { Provision } from '@/api/unlawfulAct'
import type { TypedClause } from '@/rules/penaltyClauses'

/** A provision as a decision cites it. */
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
