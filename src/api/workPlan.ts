import { delForm, get, post, type Page, type PageQuery } from './operation'
import { FLOW_PATH, LAW_PATH } from './paths'

/** Which officers inspect which objects. Ids and names are joined by ",". */
export interface TaskAssignment {
  /** Empty where an area was typed instead of objects. */
  checkObjectId: string
  checkObject: string
  checkPersonId: string
  checkPerson: string
}

export interface PlanHead {
  planName: string
  planDesc: string
  /** "1" usual, "2" urgent, "3" most urgent. */
  urgentDegree: string
  /** YYYY-MM-DD; in answers perhaps with a time behind it. */
  planBeginTime: string
  planEndTime: string
}

export interface WorkPlanDraft extends PlanHead {
  /** Empty or missing for a new plan, also if it is a copy. */
  id?: string
  /** The id of the approval that was started for the plan before this change. */
  procInsId?: string
  taskAssignList: TaskAssignment[]
}

export interface PlannedTask extends TaskAssignment {
  taskAssignId: string
  /** A missing figure means 0, here and in the rows of plans. */
  completedCount?: number
  uncompletedCount?: number
}

export interface WorkPlanRow {
  id: string
  planName: string
  urgentDegreeDesc: string
  /** Days, perhaps with their time. */
  planBeginTime: string
  planEndTime: string
  createTime: string
  /** 1 running, 2 complete, 3 closed. */
  status: number
  procInsId?: string
  checkObjectCount?: number
  finishOnTimeCount?: number
  overdueCompletionCount?: number
  uncompletedCount?: number
  illegalActivityCount?: number
}

export interface WorkPlanDetail extends PlanHead {
  id: string
  procInsId?: string
  taskAssignList: PlannedTask[]
}

/** The answer to a save: what the process that approves the plan is started with. */
export interface SavedPlan {
  processKey: string
  businessTable: string
  businessId: string
}

/** An object of a task, and what an inspection or a fine on the spot found there. */
export interface PlannedObject {
  /** Empty if the task names an area instead of objects. */
  checkObjectId: string
  checkObjectName: string
  checkPersonIds: string
  checkPersonNames: string
  workPlanId: string
  taskAssignId: string
  /** "1" once it has been inspected or fined. */
  isComplete: string
  completeTime: string
  lawEhaviorNames: string
}

/** A document that came of a task. */
export interface PlannedDocument {
  filename: string
  documentType: string
  template: string
  checkObjectName: string
  /** The id of the inspection that it belongs to. */
  infoId: string
}

/** A fine on the spot that came of a task. */
export interface PlannedDecision {
  checkObjectName: string
  gpOnsitePunishId: string
}

interface PlanClosing {
  id: string
  status: '3'
  isClose: 1
}

/** Back ends answer these operations with a text, a record or nothing. */
const ANY_FORM = { answer: 'anyForm' } as const
const PLAN = LAW_PATH + '/app/process/workPlan/'
const TASK = LAW_PATH + '/app/task/assign/processTaskAssign/'

export const workPlanApi = {
  findList: get<Required<PageQuery> & { searchKey: string }, Page<WorkPlanRow>>(PLAN + 'findList', {
    history: 'ProcessTaskAssignSearchHistory',
  }),
  detail: get<{ id: string }, WorkPlanDetail>(LAW_PATH + '/process/workPlan/detail'),
  save: post<WorkPlanDraft | PlanClosing, SavedPlan>(PLAN + 'save', { answer: 'flat' }),
  delete: delForm<{ ids: string }, void>(PLAN + 'delete'),
  /** Withdraws the approval of a plan that was changed since. `ids` holds one id, the `procInsId` of the approval. */
  deleteProcIns: delForm<{ ids: string }, void>(FLOW_PATH + '/flowable/process/deleteProcIns', ANY_FORM),
  /** Ends the process of a closed plan, by the plan's id. */
  processStop: delForm<{ id: string }, void>(FLOW_PATH + '/app/flowable/process/stop', ANY_FORM),
  findCheckObjectDetail: get<
    {
      taskAssignId: string
      /** 0 if the officer carries out the task: `lawPersonList` is answered, too. 1 if he only looks at it. */
      isGetComplete: number
    },
    {
      checkObjectInfoList: PlannedObject[]
      /** Only those officers of the task whose certificate number is missing. So `lawNumber` is always empty. */
      lawPersonList: { id: string; name: string; lawNumber: string }[]
    }
  >(TASK + 'findCheckObjectDetail'),
  findInspChecklistDocumentList: get<{ checkObjectId: string; taskAssignId: string }, PlannedDocument[]>(
    TASK + 'findInspChecklistDocumentList',
  ),
  findGpOnsitePunishDocumentList: get<{ checkObjectId: string; taskAssignId: string }, PlannedDecision[]>(
    TASK + 'findGpOnsitePunishDocumentList',
  ),
}
