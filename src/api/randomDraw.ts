import type { LawType } from './lawType'
import { del, get, post, type Page, type PageQuery, type WithUpdateTime } from './operation'
import { FLOW_PATH, LAW_PATH } from './paths'
import type { ProcessStart } from './workflow'
import type { PlanHead, SavedPlan, TaskAssignment } from './workPlan'

/** Which objects may be drawn. A ratio is the share of the matching objects that is drawn, from "0.00" to "1.00". */
export interface DrawFilter {
  /** Codes of law types, joined by ",". */
  supervisesType: string
  productRatio?: string
  businessRatio?: string
  otherRatio?: string
  /** The shares of objects on the red and on the black list. Without a share, they are drawn like the others. */
  redRatio?: string
  blackRatio?: string
  /**
   * The code of an interval, from `rules/drawInterval.ts`. Objects that were inspected within the interval aren't
   * drawn. "7" takes its days from `interval`.
   */
  intervalType: string
  interval?: string
}

/** A draw is directional if its groups have areas of their own. Else all groups share the matching objects. */
export const DIRECTIONAL = 1
export const NON_DIRECTIONAL = 2

export interface DrawArea {
  id: string
  code: string
  name: string
  parentId: string
  /** How many objects may be drawn in the area; missing for none. */
  checkObjectCount?: number
}

interface DrawTaskBase extends DrawFilter, PlanHead, WithUpdateTime {
  /** `DIRECTIONAL` or `NON_DIRECTIONAL`. */
  type: number
  /** "1" draws inspectors of the units below too. */
  isInclude: string
}

/** A group of inspectors; in a directional draw it has a name, and areas of its own. */
interface DrawGroup {
  /** For a group that isn't stored yet, an id that the form has made. */
  id?: string
  groupName?: string
  personsNumber: string
  /** Ids, joined by ",". */
  areas?: string
  /** How many objects may be drawn in these areas. */
  objectsNumber?: number
}

export interface DrawTask extends DrawTaskBase {
  /** Missing until the task was saved once. */
  id?: string
  /** Sent back as it came. */
  status?: number
  /** How many objects match the filter, if no areas limit it. */
  objectsNumber?: number
  groups: DrawGroup[]
}

export interface LoadedDrawTask extends DrawTaskBase {
  id: string
  /** 1 once its result has become a plan. */
  status: number
  groups: (Omit<DrawGroup, 'areas'> & { areaVOS?: DrawArea[] })[]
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
  workPlanId?: string
  procInsId?: string
}

export interface DrawPerson {
  userId: string
  name: string
}

export interface DrawnObject {
  checkObjectsDirectoryId: string
  /** The name of the person's business, if he runs one. */
  personName?: string
  unitName?: string
  /** The person's own name. */
  personUsername?: string
}

export interface DrawnGroup {
  objectsList: DrawnObject[]
  personsList: DrawPerson[]
}

export interface DrawPreview extends PlanHead {
  id: string
  status: number
  groups: DrawnGroup[]
}

/** The inspectors and objects of a group: their ids, each followed by ",". */
interface DrawResult {
  persons: string
  objects: string
}

/** How many objects there are of each kind. Those on the red or the black list are counted there once more. */
export interface KindCounts {
  productCount: number
  businessCount: number
  otherCount: number
  redCount: number
  blackCount: number
}

const DRAW = LAW_PATH + '/random/'
/** Back ends answer these operations with a text, a record or nothing. */
const ANY_FORM = { answer: 'anyForm' } as const
const PROCESS = FLOW_PATH + '/flowable/'

type Search = Required<PageQuery> & { searchKey: string }

/** The operations that only directional draws use. */
export const directionalDrawApi = {
  search: get<Search, Page<DrawTaskRow>>(LAW_PATH + '/app/random/directive/list', {
    history: 'randomDirective',
  }),
  /** The areas directly below `parentId`, each with the number of its objects. */
  getNumberByArea: post<DrawFilter & { parentId: string }, DrawArea[]>(DRAW + 'directive/getNumberByArea'),
  /** The areas of all groups, each with the number of its objects. */
  getObjectsNumber: post<DrawFilter & { groups: { areas: string }[] }, DrawArea[]>(
    DRAW + 'directive/getObjectsNumber',
  ),
  getObjectsNumberDetails: post<DrawFilter & { areas: string }, KindCounts>(
    DRAW + 'directive/getObjectsNumberDetails',
  ),
}

export const randomDrawApi = {
  /** `taskType` is the `type` of the tasks. */
  list: get<Required<PageQuery> & { taskType: number }, Page<DrawTaskRow>>(DRAW + 'list'),
  search: get<Search, Page<DrawTaskRow>>(LAW_PATH + '/app/random/nonDirective/list', {
    history: 'randomNonDirective',
  }),
  getById: get<{ id: string }, LoadedDrawTask>(DRAW + 'getById'),
  /** `include` says whether there are units below. */
  getPersonNumber: get<{ isInclude: string }, { personsNumber: number; include: boolean }>(
    DRAW + 'getPersonNumber',
  ),
  getObjectsNumber: post<DrawFilter & { parentId?: string }, number>(DRAW + 'nonDirective/getObjectsNumber'),
  /** Answers the task's id. */
  saveInfo: post<DrawTask, string>(DRAW + 'saveInfo'),
  delete: del<{ ids: string }, void>(DRAW + 'delete', ANY_FORM),
  /** Draws objects and inspectors, and stores the result. */
  getRandomList: get<{ id: string }, { objectsNameList: string[]; personsNameList: string[] }>(
    DRAW + 'getRandomList',
  ),
  preview: get<{ id: string }, DrawPreview>(DRAW + 'preview'),
  /**
   * Draws `number` inspectors in place of some who must not inspect these objects. None of `userIds` is drawn. It
   * stores nothing.
   */
  avoid: get<{ id: string; userIds: string; number: number }, DrawPerson[]>(DRAW + 'avoid'),

  /** Makes a work plan of the result, changes that plan, or closes it. */
  savePlan: post<
    (PlanHead & { id?: string; taskAssignList: TaskAssignment[] }) | { id: string; status: 3 },
    SavedPlan
  >(LAW_PATH + '/process/workPlan/save', { answer: 'flat' }),
  /** Stores the groups as the officer confirmed them, with the id of the plan that was made of them. */
  saveResult: post<PlanHead & { id: string; status: number; workPlanId: string; groups: DrawResult[] }, void>(
    DRAW + 'saveResult',
    ANY_FORM,
  ),
  /** Sends the plan to its approver. */
  start: post<ProcessStart, void>(PROCESS + 'task/start', ANY_FORM),
  /** Ends the approval of a plan whose draw is to be deleted. */
  deleteProcessInstance: del<{ procInsId: string }, void>(
    PROCESS + 'process/deleteProcessInstance',
    ANY_FORM,
  ),
  /** Ends the approval of a closed plan, by the id of the approval's process. */
  processStop: del<{ id: string }, void>(PROCESS + 'process/stop', ANY_FORM),
}
