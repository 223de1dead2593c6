import {
  APPROVED,
  forumApi,
  SENSITIVE,
  type ForumAnswer,
  type ForumComment,
  type ForumQuestion,
  type ListedQuestion,
} from '@/api/forum'
import * as sample from '../sample/forum'
import { answer, isTrue, forbid, page, refuse, suggestions, type Sent } from '../server/answer'
import { collection } from '../server/collection'
import { areStoredFiles } from '../server/files'
import { addUsualSearches } from '../server/history'
import { latestFirst, now } from '../server/now'
import { requireOwn } from '../server/rights'
import { accounts, type Account } from './accounts'
import { lawTypeNames, lawTypes } from './lawType'
import { addMessageSource, pushUnreadCounts } from './messages'
import { companyOf } from './units'

export interface Question {
  id: string
  plateId: string
  title: string
  content: string
  /** Stored paths joined by ",". */
  img: string
  userId: string
  time: string
  examineState: number
  /** Who answered, follows or was invited still sees that it was there. */
  deleted?: boolean
  readers: string[]
  followers: string[]
}

export interface Answer {
  id: string
  questionId: string
  content: string
  img: string
  userId: string
  time: string
  accepted: boolean
  likes: string[]
}

export interface Comment {
  id: string
  answerId: string
  parentId?: string
  content: string
  userId: string
  time: string
  likes: string[]
}

export interface Invitation {
  id: string
  questionId: string
  userId: string
  inviterId: string
  time: string
  /** He has opened the question since. */
  read?: boolean
}

const questions = collection('forumQuestions', sample.questions)
const answers = collection('forumAnswers', sample.answers)
const comments = collection('forumComments', sample.comments)
const invitations = collection('forumInvitations', sample.invitations)
// The pictures must be known before the first record is read.
questions.all()
answers.all()

addUsualSearches('forum', ['农药', '种子', '检疫', '台账'])

const newestFirst = <T extends { time: string; id: string }>(rows: T[]) =>
  rows.sort((a, b) => latestFirst(a.time, b.time) || Number(b.id) - Number(a.id))

const authored = ({ userId, time }: { userId: string; time: string }, reader: Account) => ({
  createUser: userId,
  createUserName: accounts.get(userId)?.name ?? '',
  createUserPhoto: accounts.get(userId)?.photo ?? '',
  createTime: time,
  currentUserId: reader.id,
})

const answersTo = (questionId: string) => answers.filter((one) => one.questionId === questionId)

function questionSeen(one: Question, reader: Account): ForumQuestion {
  const replies = answersTo(one.id)
  const readersOwn = replies.find((reply) => reply.userId === reader.id)
  return {
    ...authored(one, reader),
    questionId: one.id,
    questionTitle: one.title,
    questionContent: one.content,
    questionImg: one.img,
    plateId: one.plateId,
    answerCount: replies.length,
    attentionCount: one.followers.length,
    readCount: one.readers.length,
    isDelete: one.deleted ? 0 : 1,
    examineState: one.examineState,
    currentUserIsAttention: one.followers.includes(reader.id),
    existAnswer: !!readersOwn,
    answerId: readersOwn?.id,
  }
}

function answerSeen(one: Answer, reader: Account): ForumAnswer {
  const said = comments.filter((comment) => comment.answerId === one.id && !comment.parentId)
  return {
    ...authored(one, reader),
    answerId: one.id,
    questionId: one.questionId,
    answerContent: one.content,
    answerImg: one.img,
    isAccept: one.accepted ? 1 : 0,
    supportCount: one.likes.length,
    commentCount: said.length,
    currentUserIsSupport: one.likes.includes(reader.id),
    currentUserIsComment: said.some((comment) => comment.userId === reader.id),
  }
}

/** All replies beneath a comment, those to its replies too. */
function beneath(id: string): Comment[] {
  return comments.filter((one) => one.parentId === id).flatMap((one) => [one, ...beneath(one.id)])
}

function commentSeen(one: Comment, reader: Account): ForumComment {
  const replies = beneath(one.id)
  const parent = comments.get(one.parentId)
  return {
    ...authored(one, reader),
    commentId: one.id,
    answerId: one.answerId,
    parentCommentId: parent?.id,
    parentUser: parent?.userId,
    parentUserName: accounts.get(parent?.userId)?.name,
    commentContent: one.content,
    supportCount: one.likes.length,
    replyCount: replies.length,
    currentUserIsSupport: one.likes.includes(reader.id),
    children: replies.map(({ id }) => id),
  }
}

