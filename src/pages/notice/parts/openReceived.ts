import type { Notice } from '@/api/notice'
import type { PagedList } from '@/components/list/usePagedList'
import { openPage } from '@/stack'

/** Opens a notice for reading; its row then says so. */
export function openReceived({ id }: Notice, list: PagedList<Notice>) {
  openPage('pages/notice/myNoticeDetail', { id, type: 1 })?.on('read', () =>
    list.patch((one) => one.id === id, { readFlag: 1 }),
  )
}
