import { del, post } from './operation'
import { SYS_PATH } from './paths'

/** The answer's code when the officer had saved it before; its `data` names that favourite. */
export const REPEAT = 'A0507'

/** What an officer marked to find it again. */
export interface CollectInfo {
  id: string
  collectType: 'workDynamic'
  infoId: string
}

export const collectApi = {
  save: post<Omit<CollectInfo, 'id'>, { id: string }>(SYS_PATH + '/collect/collectInfo/save'),
  delete: del<{ id: string }, void>(SYS_PATH + '/collect/collectInfo/delete'),
}
