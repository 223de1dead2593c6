import type { ListedQuestion } from '@/api/forum'
import { ok } from '@/api/operation'
import { usePagedList } from '@/components/list/usePagedList'
import { loadPage, type ListKind } from './kinds'
import { refreshRows, sizeOfWholeList } from './refreshRows'
import { useCards } from './useCards'

/** One of the five lists of questions, with what taps on its cards do. */
export function useQuestions(kind: ListKind) {
  const list = usePagedList<ListedQuestion>(
    (current, searchKey) => loadPage(kind, { current, size: 10, searchKey }),
    { key: 'questionId', follows: 'question' },
  )

  function removeOrShowUnfollowed(isMissing: (row: ListedQuestion) => boolean) {
    // A question that the officer no longer follows stays in the list until it is loaded anew. If he tapped by mistake,
    // he can follow the question again there.
    if (kind === 'followedQuestions') list.patch(isMissing, { currentUserIsAttention: false })
    else list.remove(isMissing)
  }

  /**
   * Brings the shown questions up to date, while the officer keeps his place in the list.
   * The list is loaded anew only if it is empty, or if it is one of his own lists and has new questions.
   */
  async function refresh() {
    if (!list.rows.length) return list.reload()
    // The whole list in one page: only a question that is missing there has surely left the list.
    const size = sizeOfWholeList(list.total)
    const reply = await loadPage(kind, { current: 1, size, searchKey: list.searchKey })
    if (!ok(reply)) return
    const { records, total } = reply.data
    const loadedIds = new Set(records.map(({ questionId }) => questionId))
    // `list.total` still counts questions that are shown here, but that the back end no longer has in this list.
    const goneCount = list.rows.filter(({ questionId }) => !loadedIds.has(questionId)).length
    const hasNewQuestions = total > list.total - goneCount
    if (kind !== 'questions' && hasNewQuestions) return list.reload()
    refreshRows(list, reply.data, 'questionId', removeOrShowUnfollowed)
  }

  return { list, cards: useCards(kind, list), refresh }
}
