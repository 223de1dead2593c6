import { get, post, type Page, type PageQuery } from './operation'
import { SYS_PATH } from './paths'

export interface ChatEntry {
  /** Missing for what was said since the page was opened. */
  id?: string
  role: 'user' | 'sys_ai'
  content: string
}

const CHAT = SYS_PATH + '/app/cs/'

export const customerServiceApi = {
  /** Newest first. */
  historyList: get<PageQuery, Page<ChatEntry>>(CHAT + 'csHistory/list'),
  /** The greeting with which the page opens. */
  defaultInfo: get<void, { defMessage: string } | undefined>(CHAT + 'csHistory/open'),
  /** Questions that the officer can tap instead of typing one. */
  recommentQuestion: get<void, { question: string }[]>(CHAT + 'csSuggest/list'),
  /** Question and answer are kept in the history. */
  sendQuestion: post<{ content: string }, { content: string }>(CHAT + 'csHistory/queryAnswer'),
}
