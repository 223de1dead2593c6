import { ok, type Page, type Reply } from '@/api/operation'
import { processApi, type BegunProcess, type DoneTask, type TodoTask } from '@/api/workflow'
import type { Kind } from '@/services/changes'
import { openFinishedTask, openProcess, openTask, reached } from '@/services/tasks'

/** A task or process as the lists show it, whichever it is. */
export interface WorkRow {
  id: string
  title: string
  /** The name of its process. */
  work: string
  times: string[]
  by?: string
  /** Where a process waits. */
  step?: string
  status?: string
  unread?: boolean
  /** It can be taken back. */
  back: boolean
  open(back: boolean): Promise<unknown>
}

export interface Asked {
  title: string
  current: number
  size: number
  /** Days; empty texts without a limit. */
  beginDate: string
  endDate: string
}

interface Folder {
  name: string
  /** What its rows are. */
  kind: Kind
  load(asked: Asked): Promise<Reply<Page<WorkRow>>>
}

export const todoRow = (row: TodoTask): WorkRow => ({
  id: row.task?.id ?? '',
  title: row.vars.title,
  work: row.processDefinitionName,
  times: [`创建时间：${row.task?.createTime ?? ''}`],
  by: row.vars.userName,
  unread: row.isRead === false,
  back: row.back,
  open: () => openTask(row, undefined, reached.todo),
})

export const doneRow = (row: DoneTask): WorkRow => ({
  id: row.id,
  title: row.vars.title,
  work: row.processDefinitionName,
  times: [`完成时间：${row.endTime}`],
  by: row.vars.userName,
  status: row.status,
  back: row.back,
  open: (back) => openFinishedTask({ ...row, back }),
})

export const begunRow = (row: BegunProcess): WorkRow => ({
  id: row.processInstanceId,
  title: row.vars.title,
  work: row.processDefinitionName,
  times: [`发起时间：${row.startTime}`, `结束时间：${row.endTime}`],
  step: row.taskName,
  status: row.status,
  back: row.back,
  open: (back) => openProcess({ ...row, back }),
})

async function rows<T>(
  asked: Promise<Reply<Page<T>>>,
  asRow: (row: T) => WorkRow,
): Promise<Reply<Page<WorkRow>>> {
  const reply = await asked
  if (!ok(reply)) return { ...reply, data: undefined }
  return { ...reply, data: { ...reply.data, records: reply.data.records.map(asRow) } }
}

/** Days travel with their first minute; the last one counts whole all the same. */
export const dated = ({ beginDate, endDate }: Pick<Asked, 'beginDate' | 'endDate'>) => ({
  beginDate: beginDate && `${beginDate} 00:00:00`,
  endDate: endDate && `${endDate} 00:00:00`,
})

export const folders: Folder[] = [
  {
    name: '待办工作',
    kind: 'task',
    load: ({ title, current, size }) => rows(processApi.todo({ title, current, size }), todoRow),
  },
  {
    name: '已办工作',
    kind: 'task',
    load: (asked) => rows(processApi.historic({ ...asked, ...dated(asked) }), doneRow),
  },
  {
    name: '我发起的',
    kind: 'process',
    load: (asked) => rows(processApi.myApplyed({ ...asked, ...dated(asked) }), begunRow),
  },
]
