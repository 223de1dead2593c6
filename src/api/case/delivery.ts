import { get } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { LawPerson } from './investigation'

export interface DeliveryReceipt {
  id: string
  gpId: string
  /** Full name of the organ. */
  companyName: string
  /** The delivered document, with its number. */
  deliveryWritName: string
  /** The addressee. Somebody else may receive the document for him, and sign. */
  receiveName: string
  /** YYYY-MM-DD HH:mm */
  deliveryTime: string
  deliveryAddress: string
  /** A label of the dictionary `delivery_type`. */
  deliveryType: string
  deliveryUserList: LawPerson[]
  remark: string
  /** Back ends expect 2 with every save. */
  status: number
  receiverSign?: string
  /** What the receiver is to the addressee. */
  receiverRelation?: string
}

export const deliveryProofApi = {
  ...documentApi<DeliveryReceipt>('delivery'),
  /** The first values of a new receipt, from its case. */
  dataBack: get<{ gpId: string }, Partial<DeliveryReceipt>>(
    LAW_PATH + '/app/general/delivery/gpDeliveryProof/dataBack',
  ),
}
