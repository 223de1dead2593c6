import { forumApi, SENSITIVE, type Authored, type ForumAnswer, type ForumComment } from '@/api/forum'
import { ok, type Envelope } from '@/api/operation'
import { deleteForGood } from '@/components/dialog/confirmDelete'
import { tipFailure } from '@/services/operations'
import { nameSecret } from '@/utils/dataTool'
import { tip, withLoading } from '@/utils/tipTool'

export const GONE = '该提问已被删除'

/** The back end answered, and had nothing to show. */
export function isGone(reply: Envelope & { data?: unknown }) {
  return !reply.failed && !!reply.code && !reply.data
}

/** Others see a colleague's name half hidden; -1 is the system. */
export function shownName(id: string | undefined, name: string | undefined, { currentUserId }: Authored) {
  return String(id) === String(currentUserId) || String(id) === '-1' ? (name ?? '') : nameSecret(name)
}

export const isOwn = ({ createUser, currentUserId }: Partial<Authored>) =>
  !!createUser && String(createUser) === String(currentUserId)

/** Runs an action; true once the back end has done it. */
export async function hasSucceeded(request: Promise<Envelope>) {
  const reply = await withLoading(request)
  if (!ok(reply)) tipFailure(reply)
  return ok(reply)
}

export const countAfter = (count: number, up: boolean) => Math.max(count + (up ? 1 : -1), 0)

/** What a like changes on screen; nothing when it failed. */
async function toggleLike(entry: ForumAnswer | ForumComment, request: (on: boolean) => Promise<Envelope>) {
  const on = !entry.currentUserIsSupport
  if (!(await hasSucceeded(request(on)))) return {}
  return { currentUserIsSupport: on, supportCount: countAfter(entry.supportCount, on) }
}

export const likeAnswer = (answer: ForumAnswer) =>
  toggleLike(answer, (on) => forumApi[on ? 'sureThumb' : 'cancelThumb']({ answerId: answer.answerId }))

export const likeComment = (comment: ForumComment) =>
  toggleLike(comment, (on) =>
    forumApi[on ? 'sureThumbComment' : 'cancelThumbComment']({ commentId: comment.commentId }),
  )

export async function toggleAccept(answer: ForumAnswer): Promise<Partial<ForumAnswer>> {
  const { answerId, questionId, isAccept } = answer
  const accepted = await hasSucceeded(
    forumApi[isAccept ? 'cancelAccept' : 'sureAccept']({ questionId, answerId }),
  )
  return accepted ? { isAccept: isAccept ? 0 : 1 } : {}
}

/** An accepted answer stays. */
export function mayRemove(answer: Pick<ForumAnswer, 'isAccept'> | undefined) {
  if (answer?.isAccept) tip('回答已被采纳，禁止删除！')
  return !answer?.isAccept
}

export async function removeAnswer(answer: ForumAnswer) {
  return (
    mayRemove(answer) &&
    (await deleteForGood(() => forumApi.delAnswer({ answerId: answer.answerId }), {
      title: '确认删除当前回答吗？',
    }))
  )
}

export function removeComment(comment: ForumComment) {
  const title = `确认删除当前${comment.parentCommentId ? '回复' : '评论'}吗？`
  return deleteForGood(() => forumApi.delComment({ commentId: comment.commentId }), { title })
}

const PAUSE = 1500

/** Publishes a text and says how it went; a second tap counts only a while after the answer. */
export function usePublish() {
  let busy = false
  return async (request: () => Promise<Envelope>) => {
    if (busy) return false
    busy = true
    const reply = await withLoading(request)
    setTimeout(() => (busy = false), PAUSE)
    const { code } = reply
    if (ok(reply)) tip('发布成功')
    else if (code === SENSITIVE) tip('发布失败，内容包含敏感词，请修改后重新提交')
    else tipFailure(reply, '发布失败')
    return ok(reply)
  }
}
