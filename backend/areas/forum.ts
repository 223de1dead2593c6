import {
  APPROVED,
  forumApi,
  type ForumAnswer,
  type ForumComment,
  type ForumQuestion,
  type ListedQuestion,
} from '@/api/forum'
import * as sample from '../sample/forum'
import {
  SENSITIVE_TEXT,
  answer,
  isTrue,
  forbid,
  page,
  refuse,
  suggestions,
  type Sent,
} from '../server/answer'
import { collection } from '../server/collection'
import { areFileStoreAddresses } from '../server/files'
import { shareSearchesAmongOfficers } from '../server/history'
import { latestFirst, now } from '../server/now'
import { requireOwn } from '../server/rights'
import { keepFirstAnswer } from '../server/transaction'
import { accounts, type Account } from './accounts'
import { lawTypeNames, lawTypes } from './lawType'
import { addMessageSource, pushUnreadCounts } from './messages'
import { companyOf } from './units'

export interface Question {
  id: string
  /** The id of the law type that the question is about, or empty. */
  plateId: string
  title: string
  content: string
  /** The addresses for downloading its pictures, joined by ",". */
  img: string
  userId: string
  time: string
  /** `WAITING_FOR_REVIEW`, `APPROVED` or `REFUSED`. */
  examineState: number
  /** Deleted questions are kept: who answered, follows or was invited still sees that there was one. */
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
  /** The invited officer has opened the question since. */
  read?: boolean
}

const questions = collection('forumQuestions', sample.questions)
const answers = collection('forumAnswers', sample.answers)
const comments = collection('forumComments', sample.comments)
const invitations = collection('forumInvitations', sample.invitations)

shareSearchesAmongOfficers('forum', { examples: ['农药', '种子', '检疫', '台账'] })

const newestFirst = <T extends { time: string; id: string }>(rows: T[]) =>
  rows.sort((a, b) => latestFirst(a.time, b.time) || Number(b.id) - Number(a.id))

const authorFields = ({ userId, time }: { userId: string; time: string }, reader: Account) => ({
  createUser: userId,
  createUserName: accounts.get(userId)?.name ?? '',
  createUserPhoto: accounts.get(userId)?.photo ?? '',
  createTime: time,
  currentUserId: reader.id,
})

const answersTo = (questionId: string) => answers.filter((one) => one.questionId === questionId)

function questionRecord(question: Question, reader: Account): ForumQuestion {
  const storedAnswers = answersTo(question.id)
  const readersAnswer = storedAnswers.find((one) => one.userId === reader.id)
  return {
    ...authorFields(question, reader),
    questionId: question.id,
    questionTitle: question.title,
    questionContent: question.content,
    questionImg: question.img,
    plateId: question.plateId,
    answerCount: storedAnswers.length,
    attentionCount: question.followers.length,
    readCount: question.readers.length,
    // Contrary to its name, this field is 0 for a deleted question.
    isDelete: question.deleted ? 0 : 1,
    examineState: question.examineState,
    currentUserIsAttention: question.followers.includes(reader.id),
    existAnswer: !!readersAnswer,
    answerId: readersAnswer?.id,
  }
}

function answerRecord(storedAnswer: Answer, reader: Account): ForumAnswer {
  const directComments = comments.filter((one) => one.answerId === storedAnswer.id && !one.parentId)
  return {
    ...authorFields(storedAnswer, reader),
    answerId: storedAnswer.id,
    questionId: storedAnswer.questionId,
    answerContent: storedAnswer.content,
    answerImg: storedAnswer.img,
    isAccept: storedAnswer.accepted ? 1 : 0,
    supportCount: storedAnswer.likes.length,
    commentCount: directComments.length,
    currentUserIsSupport: storedAnswer.likes.includes(reader.id),
    currentUserIsComment: directComments.some((comment) => comment.userId === reader.id),
  }
}

/** All replies to a comment, and the replies to these. */
function repliesBeneath(id: string): Comment[] {
  return comments.filter((one) => one.parentId === id).flatMap((one) => [one, ...repliesBeneath(one.id)])
}

function commentRecord(comment: Comment, reader: Account): ForumComment {
  const replies = repliesBeneath(comment.id)
  const parent = comments.get(comment.parentId)
  return {
    ...authorFields(comment, reader),
    commentId: comment.id,
    answerId: comment.answerId,
    parentCommentId: parent?.id,
    parentUser: parent?.userId,
    parentUserName: accounts.get(parent?.userId)?.name,
    commentContent: comment.content,
    supportCount: comment.likes.length,
    replyCount: replies.length,
    currentUserIsSupport: comment.likes.includes(reader.id),
    children: replies.map(({ id }) => id),
  }
}

