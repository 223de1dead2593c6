import { ok } from '@/api/operation'
import { processApi, type BegunProcess, type DoneTask, type TodoTask } from '@/api/workflow'
import { openPage } from '@/stack'
import { withLoading } from '@/utils/tipTool'
import { changed } from './changes'
import { tipFailure } from './operations'

type Asked = Parameters<typeof processApi.getTaskDef>[0]

/** How a task was reached. */
export const reached = { todo: 1, done: 2, begun: 3, workQuery: 4, message: 5 } as const

/** A step of a process as its page is opened; most of it comes from the step's definition. */
export interface TaskArgs {
  /** How it was reached, one of `reached`. */
  type: string
  title: string
  formTitle?: string
  /** The name of the process. */
  secondTitle?: string
  formType?: string
  formUrl: string
  category?: string
  procInsId: string
  procDefId: string
  procDefKey: string
  taskId: string
  taskDefKey: string
  businessId: string
  /** Who is next and at which step, where that is settled. */
  userId?: string
  nextTaskDefKey?: string
  /** "true" while it can be taken back. */
  back?: string
  detailsId?: string
  revokedData?: string
}

interface Reached {
  type: number
  taskId?: string
  taskDefKey?: string
  /** The message that told of it. */
  detailsId?: string
  /** JSON: what is needed to take a step back. */
  revokedData?: string
}

/** What the task's page needs stands in the definition of its step. */
async function open(
  asked: Asked,
  { vars, back, processDefinitionName }: Pick<TodoTask, 'vars' | 'back' | 'processDefinitionName'>,
  more: Reached,
) {
  const reply = await withLoading(processApi.getTaskDef(asked))
  if (!ok(reply)) return tipFailure(reply)
  const definition = reply.data
  return openPage('pages/process/detail', {
    ...definition,
    ...more,
    taskId: definition.taskId || more.taskId || '',
    taskDefKey: definition.taskDefKey || more.taskDefKey || '',
    title: vars.title,
    formTitle: vars.title,
    secondTitle: processDefinitionName,
    back: String(back),
  })
}

/** Opens a task that waits for the officer; `detailsId` names the message that told of it. */
export async function openTask(row: TodoTask, detailsId?: string, type: number = reached.message) {
  const { task, status } = row
  const page = await open(
    {
      taskId: task.id,
      taskName: task.name,
      taskDefKey: task.taskDefinitionKey,
      procInsId: task.processInstanceId,
      procDefId: task.processDefinitionId,
      procDefKey: task.processDefKey,
      status,
    },
    row,
    { type, detailsId },
  )
  if (page) changed('task', task.id, { unread: false })
  return page
}

export function openFinishedTask(task: DoneTask) {
  const { id, taskDefinitionKey, processInstanceId, processDefinitionId, currentTask } = task
  return open(
    { taskDefKey: taskDefinitionKey, procInsId: processInstanceId, procDefId: processDefinitionId },
    task,
    {
      type: reached.done,
      revokedData: JSON.stringify({
        processInstanceId,
        preTaskDefKey: taskDefinitionKey,
        preTaskId: id,
        currentTaskId: currentTask?.id,
        currentTaskDefKey: currentTask?.taskDefinitionKey,
      }),
    },
  )
}

export function openProcess(process: BegunProcess, type: number = reached.begun) {
  const { processInstanceId, processDefinitionId, task } = process
  return open({ procInsId: processInstanceId, procDefId: processDefinitionId }, process, {
    type,
    taskId: task?.id,
    taskDefKey: task?.taskDefinitionKey,
  })
}
