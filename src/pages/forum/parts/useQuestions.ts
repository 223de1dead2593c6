import type { ListedQuestion } from '@/api/forum'
import { ok } from '@/api/operation'
import { usePagedList } from '@/components/list/usePagedList'
import { loadPage, type ListKind } from './kinds'
import { refreshRows } from './refreshRows'
import { useCards } from './useCards'

/** One of the five lists with what its cards can do. */
export function useQuestions(kind: ListKind) {
  const list = usePagedList<ListedQuestion>(
    (current, searchKey) => loadPage(kind, { current, size: 10, searchKey }),
    { key: 'questionId', kind: 'question' },
  )

  /**
   * Brings counts up to date and drops what is gone; the place in the list stays. Only what is new in a list
   * of the officer's own is worth beginning it anew.
   */
  async function refresh() {
    if (!list.rows.length) return list.reload()
    const { total: size, searchKey } = list
    const reply = await loadPage(kind, { current: 1, size: Math.max(size, 10), searchKey })
    if (!ok(reply)) return
    const { records, total } = reply.data
    const still = new Set(records.map(({ questionId }) => questionId))
    // What was unfollowed is still on show, and counted.
    const gone = list.rows.filter(({ questionId }) => !still.has(questionId)).length
    if (kind !== 'questions' && total > list.total - gone) return list.reload()
    refreshRows(list, reply.data, 'questionId', (gone) =>
      // Who unfollows a question by mistake finds it here until the list loads anew.
      kind === 'follows' ? list.patch(gone, { currentUserIsAttention: false }) : list.remove(gone),
    )
  }

  return { list, cards: useCards(kind, list), refresh }
}
