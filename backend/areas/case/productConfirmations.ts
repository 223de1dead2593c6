import {
  proofProdConfirApi,
  type ConfirmationNotice,
  type ConfirmedProduct,
} from '@/api/case/productConfirmation'
import { productConfirmationPaper } from '../../documents/papers/productConfirmation'
import { caseDocuments, type CaseDocuments } from './caseDocuments'
import { documentProducts } from './documentProducts'

const products = documentProducts<ConfirmationNotice, ConfirmedProduct>(
  'productConfirmation',
  proofProdConfirApi,
  () => productConfirmations,
  { idField: 'proofProdConfirProdId', ownerField: 'proofProdConfirId' },
)

const productConfirmations: CaseDocuments<ConfirmationNotice> = caseDocuments(
  'productConfirmation',
  proofProdConfirApi,
  {
    row: ({ companyName, findAddress }) => ({ companyName, findAddress }),
    paper: productConfirmationPaper,
    // The form reads the products under this name.
    extraFields: ({ prodList }) => ({ proofProdConfirProdVO: prodList ?? [] }),
    afterSave: products.giveIds,
    onDelete: products.onDelete,
  },
)
