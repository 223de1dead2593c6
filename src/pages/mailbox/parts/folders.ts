import { DRAFT, mailMessageApi as api, SENT, type Mail, type MailQuery } from '@/api/mailMessage'
import type { Envelope, Page, Reply } from '@/api/operation'
import type { ThinkHelpItem } from '@/components/search/searchKit'

export interface Folder {
  title: string
  /** Under which the back end keeps the searches. */
  moduleCode: string
  list(query: MailQuery): Promise<Reply<Page<Mail>>>
  detail(query: { id: string }): Promise<Reply<Mail>>
  delete(query: { ids: string }): Promise<Envelope & { data?: string }>
  suggest(searchKey: string): Promise<Reply<ThinkHelpItem[]>>
}

const inbox: Folder = {
  title: '收件箱',
  moduleCode: 'mailbox',
  list: api.getMailList,
  detail: api.getMailinBoxdetails,
  delete: api.deleteMail,
  suggest: (searchKey) => api.searchInboxMail({ searchKey }),
}

const written = (title: string, moduleCode: string, status: number): Folder => ({
  title,
  moduleCode,
  list: (query) => api.getSentMailList({ ...query, status }),
  detail: api.getMaildetails,
  delete: api.deleteSentMail,
  suggest: (searchKey) => api.searchSentMail({ searchKey, status }),
})

const sent = written('已发送', 'mailcompose', SENT)
// The back end knows it with the blank.
export const drafts = written('草稿箱', 'maildraft ', DRAFT)

export const trash: Folder = {
  title: '已删除',
  moduleCode: 'mailtrash',
  list: api.getdeleteMailList,
  detail: api.getMaildeletedetails,
  delete: api.deleteisDeleteMail,
  suggest: (searchKey) => api.searchDeleteMail({ searchKey }),
}

export const folderOf = (title?: string) =>
  [inbox, sent, drafts].find((folder) => folder.title === title) ?? trash
