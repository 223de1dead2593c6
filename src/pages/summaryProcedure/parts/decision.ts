import { summaryProcedureApi } from '@/api/summaryProcedure'
import { nobody } from '@/rules/checkObject'
import { withClauses } from '@/rules/penaltyClauses'

/** The record of a case, with its party and its clauses as its screens use them. */
export async function readDecision(id: string) {
  const reply = await summaryProcedureApi.newDetail({ id })
  if (!reply.data) return { ...reply, data: undefined }
  const { simpleObjectVO, ...record } = reply.data
  // Words for the act hold for what was decided; another act may have been chosen since.
  const lawEhaviorDesc = record.clauseBasis ? record.lawEhaviorDesc : ''
  return {
    ...reply,
    data: { ...withClauses(record), lawEhaviorDesc, simpleObjectVO: simpleObjectVO ?? nobody },
  }
}

export type Decision = NonNullable<Awaited<ReturnType<typeof readDecision>>['data']>