/** The forum's five lists; each is a choice of questions. */
const lists = {
  questions: () => questions.filter((one) => !one.deleted && one.examineState === APPROVED),
  myQuestions: (user: Account) => questions.filter((one) => !one.deleted && one.userId === user.id),
  invitations: (user: Account) =>
    questions.filter((one) =>
      invitations
        .all()
        .some((invitation) => invitation.questionId === one.id && invitation.userId === user.id),
    ),
  follows: (user: Account) => questions.filter((one) => one.followers.includes(user.id)),
  answers: (user: Account) =>
    questions.filter((one) => answersTo(one.id).some((storedAnswer) => storedAnswer.userId === user.id)),
}
type List = keyof typeof lists

const invitationsTo = (questionId: string, user: Account) =>
  invitations.filter((one) => one.questionId === questionId && one.userId === user.id)

function invitersOf(question: Question, user: Account) {
  const received = invitationsTo(question.id, user)
  const names = received.slice(0, 3).map(({ inviterId }) => accounts.get(inviterId)?.name)
  return {
    inviteUserName: names.join('、'),
    inviteUserCount: received.length,
    inviteTime: received.at(-1)!.time,
  }
}

/** A question as its list shows it: some lists also show the invitations, or the officer's answers. */
function listedQuestion(list: List, question: Question, user: Account): ListedQuestion {
  const record = questionRecord(question, user)
  if (list === 'invitations') return { ...record, ...invitersOf(question, user) }
  if (list !== 'answers') return record
  const ownAnswers = newestFirst(answersTo(question.id).filter((one) => one.userId === user.id))
  return {
    ...record,
    // The app shows this photo beside the officer's answers, so it is his and not that of who asked.
    createUserPhoto: user.photo ?? '',
    forumAnswerVoList: ownAnswers.map((one) => answerRecord(one, user)),
  }
}

function questionsIn(list: List, user: Account, searchKey = ''): ListedQuestion[] {
  const key = searchKey.trim()
  return newestFirst(lists[list](user))
    .filter((question) => question.title.includes(key))
    .map((question) => listedQuestion(list, question, user))
}

type Query = Sent<{ current?: number; size?: number; searchKey?: string }>

const pageOf = (list: List, user: Account, query: Query) =>
  page(questionsIn(list, user, query.searchKey), query)
/** The same page in the other form that the app reads: its rows are called `content`. */
function contentPageOf(list: List, user: Account, query: Query) {
  const { records, ...counts } = pageOf(list, user, query)
  return { ...counts, content: records }
}

answer(forumApi.questionList, ({ params, user }) => contentPageOf('questions', user, params))
answer(forumApi.myQuestionList, ({ params, user }) => pageOf('myQuestions', user, params))
answer(forumApi.myInviteList, ({ params, user }) => contentPageOf('invitations', user, params))
answer(forumApi.myAttentionList, ({ params, user }) => pageOf('follows', user, params))
answer(forumApi.myAnswerList, ({ params, user }) => contentPageOf('answers', user, params))

/** The lists in the order of the `type` by which the app names them, which counts from 1. */
const listsByType: List[] = ['questions', 'myQuestions', 'invitations', 'follows', 'answers']

answer(forumApi.thinkList, ({ params, user }) => {
  const chosenList = listsByType[Number(params.type) - 1]
  const searchedLists = chosenList ? [chosenList] : listsByType
  const titles = searchedLists.flatMap((list) =>
    questionsIn(list, user, params.searchKey).map((one) => one.questionTitle),
  )
  return suggestions(new Set(titles))
})
answer(forumApi.searchList, ({ params, user }) => {
  const query = { searchKey: params.searchKey, size: '3' }
  const pages = {
    questionPage: pageOf('questions', user, query),
    myQuestionPage: pageOf('myQuestions', user, query),
    questionInvitePage: contentPageOf('invitations', user, query),
    questionAttentionPage: pageOf('follows', user, query),
    questionAnswerPage: contentPageOf('answers', user, query),
  }
  // No answer at all says that nothing was found in any list.
  return Object.values(pages).some(({ total }) => total) ? pages : undefined
})

function requireQuestion(id: string) {
  const question = questions.get(id)
  if (!question || question.deleted) refuse('该提问已被删除')
  return question
}

/** Nobody can answer or follow a question that waits for its review or failed it, not even its asker. */
function requireApprovedQuestion(id: string) {
  const question = requireQuestion(id)
  if (question.examineState !== APPROVED) refuse('该提问尚未通过审核')
  return question
}

function requireAnswer(id: string) {
  const storedAnswer = answers.get(id) ?? refuse('该回答已被删除')
  // This refuses answers to a deleted question.
  requireQuestion(storedAnswer.questionId)
  return storedAnswer
}

