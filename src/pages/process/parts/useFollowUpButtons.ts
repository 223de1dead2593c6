import { gpProcessApi } from '@/api/approvalSheet'
import { ok, type Envelope } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { ask } from '@/components/dialog/prompts'
import { sheetOfTable } from '@/rules/approvalSheets'
import { changed, removed } from '@/services/changes'
import { tipFailure } from '@/services/operations'
import { openedFrom, type TaskArgs } from '@/services/tasks'
import { usePage } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'

/** The buttons of a step that the officer has already taken, or of a process that he or a colleague has begun. */
export function useFollowUpButtons(task: TaskArgs) {
  const { leave } = usePage()
  const { taskId, taskDefKey, procInsId } = task
  const type = Number(task.type)
  /**
   * True as long as the officer may take back the step that he has taken, or withdraw the process that he has begun.
   */
  const mayTakeBack = task.back === 'true'

  /** Reports to the approval sheet what was taken back or ended, before anybody opens the sheet again. */
  async function updateSheet(change: 'stepTakenBack' | 'processEnded') {
    const table = await gpProcessApi.tableOf(task.procDefId)
    const code = ok(table) && sheetOfTable(table.data)
    if (!code) return
    if (change === 'stepTakenBack') await gpProcessApi.noteStepTakenBack(code, task.businessId, taskDefKey)
    else await gpProcessApi.noteWithdrawal(code, task.businessId)
  }

  async function askAndSend(name: string, request: () => Promise<Envelope>, after: () => unknown) {
    if (!(await ask({ title: name, message: `确定要${name}吗？` }))) return
    const reply = await withLoading(request)
    if (!ok(reply)) return tipFailure(reply, `${name}失败`)
    await after()
    tip(`${name}成功`)
  }

  /** `revokedData` is the whole request, as JSON. Its `preTaskId` names the task of the step that is taken back. */
  const takeStepBack = () => {
    const step = JSON.parse(task.revokedData ?? '{}') as Parameters<typeof processApi.HaveDoneRevoked>[0]
    return askAndSend(
      '撤销',
      () => processApi.HaveDoneRevoked(step),
      async () => {
        await withLoading(updateSheet('stepTakenBack'))
        changed('task', step.preTaskId, { status: '撤销流程', mayTakeBack: false })
        leave()
      },
    )
  }

  /** Ends the process that the officer has begun. */
  const withdraw = () =>
    askAndSend(
      '撤销',
      () => processApi.revokeProcIns({ id: procInsId }),
      async () => {
        await withLoading(updateSheet('processEnded'))
        changed('process', procInsId, { status: '流程撤回', mayTakeBack: false, step: '' })
        leave()
      },
    )

  const urge = () =>
    askAndSend(
      '催办',
      () => processApi.urge({ taskId, processInsId: procInsId, taskDefKey }),
      () => {},
    )

  const remove = () =>
    askAndSend(
      '删除',
      () => processApi.deleteProcessInstance({ procInsId }),
      async () => {
        await withLoading(updateSheet('processEnded'))
        removed('process', procInsId)
        leave()
      },
    )

  // A process that the officer has begun may be taken back as long as it runs, also from the list of the unit's work,
  // where `mayTakeBack` is true only for his own. Whoever may query that list can delete any process in it.
  const buttons = [
    type === openedFrom.done && mayTakeBack && { text: '撤销', run: takeStepBack },
    type === openedFrom.workQuery && { text: '删除', run: remove },
    (type === openedFrom.begun || type === openedFrom.workQuery) &&
      mayTakeBack && { text: '撤销', run: withdraw },
    type === openedFrom.begun && mayTakeBack && { text: '催办', run: urge },
  ]
  return buttons.filter((button) => !!button)
}
