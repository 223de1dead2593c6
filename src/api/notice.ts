import type { Suggestion } from './common'
import { get, type Page, type PageQuery } from './operation'
import { SYS_PATH } from './paths'

/** The values of a notice's `status`. */
export const DRAFT = 0
export const PUBLISHED = 1

/**
 * A notice as an officer saves it, by `orgPeopleApi.save`: that operation stands among those about people. With nothing
 * but `id` and `status`, a stored draft is published as it is.
 */
export interface NoticeDraft {
  /** Missing or empty: a new notice. */
  id?: string
  /** A value of the dictionary "oa_notify_type". */
  type?: string
  title?: string
  /** HTML. */
  content?: string
  /** Stored paths joined by ",". */
  files?: string
  status: number
  /** The recipients' ids joined by ",". */
  notifyRecordIds?: string
}

/** A notice in a list. */
export interface Notice {
  id: string
  typeName: string
  title: string
  updateTime: string
  createBy?: { name: string }
  /** Recipient's view: 0 until it has been read. */
  readFlag?: number | string
}

export interface NoticeDetail extends Notice {
  type: string
  officeName: string
  content: string
  files?: string
  /** How many have read it. */
  readNum: number
  notifyRecordIds: string
  notifyRecordNames: string
  notifyRecordDTOList: { userDTO: { id: string; name: string }; parentIds: string }[]
}

/** `isSelf` is true for notices that the officer has received, and false for those that he wrote himself. */
export const noticeApi = {
  appList: get<PageQuery & { searchKey: string; status: number; isSelf: boolean }, Page<Notice>>(
    SYS_PATH + '/app/notify/appList',
  ),
  /** Marks the notice as read if a recipient asks for it. */
  queryById: get<{ id: string; isSelf: boolean }, NoticeDetail>(SYS_PATH + '/app/notify/queryById'),
  /** Suggests titles: of received notices (1) or of the officer's own (2). */
  link: get<{ searchKey: string; type: 1 | 2 }, Suggestion[]>(SYS_PATH + '/app/notify/link'),
}
