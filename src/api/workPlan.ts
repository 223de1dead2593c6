import { delForm, get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/** Which officers inspect which objects. Ids and names are joined by ",". */
export interface TaskAssignment {
  taskAssignId?: string
  /** Empty where an area was typed instead of objects. */
  checkObjectId: string
  checkObject: string
  checkPersonId: string
  checkPerson: string
}

export interface WorkPlanDraft {
  /** Empty for a new plan. */
  id: string
  planName: string
  planDesc: string
  /** "1" usual, "2" urgent, "3" most urgent. */
  urgentDegree: string
  /** YYYY-MM-DD */
  planBeginTime: string
  planEndTime: string
  taskAssignList: TaskAssignment[]
}

interface Progress {
  completedCount: number
  uncompletedCount: number
}

export interface PlannedTask extends TaskAssignment, Progress {
  taskAssignId: string
}

export interface WorkPlanRow extends Omit<WorkPlanDraft, 'taskAssignList'> {
  urgentDegreeDesc: string
  /** 1 running, 2 complete, 3 closed. */
  status: number
  procInsId: string
  createTime: string
  createById: string
  checkObjectCount: number
  finishOnTimeCount: number
  overdueCompletionCount: number
  uncompletedCount: number
  illegalActivityCount: number
}

export interface WorkPlanDetail extends WorkPlanRow {
  taskAssignList: PlannedTask[]
}

/** An object of a task, and what its inspection found. */
export interface PlannedObject {
  checkObjectId: string
  checkObjectName: string
  /** Where the map leads to. */
  checkObjectAddress: string
  checkPersonIds: string
  checkPersonNames: string
  workPlanId: string
  taskAssignId: string
  /** "1" once it has been inspected. */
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
  /** Its inspection. */
  infoId: string
}

/** A fine on the spot that came of a task. */
export interface PlannedDecision {
  checkObjectName: string
  gpOnsitePunishId: string
}

const PLAN = LAW_PATH + '/app/process/workPlan/'
const TASK = LAW_PATH + '/app/task/assign/processTaskAssign/'

export const workPlanApi = {
  findList: get<PageQuery & { searchKey?: string }, Page<WorkPlanRow>>(PLAN + 'findList', {
    history: 'workPlan',
  }),
  detail: get<{ id: string }, WorkPlanDetail>(LAW_PATH + '/process/workPlan/detail'),
  /** Answers what its process is started with. A closed plan is sent with `status` "3". */
  save: post<
    Partial<WorkPlanDraft> & { status?: string; isClose?: number },
    { processKey: string; businessTable: string; businessId: string }
  >(PLAN + 'save', { answer: 'flat' }),
  delete: delForm<{ ids: string }, void>(PLAN + 'delete'),
  findCheckObjectDetail: get<
    { taskAssignId: string; isGetComplete: number },
    {
      checkObjectInfoList: PlannedObject[]
      /** Whose certificate numbers are missing. */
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
