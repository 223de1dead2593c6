import type { ListedQuestion } from '@/api/forum'
import { ok } from '@/api/operation'
import { usePagedList } from '@/components/list/usePagedList'
import { kinds, type ListKind } from './kinds'
import { refreshRows } from './refreshRows'
import { useCards } from './useCards'

/** One of the five lists with what its cards can do. */
export function useQuestions(kind: ListKind) {
  const { load } = kinds[kind]
  /** What the rows on show were found with; the officer may already be typing something else. */
  let found = ''
  const list = usePagedList<ListedQuestion>(
    (current, searchKey) => {
      found = searchKey
      return load({ current, size: 10, searchKey })
    },
    { key: 'questionId', kind: 'question' },
  )

  /** Brings counts up to date and drops what is gone; the place in the list stays. */
  async function refresh() {
    if (!list.rows.length) return list.reload()
    const reply = await load({ current: 1, size: Math.max(list.total, 10), searchKey: found })
    if (!ok(reply)) return
    const fresh = 'content' in reply.data ? reply.data.content : reply.data.records
    refreshRows(list, fresh, 'questionId', (gone) =>
      // Who unfollows a question by mistake finds it here until the list loads anew.
      kind === 'follows' ? list.patch(gone, { currentUserIsAttention: false }) : list.remove(gone),
    )
  }

  return { list, cards: useCards(kind, list), refresh }
}
