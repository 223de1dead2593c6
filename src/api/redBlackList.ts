import type { Suggestion } from './common'
import type { ListingRule } from '@/rules/listingRule'
import type { CheckObjectRecord } from './checkObject'
import { del, get, post, type WithUpdateTime, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

export type ListType = 'red' | 'black'

/** An inspected party that is on one of the lists, or was once. */
export interface RedBlackEntry extends CheckObjectRecord {
  redBlackListId: string
  listType: ListType
  listTime: string
}

interface RedBlackQuery extends Required<PageQuery> {
  /**
   * The type of a list, sent with `listDelFlag` 0, asks for the parties that are on that list now. If both fields are
   * empty, the answer is every listing there ever was.
   */
  listType: ListType | ''
  listDelFlag: 0 | ''
  searchKey?: string
}

interface RedBlackSearchResult {
  redList: Page<RedBlackEntry>
  blackList: Page<RedBlackEntry>
  /** What the search finds among all listings there ever were, the ended ones too. */
  recordList: Page<RedBlackEntry>
}

export interface ObjectCheckRecord {
  /** Empty for an inspection outside any plan. */
  planName: string
  lawEhaviorList: string[]
  inspTime: string
  files: { filename: string; filepath: string }[]
}

export interface RedBlackSettingRow extends ListingRule {
  /** 1: this rule is enabled. A list has one such rule at most. */
  status: number
}

/** The rules of both lists. On the page that edits them, a `Row` also holds what the form's fields need. */
export interface RedBlackSetting<Row extends RedBlackSettingRow = RedBlackSettingRow> extends WithUpdateTime {
  redSetting: Row[]
  blackSetting: Row[]
}

const OBJECTS = LAW_PATH + '/app/check/objects/'
const SETTING = LAW_PATH + '/app/redBlackList/setting/'
export const redBlackListApi = {
  redAndBlackList: get<RedBlackQuery, Page<RedBlackEntry>>(OBJECTS + 'redBlackList'),
  /**
   * With an `id`, takes the entry with that `redBlackListId` off its list. With a `type`, empties that list, as far as
   * the officer's unit looks after its parties.
   */
  clearRedAndBlackList: del<{ id: string } | { type: ListType }, void>(OBJECTS + 'deleteList'),
  /** `objectId`: each id followed by a comma. */
  addRedAndBlackList: post<{ type: ListType; objectId: string }, void>(OBJECTS + 'saveList'),
  InspectList: get<{ checkObjectsDirectoryId: string }, ObjectCheckRecord[]>(OBJECTS + 'checkRecord'),
  querySetting: get<void, RedBlackSetting>(SETTING + 'list'),
  ChangeSettings: post<RedBlackSetting, void>(SETTING + 'save'),
  searchRedandBlacklist: get<{ searchKey: string }, RedBlackSearchResult>(OBJECTS + 'searchRedBlackList', {
    history: 'redBlacklist',
  }),
  /** Suggests names of listed parties while the officer types, also of those whose listing has ended. */
  thinkRedandBlacklist: get<{ searchKey: string }, Suggestion[]>(OBJECTS + 'linkRedBlackList'),
}
