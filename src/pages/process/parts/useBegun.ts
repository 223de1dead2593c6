import { gpProcessApi } from '@/api/approvalSheet'
import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { ask } from '@/components/dialog/prompts'
import { sheetOfTable } from '@/rules/approvalSheets'
import { changed, removed } from '@/services/changes'
import { tipFailure } from '@/services/operations'
import { reached, type TaskArgs } from '@/services/tasks'
import { usePage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'

/** What can be done with a step that was taken or a process that was begun. */
export function useBegun(task: TaskArgs) {
  const { leave } = usePage()
  const { taskId, taskDefKey, procInsId } = task
  const type = Number(task.type)
  const mayTakeBack = task.back === 'true'

  /** The sheet that was to be approved is told too, before anybody opens it again. */
  async function tellSheet(stepTaken: boolean) {
    const table = await gpProcessApi.tableOf(task.procDefId)
    const code = ok(table) && sheetOfTable(table.data)
    if (!code) return
    if (stepTaken) await gpProcessApi.takenBack(code, task.businessId, taskDefKey)
    else await gpProcessApi.withdrawn(code, task.businessId)
  }

  async function confirmed(name: string, request: () => Promise<Envelope>, after: () => unknown) {
    if (!(await ask({ title: name, message: `确定要${name}吗？` }))) return
    const reply = await withLoading(request)
    if (!ok(reply)) return tipFailure(reply, `${name}失败`)
    await after()
    tip(`${name}成功`)
  }

  const takeStepBack = () => {
    const step = JSON.parse(task.revokedData ?? '{}') as Parameters<typeof processApi.HaveDoneRevoked>[0]
    return confirmed(
      '撤销',
      () => processApi.HaveDoneRevoked(step),
      async () => {
        await withLoading(tellSheet(true))
        changed('task', step.preTaskId, { status: '撤销流程', back: false })
        leave()
      },
    )
  }

  const withdraw = () =>
    confirmed(
      '撤销',
      () => processApi.revokeProcIns({ id: procInsId }),
      async () => {
        await withLoading(tellSheet(false))
        changed('process', procInsId, { status: '流程撤回', back: false, step: '' })
        leave()
      },
    )

  const urge = () =>
    confirmed(
      '催办',
      () => processApi.urge({ taskId, processInsId: procInsId, taskDefKey }),
      () => {},
    )

  const remove = () =>
    confirmed(
      '删除',
      () => processApi.deleteProcessInstance({ procInsId }),
      async () => {
        await withLoading(tellSheet(false))
        removed('process', procInsId)
        leave()
      },
    )

  return [
    type === reached.done && mayTakeBack && { text: '撤销', run: takeStepBack },
    type === reached.workQuery && { text: '删除', run: remove },
    (type === reached.begun || type === reached.workQuery) && mayTakeBack && { text: '撤销', run: withdraw },
    type === reached.begun && mayTakeBack && { text: '催办', run: urge },
  ].filter((one) => !!one)
}
