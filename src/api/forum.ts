import type { Suggestion } from './common'
import { get, getToChange, post, type PageQuery } from './operation'
import { COMMUNITY_PATH } from './paths'

/** The `examineState` of a question: whether its review has approved it. */
export const WAITING_FOR_REVIEW = 0
export const APPROVED = 1
export const REFUSED = 2

/** Who wrote a text, and who looks at it. */
export interface Authored {
  createUser: string
  createUserName: string
  /** Stored path; may be empty. */
  createUserPhoto?: string
  createTime: string
  currentUserId: string
}

/** What all lists of questions show. */
interface QuestionHead {
  questionId: string
  questionTitle: string
  answerCount: number
  attentionCount: number
  readCount: number
  /** In spite of its name 0 for a question that was deleted, and 1 for any other. */
  isDelete: 0 | 1
}

export interface ForumQuestion extends QuestionHead, Authored {
  questionContent: string
  /** Stored paths joined by ",". */
  questionImg: string
  /** The id of the law type that the question is about. */
  plateId?: string
  /** `WAITING_FOR_REVIEW`, `APPROVED` or `REFUSED`. */
  examineState: number
  currentUserIsAttention: boolean
  /** The officer has answered this question himself; `answerId` is his answer. */
  existAnswer: boolean
  answerId?: string
}

export interface ForumAnswer extends Authored {
  answerId: string
  questionId: string
  answerContent: string
  answerImg: string
  isAccept: 0 | 1
  supportCount: number
  commentCount: number
  currentUserIsSupport: boolean
  currentUserIsComment: boolean
}

/** A comment on an answer, or a reply to a comment or to another reply. */
export interface ForumComment extends Authored {
  commentId: string
  answerId: string
  /** The comment or reply that this one answers, and its writer. */
  parentCommentId?: string
  parentUser?: string
  parentUserName?: string
  commentContent: string
  supportCount: number
  replyCount: number
  currentUserIsSupport: boolean
  /** The newest replies. `replyPage` answers all. */
  reply?: ForumComment[]
  /** Ids of all replies beneath it. They are deleted with it. */
  children: string[]
}

/** A question as one of the five lists shows it. */
export interface ListedQuestion extends QuestionHead, Partial<Omit<ForumQuestion, keyof QuestionHead>> {
  /** Invitations: who asks the officer to answer. */
  inviteUserName?: string
  inviteUserCount?: number
  inviteTime?: string
  /** The officer's own answers. In that list `createUserPhoto` is his photo, too, not that of who asked. */
  forumAnswerVoList?: ForumAnswer[]
}

export interface ForumExpert {
  userId: string
  realName: string
  workUnit: string
  /** The field in which he is an expert. */
  plateName: string
  userPhoto?: string
}

export interface RecordPage<T> {
  records: T[]
  total: number
}
/** A page of those lists whose rows stand under `content`. */
export interface ContentPage<T> {
  content: T[]
  total: number
}

interface ListQuery extends PageQuery {
  searchKey: string
}

export interface ForumSearchResult {
  questionPage: RecordPage<ListedQuestion>
  myQuestionPage: RecordPage<ListedQuestion>
  questionInvitePage: ContentPage<ListedQuestion>
  questionAttentionPage: RecordPage<ListedQuestion>
  questionAnswerPage: ContentPage<ListedQuestion>
}

const path = (rest: string) => `${COMMUNITY_PATH}/app/${rest}`