function requireComment(id: string) {
  const comment = comments.get(id) ?? refuse('该评论已被删除')
  // This refuses comments on answers to a deleted question.
  requireAnswer(comment.answerId)
  return comment
}

/** Stands in for the service that reads texts before they are published. */
const unfitWords = ['代开发票', '赌博', '办假证']
function refuseUnfitText(text: string, maxLength: number) {
  // The app's fields count an emoji as one character, but `length` as two.
  if ([...text].length > maxLength) refuse('内容过长')
  if (unfitWords.some((word) => text.includes(word))) refuse('内容包含敏感词', SENSITIVE_TEXT)
}

function checkPictures(stored: string) {
  // All pictures of the forum lie in this folder, those that the app uploads and those of the samples.
  if (!areFileStoreAddresses(stored, `${sample.FOLDER}/`)) refuse('图片地址有误')
}

const withUser = (ids: string[], id: string) => [...ids.filter((one) => one !== id), id]
const withoutUser = (ids: string[], id: string) => ids.filter((one) => one !== id)

answer(forumApi.questionDetailPage, ({ params, user }) => {
  let question = requireQuestion(params.questionId)
  if (question.examineState !== APPROVED && question.userId !== user.id) forbid()
  // With `testGet` the app only asks whether the question is still there, and shows nothing of it yet.
  const opensQuestion = !isTrue(params.testGet)
  if (opensQuestion) {
    if (!question.readers.includes(user.id))
      question = questions.save({ id: question.id, readers: [...question.readers, user.id] })
    const unread = invitationsTo(question.id, user).filter((invitation) => !invitation.read)
    unread.forEach(({ id }) => invitations.save({ id, read: true }))
    if (unread.length) pushUnreadCounts(user.id)
  }
  const answerRecords = newestFirst(answersTo(question.id)).map((one) => answerRecord(one, user))
  return { ...questionRecord(question, user), answersPage: page(answerRecords, params) }
})
answer(forumApi.takeQuestion, ({ params, user }) => {
  const { questionTitle, questionContent = '', questionImg = '', plateId = '' } = params
  if (!questionTitle?.trim()) refuse('请完善你的问题')
  if (plateId && !lawTypes.some((type) => type.lawTypeId === plateId)) refuse('没有这个模块')
  refuseUnfitText(questionTitle, 50)
  refuseUnfitText(questionContent, 500)
  checkPictures(questionImg)
  questions.save({
    plateId,
    title: questionTitle,
    content: questionContent,
    img: questionImg,
    userId: user.id,
    time: now(),
    // Nobody reviews questions here. Only samples wait for a review, or have failed it.
    examineState: APPROVED,
    readers: [],
    followers: [],
  })
})
answer(forumApi.delQuestion, ({ params, user }) => {
  // If this request comes again after a lost answer, there is no question left that could be deleted.
  keepFirstAnswer()
  const { id } = requireOwn(requireQuestion(params.questionId), user)
  questions.save({ id, deleted: true })
  // The invitations to answer it are no messages any more.
  const invited = invitations.filter((one) => one.questionId === id)
  invited.forEach((one) => pushUnreadCounts(one.userId))
})
answer(forumApi.payAttention, ({ params, user }) => {
  const { id, followers } = requireApprovedQuestion(params.questionId)
  questions.save({ id, followers: withUser(followers, user.id) })
})
answer(forumApi.cancelAttention, ({ params, user }) => {
  // A deleted question can still be struck off the list of those followed.
  const question = questions.get(params.questionId)
  if (question) questions.save({ id: question.id, followers: withoutUser(question.followers, user.id) })
})

answer(forumApi.answerDetailPage, ({ params, user }) => {
  const storedAnswer = requireAnswer(params.answerId)
  const question = requireQuestion(storedAnswer.questionId)
  return {
    ...answerRecord(storedAnswer, user),
    questionCreateUser: question.userId,
    questionContent: question.content,
    commentPage: page(commentsOn(storedAnswer.id, user), params),
  }
})
answer(forumApi.takeAnswer, ({ params, user }) => {
  const { questionId, answerContent = '', answerImg = '' } = params
  requireApprovedQuestion(questionId)
  if (!answerContent.trim() && !answerImg) refuse('请完善你的回答')
  refuseUnfitText(answerContent, 500)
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
  // The question may be deleted: its answers still stand in the lists of the officers who wrote them.
  const { id, accepted } = requireOwn(answers.get(params.answerId) ?? refuse('该回答已被删除'), user)
  if (accepted) refuse('回答已被采纳，禁止删除！')
  answers.remove(id)
  comments.remove(comments.filter((one) => one.answerId === id).map((one) => one.id))
})

