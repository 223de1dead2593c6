import { forumApi, type ContentPage, type RecordPage, type ListedQuestion } from '@/api/forum'
import { mapReply, type Envelope, type Reply } from '@/api/operation'

export type ListKind = 'questions' | 'myQuestions' | 'invitations' | 'followedQuestions' | 'answers'

type QuestionPage = ContentPage<ListedQuestion> | RecordPage<ListedQuestion>

interface ListSettings {
  title: string
  load(query: { current: number; size: number; searchKey: string }): Promise<Reply<QuestionPage>>
  /** The `type` under which the back end suggests texts. */
  suggestionType: number
  /**
   * What the button on a question's card deletes; missing where the button follows the question instead. In the list of
   * all questions, only the officer's own have the button.
   */
  removal?: { title: string; request(row: ListedQuestion): Promise<Envelope> }
}

const deleteQuestion = ({ questionId }: ListedQuestion) => forumApi.delQuestion({ questionId })

/** The five lists of questions. Each is shown on the forum's tab, in the search of all lists, and in its own search. */
export const kinds: Record<ListKind, ListSettings> = {
  questions: {
    title: '问答',
    load: forumApi.questionList,
    suggestionType: 1,
    removal: { title: '确认删除当前问答吗？', request: deleteQuestion },
  },
  myQuestions: {
    title: '我的提问',
    load: forumApi.myQuestionList,
    suggestionType: 2,
    removal: { title: '确认删除当前提问吗？', request: deleteQuestion },
  },
  invitations: {
    title: '我的邀请',
    load: forumApi.myInviteList,
    suggestionType: 3,
    removal: {
      title: '确认删除该问答邀请吗？',
      request: ({ questionId }) => forumApi.refuseInvite({ questionId }),
    },
  },
  followedQuestions: { title: '我的关注', load: forumApi.myAttentionList, suggestionType: 4 },
  answers: {
    title: '我的回答',
    load: forumApi.myAnswerList,
    suggestionType: 5,
    removal: {
      title: '确认删除当前回答吗？',
      request({ forumAnswerVoList: ownAnswers }) {
        return forumApi.delAnswer({ answerId: ownAnswers?.[0]?.answerId ?? '' })
      },
    },
  },
}

type PageOfEitherForm = Partial<RecordPage<ListedQuestion> & ContentPage<ListedQuestion>>

/** Some lists have their rows under `records`, others under `content`. */
export function questionPage(kind: ListKind, page?: QuestionPage): RecordPage<ListedQuestion> {
  const { records, content, total = 0 }: PageOfEitherForm = page ?? {}
  const rows = (records?.length ? records : content) ?? []
  return {
    total,
    // Questions in that list are followed by the officer, even if their rows don't say so.
    records:
      kind === 'followedQuestions' ? rows.map((row) => ({ ...row, currentUserIsAttention: true })) : rows,
  }
}

export const loadPage = (kind: ListKind, query: Parameters<ListSettings['load']>[0]) =>
  mapReply(kinds[kind].load(query), (page) => questionPage(kind, page))