/** The five lists, each searched by the question's title. */
const lists = {
  questions: () => questions.filter((one) => !one.deleted && one.examineState === APPROVED),
  myQuestions: (user: Account) => questions.filter((one) => !one.deleted && one.userId === user.id),
  invitations: (user: Account) =>
    questions.filter((one) =>
      invitations.all().some((to) => to.questionId === one.id && to.userId === user.id),
    ),
  follows: (user: Account) => questions.filter((one) => one.followers.includes(user.id)),
  answers: (user: Account) =>
    questions.filter((one) => answersTo(one.id).some((reply) => reply.userId === user.id)),
}
type List = keyof typeof lists

function inList(list: List, user: Account, searchKey = ''): ListedQuestion[] {
  const key = searchKey.trim()
  return newestFirst(lists[list](user))
    .filter((one) => one.title.includes(key))
    .map((one) => {
      const seen = questionSeen(one, user)
      if (list === 'invitations') {
        const received = invitations.filter((to) => to.questionId === one.id && to.userId === user.id)
        return {
          ...seen,
          inviteUserName: received
            .slice(0, 3)
            .map(({ inviterId }) => accounts.get(inviterId)?.name)
            .join('、'),
          inviteUserCount: received.length,
          inviteTime: received.at(-1)!.time,
        }
      }
      if (list !== 'answers') return seen
      const given = newestFirst(answersTo(one.id).filter((reply) => reply.userId === user.id))
      return {
        ...seen,
        createUserPhoto: user.photo ?? '',
        forumAnswerVoList: given.map((reply) => answerSeen(reply, user)),
      }
    })
}

type Query = Sent<{ current?: number; size?: number; searchKey?: string }>

const listed = (list: List, user: Account, query: Query) => page(inList(list, user, query.searchKey), query)
function contents(list: List, user: Account, query: Query) {
  const { records, ...counts } = listed(list, user, query)
  return { ...counts, content: records }
}

answer(forumApi.questionList, ({ params, user }) => contents('questions', user, params))
answer(forumApi.myQuestionList, ({ params, user }) => listed('myQuestions', user, params))
answer(forumApi.myInviteList, ({ params, user }) => contents('invitations', user, params))
answer(forumApi.myAttentionList, ({ params, user }) => listed('follows', user, params))
answer(forumApi.myAnswerList, ({ params, user }) => contents('answers', user, params))

const searched: List[] = ['questions', 'myQuestions', 'invitations', 'follows', 'answers']

answer(forumApi.thinkList, ({ params, user }) => {
  const among = searched[Number(params.type) - 1]
  const titles = (among ? [among] : searched).flatMap((list) =>
    inList(list, user, params.searchKey).map((one) => one.questionTitle),
  )
  return suggestions(new Set(titles))
})
answer(forumApi.searchList, ({ params, user }) => {
  const query = { searchKey: params.searchKey, size: '3' }
  const found = {
    questionPage: listed('questions', user, query),
    myQuestionPage: listed('myQuestions', user, query),
    questionInvitePage: contents('invitations', user, query),
    questionAttentionPage: listed('follows', user, query),
    questionAnswerPage: contents('answers', user, query),
  }
  return Object.values(found).some(({ total }) => total) ? found : undefined
})

function questionOf(id: string) {
  const found = questions.get(id)
  if (!found || found.deleted) refuse('该提问已被删除')
  return found
}

/** Those that wait for their review, or failed it, are their asker's only. */
function openQuestion(id: string) {
  const found = questionOf(id)
  if (found.examineState !== APPROVED) refuse('该提问尚未通过审核')
  return found
}

function answerOf(id: string) {
  const found = answers.get(id) ?? refuse('该回答已被删除')
  questionOf(found.questionId)
  return found
}

function commentOf(id: string) {
  const found = comments.get(id) ?? refuse('该评论已被删除')
  answerOf(found.answerId)
  return found
}

/** Stands in for the service that reads texts before they are published. */
const unfit = ['代开发票', '赌博', '办假证']
function check(limit: number, ...texts: string[]) {
  if (texts.some((text) => text.length > limit)) refuse('内容过长')
  if (texts.some((text) => unfit.some((word) => text.includes(word)))) refuse('内容包含敏感词', SENSITIVE)
}