export const forumApi = {
  questionList: get<ListQuery, ContentPage<ListedQuestion>>(path('forumQuestion/queryQuestionPage')),
  myQuestionList: get<ListQuery, RecordPage<ListedQuestion>>(path('forumQuestion/queryMyQuestion')),
  myInviteList: get<ListQuery, ContentPage<ListedQuestion>>(path('forumQuestionInvite/queryMyInvite')),
  myAttentionList: get<ListQuery, RecordPage<ListedQuestion>>(
    path('forumQuestionAttention/queryAttentionQuestionPage'),
  ),
  myAnswerList: get<ListQuery, ContentPage<ListedQuestion>>(path('forumAnswer/queryMyAnswer')),

  /** Counts as reading the question, unless `testGet` only asks whether it is still there. */
  questionDetailPage: get<
    PageQuery & { questionId: string; testGet?: boolean },
    ForumQuestion & { answersPage: RecordPage<ForumAnswer> }
  >(path('forumQuestion/getQuestionInfoPage')),
  /** Posts a new question. */
  takeQuestion: post<
    { plateId?: string; questionTitle: string; questionContent: string; questionImg: string },
    void
  >(path('forumQuestion/insertQuestion')),
  delQuestion: getToChange<{ questionId: string }, void>(path('forumQuestion/deleteQuestion')),
  payAttention: getToChange<{ questionId: string }, void>(path('forumQuestionAttention/attentionQuestion')),
  cancelAttention: getToChange<{ questionId: string }, void>(
    path('forumQuestionAttention/cancelAttentionQuestion'),
  ),

  answerDetailPage: get<
    PageQuery & { answerId: string },
    ForumAnswer & {
      questionCreateUser: string
      questionContent: string
      commentPage: RecordPage<ForumComment>
    }
  >(path('forumAnswer/getAnswerInfoPage')),
  /** Posts an answer to a question. */
  takeAnswer: post<{ questionId: string; answerContent: string; answerImg: string }, void>(
    path('forumAnswer/insertAnswer'),
  ),
  delAnswer: getToChange<{ answerId: string }, void>(path('forumAnswer/deleteAnswer')),
  sureAccept: getToChange<{ questionId: string; answerId: string }, void>(path('forumAnswer/acceptAnswer')),
  cancelAccept: getToChange<{ questionId: string; answerId: string }, void>(
    path('forumAnswer/cancelAcceptAnswer'),
  ),
  /** Likes an answer. Only this path and that of `sureThumbComment` have no "/app". */
  sureThumb: post<{ answerId: string }, void>(COMMUNITY_PATH + '/forumSupport/supportAnswer'),
  cancelThumb: getToChange<{ answerId: string }, void>(path('forumSupport/cancelSupportAnswer')),

  commentPage: get<PageQuery & { answerId: string }, RecordPage<ForumComment>>(
    path('forumComment/getCommentInfoPage'),
  ),
  replyPage: get<PageQuery & { commentId: string }, ForumComment & { replyPage: RecordPage<ForumComment> }>(
    path('forumComment/getCommentDetailsAndReply'),
  ),
  /** Posts a comment on an answer, or a reply to a comment or to another reply. */
  takeComment: post<{ commentContent: string; answerId?: string; parentCommentId?: string }, void>(
    path('forumComment/insertComment'),
  ),
  delComment: getToChange<{ commentId: string }, void>(path('forumComment/deleteComment')),
  sureThumbComment: getToChange<{ commentId: string }, void>(COMMUNITY_PATH + '/forumSupport/supportComment'),
  cancelThumbComment: getToChange<{ commentId: string }, void>(path('forumSupport/cancelSupportComment')),

  inviteUserPage: get<ListQuery & { questionId: string }, ContentPage<ForumExpert>>(
    path('forumExpert/queryInviteUserPage'),
  ),
  inviteUserAnswer: post<{ questionId: string; beInvitedUserId: string }, void>(
    path('forumQuestionInvite/inviteAnswer'),
  ),
  refuseInvite: getToChange<{ questionId: string }, void>(path('forumQuestionInvite/refuseInvite')),

  /**
   * Suggests titles of questions while the officer types. `type`: 0 from all five lists above, 1 to 5 from one of them,
   * in the same order.
   */
  thinkList: get<{ searchKey: string; type: number }, Suggestion[]>(path('forumQuestion/link')),
  /** Without data when nothing was found. */
  searchList: get<{ searchKey: string }, ForumSearchResult | undefined>(path('forumQuestion/search'), {
    history: 'forum',
  }),
}
