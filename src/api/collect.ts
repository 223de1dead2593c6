import type { Suggestion } from './common'
import { del, get, post, type Page } from './operation'
import { PDT_PATH, SYS_PATH } from './paths'
import type { DictEntry } from './user'
import type { WorkDynamic } from './headline'

/** With this code `save` refuses what is a favourite of the officer already. `data` then has that favourite's id. */
export const ALREADY_SAVED = 'A0507'

/** A favourite of an officer. */
export interface CollectInfo {
  id: string
  collectType: 'workDynamic'
  infoId: string
}

export const collectApi = {
  save: post<Omit<CollectInfo, 'id'>, { id: string }>(SYS_PATH + '/collect/collectInfo/save'),
  delete: del<{ id: string }, void>(SYS_PATH + '/collect/collectInfo/delete'),
  /** The kinds of things that can be favourites. */
  listValueByTypeAndLabel: get<{ type: 'collect_type' }, DictEntry[]>(
    SYS_PATH + '/sys/dict/listValueByTypeAndLabel',
  ),
  /** The first matches of each kind. */
  searchList: get<{ searchKey: string }, { workDynamicPage: Page<WorkDynamic> }>(
    SYS_PATH + '/app/collect/collectInfo/list',
    { history: 'collectInfo' },
  ),
  link: get<{ searchKey: string; type: 'workDynamic' }, Suggestion[]>(
    SYS_PATH + '/app/collect/collectInfo/link',
  ),
  workDynamicList: get<
    { current: number; size: number; isOnlyCollect: true; workDynamicTitle?: string },
    Page<WorkDynamic>
  >(PDT_PATH + '/app/workDynamic/list'),
}
