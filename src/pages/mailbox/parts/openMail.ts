import type { Mail } from '@/api/mailMessage'
import type { PagedList } from '@/components/list/usePagedList'
import { openPage } from '@/stack'
import type { Folder } from './folders'

/** Opens a mail; the lists that hold it follow what happens to it there. */
export function openMail(id: string, folder: Folder, lists: PagedList<Mail>[]) {
  const page = openPage('pages/mailbox/detail', { id, pageTitle: folder.title })
  const same = (mail: Mail) => mail.id === id
  page?.on('read', () => lists.forEach((list) => list.patch(same, { readStatus: '1' })))
  page?.on('deleted', () => lists.forEach((list) => list.remove(same)))
  page?.on('saved', () => lists.forEach((list) => list.reload()))
}
