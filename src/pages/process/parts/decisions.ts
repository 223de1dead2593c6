import { ok } from '@/api/operation'
import { processApi, type Opinion } from '@/api/workflow'
import { ask } from '@/components/dialog/prompts'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { withLoading } from '@/utils/tipTool'
import type { Act, Desk } from './taskForm'

/** The buttons that end an officer's part in a process. */

interface Next {
  /** Chosen now. */
  taskDefKey?: string
  userId?: string
  /** Settled beforehand. */
  nextTaskDefKey?: string
}

/** Whom the process itself names, if it names one. */
const settled = ({ userId, nextTaskDefKey }: Desk['task']): Next | undefined =>
  userId && !userId.includes(',') && nextTaskDefKey ? { userId, nextTaskDefKey } : undefined

function audit(
  { task, send }: Desk,
  comment: Opinion,
  vars: Record<string, unknown>,
  next = settled(task) ?? {},
) {
  const { taskId, procInsId, procDefId } = task
  const to = { taskDefKey: '', userId: '', nextTaskDefKey: '', ...next }
  return send(
    () => processApi.audit({ taskId, procInsId, procDefId, vars, comment, assignee: '', ...to }),
    '提交成功',
  )
}

/** Who goes on: settled beforehand, chosen now, or nobody after the last step. */
async function next(task: Desk['task']): Promise<Next | undefined> {
  const { taskId } = task
  const known = settled(task)
  if (known) return known
  const steps = await withLoading(processApi.nextNodes({ taskId }))
  if (!ok(steps)) return void tipFailure(steps, '查询失败')
  if (!steps.data.length) return {}
  const chosen = await choose('pages/process/approvePeople', { taskId })
  return chosen && { taskDefKey: chosen.step, userId: chosen.userIds.join(',') }
}

/** Only this button and the refusal say something for an officer who wrote nothing. */
export const agree: Act = async (desk, pressed) => {
  const following = await next(desk.task)
  if (!following) return
  const message = desk.message.value.trim() || '同意'
  const vars = await desk.save({ action: 'agree', message })
  if (vars) await audit(desk, { ...desk.opinion(pressed), message }, vars, following)
}

export const agreeAsDefined: Act = async (desk, pressed) => {
  const vars = await desk.save({ action: 'agree', variables: desk.variables(pressed) })
  if (vars) await audit(desk, desk.opinion(pressed), vars)
}

export const close: Act = (desk, pressed) => audit(desk, desk.opinion(pressed), desk.variables(pressed))

/** Of a work plan. */
export const complete: Act = ({ task, opinion, send }, pressed) => {
  const { taskId, taskDefKey, procInsId, procDefId } = task
  const comment = opinion(pressed)
  return send(
    () => processApi.workPlanAudit({ taskId, taskDefKey, procInsId, procDefId, comment, assignee: '' }),
    '提交成功',
  )
}

export const refuse: Act = async ({ task, message, save, send }) => {
  if (!(await ask({ title: '拒绝', message: '确定拒绝审批吗？' }))) return
  const reason = message.value.trim() || '拒绝'
  if (await save({ action: 'refuse', message: reason }))
    await send(() => processApi.processStop({ id: task.procInsId, message: reason, status: 7 }), '已拒绝')
}
