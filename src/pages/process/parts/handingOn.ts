import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { pick } from '@/components/dialog/prompts'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import type { Act } from './taskForm'

/** The buttons that bring others into a step. */

export const giveBack: Act = async ({ task, message, form, opinion, save, send }, pressed) => {
  if (form.value?.kind === 'document' && !message.value.trim()) return tip('请填写意见')
  const { taskId } = task
  const steps = await withLoading(processApi.backNodes({ taskId }))
  if (!ok(steps)) return tipFailure(steps, '查询失败')
  const to = await pick({
    title: '请选择回退节点',
    confirm: '确定',
    options: steps.data.map((step) => ({ text: step.taskName, value: step })),
  })
  if (!to) return
  const { message: reason, type, status } = opinion(pressed)
  const said = { message: reason, type, status }
  if (await save({ action: 'giveBack', backTaskId: to.taskId }))
    await send(() => processApi.back({ taskId, backTaskDefKey: to.taskDefKey, ...said }), '回退成功')
}

export const addSigners: Act = async ({ task, message, form, save, leave }) => {
  const { taskId } = task
  const userIds = await choose('pages/process/countersignPeople', { taskId })
  // They sign beside what stands on the card now.
  if (!userIds || (form.value?.kind === 'card' && !(await save({ action: 'agree' })))) return
  const comment = message.value.trim()
  const reply = await withLoading(processApi.addSignTask({ taskId, userIds: userIds.join(','), comment }))
  if (!ok(reply)) return tipFailure(reply, '提交失败')
  // The task waits for him as before.
  leave()
  tip('提交成功')
}