function checkPictures(stored: string) {
  if (!areStoredFiles(stored, `${sample.FOLDER}/`)) refuse('图片地址有误')
}

const withUser = (ids: string[], id: string) => [...ids.filter((one) => one !== id), id]
const withoutUser = (ids: string[], id: string) => ids.filter((one) => one !== id)

answer(forumApi.questionDetailPage, ({ params, user }) => {
  let one = questionOf(params.questionId)
  if (one.examineState !== APPROVED && one.userId !== user.id) forbid()
  if (!isTrue(params.testGet)) {
    if (!one.readers.includes(user.id))
      one = questions.save({ id: one.id, readers: [...one.readers, user.id] })
    const fresh = invitations.filter((to) => to.questionId === one.id && to.userId === user.id && !to.read)
    fresh.forEach(({ id }) => invitations.save({ id, read: true }))
    if (fresh.length) pushUnreadCounts(user.id)
  }
  const replies = newestFirst(answersTo(one.id)).map((reply) => answerSeen(reply, user))
  return { ...questionSeen(one, user), answersPage: page(replies, params) }
})
answer(forumApi.takeQuestion, ({ params, user }) => {
  const { questionTitle, questionContent = '', questionImg = '', plateId = '' } = params
  if (!questionTitle?.trim()) refuse('请完善你的问题')
  if (plateId && !lawTypes.some((type) => type.lawTypeId === plateId)) refuse('没有这个模块')
  check(50, questionTitle)
  check(500, questionContent)
  checkPictures(questionImg)
  questions.save({
    plateId,
    title: questionTitle,
    content: questionContent,
    img: questionImg,
    userId: user.id,
    time: now(),
    examineState: APPROVED,
    readers: [],
    followers: [],
  })
})
answer(forumApi.delQuestion, ({ params, user }) => {
  questions.save({ id: requireOwn(questionOf(params.questionId), user).id, deleted: true })
})
answer(forumApi.payAttention, ({ params, user }) => {
  const one = openQuestion(params.questionId)
  questions.save({ id: one.id, followers: withUser(one.followers, user.id) })
})
answer(forumApi.cancelAttention, ({ params, user }) => {
  const one = questions.get(params.questionId)
  if (one) questions.save({ id: one.id, followers: withoutUser(one.followers, user.id) })
})

answer(forumApi.answerDetailPage, ({ params, user }) => {
  const one = answerOf(params.answerId)
  const question = questionOf(one.questionId)
  return {
    ...answerSeen(one, user),
    questionCreateUser: question.userId,
    questionContent: question.content,
    commentPage: page(commentsOn(one.id, user), params),
  }
})
answer(forumApi.takeAnswer, ({ params, user }) => {
  const { questionId, answerContent = '', answerImg = '' } = params
  openQuestion(questionId)
  if (!answerContent.trim() && !answerImg) refuse('请完善你的回答')
  check(500, answerContent)
  checkPictures(answerImg)
  if (answersTo(questionId).some((one) => one.userId === user.id)) refuse('您已回答过该提问')
  answers.save({
    questionId,
    content: answerContent,
    img: answerImg,
    userId: user.id,
    time: now(),
    accepted: false,
    likes: [],
  })
})
answer(forumApi.delAnswer, ({ params, user }) => {
  const one = requireOwn(answers.get(params.answerId), user, '该回答已被删除')
  if (one.accepted) refuse('回答已被采纳，禁止删除！')
  answers.remove(one.id)
  comments.remove(comments.filter((comment) => comment.answerId === one.id).map(({ id }) => id))
})

function accept(answerId: string, user: Account, accepted: boolean) {
  const one = answerOf(answerId)
  requireOwn(questionOf(one.questionId), user)
  answers.save({ id: one.id, accepted })
}
answer(forumApi.sureAccept, ({ params, user }) => accept(params.answerId, user, true))
answer(forumApi.cancelAccept, ({ params, user }) => accept(params.answerId, user, false))

answer(forumApi.sureThumb, ({ params, user }) => {
  const one = answerOf(params.answerId)
  answers.save({ id: one.id, likes: withUser(one.likes, user.id) })
})
answer(forumApi.cancelThumb, ({ params, user }) => {
  const one = answerOf(params.answerId)
  answers.save({ id: one.id, likes: withoutUser(one.likes, user.id) })
})

