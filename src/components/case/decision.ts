import { ok, type Envelope } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { noOnsiteParty } from '@/rules/checkObject'
import { decisionRows } from '@/rules/decisionForm'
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
    data: { ...withClauses(record), lawEhaviorDesc, simpleObjectVO: simpleObjectVO ?? noOnsiteParty },
  }
}

export type Decision = NonNullable<Awaited<ReturnType<typeof readDecision>>['data']>

/** What it says, so that the party signs just what it was shown. */
export function wordsOf({ officeName, caseNo, makeTime, punishLocation, personList, ...said }: Decision) {
  // Back ends may number or date the officers' rows anew.
  const officers = personList.map(({ userName, lawNumber }) => [userName, lawNumber])
  const { area } = said.simpleObjectVO
  return JSON.stringify([decisionRows(said), area, officeName, caseNo, makeTime, punishLocation, officers])
}

/** Why what comes next has to wait: a colleague may have gone on writing since the decision was `shown`. */
export async function changedSince(
  id: string,
  shown: string | undefined,
  next: string,
): Promise<(Envelope & { changed?: true }) | undefined> {
  const reply = await readDecision(id)
  if ((reply.data && wordsOf(reply.data)) === shown) return
  return ok(reply) ? { changed: true, msg: `决定书内容已更新，请核对后再${next}` } : reply
}
