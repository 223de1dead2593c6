import type { PreservationNumberParts } from '@/rules/caseNumber'
import { get, post } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import { documentProducts, type DocumentProduct } from './documentProducts'
import type { GoodsListName } from './goodsList'
import type { CaseParty } from './investigation'

export interface PreservedProduct extends DocumentProduct {
  proofEvidProdId: string
  proofEvidId: string
}

/** Tells a party that things are registered as evidence and kept. */
export interface PreservationNotice extends CaseParty, PreservationNumberParts {
  proofEvidId: string
  gpId: string
  /** Full name of the organ. */
  companyName: string
  /** What the party is suspected of. */
  caseName: string
  lawTypeCode: string
  /** The pronoun for the party: 你, 你单位, or 你（单位） while the party isn't known. */
  enterpriseNatureStr: string
  /** The party's name. */
  objectName: string
  /** Where the things are. */
  prodAddress: string
  /** 1 kept where they are, 2 elsewhere. */
  saveType: number
  /** The same as `prodAddress` if the things are kept there, else empty. */
  thisSaveAddress: string
  /** The other place to which the things are taken. */
  saveAddress: string
  gpGoodsListIds: string[]
  /** The lists of those ids. */
  gpGoodsList: GoodsListName[]
  linkMan: string
  linkPhone: string
  linkAddress: string
  prodList: Partial<PreservedProduct>[]
  /** Back ends expect 2 with every save. */
  status: number
}

const NOTICE = LAW_PATH + '/app/general/proof/gpProofEvid/'

export const proofEvidApi = {
  ...documentApi<PreservationNotice>('preservation'),
  ...documentProducts<PreservedProduct, 'proofEvidProdId', 'proofEvidId'>('gpProofEvidProd'),
  /** The first values of a new notice, from its case. Its number is reserved for it, as by `onBlurGetCaseNo`. */
  dataBack: get<{ gpId: string }, Partial<PreservationNotice>>(NOTICE + 'dataBack'),
  /** Refuses a number that another notice has. */
  judgeCaseno: get<PreservationNumberParts & { proofEvidId: string }, void>(NOTICE + 'judgeCaseno'),
  /**
   * Proposes the next free number of a law type and a year, which nobody else gets meanwhile. It is empty if the
   * officers of the unit type the numbers by hand.
   */
  onBlurGetCaseNo: post<PreservationNumberParts & { gpId: string }, { casenoSix: string }>(
    NOTICE + 'onBlurGetCaseNo',
  ),
}
