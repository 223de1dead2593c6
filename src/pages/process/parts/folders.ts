import type { Page, Reply } from '@/api/operation'
import { processApi } from '@/api/workflow'
import { begunRow, dated, doneRow, todoRow, workRows, type WorkRow } from '@/components/work/rows'
import type { Kind } from '@/services/changes'

interface Asked {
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

export const folders: Folder[] = [
  {
    name: '待办工作',
    kind: 'task',
    load: ({ title, current, size }) => workRows(processApi.todo({ title, current, size }), todoRow),
  },
  {
    name: '已办工作',
    kind: 'task',
    load: (asked) => workRows(processApi.historic({ ...asked, ...dated(asked) }), doneRow),
  },
  {
    name: '我发起的',
    kind: 'process',
    load: (asked) => workRows(processApi.myApplyed({ ...asked, ...dated(asked) }), begunRow),
  },
]
