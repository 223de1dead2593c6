import { post, type WithUpdateTime } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import { documentProducts, type DocumentProduct } from './documentProducts'

export interface ConfirmedProduct extends DocumentProduct {
  proofProdConfirProdId: string
  proofProdConfirId: string
}

/** Asks a producer whether products are his. */
export interface ConfirmationNotice {
  /** The notice's id. Its products have it as `proofProdConfirId`. */
  proofProfConfirId: string
  gpId: string
  /** Full name of the organ. */
  officeName: string
  /** The producer. */
  companyName: string
  /** YYYY-MM-DD */
  findTime: string
  findAddress: string
  /** Until when he must answer. */
  confirTime: string
  lawTypeCode: string
  linkman: string
  linkPhone: string
  /** The products as other clients send them with the notice. The app saves each by `proSave`. */
  prodList: Partial<ConfirmedProduct>[]
  /** The products as the back end answers them. */
  proofProdConfirProdVO: Partial<ConfirmedProduct>[]
  /** Back ends expect 2 with every save. */
  status: number
  sign?: string
}

export const proofProdConfirApi = {
  ...documentApi<ConfirmationNotice>('productConfirmation'),
  ...documentProducts<ConfirmedProduct, 'proofProdConfirProdId', 'proofProdConfirId'>(
    'gpProofProdConfirProd',
  ),
  /** Answers the id alone. */
  save: post<Partial<ConfirmationNotice> & WithUpdateTime, string>(
    LAW_PATH + '/app/general/proof/gpProofProdConfir/save',
  ),
}
