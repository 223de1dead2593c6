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

/** Groups with areas of their own, or groups of one size that share all that matches. */
export const [DIRECTIONAL, NON_DIRECTIONAL] = [1, 2]

export interface DrawArea {
  id: string
  code: string
  name: string
  parentId: string
  /** What may be drawn in it. */
  checkObjectCount: number
}

interface DrawTaskBase extends DrawFilter {
  /** Empty for a new one. */
  id: string
  type: number
  planName: string
  planDesc: string
  urgentDegree: string
  /** YYYY-MM-DD */
  planBeginTime: string
  planEndTime: string
  /** "1" draws inspectors of the units below too. */
  isInclude: string
}

export interface DrawTask extends DrawTaskBase {
  /** One for each group of inspectors; `areas` are the ids of its own, joined by ",". */
  groups: { personsNumber: string; areas?: string }[]
}

export interface LoadedDrawTask extends DrawTaskBase {
  groups: { personsNumber: string; areaVOS: DrawArea[] }[]
  lawTypeList: LawType[]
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
  createById: string
}

export interface DrawPerson {
  userId: string
  name: string
}

export interface DrawnGroup {
  objectsList: CheckObjectRecord[]
  personsList: DrawPerson[]
}

export interface DrawPreview extends DrawTaskBase {
  groups: DrawnGroup[]
}

/** Each object has one kind; those on a list are counted once more. */
export interface KindCounts {
  productCount: number
  businessCount: number
  otherCount: number
  redCount: number
  blackCount: number
}

const DRAW = LAW_PATH + '/random/'

type Search = PageQuery & { searchKey: string }

/** What only groups with areas of their own ask for. */
export const directionalDrawApi = {
  search: get<Search, Page<DrawTaskRow>>(LAW_PATH + '/app/random/directive/list', {
    history: 'randomDirective',
  }),
  /** The areas directly below that one. */
  getNumberByArea: post<DrawFilter & { parentId: string }, DrawArea[]>(DRAW + 'directive/getNumberByArea'),
  /** The areas of all groups. */
  getObjectsNumber: post<DrawFilter & { groups: { areas: string }[] }, DrawArea[]>(
    DRAW + 'directive/getObjectsNumber',
  ),
  getObjectsNumberDetails: post<DrawFilter & { areas: string }, KindCounts>(
    DRAW + 'directive/getObjectsNumberDetails',
  ),
}

export const randomDrawApi = {
  list: get<PageQuery & { taskType: number }, Page<DrawTaskRow>>(DRAW + 'list'),
  search: get<Search, Page<DrawTaskRow>>(LAW_PATH + '/app/random/nonDirective/list', {
    history: 'randomNonDirective',
  }),
  getById: get<{ id: string }, LoadedDrawTask>(DRAW + 'getById'),
  /** `include` says whether there are units below. */
  getPersonNumber: get<{ isInclude: string }, { personsNumber: number; include: boolean }>(
    DRAW + 'getPersonNumber',
  ),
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
