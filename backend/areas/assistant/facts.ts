import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer } from '../../server/answer'
import type { Account } from '../accounts'
import { contentOf, FREE_CHAT, readableTurns, saveTurn } from './turns'

/**
 * In a fine on the spot, officers chat with the assistant about the facts, without the set questions of a dialog. All
 * officers of a case share one talk.
 */
const subject = (dataId: string | undefined) => ({ aiModule: 'gp_onsite', dataId: dataId ?? '' }) as const

/** The label of the button with which officers use a text. */
const BUTTON = '使用'

function save(id: string, aiRole: string, content: string, user: Account) {
  // Every turn has `aiGroup`, `questionCode` and `history`. This talk needs none of them.
  const turn = { ...subject(id), aiGroup: '1', aiRole, content, questionCode: '', history: '[]' }
  saveTurn(turn, user, FREE_CHAT)
}

answer(summaryProcedureApi.getBigModelHistory, ({ params, user }) =>
  readableTurns(subject(params.simpleProcedureId), user, FREE_CHAT).map((turn) => ({
    aiRole: turn.aiRole,
    createTime: turn.createTime,
    contentJSONObject: { text: String(contentOf(turn).text) },
    button: BUTTON,
  })),
)
/**
 * Begins the talk: the assistant ("sys") first says the facts as they stand in the form. Answers the label of the
 * button.
 */
answer(summaryProcedureApi.startBigModel, ({ params: { id, illegalDesc }, user }) => {
  if (illegalDesc) save(id, 'sys', JSON.stringify({ data: '', text: illegalDesc }), user)
  return BUTTON
})
answer(summaryProcedureApi.saveBigModelHistory, ({ params: { id, aiRole, content }, user }) =>
  save(id, aiRole, content, user),
)
