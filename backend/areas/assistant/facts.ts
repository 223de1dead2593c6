import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer } from '../../server/answer'
import type { Account } from '../accounts'
import { saveTurn, textOf, turnsAbout } from './turns'

/** The talk about the facts of a fine on the spot, one for each case. */
const BUTTON = '使用'

const subject = (dataId: string | undefined) => ({ aiModule: 'gp_onsite', dataId: dataId ?? '' }) as const

function keep(id: string, aiRole: string, content: string, user: Account) {
  saveTurn({ ...subject(id), aiGroup: '1', aiRole, content, questionCode: '', history: '[]' }, user, true)
}

answer(summaryProcedureApi.getBigModelHistory, ({ params, user }) =>
  turnsAbout(subject(params.simpleProcedureId), user, true).map((turn) => ({
    aiRole: turn.aiRole,
    createTime: turn.createTime,
    contentJSONObject: { text: String(textOf(turn).text) },
    button: BUTTON,
  })),
)
answer(summaryProcedureApi.startBigModel, ({ params: { id, illegalDesc }, user }) => {
  if (illegalDesc) keep(id, 'sys', JSON.stringify({ data: '', text: illegalDesc }), user)
  return BUTTON
})
answer(summaryProcedureApi.saveBigModelHistory, ({ params: { id, aiRole, content }, user }) =>
  keep(id, aiRole, content, user),
)
