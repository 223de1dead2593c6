import { ok, type Envelope } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { unknownParty } from '@/rules/checkObject'
import { decisionRows, isDecided } from '@/rules/decisionForm'
import { withClauses } from '@/rules/penaltyClauses'

/** The decision of a fine on the spot, with its party and its clauses as the screens use them. */
export async function readDecision(id: string) {
  const reply = await summaryProcedureApi.newDetail({ id })
  if (!reply.data) return { ...reply, data: undefined }
  const { simpleObjectVO, ...record } = reply.data
  // `lawEhaviorDesc` words the act for the penalty. As long as no penalty is decided, it may still be that of an act
  // which was chosen before.
  const lawEhaviorDesc = isDecided(record) ? record.lawEhaviorDesc : ''
  return {
    ...reply,
    data: { ...withClauses(record), lawEhaviorDesc, simpleObjectVO: simpleObjectVO ?? unknownParty },
  }
}

export type Decision = NonNullable<Awaited<ReturnType<typeof readDecision>>['data']>

/** All that the paper says, as one text. It shows whether the party signs what it has read. */
export function wordsOf({ officeName, caseNo, makeTime, punishLocation, personList, ...record }: Decision) {
  // Back ends may number or date the officers' rows anew.
  const officers = personList.map(({ userName, lawNumber }) => [userName, lawNumber])
  const { area } = record.simpleObjectVO
  return JSON.stringify([decisionRows(record), area, officeName, caseNo, makeTime, punishLocation, officers])
}

/**
 * Reads the decision again before the `next` step, such as a signature, because a colleague may have gone on writing.
 * Undefined if its words are still those that were `shown`, else the reason why the step has to wait.
 */
export async function changedSince(
  id: string,
  shown: string | undefined,
  next: string,
): Promise<(Envelope & { changed?: true }) | undefined> {
  const reply = await readDecision(id)
  if (!ok(reply)) return reply
  if (wordsOf(reply.data) === shown) return undefined
  return { changed: true, msg: `决定书内容已更新，请核对后再${next}` }
}