/** Each with its first replies. */
function commentsOn(answerId: string, user: Account) {
  return newestFirst(comments.filter((one) => one.answerId === answerId && !one.parentId)).map((one) => ({
    ...commentSeen(one, user),
    reply: newestFirst(beneath(one.id))
      .slice(0, 3)
      .map((reply) => commentSeen(reply, user)),
  }))
}

answer(forumApi.commentPage, ({ params, user }) =>
  page(commentsOn(answerOf(params.answerId).id, user), params),
)
answer(forumApi.replyPage, ({ params, user }) => {
  const one = commentOf(params.commentId)
  const replies = newestFirst(beneath(one.id)).map((reply) => commentSeen(reply, user))
  return { ...commentSeen(one, user), replyPage: page(replies, params) }
})
answer(forumApi.takeComment, ({ params, user }) => {
  const { commentContent = '', parentCommentId } = params
  if (!commentContent.trim()) refuse('请填写评论内容')
  check(500, commentContent)
  const answerId = parentCommentId ? commentOf(parentCommentId).answerId : answerOf(params.answerId ?? '').id
  comments.save({
    answerId,
    parentId: parentCommentId,
    content: commentContent,
    userId: user.id,
    time: now(),
    likes: [],
  })
})
answer(forumApi.delComment, ({ params, user }) => {
  const one = requireOwn(commentOf(params.commentId), user)
  comments.remove([one, ...beneath(one.id)].map(({ id }) => id))
})
answer(forumApi.sureThumbComment, ({ params, user }) => {
  const one = commentOf(params.commentId)
  comments.save({ id: one.id, likes: withUser(one.likes, user.id) })
})
answer(forumApi.cancelThumbComment, ({ params, user }) => {
  const one = commentOf(params.commentId)
  comments.save({ id: one.id, likes: withoutUser(one.likes, user.id) })
})

/** Those who have neither asked nor answered the question, nor been invited by the officer yet. */
function experts(question: Question, user: Account) {
  const busy = new Set([
    user.id,
    question.userId,
    ...answersTo(question.id).map((one) => one.userId),
    ...invitations
      .filter((one) => one.questionId === question.id && one.inviterId === user.id)
      .map((one) => one.userId),
  ])
  return accounts.filter((one) => one.state === 'active' && !busy.has(one.id))
}

answer(forumApi.inviteUserPage, ({ params, user }) => {
  const key = (params.searchKey ?? '').trim()
  const found = experts(openQuestion(params.questionId), user)
    .map((one) => ({
      userId: one.id,
      realName: one.name,
      workUnit: companyOf(one.unitId)?.name ?? '',
      plateName: lawTypeNames(one.businessSpeciality),
      userPhoto: one.photo,
    }))
    .filter((one) => one.realName.includes(key) || one.workUnit.includes(key))
  const { records, ...counts } = page(found, params)
  return { ...counts, content: records }
})
answer(forumApi.inviteUserAnswer, ({ params, user }) => {
  const { questionId, beInvitedUserId: userId } = params
  if (!experts(openQuestion(questionId), user).some((one) => one.id === userId)) refuse('不能邀请该用户')
  invitations.save({
    id: `${questionId}-${userId}-${user.id}`,
    questionId,
    userId,
    inviterId: user.id,
    time: now(),
  })
  pushUnreadCounts(userId)
})
addMessageSource('forum', (user) => {
  const asked = invitations.filter((one) => one.userId === user.id)
  return questions
    .filter((one) => !one.deleted)
    .flatMap((one) => {
      const last = asked.filter((to) => to.questionId === one.id).at(-1)
      if (!last) return []
      const title = `${accounts.get(last.inviterId)?.name}邀请您回答：${one.title}`
      return [{ recordId: one.id, occasion: last.time, title, time: last.time, read: last.read }]
    })
})

answer(forumApi.refuseInvite, ({ params, user }) => {
  const received = invitations.filter((one) => one.questionId === params.questionId && one.userId === user.id)
  if (!received.length) refuse('该邀请已不存在')
  invitations.remove(received.map(({ id }) => id))
  pushUnreadCounts(user.id)
})
