import type { DecisionNumberParts } from '@/rules/caseNumber'
import type { Decision } from '@/rules/decisionForm'
import type { Clause, StoredClauses } from '@/rules/penaltyClauses'
import type { Penalty, Remedies } from '@/rules/penaltySentence'
import type { WithUpdateTime } from '../operation'
import type { CaseParty, LawPerson } from './investigation'

/** The party of a fine on the spot. */
export interface SimpleParty extends Omit<
  CaseParty,
  'objectDirectoryId' | 'creditLevel' | 'litigantFilePath'
> {
  /** The id of the case's own record of the party. */
  id?: string
  /** The party's entry in the directory. Empty if it has none, or one that the officer's unit doesn't look after. */
  checkObjectsDirectoryId: string
}

/** A case of the simple procedure as the list of its documents shows it. In this form the app keeps the open case. */
export interface SummaryFile {
  id: string
  /** The step at which its decision goes on; 4 once the decision was produced. */
  page: number
  caseNo: string
  lawTypeCode: string
  lawType?: string
  lawEhaviorId?: string
  /** Missing until the party is known. */
  simpleObjectVO?: SimpleParty
  personList: LawPerson[]
  /** The names of the evidence on its extraction sheet, joined by ","; empty while there is none. */
  gpProofImageTypeNames: string
  gpProofSiterecordList: { id: string }[]
  /** 1, or missing: the officer may change the case. Other officers of its unit read it. */
  showUpdate?: number
}

export interface SimpleCaseRow {
  id: string
  caseNo: string
  createTime: string
  /** Missing until the party is known. */
  simpleObjectVO?: SimpleParty
  /** The officers' names, joined by ",". */
  personStr: string
}

/** An article of a law, as the library has it. */
export interface LawArticle {
  code: string
  /** Without the marks 《》 that stand around a title. */
  lawName: string
  articleNo?: string
  /** The text of the article. */
  splitContent?: string
}

/** A fine on the spot. `updateTime` is the time when its penalty was changed last. */
export interface SimpleCaseRecord
  extends
    DecisionNumberParts,
    WithUpdateTime,
    StoredClauses,
    Omit<Decision, 'simpleObjectVO' | 'discretion'> {
  id: string
  page: number
  caseNo: string
  createTime: string
  /** Written "2026年05月03日". */
  makeTime: string
  lawTypeCode: string
  officeName: string
  /** Missing until the party is known. */
  simpleObjectVO?: SimpleParty
  personList: LawPerson[]
  lawEhaviorId: string
  lawEhavior?: { lawEhaviorId: string; lawEhaviorName: string }
  /** Empty until the officer has decided the penalty, and again once he chooses another act. Its text isn't used. */
  clauseBasis: string
  /** "1": the sentence quotes what the articles say. */
  isShowDesc: string
  punishLocation: string
  otherInfo: string
  /** What was caught. */
  catchItems: string
  /** The fishing gear, joined by ",". `gearOther` says what a "其他" among it is. */
  gear: string
  gearOther: string
  litigantSign: string
  litigantTime: string
  /** The picture of the unit's seal. Empty until the paper is sealed. */
  companySign: string
  /** The work plan and its task for which the case was begun, if any. */
  workPlanId?: string
  taskAssignId?: string
}

/**
 * Says of each text of the third step whether the officer has changed it since he opened the editor: 1 if he has, empty
 * if he hasn't. Changes that he made before he chose another act count, too. These fields are sent with each choice of
 * an act, because the contract asks for them. The local back end ignores them: another act empties the penalty in any
 * case.
 */
export type EditedTexts = Record<
  'isUpdateViolation' | 'isUpdateBasis' | 'isUpdateDiscretionary',
  number | string
>

/** The penalty, as the third step of the editor saves it. */
export interface PenaltyChange
  extends WithUpdateTime, Remedies, Omit<Penalty, 'lawEhaviorName' | 'discretion'> {
  id: string
  lawEhaviorDesc: string
  /** 1 what was violated, 2 on what the penalty rests, 3 the standard of discretion. */
  lawList: (Clause & { type: number })[]
}

/**
 * A product or a licence that the case is about. `formType` names its kind, and `source` holds the form in which the
 * officer corrects it, as JSON. The other fields are its values, which differ by kind.
 */
export type SimpleProductForm = { id: string; formType: string; source: string } & Record<string, string>

export interface EditorStep {
  id: string
  name: string
  /**
   * What the second step asks for: 1 products, 2 licences for machinery, 3 licences, gear and catch in fishing. The
   * other steps have 0. The `formType` of a product is a name instead.
   */
  formType: number
  /** 1: products can be added by their code. */
  scanFlag: number
}
