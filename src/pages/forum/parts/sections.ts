import type { ForumSearchResult, ListedQuestion } from '@/api/forum'
import { questionPage, type ListKind } from './kinds'

/** The first questions of one of the five lists that match a search of the whole forum. */
export interface Section {
  kind: ListKind
  rows: ListedQuestion[]
  total: number
}

/** The lists in their order on the page, each with the field of the answer that holds its matches. */
const listFields: [ListKind, keyof ForumSearchResult][] = [
  ['questions', 'questionPage'],
  ['myQuestions', 'myQuestionPage'],
  ['invitations', 'questionInvitePage'],
  ['followedQuestions', 'questionAttentionPage'],
  ['answers', 'questionAnswerPage'],
]

export function sectionsOf(result?: Partial<ForumSearchResult>): Section[] {
  const sections: Section[] = []
  for (const [kind, field] of listFields) {
    const page = result?.[field]
    if (!page) continue
    const { records: rows, total } = questionPage(kind, page)
    if (rows.length) sections.push({ kind, rows, total })
  }
  return sections
}
