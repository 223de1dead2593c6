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
  if (!isDecided(record)) {
    // `lawEhaviorDesc` describes the act in the words of the penalty, and may still mean one that was chosen before.
    record.lawEhaviorDesc = ''
    // The back end proposes a warning, which no officer has decided yet.
    record.isWarning = 0
  }
  return { ...reply, data: { ...withClauses(record), simpleObjectVO: simpleObjectVO ?? unknownParty } }
}

export type Decision = NonNullable<Awaited<ReturnType<typeof readDecision>>['data']>

/**
 * All that the paper says, as one text. By comparing two of them the app makes sure that the party signs what it read.
 */
export function wordsOf({ officeName, caseNo, makeTime, punishLocation, personList, ...record }: Decision) {
  // Back ends may number or date the officers' rows anew.
  const officers = personList.map(({ userName, lawNumber }) => [userName, lawNumber])
  const { area } = record.simpleObjectVO
  return JSON.stringify([decisionRows(record), area, officeName, caseNo, makeTime, punishLocation, officers])
}

/**
 * Reads the decision again before a step such as the signature, because a colleague may have gone on writing. Returns
 * undefined if its words are still the `shownWords`, otherwise the reason why the step has to wait. `step` is the name
 * of the step in that message.
 */
export async function faultIfChanged(
  id: string,
  shownWords: string | undefined,
  step: string,
): Promise<(Envelope & { changed?: true }) | undefined> {
  const reply = await readDecision(id)
  if (!ok(reply)) return reply
  if (wordsOf(reply.data) === shownWords) return undefined
  return { changed: true, msg: `决定书内容已更新，请核对后再${step}` }
}
