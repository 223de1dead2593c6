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
  defaultInfo: get<void, { defMessage: string } | undefined>(CHAT + 'csHistory/open'),
  recommentQuestion: get<void, { question: string }[]>(CHAT + 'csSuggest/list'),
  sendQuestion: post<{ content: string }, { content: string }>(CHAT + 'csHistory/queryAnswer'),
}
