import { isRefusal } from '@/api/mailMessage'
import { ok } from '@/api/operation'
import { ask } from '@/components/dialog/prompts'
import { removed } from '@/services/changes'
import { tipFailure } from '@/services/operations'
import { tip, withLoading } from '@/utils/tipTool'
import { trash, type Folder } from './folders'

export async function deleteMail(id: string, folder: Folder) {
  const question =
    folder === trash
      ? { title: '彻底删除', message: '彻底删除后，邮件将不可恢复' }
      : { title: '删除', message: '删除电子邮件后，可在已删除中查找' }
  if (!(await ask(question))) return false
  const reply = await withLoading(folder.delete({ ids: id }))
  // A refusal comes as a success, too. Only its text, which the officer reads, tells it apart.
  const isDeleted = ok(reply) && !isRefusal(reply.data)
  if (ok(reply)) tip(reply.data || '删除成功')
  else tipFailure(reply, '删除失败')
  if (isDeleted) removed(folder.kind, id)
  return isDeleted
}
