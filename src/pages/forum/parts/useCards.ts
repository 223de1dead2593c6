import { forumApi, type ListedQuestion } from '@/api/forum'
import { ok } from '@/api/operation'
import { confirmDeleteForGood } from '@/components/dialog/confirmDelete'
import { succeedOrTip, tipFailure } from '@/services/operations'
import { openPage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { ACCEPTED_NOT_DELETABLE, QUESTION_DELETED, isGone } from './actions'
import { kinds, type ListKind } from './kinds'

type Test = (row: ListedQuestion) => boolean

/** What the cards need of the list that shows them. */
interface CardList {
  patch(test: Test, change: Partial<ListedQuestion>): void
  remove(test: Test): void
}

/** What happens when the officer taps the card of a question, or the one button on it. */
export function useCards(kind: ListKind, list: CardList) {
  function sameQuestion({ questionId }: ListedQuestion): Test {
    return (row) => String(row.questionId) === String(questionId)
  }

  return {
    async open(row: ListedQuestion) {
      const { questionId, questionTitle } = row
      // `testGet` only asks whether the question is still there. The page loads it itself.
      const reply = await withLoading(
        forumApi.questionDetailPage({ current: 1, size: 10, questionId, testGet: true }),
      )
      if (ok(reply))
        openPage('pages/forum/pageDetail/questionDetail', { questionId, navTitle: questionTitle })
      else if (isGone(reply)) {
        // 0 means deleted.
        list.patch(sameQuestion(row), { isDelete: 0 })
        tip(QUESTION_DELETED)
      } else tipFailure(reply)
    },
    /**
     * Does what the one button of a card is for. In the list of followed questions it follows the question or ends
     * that. In the other lists it deletes the question, the invitation, or the officer's answer.
     */
    async deleteOrFollow(row: ListedQuestion) {
      const { removal } = kinds[kind]
      if (removal) {
        if (kind === 'answers' && row.forumAnswerVoList?.[0]?.isAccept) return tip(ACCEPTED_NOT_DELETABLE)
        const { title, request } = removal
        if (await confirmDeleteForGood(() => request(row), { title })) list.remove(sameQuestion(row))
        return
      }
      const follows = !row.currentUserIsAttention
      const request = follows ? forumApi.payAttention : forumApi.cancelAttention
      if (await succeedOrTip(request({ questionId: row.questionId })))
        list.patch(sameQuestion(row), { currentUserIsAttention: follows })
    },
  }
}
