import { ok } from '@/api/operation'
import { processApi, type BegunProcess, type DoneTask, type TodoTask } from '@/api/workflow'
import { openPage } from '@/stack'
import { withLoading } from '@/utils/tipTool'
import { changed } from './changes'
import { tipFailure } from './operations'

type StepQuery = Parameters<typeof processApi.getTaskDef>[0]

/**
 * From where the officer opened a task. On the home page a waiting task counts as a `message`. A finished one counts as
 * `done`, even if he opened it from a message.
 */
export const openedFrom = { todo: 1, done: 2, begun: 3, workQuery: 4, message: 5 } as const

/** The arguments of the page that shows a step of a process. Most of them come from the step's definition. */
export interface TaskArgs {
  /** From where the task was opened: one of `openedFrom`. */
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
  /** Who gets the next step. If it is empty or names several officers, parted by commas, one is still to be chosen. */
  userId?: string
  /** The next step; empty if none follows. */
  nextTaskDefKey?: string
  /** "true" while the officer can take back what he did. */
  back?: string
  revokedData?: string
}

/** Arguments that depend on where the task was opened. */
interface SourceArgs {
  /** One of `openedFrom`. */
  type: number
  taskId?: string
  taskDefKey?: string
  /** JSON with the ids that are sent to take a step back. */
  revokedData?: string
}

/** Undefined if the step's definition doesn't load. */
async function openStep(
  query: StepQuery,
  { vars, back, processDefinitionName }: Pick<TodoTask, 'vars' | 'back' | 'processDefinitionName'>,
  sourceArgs: SourceArgs,
) {
  const reply = await withLoading(processApi.getTaskDef(query))
  if (!ok(reply)) {
    // The back end has refused: the lists still show a task that was withdrawn or finished since they were loaded.
    if (reply.code) changed('task')
    return tipFailure(reply)
  }
  const definition = reply.data
  return openPage('pages/process/detail', {
    ...definition,
    ...sourceArgs,
    taskId: definition.taskId || sourceArgs.taskId || '',
    taskDefKey: definition.taskDefKey || sourceArgs.taskDefKey || '',
    title: vars.title,
    formTitle: vars.title,
    secondTitle: processDefinitionName,
    back: String(back),
  })
}

export async function openTask(row: TodoTask, type: number = openedFrom.message) {
  const { task, status } = row
  const page = await openStep(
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
    { type },
  )
  // The request for the step has marked the task as read in the back end. The lists on the phone follow.
  if (page) changed('task', task.id, { unread: false })
  return page
}

/** The officer may be able to take the step back, for which `revokedData` is passed on. */
export function openFinishedTask(task: DoneTask) {
  const { id, taskDefinitionKey, processInstanceId, processDefinitionId, currentTask } = task
  return openStep(
    { taskDefKey: taskDefinitionKey, procInsId: processInstanceId, procDefId: processDefinitionId },
    task,
    {
      type: openedFrom.done,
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

/** Opens a process that somebody has started, at the step where it waits if it still runs. */
export function openProcess(process: BegunProcess, type: number = openedFrom.begun) {
  const { processInstanceId, processDefinitionId, task } = process
  return openStep({ procInsId: processInstanceId, procDefId: processDefinitionId }, process, {
    type,
    taskId: task?.id,
    taskDefKey: task?.taskDefinitionKey,
  })
}
