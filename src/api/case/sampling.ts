import { delForm, get, post } from '../operation'
import { LAW_PATH } from '../paths'
import type { Product } from '../product'
import { documentApi } from './documentApi'
import type { LawPerson } from './investigation'

/** A product of which samples were taken. */
export interface SampledProduct extends Product {
  proofSamplingProdId: string
  proofSamplingId: string
  gpId: string
  /** The same product among those of the case. */
  proofProductId: string
  /** How much there was, and how much of it was taken. */
  sampleBaseNum: string
  sampleNum: string
  number: string
}

/** The voucher for samples that were taken as evidence. */
export interface SamplingVoucher {
  proofSamplingId: string
  gpId: string
  companyName: string
  objectName: string
  /** How the party is addressed. */
  enterpriseNatureStr: string
  /** YYYY-MM-DD */
  time: string
  place: string
  /** What the party is suspected of. */
  caseName: string
  lawTypeCode: string
  prodList: Partial<SampledProduct>[]
  productNames: string
  lawUserDTOList: LawPerson[]
  status: number
  objectSign?: string
  verify?: string
  objectSignTime?: string
  witnessSign?: string
  witnessSignTime?: string
}

const VOUCHER = LAW_PATH + '/app/general/proof/gpProofSampling/'
const PRODUCT = LAW_PATH + '/app/general/proof/gpProofSamplingProd/'

export const proofSamplingApi = {
  ...documentApi<SamplingVoucher>('sampling'),
  /** What a new voucher takes from its case. */
  dataBack: get<{ gpId: string }, Partial<SamplingVoucher>>(VOUCHER + 'dataBack'),
  proSave: post<Partial<SampledProduct>, SampledProduct>(PRODUCT + 'save'),
  proDetail: get<{ proofSamplingProdId: string }, SampledProduct>(PRODUCT + 'queryById'),
  proList: get<{ proofSamplingId: string }, SampledProduct[]>(PRODUCT + 'list'),
  proDelete: delForm<{ proofSamplingProdId: string }, void>(PRODUCT + 'delete'),
}
