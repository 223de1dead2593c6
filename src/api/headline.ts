import { get } from './operation'
import { PDT_PATH } from './paths'

export interface WorkDynamic {
  workDynamicId: string
  workDynamicTitle: string
  workDynamicImg: string
  createTime: string
  readCount: number
}

export interface HeadlineDetail extends WorkDynamic {
  /** HTML. */
  workDynamicContent?: string
  workDynamicDisclaimers?: string
  /** How many officers keep it as a favourite. */
  collectNumber: number
  isCollect: boolean
  /** The officer's own favourite. */
  collectId?: string
}

export interface HeadlineDay {
  date: string
  workDynamicList: WorkDynamic[]
}

export const headlineApi = {
  homePageList: get<void, WorkDynamic[]>(PDT_PATH + '/workDynamic/homePageList'),
  /** The `length` days with headlines before `startDate`, or the latest ones if it is empty. The newest stands last. */
  lawEnforcementheadlines: get<{ startDate: string; length: number }, HeadlineDay[]>(
    PDT_PATH + '/workDynamic/listForApp',
  ),
  lawEnforcementheadlinesDetails: get<{ id: string }, HeadlineDetail>(PDT_PATH + '/workDynamic/detail/{id}'),
}
