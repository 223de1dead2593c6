import { get } from './operation'
import { FLOW_PATH, LAW_PATH } from './paths'

export interface CaseCountSummary {
  supervisesCount?: number
  /** Simple procedure. */
  gpOnsitePunishTotal?: number
  /** General procedure. */
  gpTotal?: number
}

/** Days; the last one counts whole. */
interface Days {
  beginDate: string
  endDate: string
}

/** What narrows a figure and the list of the cases that it counts alike. */
interface CaseFilter extends Days {
  /** -1 all, 1 simple, 2 general procedure: cases in answers count otherwise. */
  generalOrSimple: number | string
  /** The `varietyTypeId` of a category. */
  lawType?: string
}

export interface CaseQuery extends CaseFilter {
  /** Empty for all that the officer may see. */
  xzqhid?: string
  /** In the name or number of a case. */
  searchText: string
  pageNum: number
  pageSize: number
}

export interface Variety {
  varietyTypeId: string
  varietyType: string
}
export type VarietyCount = Variety & { caseCount: number }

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
  informantName: string
  createTime: string
}

export interface WorkCounts {
  /** In the officer's unit. */
  workTotal?: number
  doWorkCount?: number
  workByStartedCount?: number
}

export interface TaskCounts {
  taskTotal?: number
  taskFinishOnTimeCount?: number
  taskLateCompletionCount?: number
  taskNotFinishCount?: number
  illegalCount?: number
}

export interface DecisionFile {
  sourceFileName: string
  srcFileName: string
}

const DATA = LAW_PATH + '/app/data/'

export const statisticsApi = {
  oldVersionCaseCount: get<{ year: number }, CaseCountSummary>(DATA + 'oldVersionCaseCount'),
  homeWorkCount: get<Days & { isHomePage: number }, WorkCounts>(FLOW_PATH + '/flowable/task/homeWorkCount'),
  taskCount: get<Days & { isHomePage: number }, TaskCounts>(DATA + 'taskCount'),
  /** Both rank: what has the most cases comes first. */
  statisticsLawType: get<CaseFilter & { areaId: string }, VarietyCount[]>(DATA + 'statisticsLawType'),
  statisticsCaseCount: get<CaseFilter & { areaId: string }, { list: AreaCount[]; sum: number }>(
    DATA + 'statisticsCaseCount',
  ),
  statisticsCaseList: get<CaseQuery, { content: StatisticsCase[]; totalElements: number }>(
    DATA + 'statisticsCaseList',
  ),
  caseListAssociation: get<CaseQuery, { label: string; caseNo: string }[]>(DATA + 'caseListAssociation'),
  /** What a category is divided into. */
  getCaseType: get<{ parentId: number }, Variety[]>(DATA + 'getVarietyTypeList'),
  statisticDetail: get<{ id: string }, DecisionFile[]>(DATA + 'caseDetail'),
}

/** Answered for an area of which the officer may see nothing. */
export const NOT_HIS_AREA = 'B0001'
