import { get } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import { documentProducts, type DocumentProduct } from './documentProducts'
import type { LawPerson } from './investigation'

export interface SampledProduct extends DocumentProduct {
  proofSamplingProdId: string
  proofSamplingId: string
  /** How much of the product there was. */
  sampleBaseNum: string
  /** How much of it was taken. */
  sampleNum: string
}

/** The voucher for samples that were taken as evidence. */
export interface SamplingVoucher {
  proofSamplingId: string
  gpId: string
  /** Full name of the organ. */
  companyName: string
  /** The party's name. */
  objectName: string
  /** The pronoun for the party: 你, 你单位, or 你（单位） while the party isn't known. */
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
  /** Back ends expect 2 with every save. */
  status: number
  objectSign?: string
  /** "yes": the text was confirmed by a tick. */
  verify?: string
  objectSignTime?: string
  witnessSign?: string
  witnessSignTime?: string
}

export const proofSamplingApi = {
  ...documentApi<SamplingVoucher>('sampling'),
  ...documentProducts<SampledProduct, 'proofSamplingProdId', 'proofSamplingId'>('gpProofSamplingProd'),
  /** The first values of a new voucher, from its case. */
  dataBack: get<{ gpId: string }, Partial<SamplingVoucher>>(
    LAW_PATH + '/app/general/proof/gpProofSampling/dataBack',
  ),
}
