import { forumApi, type Authored, type ForumAnswer, type ForumComment } from '@/api/forum'
import { ok, type Envelope } from '@/api/operation'
import { confirmDeleteForGood } from '@/components/dialog/confirmDelete'
import { succeedOrTip, tipFailure } from '@/services/operations'
import { nameSecret } from '@/utils/dataTool'
import { respCode } from '@/utils/respCode'
import { tip, withLoading } from '@/utils/tipTool'

export const QUESTION_DELETED = '该提问已被删除'

/**
 * Whether the question was deleted. The back end then answers a code without data, be it a refusal or a success. An
 * answer that `failed`, such as HTTP 403, says nothing about the question.
 */
export function isGone(reply: Envelope & { data?: unknown }) {
  return !reply.failed && !!reply.code && !reply.data
}

/** The name of an author, half hidden unless it is the officer's own or that of the system, whose id is -1. */
export function maskedUnlessOwn(id: string | undefined, name: string | undefined, currentUserId: string) {
  return String(id) === String(currentUserId) || String(id) === '-1' ? (name ?? '') : nameSecret(name)
}

export const isOwn = ({ createUser, currentUserId }: Partial<Authored>) =>
  !!createUser && String(createUser) === String(currentUserId)

/** A shown count after the officer's own like or follow was added to it or taken away. */
export const countAfter = (count: number, added: boolean) => Math.max(count + (added ? 1 : -1), 0)

/** Answers the changed fields; none if the request failed. */
async function toggleLike(entry: ForumAnswer | ForumComment, request: (likes: boolean) => Promise<Envelope>) {
  const likes = !entry.currentUserIsSupport
  if (!(await succeedOrTip(request(likes)))) return {}
  return { currentUserIsSupport: likes, supportCount: countAfter(entry.supportCount, likes) }
}

export const toggleAnswerLike = (answer: ForumAnswer) =>
  toggleLike(answer, (likes) => {
    const request = likes ? forumApi.sureThumb : forumApi.cancelThumb
    return request({ answerId: answer.answerId })
  })

export const toggleCommentLike = (comment: ForumComment) =>
  toggleLike(comment, (likes) => {
    const request = likes ? forumApi.sureThumbComment : forumApi.cancelThumbComment
    return request({ commentId: comment.commentId })
  })

/** Answers the changed field; none if the request failed. */
export async function toggleAccept(answer: ForumAnswer): Promise<Partial<ForumAnswer>> {
  const { answerId, questionId, isAccept } = answer
  const request = isAccept ? forumApi.cancelAccept : forumApi.sureAccept
  if (!(await succeedOrTip(request({ questionId, answerId })))) return {}
  return { isAccept: isAccept ? 0 : 1 }
}

export const ACCEPTED_NOT_DELETABLE = '回答已被采纳，禁止删除！'

/** False if the answer is still there. */
export async function removeAnswer({ answerId, isAccept }: ForumAnswer) {
  if (isAccept) {
    tip(ACCEPTED_NOT_DELETABLE)
    return false
  }
  return confirmDeleteForGood(() => forumApi.delAnswer({ answerId }), { title: '确认删除当前回答吗？' })
}

/** False if the comment or reply is still there. */
export function removeComment(comment: ForumComment) {
  const title = `确认删除当前${comment.parentCommentId ? '回复' : '评论'}吗？`
  return confirmDeleteForGood(() => forumApi.delComment({ commentId: comment.commentId }), { title })
}

/** For so many milliseconds after the back end's answer a further tap on "发布" is ignored. */
const PAUSE = 1500

/**
 * Answers a function that publishes a text and tells the officer how it went. Of two quick taps only the first
 * counts.
 */
export function usePublish() {
  let busy = false
  return async (request: () => Promise<Envelope>) => {
    if (busy) return false
    busy = true
    const reply = await withLoading(request)
    setTimeout(() => (busy = false), PAUSE)
    const { code } = reply
    if (ok(reply)) tip('发布成功')
    else if (code === respCode.SENSITIVE) tip('发布失败，内容包含敏感词，请修改后重新提交')
    else tipFailure(reply, '发布失败')
    return ok(reply)
  }
}
