import { withdrawalPathParams, sheetPath, type SheetCode } from '@/rules/approvalSheets'
import { get, getToChange, post } from './operation'
import { LAW_PATH } from './paths'

/** The fields of every approval sheet. Each kind adds its own. */
export interface ApprovalSheet {
  id: string
  gpId: string
  writCode: SheetCode
  filePath: string
  /** The picture of the unit's seal. Empty until the paper is sealed. */
  companySign: string
  /**
   * What the law-enforcement body (`organization`), the legal review (`legal`) and the authority (`office`) said:
   * text, signature and day.
   */
  organizationOpinion?: string
  organizationSign?: string
  organizationTime?: string
  legalOpinion?: string
  legalSign?: string
  legalTime?: string
  officeOpinion?: string
  officeSign?: string
  officeTime?: string
  [field: string]: unknown
}

export const opinionLevels = ['organization', 'office', 'legal'] as const
export type OpinionLevel = (typeof opinionLevels)[number]

type SheetOpinion = {
  id: string
  /** 1 agree, 2 refuse, 4 give back; always 1 from a step that writes no opinion. */
  buttonStatus: number
  /** The `isInitiator` that `processApi.canWrite` answers for this step: 1 for true, else 2. */
  isInitiator: number
  /** The id of the earlier task to which the process is given back, in spite of the field's name. */
  backTaskDefKey?: string
  /** The key of the step that gives the process back, in spite of the field's name. */
  taskId?: string
  procInsId?: string
} & { [field in `${OpinionLevel}Opinion` | `${OpinionLevel}Time`]?: string }

const SHEET = LAW_PATH + '/app/process/gp/{sheet}/'
const GENERAL = LAW_PATH + '/app/general/{group}/{kind}/'

/** All kinds of sheets share these operations. `gpProcessApi` fills the kind of the sheet into their paths. */
export const sheetOperations = {
  getTableName: get<{ processId: string }, string>(
    LAW_PATH + '/app/process/category/processCategory/getTableName',
  ),
  queryById: get<{ sheet: string; id: string }, ApprovalSheet>(SHEET + 'queryById'),
  opinionUpdate: post<{ sheet: string } & SheetOpinion, void>(SHEET + 'opinionUpdate'),
  updateExamineByCallback: getToChange<{ group: string; kind: string; businessId: string }, void>(
    GENERAL + 'updateExamineByCallback',
    { answer: 'anyForm' },
  ),
  updateOpinionByCallback: getToChange<
    { group: string; kind: string; businessId: string; taskDefKey: string },
    void
  >(GENERAL + 'updateOpinionByCallback', { answer: 'anyForm' }),
}

export const gpProcessApi = {
  /** Answers the name of the table whose records a process approves. */
  tableOf: (procDefId: string) => sheetOperations.getTableName({ processId: procDefId }),
  sheet: (code: SheetCode, id: string) => sheetOperations.queryById({ sheet: sheetPath(code), id }),
  giveOpinion: (code: SheetCode, opinion: SheetOpinion) =>
    sheetOperations.opinionUpdate({ sheet: sheetPath(code), ...opinion }),
  /** Tells the sheet that its whole approval was withdrawn or deleted. */
  noteWithdrawal: (code: SheetCode, businessId: string) =>
    sheetOperations.updateExamineByCallback({ ...withdrawalPathParams(code), businessId }),
  /** Tells the sheet that an officer took his step back. */
  noteStepTakenBack: (code: SheetCode, businessId: string, taskDefKey: string) =>
    sheetOperations.updateOpinionByCallback({ ...withdrawalPathParams(code), businessId, taskDefKey }),
}
