import { get } from './operation'
import { LAW_PATH } from './paths'

export interface CaseCountSummary {
  supervisesCount: number
  /** Simple procedure. */
  gpOnsitePunishTotal: number
  /** General procedure. */
  gpTotal: number
}

export const statisticsApi = {
  oldVersionCaseCount: get<{ year: number }, CaseCountSummary>(LAW_PATH + '/app/data/oldVersionCaseCount'),
}
