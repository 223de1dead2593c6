import type { LawType } from './lawType'
import { get, type Page, type PageQuery } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'

/** One case of a unit in its monthly report. Codes and amounts may travel as texts. */
export interface CaseReportForm {
  id: string
  /** "2026-03" */
  reportFormMonth: string
  companyName: string
  reportPerson: string
  reportTime: string
  lawTypeCode: string
  clueSources: number | string
  caseName: string
  punishObject: string
  filingTime: string
  filingDocuNum: string
  illegalBehavior: string
  /** 1 simple, 2 general. */
  punishProcedure: number | string
  punishDeciTime: string
  punishDeciDocuNum: string
  /** 1: the penalty includes a warning. */
  isWarning: number | string
  /** In yuan, as are the gains that were confiscated. */
  fineAmount: number | string
  illegalGains: number | string
  illegalProperty: string
  /** Which work the penalty forbids the party (限制从业), in words. */
  limitJob: string
  /**
   * Any other penalty, in words. For a general case, the local back end writes the whole penalty here unless it is a
   * fine alone.
   */
  isOther: string
  executeStateDesc: string
  closeCaseDate: string
  casePersonNames: string
  /** 1 transferred to the police, 2 not. */
  isTransferSecurity: number | string
  infoPublicState: string
  creditRepairState: string
  remarks: string
  /** 1: the case is closed. */
  isComplete: number | string
}

interface ReportQuery extends Required<PageQuery> {
  companyId: string
  /** 1: with the reports of the units below. */
  isIncludeSub: number
  /** Always empty, as is `caseTypeId`: officers can't filter by them. */
  status: string
  caseTypeId: string
  filingDocuNum: string
  beginMonth: string
  endMonth: string
  punishProcedure: number | string
  casePersonNames: string
}

export const caseReportApi = {
  list: get<ReportQuery, Page<CaseReportForm>>(LAW_PATH + '/app/caseReportForm/list'),
  detail: get<{ id: string }, CaseReportForm>(LAW_PATH + '/app/caseReportForm/getById'),
  getLawTypeList: get<void, LawType[]>(PDT_PATH + '/app/lawType/findList'),
}
