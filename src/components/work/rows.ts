import { mapReply, type Page, type Reply } from '@/api/operation'
import type { BegunProcess, DoneTask, TodoTask } from '@/api/workflow'
import { openFinishedTask, openProcess, openTask, openedFrom } from '@/services/tasks'

/** A task, a process or a reported case, as `WorkCard` shows it in a list. */
export interface WorkRow {
  id: string
  title: string
  /** The kind of work, usually the name of the process. */
  processName: string
  times: string[]
  /** The officer who started the process. */
  by?: string
  /** The step at which a process waits. */
  step?: string
  status?: string
  unread?: boolean
  /** Whether the officer may take back the step or the process. */
  mayTakeBack: boolean
  /** Opens the task or process. It gets the present `mayTakeBack`, which may have changed since the row was made. */
  open(mayTakeBack: boolean): unknown
}

export const todoRow = (row: TodoTask): WorkRow => ({
  id: row.task.id,
  title: row.vars.title,
  processName: row.processDefinitionName,
  times: [`创建时间：${row.task.createTime}`],
  by: row.vars.userName,
  unread: row.isRead === false,
  // Only a step that the officer has taken can be taken back, and this one still waits for him.
  mayTakeBack: false,
  open: () => openTask(row, openedFrom.todo),
})

export const doneRow = (row: DoneTask): WorkRow => ({
  id: row.id,
  title: row.vars.title,
  processName: row.processDefinitionName,
  times: [`完成时间：${row.endTime}`],
  by: row.vars.userName,
  status: row.status,
  mayTakeBack: row.back,
  open: (mayTakeBack) => openFinishedTask({ ...row, back: mayTakeBack }),
})

/** Shows processes that the officer has begun and, on the page `workQuery`, those of others too. */
export const begunRow = (row: BegunProcess): WorkRow => ({
  id: row.processInstanceId,
  title: row.vars.title,
  processName: row.processDefinitionName,
  times: [`发起时间：${row.startTime}`, `结束时间：${row.endTime || '-'}`],
  step: row.taskName || row.task?.name,
  status: row.status,
  mayTakeBack: row.back,
  open: (mayTakeBack) => openProcess({ ...row, back: mayTakeBack }),
})

export const toWorkRows = <T>(loading: Promise<Reply<Page<T>>>, asRow: (row: T) => WorkRow) =>
  mapReply(loading, (page) => ({ ...page, records: page.records.map(asRow) }))

/**
 * The first and last day of a period as the back end takes them: with the time 00:00:00, though the last day counts as
 * a whole. An empty day stays empty.
 */
export const dateRangeToSend = ({ beginDate, endDate }: { beginDate: string; endDate: string }) => ({
  beginDate: beginDate && `${beginDate} 00:00:00`,
  endDate: endDate && `${endDate} 00:00:00`,
})
