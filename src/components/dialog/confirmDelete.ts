import { ok, type Envelope } from '@/api/operation'
import { tipFailure } from '@/services/operations'
import { respCode } from '@/utils/respCode'
import { tip, withLoading } from '@/utils/tipTool'
import { ask, type Question } from './prompts'

interface Deletion extends Question {
  /** What was written there and isn't on the screen: a colleague may have written on since. */
  unseen?: string[]
}

/**
 * Asks before something is deleted, deletes it and says how it went. True when it is gone; without a
 * request the caller takes it out of his own list.
 */
export async function confirmDelete(
  request?: () => Promise<Envelope>,
  { title = '删除', message = '确定要删除吗？', unseen = [], ...more }: Deletion = {},
) {
  const lost = unseen.length ? ['以下已填写的内容将一并删除：', ...unseen] : []
  if (!(await ask({ ...more, title, message: [message, lost].flat() }))) return false
  if (!request) return true
  const reply = await withLoading(request)
  // The message says which other records refer to this one: it stays until the officer has read it.
  if (reply.code === respCode.DEL_RELEVANCE)
    await ask({ title: '提示', message: reply.msg || '删除失败', cancel: '' })
  else if (ok(reply)) tip('删除成功')
  else tipFailure(reply, '删除失败')
  return ok(reply)
}

/** The same for what many others may rely on. */
export const deleteForGood = (request?: () => Promise<Envelope>, question?: Deletion) =>
  confirmDelete(request, {
    title: '您确定要删除吗？',
    message: '删除后不可恢复，请谨慎操作！',
    ...question,
  })
