import type { Page, Reply } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { begunRow, dateRangeToSend, doneRow, todoRow, toWorkRows, type WorkRow } from '@/components/work/rows'
import type { Kind } from '@/services/changes'

interface Query {
  title: string
  current: number
  size: number
  /** Days as "2026-05-03"; an empty text sets no limit. Tasks that still wait are never limited by them. */
  beginDate: string
  endDate: string
}

interface Folder {
  name: string
  /** The kind of records in the folder: its list follows their changes. */
  kind: Kind
  load(query: Query): Promise<Reply<Page<WorkRow>>>
}

/** The folders of the work list, in the order of their tabs. */
export const folders: Folder[] = [
  {
    name: '待办工作',
    kind: 'task',
    load: ({ title, current, size }) => toWorkRows(processApi.todo({ title, current, size }), todoRow),
  },
  {
    name: '已办工作',
    kind: 'task',
    load: (query) => toWorkRows(processApi.historic({ ...query, ...dateRangeToSend(query) }), doneRow),
  },
  {
    name: '我发起的',
    kind: 'process',
    load: (query) => toWorkRows(processApi.myApplyed({ ...query, ...dateRangeToSend(query) }), begunRow),
  },
]
