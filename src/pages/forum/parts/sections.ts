import type { ForumSearchResult, ListedQuestion } from '@/api/forum'
import { questionPage, type ListKind } from './kinds'

export interface Section {
  kind: ListKind
  rows: ListedQuestion[]
  total: number
}

const keys: [ListKind, keyof ForumSearchResult][] = [
  ['questions', 'questionPage'],
  ['myQuestions', 'myQuestionPage'],
  ['invitations', 'questionInvitePage'],
  ['follows', 'questionAttentionPage'],
  ['answers', 'questionAnswerPage'],
]

/** What a search of the whole forum found, list by list. */
export function sectionsOf(found?: Partial<ForumSearchResult>): Section[] {
  return keys.flatMap(([kind, key]) => {
    const page = found?.[key]
    if (!page) return []
    const { records: rows, total } = questionPage(kind, page)
    return rows.length ? [{ kind, rows, total }] : []
  })
}
