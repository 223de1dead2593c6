import { ok } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { pick } from '@/components/dialog/prompts'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import type { ButtonAction } from './taskForm'

/** The buttons that return a process to an earlier step, or bring colleagues into the present one. */

export const giveBack: ButtonAction = async ({ task, message, form, opinionFor, save, send }, pressed) => {
  // The officer has to say why a document goes back. A card may go back without an opinion.
  if (form.value?.kind === 'document' && !message.value.trim()) return tip('请填写意见')
  const { taskId } = task
  const steps = await withLoading(processApi.backNodes({ taskId }))
  if (!ok(steps)) return tipFailure(steps, '查询失败')
  const earlierStep = await pick({
    title: '请选择回退节点',
    confirm: '确定',
    options: steps.data.map((step) => ({ text: step.taskName, value: step })),
  })
  if (!earlierStep) return
  const { message: reason, type, status } = opinionFor(pressed)
  // What the officer wrote is saved in the record before the process goes back. `save` answers nothing if that failed.
  const isSaved = !!(await save({ action: 'giveBack', backTaskId: earlierStep.taskId }))
  if (!isSaved) return
  await send(
    () => processApi.back({ taskId, backTaskDefKey: earlierStep.taskDefKey, message: reason, type, status }),
    '回退成功',
  )
}

/** Lets colleagues sign at the same step, beside the officer, whose own task stays. */
export const addSigners: ButtonAction = async ({ task, message, form, save, leave }) => {
  const { taskId } = task
  const userIds = await choose('pages/process/countersignPeople', { taskId })
  if (!userIds) return
  if (form.value?.kind === 'card') {
    // The colleagues sign the card as it is stored, so what the officer wrote on it is saved first.
    // A card ignores the `action`.
    const vars = await save({ action: 'agree' })
    if (!vars) return
  }
  const comment = message.value.trim()
  const reply = await withLoading(processApi.addSignTask({ taskId, userIds: userIds.join(','), comment }))
  if (!ok(reply)) return tipFailure(reply, '提交失败')
  leave()
  tip('提交成功')
}
