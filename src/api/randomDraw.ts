import type { CheckObjectRecord } from './checkObject'
import type { LawType } from './lawType'
import { del, get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/** Which objects may be drawn. A share says how many of the matching ones are, from "0.00" to "1.00". */
export interface DrawFilter {
  /** Codes of law types, joined by ",". */
  supervisesType: string
  productRatio?: string
  businessRatio?: string
  otherRatio?: string
  /** Without a share of their own, listed objects are drawn like the others. */
  redRatio?: string
  blackRatio?: string
  /** How long ago the last inspection was; "7" takes the days from `interval`. */
  intervalType: string
  interval?: string
}

export interface DrawTask extends DrawFilter {
  /** Empty for a new one. */
  id: string
  planName: string
  planDesc: string
  urgentDegree: string
  /** YYYY-MM-DD */
  planBeginTime: string
  planEndTime: string
  /** One for each group of inspectors. */
  groups: { personsNumber: string }[]
}

export interface DrawTaskRow {
  id: string
  planName: string
  urgentDegree: string
  planTime: string
  /** 1 once its result has become a plan. */
  status: number
  /** As a work plan's `status`; missing while there is none. */
  planStatus?: number
  workPlanId: string
}

export interface DrawPerson {
  userId: string
  name: string
}

export interface DrawnGroup {
  objectsList: CheckObjectRecord[]
  personsList: DrawPerson[]
}

export interface DrawPreview extends Omit<DrawTask, 'groups'> {
  groups: DrawnGroup[]
}

const DRAW = LAW_PATH + '/random/'

export const randomDrawApi = {
  list: get<PageQuery, Page<DrawTaskRow>>(DRAW + 'list'),
  search: get<PageQuery & { searchKey: string }, Page<DrawTaskRow>>(
    LAW_PATH + '/app/random/nonDirective/list',
    { history: 'randomNonDirective' },
  ),
  getById: get<{ id: string }, DrawTask & { lawTypeList: LawType[] }>(DRAW + 'getById'),
  getPersonNumber: get<{}, { personsNumber: number }>(DRAW + 'getPersonNumber'),
  getObjectsNumber: post<DrawFilter, number>(DRAW + 'nonDirective/getObjectsNumber'),
  /** Answers the task's id. */
  saveInfo: post<DrawTask, string>(DRAW + 'saveInfo'),
  delete: del<{ ids: string }, void>(DRAW + 'delete'),
  /** Draws, and keeps what was drawn. */
  getRandomList: get<{ id: string }, { objectsNameList: string[]; personsNameList: string[] }>(
    DRAW + 'getRandomList',
  ),
  preview: get<{ id: string }, DrawPreview>(DRAW + 'preview'),
  /** Draws others in place of these inspectors, who are not drawn again. */
  avoid: get<{ id: string; userIds: string }, DrawnGroup[]>(DRAW + 'avoid'),
  /** Makes the plan of what was drawn and sends it to its approver; a second call answers the same plan. */
  saveResult: post<{ id: string }, { workPlanId: string }>(DRAW + 'saveResult'),
}
