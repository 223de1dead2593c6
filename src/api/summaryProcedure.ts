import type { CaseProduct } from './case/investigation'
import { get, post, postForm, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/** A product of a case of the simple procedure. */
export interface SimpleProduct extends CaseProduct {
  /** The case, as older records name it. */
  onsitePunishId: string
}

const SIMPLE = LAW_PATH + '/app/simpleProcedure/'

export const summaryProcedureApi = {
  /** With a check, only the cases that came from it. */
  list: get<PageQuery & { searchKey?: string; checklistId?: string }, Page<{ id: string }>>(
    LAW_PATH + '/app/onsite/punish/list',
  ),
  /** Enables the unit's electronic seal for one decision. */
  newSaveCompanySign: post<{ id: string; password: string }, void>(SIMPLE + 'saveCompanySign'),
  detailSimpleProduct: get<{ id: string }, SimpleProduct>(SIMPLE + 'detailSimpleProduct'),
  saveSimpleProduct: post<Partial<SimpleProduct>, SimpleProduct>(SIMPLE + 'saveSimpleProduct'),
  modifySimpleProduct: post<Partial<SimpleProduct>, SimpleProduct>(SIMPLE + 'modifySimpleProduct'),
  deleteSimpleProduct: postForm<{ id: string }, void>(SIMPLE + 'deleteSimpleProduct'),
}
