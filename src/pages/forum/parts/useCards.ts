import { forumApi, type ListedQuestion } from '@/api/forum'
import { ok } from '@/api/operation'
import { deleteForGood } from '@/components/dialog/confirmDelete'
import { tipFailure } from '@/services/operations'
import { openPage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { hasSucceeded, GONE, isGone, mayRemove } from './actions'
import { kinds, type ListKind } from './kinds'

type Test = (row: ListedQuestion) => boolean

interface Cards {
  patch(test: Test, change: Partial<ListedQuestion>): void
  remove(test: Test): void
}

/** What a tap on a question's card and on its one control does. */
export function useCards(kind: ListKind, cards: Cards) {
  const same =
    ({ questionId }: ListedQuestion): Test =>
    (row) =>
      String(row.questionId) === String(questionId)

  return {
    async open(row: ListedQuestion) {
      const { questionId, questionTitle } = row
      const reply = await withLoading(
        forumApi.questionDetailPage({ current: 1, size: 10, questionId, testGet: true }),
      )
      if (ok(reply))
        openPage('pages/forum/pageDetail/questionDetail', { questionId, navTitle: questionTitle })
      else if (isGone(reply)) {
        cards.patch(same(row), { isDelete: 0 })
        tip(GONE)
      } else tipFailure(reply)
    },
    async runControl(row: ListedQuestion) {
      const { removal } = kinds[kind]
      if (removal) {
        if (kind === 'answers' && !mayRemove(row.forumAnswerVoList?.[0])) return
        const { title, request } = removal
        if (await deleteForGood(() => request(row), { title })) cards.remove(same(row))
        return
      }
      const follows = !row.currentUserIsAttention
      const { questionId } = row
      if (await hasSucceeded(forumApi[follows ? 'payAttention' : 'cancelAttention']({ questionId })))
        cards.patch(same(row), { currentUserIsAttention: follows })
    },
  }
}
