import { get } from './operation'
import { FLOW_PATH, LAW_PATH } from './paths'

export interface CaseCountSummary {
  /** The parties that the officer's unit looks after. */
  supervisesCount?: number
  /** Simple procedure. */
  gpOnsitePunishTotal?: number
  /** General procedure. */
  gpTotal?: number
}

/** A period of whole days, the last one included. */
interface Days {
  beginDate: string
  endDate: string
}

/** Narrows a figure, and in the same way the list of the cases behind it. */
interface CaseFilter extends Days {
  /** -1 all, 1 simple, 2 general procedure. Cases in answers have other codes for this. */
  generalOrSimple: number | string
  /** The `varietyTypeId` of a law type, or of a type of pesticide. */
  lawType?: string
}

export interface CaseQuery extends CaseFilter {
  /** The id of an area; empty for all that the officer may see. */
  xzqhid?: string
  /** A part of the case's name or number. */
  searchText: string
  pageNum: number
  pageSize: number
}

/** A law type, or a type of pesticide. */
export interface Variety {
  varietyTypeId: string
  varietyType: string
}
export type VarietyCount = Variety & { caseCount: number }

/** An area, by its id and name, with the number of its cases. */
export interface AreaCount {
  xzqhid: string
  xzqhmc: string
  caseCount: number
}

export interface StatisticsCase {
  id: string
  caseName: string
  caseNo: string
  /** 0 simple, 1 general procedure. */
  generalOrSimple: number
  varietyType: string
  punishmentAgency: string
  /** The officers of the case, in spite of the field's name. */
  informantName: string
  createTime: string
}

export interface WorkCounts {
  /** Processes that were begun in the officer's unit. */
  workTotal?: number
  /** Steps that the officer has taken. */
  doWorkCount?: number
  /** Processes that the officer has begun. */
  workByStartedCount?: number
}

/** The tasks of the work plans that begin in a period. Each party that is to be inspected counts as a task. */
export interface TaskCounts {
  taskTotal?: number
  taskFinishOnTimeCount?: number
  taskLateCompletionCount?: number
  taskNotFinishCount?: number
  illegalCount?: number
}

export interface DecisionFile {
  /** The name that officers read. */
  sourceFileName: string
  /** The stored path. */
  srcFileName: string
}

const DATA = LAW_PATH + '/app/data/'

export const statisticsApi = {
  /** Counts all parties, but only the cases of one year. */
  oldVersionCaseCount: get<{ year: number }, CaseCountSummary>(DATA + 'oldVersionCaseCount'),
  /** `isHomePage` is always 0, in the next operation too. */
  homeWorkCount: get<Days & { isHomePage: number }, WorkCounts>(FLOW_PATH + '/flowable/task/homeWorkCount'),
  taskCount: get<Days & { isHomePage: number }, TaskCounts>(DATA + 'taskCount'),
  /** Cases by law type, the type with the most cases first. */
  statisticsLawType: get<CaseFilter & { areaId: string }, VarietyCount[]>(DATA + 'statisticsLawType'),
  /** Cases by area, the area with the most cases first. */
  statisticsCaseCount: get<CaseFilter & { areaId: string }, { list: AreaCount[]; sum: number }>(
    DATA + 'statisticsCaseCount',
  ),
  statisticsCaseList: get<CaseQuery, { content: StatisticsCase[]; totalElements: number }>(
    DATA + 'statisticsCaseList',
  ),
  /** Suggests cases while the officer types what he searches for. */
  caseListAssociation: get<CaseQuery, { label: string; caseNo: string }[]>(DATA + 'caseListAssociation'),
  /** The types into which a law type is divided. The app asks only for those of pesticides. */
  getCaseType: get<{ parentId: number }, Variety[]>(DATA + 'getVarietyTypeList'),
  /**
   * The documents of a case's decision; an empty list if there are none yet. Of an investigation the local back end
   * answers the sheet on which the decision was approved.
   */
  statisticDetail: get<{ id: string }, DecisionFile[]>(DATA + 'caseDetail'),
}

/**
 * With this code `statisticsCaseCount` refuses an area whose cases the officer may not see. The other operations find
 * no cases there.
 */
export const NOT_HIS_AREA = 'B0001'
