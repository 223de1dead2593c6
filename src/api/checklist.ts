import type { Suggestion } from './common'
import type { InspectionNumberParts } from '@/rules/caseNumber'
import type { CaseAct, CaseParty, LawPerson } from './case/investigation'
import type { CheckObjectDetail, CheckObjectRecord, DirectoryCodes } from './checkObject'
import { get, getToChange, post, type Page, type PageQuery } from './operation'
import { FLOW_PATH, LAW_PATH } from './paths'
import type { ListType } from './redBlackList'
import type { CaseProduct } from './product'

export interface CheckNumber extends InspectionNumberParts {
  /** Empty until the inspection is stored. One that begins from a task is stored before it has a number. */
  checklistId: string
  /** The whole number. */
  caseno: string
  /** The full name of the authority. */
  officeName: string
}

/** The inspected party, as it was when the inspection took it over; its id in the directory goes by another name. */
export type InspectedObject = Omit<CheckObjectRecord, 'checkObjectsDirectoryId'> &
  Partial<Pick<CheckObjectDetail, 'supervisesTypeCode' | 'enterpriseTypeCode'>> & { checkObjectId: string }

/** What the officer writes about an inspection. */
export interface CheckTexts {
  /** What was inspected. */
  inspDesc: string
  /** What was found. */
  inspResult: string
  inspOpinion: string
  remark: string
}

/** An inspection. */
export interface Checklist extends CheckNumber, CheckTexts {
  /** The unit that inspects, not the inspected party. */
  companyId: string
  createTime: string
  status: string
  address: string
  /** The task that it fulfils; empty outside any plan. */
  workPlanId: string
  taskAssignId: string
  processWorkPlanVO?: { planName: string }
  inspChecklistPersonList: LawPerson[]
  inspObject?: InspectedObject
  /** Whether there are items to check at the party itself (`isExistsSubjectInsp`) and in its products. */
  isExistsSubjectInsp: boolean
  isExistsProductInsp: boolean
  /** The party has been rated after this inspection. */
  hasCredit: boolean
  /** "1" once the party has signed the record. Where an inspection has several records, it has signed all of them. */
  isInspComplete: string
  sign: string
  /** What the party objects to, in its own words; empty if it doesn't object. */
  personOpinion: string
  /** The correction notices. The app only counts them. */
  inspCorrectionNoticeList: object[]
  /** 1: the officer may change it; 2: he may only read it. */
  showUpdate?: number
}

export type ChecklistRow = Pick<Checklist, 'checklistId' | 'caseno' | 'createTime'> & {
  inspChecklistPersonList: { userName: string }[]
  inspObject?: Pick<CheckObjectRecord, 'enterpriseNature' | 'personName' | 'personUsername' | 'unitName'>
}

/** The party that is chosen for an inspection, as it is sent. */
export interface ObjectChoice extends Partial<CheckObjectRecord> {
  checklistId: string
  checkObjectsDirectoryId: string
  /** The same id as `checkObjectsDirectoryId`. */
  checkObjectId: string
  /** Codes, joined by ",". */
  supervisesType: string
  enterpriseType: string
  enterpriseNature: number
  area: string
  /** The `supervisesId` that `checkObjectsApi.save` answered last; empty if it answered none. */
  supervisesId: string
}

/** A work plan with those of its tasks that the officer has himself. */
export interface WorkPlan {
  id: string
  planName: string
  planDesc: string
  /** `checkPerson` and `checkObject` are names, joined by ",". */
  taskAssignList: { taskAssignId: string; checkPerson: string; checkObject: string }[]
}

export type IllegalAct = CaseAct & { lawTypeCode: string }

/** What a case of the simple procedure takes over from an inspection, the party's fields included. */
interface SimpleCaseSeed extends CaseParty, DirectoryCodes {
  checklistId: string
  lawTypeCode: string
  lawEhaviorId: string
  /**
   * Missing where the back end adds the inspection's officers itself. The app sends this list on with the new case,
   * where an empty one would mean that there are none.
   */
  personVOList?: LawPerson[]
  productVOList?: Partial<CaseProduct>[]
}

/** After an inspection: the party qualifies for the red or the black list. */
export interface ListingOffer {
  reason: string
  /** Another rating could change that, so the app shows a button to rate the party anew. */
  button: boolean
  type: ListType
}

/** What the steps of an inspection change in it. */
export interface CheckChange extends Partial<CheckTexts> {
  address?: string
  /**
   * `inspCategory` (the names of the law types that were checked) and `hasCredit` come with the texts of
   * `getCheckContentAndResult`, and are sent back unchanged.
   */
  inspCategory?: string
  hasCredit?: boolean
}

