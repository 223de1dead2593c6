import type { AiDialogTurn, AiModule, AiSubject, AiTurn } from '@/api/assistant'
import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseUnlessMayChange } from '../../server/rights'
import type { Account } from '../accounts'
import { requireCaseInfo, type CaseInfo } from '../case/caseInfo'
import { siteRecords } from '../case/siteRecords'

/** One thing that an officer or the assistant said in their talk. */
export interface StoredTurn extends AiTurn, Partial<Omit<AiDialogTurn, keyof AiTurn>> {
  id: string
  userId: string
  createTime: string
  /** Whether it was said in the free chat about a record or case, and not in a dialog. */
  free: boolean
}

/** Passed to `saveTurn` and `readableTurns` for turns of the free chat. */
export const FREE_CHAT = true

const turns = collection<StoredTurn>('aiTurns', () => [])

/** A subject as a request names it. `subjectOf` checks it. */
type Subject = { [K in keyof AiSubject]: string | undefined }

/** Mails and notices have no case. */
const caseFinders: Record<AiModule, ((dataId: string | undefined, user: Account) => CaseInfo) | undefined> = {
  gp_onsite: (simpleProcedureId, user) => requireCaseInfo({ simpleProcedureId }, user),
  gp_proof_siterecord: (id, user) => siteRecords.read(id, user).caseInfo,
  notice: undefined,
  mail: undefined,
}

/** Refuses a case that the officer may not read. */
export function subjectOf({ aiModule, dataId }: Subject, user: Account) {
  if (!aiModule || !Object.hasOwn(caseFinders, aiModule)) refuse('智能助手不存在')
  const module = aiModule as AiModule
  const caseInfo = caseFinders[module]?.(dataId, user)
  return { aiModule: module, dataId: dataId ?? '', caseInfo }
}

/**
 * The turns about a subject that the officer may read, oldest first: about a case all, about a mail or a notice only
 * his own.
 */
export function readableTurns(subject: Subject, user: Account, free = false) {
  const { aiModule, dataId, caseInfo } = subjectOf(subject, user)
  const mayRead = (turn: StoredTurn) => !!caseInfo || turn.userId === user.id
  return turns
    .where('dataId', dataId)
    .filter((turn) => turn.aiModule === aiModule && turn.free === free && mayRead(turn))
    .sort((a, b) => Number(a.id) - Number(b.id))
}

/** Refuses content without a text. */
export function contentOf({ content }: Pick<AiTurn, 'content'>): TurnContent {
  try {
    const parsed: unknown = JSON.parse(content)
    if (parsed && typeof parsed === 'object' && 'text' in parsed) return parsed as TurnContent
  } catch {
    // What isn't JSON is refused below, like JSON without a text.
  }
  return refuse('内容有误')
}

interface TurnContent {
  text: string | Record<string, unknown>
  data?: unknown
}

/** Refuses officers who may only read the case, and content that couldn't be read again. */
export function saveTurn(sent: AiTurn, user: Account, free = false) {
  const { aiModule, dataId, caseInfo } = subjectOf(sent, user)
  if (caseInfo) refuseUnlessMayChange(caseInfo, user)
  if (!sent.aiGroup) refuse('对话不存在')
  // Only to refuse content without a text.
  contentOf(sent)
  // An id from the outside could replace another turn.
  const { id: _, ...turn } = sent as AiTurn & { id?: string }
  turns.save({ ...turn, aiModule, dataId, userId: user.id, createTime: now(), free })
}
