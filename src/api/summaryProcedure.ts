import { post } from './operation'
import { LAW_PATH } from './paths'

export const summaryProcedureApi = {
  /** Enables the unit's electronic seal for one decision. */
  newSaveCompanySign: post<{ id: string; password: string }, void>(
    LAW_PATH + '/app/simpleProcedure/saveCompanySign',
  ),
}