export interface OpinionTemplate {
  id: string
  templateName: string
  inspOpinion: string
  /** "myself" or "company". */
  limitCtrl: string
}

const CHECK = LAW_PATH + '/app/insp/checklist/'
const OBJECTS = LAW_PATH + '/check/objects/'
const OPINIONS = LAW_PATH + '/app/template/insp/gpTemplateInspOpinion/'
const TASKS = FLOW_PATH + '/app/flowable/task/'

export const checklistApi = {
  /** Proposes the next number of the officer's unit. */
  getCaseNo: get<void, CheckNumber>(CHECK + 'getCaseno'),
  /** Begins an inspection, or numbers it anew. `isSkipNumber` 1: later numbers go on from this one. */
  saveCheckNo: post<CheckNumber & { isSkipNumber: number }, Omit<CheckNumber, 'officeName'>>(CHECK + 'save'),
  detail: get<{ checklistId: string }, Checklist>(CHECK + 'detail'),
  list: get<{ current: number; searchKey: string }, Page<ChecklistRow>>(CHECK + 'list', {
    history: 'InspChecklistSearchHistory',
  }),
  /** Suggests numbers and parties to search for. */
  thinkList: get<{ searchKey: string }, Suggestion[]>(CHECK + 'checklistLenovo'),
  delCheckList: getToChange<{ checklistId: string }, void>(CHECK + 'deleteChecklist'),
  updateCheckInfo: post<{ checklistId: string } & CheckChange, void>(CHECK + 'edit'),
  /** `checkPersonIds`: joined by ",". */
  updateCheckPerson: post<{ checklistId: string; checkPersonIds: string }, void>(CHECK + 'chooseCheckPerson'),
  updateCheckObject: post<ObjectChoice, void>(CHECK + 'chooseCheckObject'),
  /** Binds an inspection to a task, or with empty ids to none. */
  checkTask: post<{ checklistId: string; workPlanId: string; taskAssignId: string }, void>(
    CHECK + 'chooseWorkPlan',
  ),
  /** The parties of the task that an inspection belongs to. */
  getTaskList: get<{ checklistId: string }, CheckObjectRecord[]>(CHECK + 'getCheckObjectByTaskAssign'),
  /**
   * Begins an inspection for an object of a task. If this officer or a colleague has begun one for it that isn't
   * finished, answers that one.
   */
  taskToDoGoLawEnforcement: post<
    { checkPersonIds: string; checkObjectId: string; workPlanId: string; taskAssignId: string },
    { checklistId: string }
  >(LAW_PATH + '/insp/checklist/taskAssignToInspChecklist'),
  todoList: get<PageQuery, Page<WorkPlan>>(TASKS + 'inspTodo'),
  didList: get<PageQuery, Page<WorkPlan>>(TASKS + 'inspHistoric'),

  /** Composes the texts about what was looked at and what was found. It stores nothing. */
  getCheckContentAndResult: get<
    { checklistId: string },
    Pick<CheckTexts, 'inspDesc' | 'inspResult'> & { inspCategory: string; hasCredit: boolean }
  >(CHECK + 'inspDescResult'),
  saveStar: post<{ checkObjectsDirectoryId: string; creditLevel: number; checklistId: string }, void>(
    OBJECTS + 'saveLevel',
  ),
  /**
   * Offers to put the party on the red or black list, if it qualifies for one and doesn't stand there yet. `type`:
   * "save" after a rating, "close" without one.
   */
  rankList: get<
    { checkObjectsDirectoryId: string; type: string; checklistId: string },
    ListingOffer | undefined
  >(OBJECTS + 'verifyList'),
  /** Puts the party on a list. */
  toRank: post<{ objectId: string; type: ListType }, void>(OBJECTS + 'saveList'),
  saveOpinionTemplate: post<Omit<OpinionTemplate, 'id'>, void>(OPINIONS + 'save'),
  getOpinionTemplateList: get<PageQuery, Page<OpinionTemplate>>(OPINIONS + 'page'),
  delOpinionTemplate: getToChange<{ id: string }, void>(OPINIONS + 'delete'),

  getIllegalLawEhaviorList: get<{ checklistId: string }, IllegalAct[]>(CHECK + 'getIllegalLawEhaviorList'),
  chooseLawEhaviorToGpOnsitePunish: post<
    { checklistId: string; lawEhaviorId: string; lawTypeCode: string },
    SimpleCaseSeed
  >(CHECK + 'chooseLawEhaviorToGpOnsitePunish'),
  hasIllegalList: get<{ checklistId: string }, boolean>(CHECK + 'isHaveIllegal'),
}
