import { ok } from '@/api/operation'
import { processApi, type Opinion } from '@/api/workflow'
import { ask } from '@/components/dialog/prompts'
import { tipFailure } from '@/services/operations'
import type { TaskArgs } from '@/services/tasks'
import { choose } from '@/stack'
import { withLoading } from '@/utils/tipTool'
import type { ButtonAction, TaskPage } from './taskForm'

/** The buttons that end an officer's part in a process. */

/** The `status` of a process that somebody refused. */
const REFUSED = 7

/**
 * The next step and who takes it. It has no fields if the present step is the last one, or if the process finds the
 * next step by its variables.
 */
interface NextStep {
  /** The step that the officer chose now. */
  taskDefKey?: string
  /** Ids of the officers who take the step, joined by ",". */
  userId?: string
  /** The step that the process itself had settled beforehand. */
  nextTaskDefKey?: string
}

/** The next step, if the process itself settles it and names one officer for it. */
function settledNextStep({ userId, nextTaskDefKey }: TaskArgs): NextStep | undefined {
  if (!userId || userId.includes(',') || !nextTaskDefKey) return undefined
  return { userId, nextTaskDefKey }
}

/** Without a `nextStep`, the one that the process has settled is sent, if any. */
function passOn(
  { task, send }: TaskPage,
  comment: Opinion,
  vars: Record<string, unknown>,
  nextStep = settledNextStep(task) ?? {},
) {
  const { taskId, procInsId, procDefId } = task
  const next = { taskDefKey: '', userId: '', nextTaskDefKey: '', ...nextStep }
  return send(
    () => processApi.audit({ taskId, procInsId, procDefId, vars, comment, assignee: '', ...next }),
    '提交成功',
  )
}

/**
 * The next step, which the officer chooses together with its people unless the process has settled it. Undefined if he
 * chose none, or if the steps couldn't be loaded.
 */
async function chooseNextStep(task: TaskArgs): Promise<NextStep | undefined> {
  const { taskId } = task
  const settled = settledNextStep(task)
  if (settled) return settled
  const steps = await withLoading(processApi.nextNodes({ taskId }))
  if (!ok(steps)) return void tipFailure(steps, '查询失败')
  if (!steps.data.length) return {}
  const chosen = await choose('pages/process/approvePeople', { taskId })
  return chosen && { taskDefKey: chosen.step, userId: chosen.userIds.join(',') }
}

/** Only this button and `refuse` fill in an opinion for an officer who typed none. */
export const agree: ButtonAction = async (page, pressed) => {
  const nextStep = await chooseNextStep(page.task)
  if (!nextStep) return
  const message = page.message.value.trim() || '同意'
  const vars = await page.save({ action: 'agree', message })
  if (vars) await passOn(page, { ...page.opinionFor(pressed), message }, vars, nextStep)
}

/**
 * Agrees by a button that the process defines itself. The form's `save` gets the variables of that button, and answers
 * the variables with which the process goes on. For an office process these are the fields of its card.
 */
export const agreeAsDefined: ButtonAction = async (page, pressed) => {
  const vars = await page.save({ action: 'agree', variables: page.variablesFor(pressed) })
  if (vars) await passOn(page, page.opinionFor(pressed), vars)
}

/** Passes the process on without saving anything in the record that is to be approved. */
export const passOnUnsaved: ButtonAction = (page, pressed) =>
  passOn(page, page.opinionFor(pressed), page.variablesFor(pressed))

/** Reports the officer's part in a work plan as done. */
export const complete: ButtonAction = ({ task, opinionFor, send }, pressed) => {
  const { taskId, taskDefKey, procInsId, procDefId } = task
  const comment = opinionFor(pressed)
  return send(
    () => processApi.workPlanAudit({ taskId, taskDefKey, procInsId, procDefId, comment, assignee: '' }),
    '提交成功',
  )
}

/** Ends the whole process with a refusal. */
export const refuse: ButtonAction = async ({ task, message, save, send }) => {
  if (!(await ask({ title: '拒绝', message: '确定拒绝审批吗？' }))) return
  const reason = message.value.trim() || '拒绝'
  const vars = await save({ action: 'refuse', message: reason })
  if (!vars) return
  const request = () => processApi.processStop({ id: task.procInsId, message: reason, status: REFUSED })
  await send(request, '已拒绝')
}
