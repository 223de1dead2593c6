import type { TaskInfo } from '@/api/mailMessage'
import { ok } from '@/api/operation'
import { processApi, type TodoTask } from '@/api/workflow'
import { openPage } from '@/stack'
import { withLoading } from '@/utils/tipTool'
import { tipFailure } from './operations'

type Asked = Parameters<typeof processApi.getTaskDef>[0]

/** What the task's page needs stands in the definition of its step. */
async function open(
  asked: Asked,
  title: string,
  more: { type: number; back: boolean; [name: string]: unknown },
) {
  const reply = await withLoading(processApi.getTaskDef(asked))
  if (!ok(reply)) return tipFailure(reply)
  const { code: _, msg: __, ...definition } = reply
  return openPage('pages/process/detail', { title, formTitle: title, ...definition, ...more } as never)
}

/** Opens a task that waits for the officer; `detailsId` names the message that told of it. */
export async function openTask({ task, vars, back, status }: TodoTask, detailsId?: string) {
  if (!task) return
  return open(
    {
      taskId: task.id,
      taskName: task.name,
      taskDefKey: task.taskDefinitionKey,
      procInsId: task.processInstanceId,
      procDefId: task.processDefinitionId,
      procDefKey: task.processDefKey,
      status,
    },
    vars.title,
    { type: 5, back, detailsId },
  )
}

export function openFinishedTask(task: NonNullable<TaskInfo['hisTaskVo']>) {
  return open(
    {
      taskDefKey: task.taskDefinitionKey,
      procInsId: task.processInstanceId,
      procDefId: task.processDefinitionId,
    },
    task.vars.title,
    { type: 2, back: task.back, taskId: task.currentTask?.id ?? '' },
  )
}
