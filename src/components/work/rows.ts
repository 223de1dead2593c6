import { ok, type Page, type Reply } from '@/api/operation'
import type { BegunProcess, DoneTask, TodoTask } from '@/api/workflow'
import { openFinishedTask, openProcess, openTask, openedFrom } from '@/services/tasks'

/** A task or process as the lists show it, whichever it is. */
export interface WorkRow {
  id: string
  title: string
  /** The name of its process. */
  processName: string
  times: string[]
  by?: string
  /** Where a process waits. */
  step?: string
  status?: string
  unread?: boolean
  /** It can be taken back. */
  mayTakeBack: boolean
  open(back: boolean): unknown
}

export const todoRow = (row: TodoTask): WorkRow => ({
  id: row.task.id,
  title: row.vars.title,
  processName: row.processDefinitionName,
  times: [`创建时间：${row.task.createTime}`],
  by: row.vars.userName,
  unread: row.isRead === false,
  mayTakeBack: row.back,
  open: () => openTask(row, undefined, openedFrom.todo),
})

export const doneRow = (row: DoneTask): WorkRow => ({
  id: row.id,
  title: row.vars.title,
  processName: row.processDefinitionName,
  times: [`完成时间：${row.endTime}`],
  by: row.vars.userName,
  status: row.status,
  mayTakeBack: row.back,
  open: (back) => openFinishedTask({ ...row, back }),
})

export const begunRow = (row: BegunProcess): WorkRow => ({
  id: row.processInstanceId,
  title: row.vars.title,
  processName: row.processDefinitionName,
  times: [`发起时间：${row.startTime}`, `结束时间：${row.endTime || '-'}`],
  step: row.taskName || row.task?.name,
  status: row.status,
  mayTakeBack: row.back,
  open: (back) => openProcess({ ...row, back }),
})

/** The same page with its rows as the lists show them. */
export async function workRows<T>(
  asked: Promise<Reply<Page<T>>>,
  asRow: (row: T) => WorkRow,
): Promise<Reply<Page<WorkRow>>> {
  const reply = await asked
  if (!ok(reply)) return { ...reply, data: undefined }
  return { ...reply, data: { ...reply.data, records: reply.data.records.map(asRow) } }
}

/** Days travel with their first minute; the last one counts whole all the same. */
export const dated = ({ beginDate, endDate }: { beginDate: string; endDate: string }) => ({
  beginDate: beginDate && `${beginDate} 00:00:00`,
  endDate: endDate && `${endDate} 00:00:00`,
})
