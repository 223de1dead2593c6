import { del, get, post, type Page } from './operation'
import { FILE_PATH, LAW_PATH, SYS_PATH } from './paths'

/** A text for which officers have searched. */
export interface SearchText {
  label: string
}

/** A text that a search suggests while an officer types. */
export type Suggestion = { label: string }

export interface SearchHistoryEntry extends SearchText {
  id: string
}

export interface LinkMan {
  linkMan: string
  linkPhone: string
}

interface HistoryQuery {
  moduleCode: string
  size: number
  /** The code of a law type, where a page searches in several of them. */
  searchContentType?: string
}

export const commonApi = {
  /** The colour of the app's theme: `appDefaultColor`, or `defaultColor` if that is empty. */
  getConfig: get<void, { appDefaultColor?: string; defaultColor?: string }>(
    SYS_PATH + '/sys/sysConfig/getConfig',
    { answer: 'flat', withoutLogin: true },
  ),
  /** Whether the account only tries the app out. */
  isReviewRole: get<{ loginName: string }, boolean>(SYS_PATH + '/app/sys/role/isReviewRole', {
    withoutLogin: true,
  }),
  /** The officer's own searches under a module code. */
  searchHistory: get<HistoryQuery, SearchHistoryEntry[]>(SYS_PATH + '/sys/searchHistory/list'),
  /** What all officers search for under a module code; nothing where that would tell whom somebody investigates. */
  queryListAll: get<HistoryQuery, SearchHistoryEntry[]>(SYS_PATH + '/sys/searchHistory/queryListAll'),
  /** Deletes the entries with these ids (joined by ","), or all that are kept under the module code. */
  delete: del<{ isDeleteAll: boolean; searchHistoryId: string; moduleCode: string }, void>(
    SYS_PATH + '/sys/searchHistory/delete',
  ),
  /** A text that the officer's unit writes into its documents, by the text's code. */
  getParam: get<{ paramCode: string }, string>(LAW_PATH + '/app/param/lawParam/queryByCode'),
  /** Stores such a text for a unit. */
  saveForGp: post<{ paramCode: string; paramValue: string; officeId: string }, void>(
    LAW_PATH + '/app/param/lawParam/saveForGp',
  ),
  /** The contacts that documents of the officer's unit have named to parties. */
  getLinkMan: get<{ linkMan: string; current: number; size: number }, Page<LinkMan>>(
    LAW_PATH + '/app/general/gp/gpLinkman/list',
  ),
  /** The stored file's path, encoded, to be put behind the address of the preview service. */
  getPreviewFileUrl: get<{ path: string }, string>(FILE_PATH + '/file/getUrlByPath'),
}
