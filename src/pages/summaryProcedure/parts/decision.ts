import { summaryProcedureApi } from '@/api/summaryProcedure'
import { withClauses } from '@/rules/penaltyClauses'

/** The record of a case, with its clauses put in order. */
export async function readDecision(id: string) {
  const reply = await summaryProcedureApi.newDetail({ id })
  return { ...reply, data: reply.data && withClauses(reply.data) }
}

export type Decision = NonNullable<Awaited<ReturnType<typeof readDecision>>['data']>
