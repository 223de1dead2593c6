import { ok, type Envelope } from '@/api/operation'
import { tipFailure } from '@/services/operations'
import { respCode } from '@/utils/respCode'
import { tip, withLoading } from '@/utils/tipTool'
import { ask, type Question } from './prompts'

interface Deletion extends Question {
  /**
   * Texts that are deleted too, although the screen doesn't show them. The question lists them, because a colleague may
   * have written them.
   */
  unseen?: string[]
}

/** True if the officer agreed and the request succeeded. Without a request the caller deletes the entry himself. */
export async function confirmDelete(
  request?: () => Promise<Envelope>,
  { title = '删除', message = '确定要删除吗？', unseen = [], ...more }: Deletion = {},
) {
  const unseenLines = unseen.length ? ['以下已填写的内容将一并删除：', ...unseen] : []
  if (!(await ask({ ...more, title, message: [message, unseenLines].flat() }))) return false
  if (!request) return true
  const reply = await withLoading(request)
  // The message names the other records that refer to this one. The officer needs time to read it, so it isn't a tip.
  if (reply.code === respCode.DEL_RELEVANCE)
    await ask({ title: '提示', message: reply.msg || '删除失败', cancel: '' })
  else if (ok(reply)) tip('删除成功')
  else tipFailure(reply, '删除失败')
  return ok(reply)
}

/** For records on which others may rely. */
export const confirmDeleteForGood = (request?: () => Promise<Envelope>, question?: Deletion) =>
  confirmDelete(request, {
    title: '您确定要删除吗？',
    message: '删除后不可恢复，请谨慎操作！',
    ...question,
  })
