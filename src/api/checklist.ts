import type { LawPerson } from './case/investigation'
import type { CheckObjectRecord } from './checkObject'
import { get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/** The number of an inspection in its five parts. */
export interface CheckNumber {
  /** Empty until the first number is saved. */
  checklistId: string
  /** The whole number. */
  caseno: string
  casenoFirst: string
  casenoSecond: string
  casenoThird: string
  /** The year, without its brackets. */
  casenoFourth: string
  casenoFifth: string
  /** The full name of the authority. */
  officeName: string
}

/** The inspected party, as it was when the inspection took it over. */
export type InspectedObject = CheckObjectRecord & { checkObjectId: string }

/** What the officer writes about an inspection. */
export interface CheckTexts {
  inspDesc: string
  inspResult: string
  inspOpinion: string
  remark: string
}

/** An inspection. */
export interface Checklist extends CheckNumber, CheckTexts {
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
  /** Something is looked for at the party itself, or in its products. */
  isExistsSubjectInsp: boolean
  isExistsProductInsp: boolean
  /** The party has been rated after this inspection. */
  hasCredit: boolean
  /** "1" once its record is signed. */
  isInspComplete: string
  sign: string
  personOpinion: string
  inspCorrectionNoticeList: { noticeId: string }[]
}

export type ChecklistRow = Pick<Checklist, 'checklistId' | 'caseno' | 'createTime'> & {
  inspChecklistPersonList: { userName: string }[]
  inspObject?: CheckObjectRecord
}

/** Who is inspected: the record is told which, and takes its fields over. */
export type ObjectChoice = Partial<CheckObjectRecord> & {
  checklistId: string
  checkObjectsDirectoryId: string
  checkObjectId: string
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

export const checklistApi = {
  /** Proposes the next number of the officer's unit. */
  getCaseNo: get<void, CheckNumber>(CHECK + 'getCaseno'),
  /** Begins an inspection, or numbers it anew. `isSkipNumber` 1: later numbers go on from this one. */
  saveCheckNo: post<CheckNumber & { isSkipNumber: number }, CheckNumber>(CHECK + 'save'),
  detail: get<{ checklistId: string }, Checklist>(CHECK + 'detail'),
  list: get<PageQuery & { searchKey?: string }, Page<ChecklistRow>>(CHECK + 'list', {
    history: 'InspChecklistSearchHistory',
  }),
  thinkList: get<{ searchKey: string }, { label: string }[]>(CHECK + 'checklistLenovo'),
  delCheckList: get<{ checklistId: string }, void>(CHECK + 'deleteChecklist'),
  updateCheckInfo: post<
    {
      checklistId: string
      address?: string
      inspCategory?: string
      hasCredit?: boolean
    } & Partial<CheckTexts>,
    void
  >(CHECK + 'edit'),
  /** `checkPersonIds`: joined by ",". */
  updateCheckPerson: post<{ checklistId: string; checkPersonIds: string }, void>(CHECK + 'chooseCheckPerson'),
  updateCheckObject: post<ObjectChoice, void>(CHECK + 'chooseCheckObject'),
  hasIllegalList: get<{ checklistId: string }, boolean>(CHECK + 'isHaveIllegal'),
}
