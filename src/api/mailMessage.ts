import { del, get, post, type Page, type PageQuery } from './operation'
import { FLOW_PATH, SYS_PATH } from './paths'
import type { DoneTask, TodoTask } from './workflow'

/** Unread messages, as the socket pushes them too. */
export interface SocketData {
  total?: number
  mail?: number
  notify?: number
  forum?: number
}

export interface SysMessage {
  id: string
  messageType: string
  messageTitle: string
  /** What the message is about: a mail, a notice, a task, a question. */
  recordId: string
  /** 0 until it has been read. */
  messageStatus: number
  receiveTime: string
}

/** The values of a mail's `status`. */
export const DRAFT = 0
export const SENT = 1

interface MailContent {
  title: string
  /** HTML. */
  content: string
  /** Stored paths joined by ",". */
  files: string
  overview: string
}

export interface Mail {
  /** The sender's and each receiver's copy have ids of their own. */
  id: string
  mailDTO: MailContent
  /** Without a name it is the officer himself. */
  sender?: { id: string; name?: string; photo?: string }
  receiverIds: string
  receiverNames: string
  receiverDTO: { id: string; name: string; parentIds: string }[]
  sendTime: string
  /** "0" unread, "1" read. */
  readStatus: string
}

interface MailDraft extends Partial<Pick<Mail, 'sendTime' | 'sender' | 'readStatus' | 'receiverNames'>> {
  /** Empty: a new mail. */
  id: string
  mailDTO: MailContent
  receiverIds: string
  status: number
}

export interface MailQuery extends PageQuery {
  searchKey?: string
  /** The app sends the text of a search under this name, too. */
  'mailDTO.title'?: string
  readStatus?: string
}

export interface MailCounts {
  /** Received mails that are unread. */
  noReadCount: number
  /** All received mails. */
  mailBoxCount: number
  /** Sent mails. */
  mailComposeCount: number
  mailDraftCount: number
  mailTrashCount: number
}

/** The task behind a message. */
interface TaskInfo {
  /** 1 finished, and then it stands in `hisTaskVo`; 0 waiting, in `processVo`. */
  type: number
  hisTaskVo?: DoneTask
  processVo?: TodoTask
}

/** Lists of mails and messages answer how many pages there are, not how many rows. */
export type Pages<T> = Omit<Page<T>, 'total'>

type Suggestions = { id: string; label: string }[]

const MAIL = SYS_PATH + '/mail/'
const MESSAGE = SYS_PATH + '/app/sys/message/'
/** The answer has no envelope around its data. */
const bare = { answer: 'bare' } as const
/** The answer is a text without an envelope, which the officer reads. */
const words = { answer: 'anyForm' } as const

/** Whether the text that answers a save or a deletion tells of a failure: refusals come as a success, too. */
export const isRefusal = (answer: string) => answer.includes('失败')

/**
 * Internal mail, and the messages that tell of it and of much else. Saving and deleting mail answer what the officer
 * reads.
 */
export const mailMessageApi = {
  getMailClassification: get<void, MailCounts>(MAIL + 'box/queryStatus', bare),
  getMailList: get<MailQuery, Pages<Mail>>(MAIL + 'box/list', bare),
  /** Sent mails or drafts, by their `status`. */
  getSentMailList: get<MailQuery & { status: number }, Pages<Mail>>(MAIL + 'compose/list', bare),
  getdeleteMailList: get<MailQuery, Pages<Mail>>(MAIL + 'trash/list', bare),
  /** Marks the mail as read. */
  getMailinBoxdetails: get<{ id: string }, Mail>(MAIL + 'box/queryById', bare),
  getMaildetails: get<{ id: string }, Mail>(MAIL + 'compose/queryById', bare),
  getMaildeletedetails: get<{ id: string }, Mail>(MAIL + 'trash/queryById', bare),
  /** Keeps a draft or sends the mail, by its `status`. */
  saveMail: post<MailDraft, string>(MAIL + 'compose/save', words),
  /** Moves received mails to the trash, and the next operation those that the officer wrote. */
  deleteMail: del<{ ids: string }, string>(MAIL + 'box/delete', words),
  deleteSentMail: del<{ ids: string }, string>(MAIL + 'compose/delete', words),
  /** Deletes mails in the trash for good. */
  deleteisDeleteMail: del<{ ids: string }, string>(MAIL + 'trash/delete', words),
  searchInboxMail: get<{ searchKey: string }, Suggestions>(SYS_PATH + '/app/mail/box/link'),
  searchSentMail: get<{ searchKey: string; status: number }, Suggestions>(
    SYS_PATH + '/app/mail/compose/link',
  ),
  searchDeleteMail: get<{ searchKey: string }, Suggestions>(SYS_PATH + '/app/mail/trash/link'),

  getMessageList: get<PageQuery, Pages<SysMessage>>(MESSAGE + 'list'),
  /** Marks one message as read, in spite of the operation's name. */
  readMessageList: get<{ id: string }, void>(MESSAGE + 'setRead'),
  oneKeyMessageRead: get<void, void>(MESSAGE + 'setReadAll'),
  messageUnreadAll: get<void, SocketData>(MESSAGE + 'groupUnreadCount'),
  /** `receiveId` is the `recordId` of a message about a task. */
  tobeDoneMessage: get<{ receiveId: string }, TaskInfo>(FLOW_PATH + '/app/flowable/task/getTaskInfo'),
  registerPushClient: post<{ pushClientid: string }, void>(SYS_PATH + '/sys/user/updatePushClientid'),
}
