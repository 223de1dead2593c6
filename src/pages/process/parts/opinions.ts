import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { confirmReplacement } from '@/components/dialog/confirmReplacement'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import type { ButtonAction } from './taskForm'

/** The buttons for opinions that an officer stores as templates. */

export const saveOpinionTemplate: ButtonAction = async ({ message }) => {
  const content = message.value.trim()
  if (!content) return tip('请填写意见')
  const reply = await withLoading(processApi.tempSave({ content }))
  if (ok(reply)) tip('保存成功')
  else tipFailure(reply, '保存失败')
}

/** Replaces the typed opinion by a stored one. The officer chooses it, unless there is only one. */
export const importOpinionTemplate: ButtonAction = async ({ message }) => {
  const reply = await withLoading(processApi.tempList({ current: 1, size: 10 }))
  if (!ok(reply)) return tipFailure(reply, '获取模板失败')
  const { total, records } = reply.data
  const content = total === 1 ? records[0].content : await choose('pages/process/tempList')
  if (content === undefined) return
  if (message.value.trim() && !(await confirmReplacement('审批信息'))) return
  message.value = content
}
