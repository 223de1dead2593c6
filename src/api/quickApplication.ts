import { get, post } from './operation'
import { SYS_PATH } from './paths'

/** A tile that opens one screen. */
export interface QuickApplicationApp {
  quickApplicationAppId: string
  menuName: string
  /** The screen's route, with a leading slash. */
  quickPath: string
  quickApplicationIcon: string
  quickApplicationIconColor: string
}

export interface QuickApplicationGroup {
  quickApplicationTypeName: string
  quickApplicationAppVOS: QuickApplicationApp[]
}

export const quickApplicationApi = {
  /** The officer's own tiles, in their order. */
  list: get<void, QuickApplicationApp[]>(SYS_PATH + '/sys/quickApplicationApp/listByUserId'),
  allList: get<void, QuickApplicationGroup[]>(SYS_PATH + '/sys/quickApplicationApp/listByType'),
  /** Saves the officer's tiles: the whole list, in its new order. */
  edit: post<{ quickApplicationAppDTOList: QuickApplicationApp[] }, void>(
    SYS_PATH + '/sys/quickApplicationApp/assignQuickApplicationToUser',
  ),
}
