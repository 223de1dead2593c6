import type { DecisionNumberParts } from '@/rules/caseNumber'
import { delForm, get, post } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { GoodsListName } from './goodsList'

export interface DecisionNumber extends DecisionNumberParts {
  lawTypeCode: string
}

/**
 * A thing that the decision lists itself; others stand in its lists of goods. Most of its fields are those of a
 * `Product`, some under other names.
 */
export interface SealedProduct {
  id: string
  sealDeciId: string
  name: string
  specification: string
  manufactureBatch: string
  prodBusiUnit: string
  count: string
  brand: string
  productCode: string
  companyCode: string
}

/** The decision by which a party's places, facilities or things are sealed or seized. */
export interface SealDecision {
  id: string
  gpId: string
  /** 1 sealing, 2 seizure. */
  type: number
  officeName: string
  caseNo: DecisionNumber
  litigantName: string
  /** The pronoun for the party: 你, 你单位, or 你（单位） while the party isn't known. */
  enterpriseNatureStr: string
  /** The illegal act of which the party is suspected. */
  lawbehaName: string
  /** The clauses on which the decision rests, beside the regulations that it always names. */
  lawbehaPunishwith: string
  /** For how many days the goods are sealed or seized. */
  day: string
  governmentName: string
  courtName: string
  linkMan: string
  linkPhone: string
  linkAddress: string
  goodsListIds: string[]
  /** The lists of those ids. */
  files: GoodsListName[]
  /** The kinds of goods in those lists, in words: "设施/财物". */
  sealType: string
  prodList: Partial<SealedProduct>[]
  /** Back ends expect 2 with every save. */
  status: number
}

const DECISION = LAW_PATH + '/app/general/proof/gpProofSealDeci/'
const NUMBER = LAW_PATH + '/app/caseno/caseNo/'

/** A number as the service of numbers knows it. */
export interface NumberQuery {
  /** The id of the unit. */
  officeId: string
  /** The code of the kind of document. */
  writCode: string
  /** The law type in words, as the number names it. */
  enforceLawType: string
  /** The mark of the action, such as 封 for a sealing. */
  behaviorIlk: string
  year: string
  no: string
}

export const numberApi = {
  /** Tells that a saved document has the number. */
  useNo: get<NumberQuery, void>(NUMBER + 'useNo'),
  /** Gives back a number that was proposed, and that no document has. */
  backNo: get<NumberQuery, void>(NUMBER + 'backNo'),
}

export const proofSealDeciApi = {
  ...documentApi<SealDecision>('sealDecision'),
  /** The first values of a new decision, from its case, with a proposed number. */
  defaultValue: get<{ gpId: string; type?: number }, Partial<SealDecision>>(DECISION + 'defaultValue'),
  /**
   * Proposes the next free number of a year, which nobody else gets meanwhile. It is empty if the officers of the unit
   * type the numbers by hand.
   */
  getNo: get<
    {
      enforceLawType: string
      lawTypeCode: string
      behaviorIlk: string
      year: string
      type: number
      gpId: string
    },
    { no: string }
  >(DECISION + 'getNo'),
  proSave: post<Partial<SealedProduct>, void>(DECISION + 'saveProd'),
  proDetail: get<{ id: string }, SealedProduct>(DECISION + 'queryProdById'),
  proList: get<{ sealDeciId: string }, SealedProduct[]>(DECISION + 'listProd'),
  proDelete: delForm<{ ids: string }, void>(DECISION + 'deleteProd'),
}
