import { gpBasicApi } from '@/api/case/investigation'
import { proofEvidApi } from '@/api/case/preservation'
import { proofProdConfirApi } from '@/api/case/productConfirmation'
import { proofSamplingApi } from '@/api/case/sampling'
import { proofSealDeciApi, type SealedProduct } from '@/api/case/sealDecision'
import { checkProductsApi } from '@/api/inspection/products'
import { ok, mapReply, type Envelope, type Reply } from '@/api/operation'
import { productApi } from '@/api/product'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { productFields } from '@/rules/products'
import { senderWithoutDoubles } from '@/services/creation'
import { caseReference, currentInvestigation } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { respCode } from '@/utils/respCode'
import {
  productUses,
  type SaveTarget,
  type ProductRecord,
  type ProductSource,
  type ProductUse,
} from './products'

/**
 * A list of products, in a document or a case, with its operations. `bookId` is the id of the document. For a case it
 * is the id of the investigation, or empty for the open case.
 */
interface ProductPlace {
  idField: string
  list(bookId: string): Promise<Reply<Partial<ProductRecord>[]>>
  read(id: string): Promise<Reply<Partial<ProductRecord>>>
  /**
   * Adds a product. A product that was read from this list is changed instead, except in a fine on the spot: see
   * `changeInSimpleCase`.
   */
  save(product: ProductRecord, bookId: string): Promise<Reply<Partial<ProductRecord>>>
  remove(id: string): Promise<Envelope>
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each kind has names of its own for the same fields
type ProductsOperation = (params: any) => Promise<Reply<any>>
type ProductsApi = Record<'proList' | 'proDetail' | 'proSave' | 'proDelete', ProductsOperation>

interface ProductsSettings {
  /** The names under which the operations take the ids of the document and of a product's row in it. */
  documentField: string
  idField: string
  /** The operations take `pdtProductId`, the product's id in the library. */
  takesLibraryId?: boolean
}

/** Some operations take a row as `id` or `ids`, so these are sent, too. */
const productsOfDocument = (
  api: ProductsApi,
  { documentField, idField, takesLibraryId }: ProductsSettings,
): ProductPlace => ({
  idField,
  list: (bookId) => api.proList({ [documentField]: bookId }),
  read: (id) => api.proDetail({ id, [idField]: id }),
  save: ({ pdtProductId, ...product }, bookId) =>
    api.proSave({
      ...product,
      ...(takesLibraryId && { pdtProductId }),
      gpId: caseReference().gpId,
      [documentField]: bookId || undefined,
    }),
  remove: (id) => api.proDelete({ ids: id, [idField]: id }),
})

const fromSealedProduct = ({
  specification,
  manufactureBatch,
  prodBusiUnit,
  count,
  ...otherFields
}: SealedProduct) => ({
  ...otherFields,
  spec: specification,
  batch: manufactureBatch,
  company: prodBusiUnit,
  sampleNum: count,
})

/** Puts an empty product into the reply to a save that answers nothing about the product. */
async function withEmptyProduct(saving: Promise<Envelope>): Promise<Reply<Partial<ProductRecord>>> {
  const reply = await saving
  return { ...reply, data: {} }
}

/** Sealing decisions have other names for the fields of a product. */
const productsOfDecision: ProductPlace = {
  idField: 'id',
  list: (sealDeciId) =>
    mapReply(proofSealDeciApi.proList({ sealDeciId }), (rows) => rows.map(fromSealedProduct)),
  read: (id) => mapReply(proofSealDeciApi.proDetail({ id }), fromSealedProduct),
  save: ({ id, name, brand, productCode, companyCode, spec, batch, company, sampleNum }, bookId) =>
    withEmptyProduct(
      proofSealDeciApi.proSave({
        id,
        name,
        brand,
        productCode,
        companyCode,
        sealDeciId: bookId || undefined,
        specification: spec,
        manufactureBatch: batch,
        prodBusiUnit: company,
        count: sampleNum,
      }),
    ),
  remove: (id) => proofSealDeciApi.proDelete({ ids: id }),
}

/** The products of the open investigation or, if none is open, of the fine on the spot. */
const productsOfCase: ProductPlace = {
  idField: 'id',
  // Without an id, the products of the open case are listed.
  list: (gpId) => gpBasicApi.gpProofProduct(gpId ? { gpId } : caseReference()),
  read: (id) =>
    currentInvestigation()
      ? gpBasicApi.gpProofProductDetail({ id })
      : summaryProcedureApi.detailSimpleProduct({ id }),
  save(product) {
    const { gpId, simpleProcedureId } = caseReference()
    if (gpId)
      // The operation takes the ids of the investigation and of its basic record under names of its own.
      return gpBasicApi.gpProofProductSave({
        ...product,
        gpId,
        gpid: gpId,
        basicId: currentInvestigation()?.id,
      })
    // In a fine on the spot this only adds products: `changeInSimpleCase` changes them.
    const { lawTypeCode, pdtProductId } = product
    const added = { ...productFields(product), lawTypeCode, pdtProductId, simpleProcedureId }
    return withEmptyProduct(summaryProcedureApi.saveSimpleProduct(added))
  },
  remove: (id) =>
    currentInvestigation()
      ? gpBasicApi.gpProofProductDel({ id })
      : summaryProcedureApi.deleteSimpleProduct({ id }),
}

export const productPlaces: Partial<Record<ProductUse, ProductPlace>> = {
  case: productsOfCase,
  sampling: productsOfDocument(proofSamplingApi, {
    documentField: 'proofSamplingId',
    idField: 'proofSamplingProdId',
    takesLibraryId: true,
  }),
  preservation: productsOfDocument(proofEvidApi, {
    documentField: 'proofEvidId',
    idField: 'proofEvidProdId',
  }),
  productConfirmation: productsOfDocument(proofProdConfirApi, {
    documentField: 'proofProdConfirId',
    idField: 'proofProdConfirProdId',
  }),
  sealDecision: productsOfDecision,
}

/** `bookId` is the id of the document or of the inspection. */
type Save = (
  product: ProductRecord,
  bookId: string,
  use: ProductUse,
) => Promise<Reply<Partial<ProductRecord>>>

const saveIn: Record<SaveTarget, Save> = {
  library(product) {
    const { lawTypeCode, pdtProductId } = product
    return withEmptyProduct(productApi.productSave({ ...productFields(product), lawTypeCode, pdtProductId }))
  },
  case(product, bookId, use) {
    // The `id` of a document's row isn't the id of a product of the case: it would overwrite another one there.
    const ofThisCase = use === 'case' ? product : { ...product, id: undefined }
    return productsOfCase.save(ofThisCase, bookId)
  },
  document: (product, bookId, use) => productPlaces[use]!.save(product, bookId),
  async inspection(product, checklistId) {
    const { lawTypeId = '', lawTypeCode } = product
    const added = { ...productFields(product), checklistId, lawTypeId, lawTypeCode }
    const reply = await checkProductsApi.saveProductInfo(added)
    if (reply.code === respCode.REPEAT) return { code: reply.code, msg: '您已添加过此产品' }
    // A success without an id means that the back end didn't store the product.
    return ok(reply) && !reply.data ? { failed: true } : { ...reply, data: { productId: reply.data } }
  },
}

/** Changes a product of a fine on the spot there, and not in the library. */
async function changeInSimpleCase(product: ProductRecord) {
  const { id = '', type, lawTypeCode, onsitePunishId } = product
  const simpleProcedureId = onsitePunishId || caseReference().simpleProcedureId
  const corrected = { ...productFields(product), id, type, lawTypeCode, simpleProcedureId }
  const reply = await summaryProcedureApi.modifySimpleProduct(corrected)
  if (ok(reply)) return product
  tipFailure(reply, '保存失败')
  return undefined
}

const printedText = (product: Partial<ProductRecord>) =>
  Object.values(productFields(product as ProductRecord))
    .map((text) => text ?? '')
    .join('\n')

/**
 * Removes what an earlier attempt has saved in this place, because the officer has corrected the product since. That
 * attempt may have got no answer, or failed in a later place. The corrected product is added as a new one, and a paper
 * would otherwise name both. The product of an inspection is found by its id, any other by its printed texts.
 */
async function removeUncorrected(
  target: SaveTarget,
  sent: ProductRecord,
  bookId: string,
  use: ProductUse,
  productId = '',
) {
  if (target === 'inspection') return checkProductsApi.delProductCheckDirectoryItem({ productId })
  const place = target === 'case' ? productsOfCase : productPlaces[use]!
  const reply = await place.list(target === 'case' ? '' : bookId)
  const savedRow = reply.data?.findLast((row) => printedText(row) === printedText(sent))
  // Without such a row nothing has to be removed. If the list couldn't be read, its reply is the failure.
  return savedRow ? place.remove(String(savedRow[place.idField as keyof ProductRecord])) : reply
}

/**
 * Answers a function that saves a confirmed product in all places that its use names, one after the other. An earlier
 * place may have the product already, from another document or from a save that failed half-way, which is no mistake.
 * Only in the last place, where the officer wanted to add it, he is told that it is there already.
 */
export function productSaver(use: ProductUse, bookId: string, source: ProductSource) {
  const { savedTo } = productUses[use]
  const saveFunctions = savedTo.map((target) => {
    const save = (product: ProductRecord) => saveIn[target](product, bookId, use)
    // The guard is for new products: if an answer is lost and the officer saves again, the product would be added
    // twice. In the library a double does no harm. A product that is stored already is changed in place, so it can't
    // double. (There are two exceptions: the case adds a stored product anew if a colleague has deleted it there, or if
    // it comes from a sealing decision, which doesn't store the id that the product has in the case.)
    const needsGuard = target !== 'library' && source !== 'stored'
    // If the officer corrects the product after an attempt to save it, what that attempt has stored is removed.
    return needsGuard
      ? senderWithoutDoubles(save, (sent, savedProduct) =>
          removeUncorrected(target, sent, bookId, use, savedProduct.productId),
        )
      : save
  })

  return async (product: ProductRecord) => {
    if (use === 'case' && source === 'stored' && !currentInvestigation()) return changeInSimpleCase(product)
    let saved = product
    for (const [index, save] of saveFunctions.entries()) {
      const reply = await save(saved)
      const isAlreadyThere = reply.code === respCode.REPEAT && index < saveFunctions.length - 1
      if (!ok(reply) && !isAlreadyThere) {
        tipFailure(reply, '保存失败')
        return undefined
      }
      // The next place names the product by these ids. The refusal of a double brings them, too.
      const { pdtProductId, proofProductId, productId } = { ...saved, ...reply.data }
      saved = { ...saved, pdtProductId, proofProductId, productId }
    }
    return saved
  }
}
