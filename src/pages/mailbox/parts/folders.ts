import { DRAFT, mailMessageApi as api, SENT, type Mail, type MailQuery, type Pages } from '@/api/mailMessage'
import type { Envelope, Reply } from '@/api/operation'
import { changed, type Kind } from '@/services/changes'
import type { ThinkHelpItem } from '@/components/search/searchKit'

export interface Folder {
  title: string
  /** The name by which `changed()` tells open lists that mails of this folder have changed. */
  kind: Kind
  /** The code under which the back end keeps the history of searches in this folder. */
  moduleCode: string
  list(query: MailQuery): Promise<Reply<Pages<Mail>>>
  detail(query: { id: string }): Promise<Reply<Mail>>
  /**
   * Moves mails to the trash, or deletes those in the trash for good. The answer is a text, which may tell of a failure
   * even if the request succeeded (`isRefusal`).
   */
  delete(query: { ids: string }): Promise<Envelope & { data?: string }>
  suggest(searchKey: string): Promise<Reply<ThinkHelpItem[]>>
}

const inbox: Folder = {
  title: '收件箱',
  kind: 'receivedMail',
  moduleCode: 'mailbox',
  list: api.getMailList,
  detail: api.getMailinBoxdetails,
  delete: api.deleteMail,
  suggest: (searchKey) => api.searchInboxMail({ searchKey }),
}

/** A folder of mails that the officer wrote: those with the status `status`. */
const writtenFolder = (title: string, kind: Kind, moduleCode: string, status: number): Folder => ({
  title,
  kind,
  moduleCode,
  list: (query) => api.getSentMailList({ ...query, status }),
  detail: api.getMaildetails,
  delete: api.deleteSentMail,
  suggest: (searchKey) => api.searchSentMail({ searchKey, status }),
})

const sent = writtenFolder('已发送', 'sentMail', 'mailcompose', SENT)
// The blank at the end of 'maildraft ' belongs to the code.
export const drafts = writtenFolder('草稿箱', 'mailDraft', 'maildraft ', DRAFT)

export const trash: Folder = {
  title: '已删除',
  kind: 'trashedMail',
  moduleCode: 'mailtrash',
  list: api.getdeleteMailList,
  detail: api.getMaildeletedetails,
  delete: api.deleteisDeleteMail,
  suggest: (searchKey) => api.searchDeleteMail({ searchKey }),
}

/** The folder with that title; for any other title the deleted mails. */
export const folderOf = (title?: string) =>
  [inbox, sent, drafts].find((folder) => folder.title === title) ?? trash

/** After a mail was sent or saved as a draft, open lists of its folder read it again. */
export function reloadFolderOf(status: number) {
  changed(status === SENT ? 'sentMail' : 'mailDraft')
}