/** Only who asked the question says which answers he accepts. */
function setAccepted(answerId: string, user: Account, accepted: boolean) {
  const { id, questionId } = requireAnswer(answerId)
  requireOwn(requireQuestion(questionId), user)
  answers.save({ id, accepted })
}
answer(forumApi.sureAccept, ({ params, user }) => setAccepted(params.answerId, user, true))
answer(forumApi.cancelAccept, ({ params, user }) => setAccepted(params.answerId, user, false))

answer(forumApi.sureThumb, ({ params, user }) => {
  const { id, likes } = requireAnswer(params.answerId)
  answers.save({ id, likes: withUser(likes, user.id) })
})
answer(forumApi.cancelThumb, ({ params, user }) => {
  const { id, likes } = requireAnswer(params.answerId)
  answers.save({ id, likes: withoutUser(likes, user.id) })
})

function commentsOn(answerId: string, user: Account) {
  return newestFirst(comments.filter((one) => one.answerId === answerId && !one.parentId)).map((one) => ({
    ...commentRecord(one, user),
    reply: newestFirst(repliesBeneath(one.id))
      .slice(0, 3)
      .map((reply) => commentRecord(reply, user)),
  }))
}

answer(forumApi.commentPage, ({ params, user }) =>
  page(commentsOn(requireAnswer(params.answerId).id, user), params),
)
answer(forumApi.replyPage, ({ params, user }) => {
  const comment = requireComment(params.commentId)
  const replies = newestFirst(repliesBeneath(comment.id)).map((reply) => commentRecord(reply, user))
  return { ...commentRecord(comment, user), replyPage: page(replies, params) }
})
answer(forumApi.takeComment, ({ params, user }) => {
  const { commentContent = '', parentCommentId } = params
  if (!commentContent.trim()) refuse('请填写评论内容')
  refuseUnfitText(commentContent, 500)
  const answerId = parentCommentId
    ? requireComment(parentCommentId).answerId
    : requireAnswer(params.answerId ?? '').id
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
  const comment = requireOwn(requireComment(params.commentId), user)
  comments.remove([comment, ...repliesBeneath(comment.id)].map(({ id }) => id))
})
answer(forumApi.sureThumbComment, ({ params, user }) => {
  const { id, likes } = requireComment(params.commentId)
  comments.save({ id, likes: withUser(likes, user.id) })
})
answer(forumApi.cancelThumbComment, ({ params, user }) => {
  const { id, likes } = requireComment(params.commentId)
  comments.save({ id, likes: withoutUser(likes, user.id) })
})

/**
 * The officers whom this one may invite: all who can sign in to the app, except himself, the one who asked the
 * question, those who have answered it, and those whom he has invited already.
 */
function invitable(question: Question, user: Account) {
  const excluded = new Set([
    user.id,
    question.userId,
    ...answersTo(question.id).map((one) => one.userId),
    ...invitations
      .filter((one) => one.questionId === question.id && one.inviterId === user.id)
      .map((one) => one.userId),
  ])
  return accounts.filter((one) => one.state === 'active' && !excluded.has(one.id))
}

answer(forumApi.inviteUserPage, ({ params, user }) => {
  const key = (params.searchKey ?? '').trim()
  const matches = invitable(requireApprovedQuestion(params.questionId), user)
    .map((one) => ({
      userId: one.id,
      realName: one.name,
      workUnit: companyOf(one.unitId)?.name ?? '',
      plateName: lawTypeNames(one.businessSpeciality),
      userPhoto: one.photo,
    }))
    .filter((one) => one.realName.includes(key) || one.workUnit.includes(key))
  const { records, ...counts } = page(matches, params)
  return { ...counts, content: records }
})
answer(forumApi.inviteUserAnswer, ({ params, user }) => {
  const { questionId, beInvitedUserId: userId } = params
  const officers = invitable(requireApprovedQuestion(questionId), user)
  if (!officers.some((one) => one.id === userId)) refuse('不能邀请该用户')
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
  const received = invitations.filter((one) => one.userId === user.id)
  return questions
    .filter((question) => !question.deleted)
    .flatMap((question) => {
      const last = received.filter((one) => one.questionId === question.id).at(-1)
      if (!last) return []
      const title = `${accounts.get(last.inviterId)?.name}邀请您回答：${question.title}`
      // Each invitation has its own time as `occasion`, so a further one to the same question is a new message.
      return [{ recordId: question.id, occasion: last.time, title, time: last.time, read: last.read }]
    })
})

answer(forumApi.refuseInvite, ({ params, user }) => {
  const received = invitationsTo(params.questionId, user)
  if (!received.length) refuse('该邀请已不存在')
  invitations.remove(received.map(({ id }) => id))
  pushUnreadCounts(user.id)
})
