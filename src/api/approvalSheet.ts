import { sheetPathParams, sheetPath, type SheetCode } from '@/rules/approvalSheets'
import { get, post } from './operation'
import { LAW_PATH } from './paths'

/** What every sheet has; the rest depends on its kind. */
export interface ApprovalSheet {
  id: string
  gpId: string
  writCode: SheetCode
  filePath: string
  companySign: string
  /** Of the law-enforcement body, the legal review and the authority: text, signature and day. */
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
  /** 1 agree, 2 refuse, 4 give back. */
  buttonStatus: number
  isInitiator: number
  backTaskDefKey?: string
  /** The key of the step that is left. */
  taskId?: string
  procInsId?: string
} & { [field in `${OpinionLevel}Opinion` | `${OpinionLevel}Time`]?: string }

const SHEET = LAW_PATH + '/app/process/gp/{sheet}/'
const GENERAL = LAW_PATH + '/app/general/{group}/{kind}/'

/** One operation for each shape of path; `gpProcessApi` names the kind. */
export const sheetOperations = {
  getTableName: get<{ processId: string }, string>(
    LAW_PATH + '/app/process/category/processCategory/getTableName',
  ),
  queryById: get<{ sheet: string; id: string }, ApprovalSheet>(SHEET + 'queryById'),
  opinionUpdate: post<{ sheet: string } & SheetOpinion, void>(SHEET + 'opinionUpdate'),
  updateExamineByCallback: get<{ group: string; kind: string; businessId: string }, void>(
    GENERAL + 'updateExamineByCallback',
    { answer: 'any' },
  ),
  updateOpinionByCallback: get<{ group: string; kind: string; businessId: string; taskDefKey: string }, void>(
    GENERAL + 'updateOpinionByCallback',
    { answer: 'any' },
  ),
}

export const gpProcessApi = {
  /** Where the records of a process lie. */
  tableOf: (processId: string) => sheetOperations.getTableName({ processId }),
  sheet: (code: SheetCode, id: string) => sheetOperations.queryById({ sheet: sheetPath(code), id }),
  giveOpinion: (code: SheetCode, opinion: SheetOpinion) =>
    sheetOperations.opinionUpdate({ sheet: sheetPath(code), ...opinion }),
  /** The approval as a whole was withdrawn or deleted. */
  noteWithdrawal: (code: SheetCode, businessId: string) =>
    sheetOperations.updateExamineByCallback({ ...sheetPathParams(code), businessId }),
  /** An officer took his step back. */
  noteStepTakenBack: (code: SheetCode, businessId: string, taskDefKey: string) =>
    sheetOperations.updateOpinionByCallback({ ...sheetPathParams(code), businessId, taskDefKey }),
}
