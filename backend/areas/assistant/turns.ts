import type { AiDialogTurn, AiModule, AiSubject, AiTurn } from '@/api/assistant'
import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseUnlessMayChange } from '../../server/rights'
import type { Account } from '../accounts'
import { readCaseInfo, type CaseInfo } from '../case/caseInfo'
import { siteRecords } from '../case/siteRecords'

/** One thing that was said in a talk with the assistant. */
export interface StoredTurn extends AiTurn, Partial<Omit<AiDialogTurn, keyof AiTurn>> {
  id: string
  userId: string
  createTime: string
  /** Said in the free chat, which is a thread of its own. */
  free: boolean
}

const turns = collection<StoredTurn>('aiTurns', () => [])

type Subject = { [K in keyof AiSubject]: string | undefined }

/** The cases that talks are about; letters are their writer's own. */
const cases: Record<AiModule, ((dataId: string | undefined, user: Account) => CaseInfo) | undefined> = {
  gp_onsite: (simpleProcedureId, user) => readCaseInfo({ simpleProcedureId }, user),
  gp_proof_siterecord: (id, user) => siteRecords.read(id, user).caseInfo,
  notice: undefined,
  mail: undefined,
}

export function subjectOf({ aiModule, dataId }: Subject, user: Account) {
  if (!aiModule || !Object.hasOwn(cases, aiModule)) refuse('智能助手不存在')
  const module = aiModule as AiModule
  return { aiModule: module, dataId: dataId ?? '', caseInfo: cases[module]?.(dataId, user) }
}

/** All that was said about it, oldest first: of a case by its officers, of letters by this one. */
export function turnsAbout(subject: Subject, user: Account, free = false) {
  const { aiModule, dataId, caseInfo } = subjectOf(subject, user)
  return turns
    .where('dataId', dataId)
    .filter(
      (turn) => turn.aiModule === aiModule && turn.free === free && (caseInfo || turn.userId === user.id),
    )
    .sort((a, b) => Number(a.id) - Number(b.id))
}

export function textOf({ content }: Pick<AiTurn, 'content'>): AiText {
  try {
    const parsed: unknown = JSON.parse(content)
    if (parsed && typeof parsed === 'object' && 'text' in parsed) return parsed as AiText
  } catch {
    // Refused below like any other text without one.
  }
  return refuse('内容有误')
}

interface AiText {
  text: string | Record<string, unknown>
  data?: unknown
}

export function saveTurn(sent: AiTurn, user: Account, free = false) {
  const { aiModule, dataId, caseInfo } = subjectOf(sent, user)
  if (caseInfo) refuseUnlessMayChange(caseInfo, user)
  if (!sent.aiGroup) refuse('对话不存在')
  textOf(sent)
  const { id: _, ...turn } = sent as AiTurn & { id?: string }
  return turns.save({ ...turn, aiModule, dataId, userId: user.id, createTime: now(), free })
}
