import type { CaseParty, LawPerson } from './investigation'

/** What a case of the simple procedure shows of itself; the open case is one of these. */
export interface SummaryFile {
  id: string
  /** The step at which its decision goes on; 4 once the decision was produced. */
  page: number
  caseNo: string
  lawTypeCode: string
  lawType: string
  lawEhaviorId?: string
  simpleObjectVO: CaseParty
  personList: LawPerson[]
  /** Which kinds of extraction sheets it has, in one text. */
  gpProofImageTypeNames: string
  gpProofSiterecordList: { id: string }[]
}
