import { gpBasicApi } from '@/api/case/investigation'
import { proofEvidApi } from '@/api/case/preservation'
import { proofProdConfirApi } from '@/api/case/productConfirmation'
import { proofSamplingApi } from '@/api/case/sampling'
import { proofSealDeciApi, type SealedProduct } from '@/api/case/sealDecision'
import { checkProductsApi } from '@/api/inspection/products'
import { ok, mapReply, type Envelope, type Reply } from '@/api/operation'
import { productApi } from '@/api/product'
import { summaryProcedureApi } from '@/api/summaryProcedure'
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

/** A list that products stand in. */
interface ProductPlace {
  /** The field that names a row. */
  id: string
  list(bookId: string): Promise<Reply<Partial<ProductRecord>[]>>
  read(id: string): Promise<Reply<Partial<ProductRecord>>>
  /** Adds a product, or changes the one that it was read from. */
  save(product: ProductRecord, bookId: string): Promise<Reply<Partial<ProductRecord>>>
  remove(id: string): Promise<Envelope>
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each kind has names of its own for the same fields
type LinesOperation = (params: any) => Promise<Reply<any>>
type LinesApi = Record<'proList' | 'proDetail' | 'proSave' | 'proDelete', LinesOperation>

/**
 * The products of a kind of document, by the fields that name the document and a row. Some operations call a
 * row `id` or `ids`, and each takes the name that it knows. Some aren't told which product of the library it is.
 */
const linesOf = (api: LinesApi, document: string, id: string, named = true): ProductPlace => ({
  id,
  list: (bookId) => api.proList({ [document]: bookId }),
  read: (row) => api.proDetail({ id: row, [id]: row }),
  save: ({ pdtProductId, ...product }, bookId) =>
    api.proSave({
      ...product,
      ...(named && { pdtProductId }),
      gpId: caseReference().gpId,
      [document]: bookId || undefined,
    }),
  remove: (row) => api.proDelete({ ids: row, [id]: row }),
})

const fromDecision = ({ specification, manufactureBatch, prodBusiUnit, count, ...same }: SealedProduct) => ({
  ...same,
  spec: specification,
  batch: manufactureBatch,
  company: prodBusiUnit,
  sampleNum: count,
})

/** Decisions have words of their own for what products are. */
const ofDecision: ProductPlace = {
  id: 'id',
  list: (sealDeciId) => mapReply(proofSealDeciApi.proList({ sealDeciId }), (rows) => rows.map(fromDecision)),
  read: (id) => mapReply(proofSealDeciApi.proDetail({ id }), fromDecision),
  save: ({ name, brand, productCode, companyCode, spec, batch, company, sampleNum, ...more }, bookId) =>
    mapReply(
      proofSealDeciApi.proSave({
        name,
        brand,
        productCode,
        companyCode,
        id: (more as { id?: string }).id,
        sealDeciId: bookId || undefined,
        specification: spec,
        manufactureBatch: batch,
        prodBusiUnit: company,
        count: sampleNum,
      }),
      () => ({}),
    ),
  remove: (ids) => proofSealDeciApi.proDelete({ ids }),
}

const printedOn = ({ name, productCode, brand, company, companyCode, spec, batch }: ProductRecord) => ({
  name,
  productCode,
  brand,
  company,
  companyCode,
  spec,
  batch,
})

/** An investigation comes first, as everywhere. */
const ofCase: ProductPlace = {
  id: 'id',
  list: (gpId) => gpBasicApi.gpProofProduct(gpId ? { gpId } : caseReference()),
  read: (id) =>
    currentInvestigation()
      ? gpBasicApi.gpProofProductDetail({ id })
      : summaryProcedureApi.detailSimpleProduct({ id }),
  save(product) {
    const { gpId, simpleProcedureId } = caseReference()
    if (gpId)
      return gpBasicApi.gpProofProductSave({
        ...product,
        gpId,
        gpid: gpId,
        basicId: currentInvestigation()?.id,
      })
    const { lawTypeCode, pdtProductId } = product
    const added = { ...printedOn(product), lawTypeCode, pdtProductId, simpleProcedureId }
    return mapReply(summaryProcedureApi.saveSimpleProduct(added), () => ({}))
  },
  remove: (id) =>
    currentInvestigation()
      ? gpBasicApi.gpProofProductDel({ id })
      : summaryProcedureApi.deleteSimpleProduct({ id }),
}

/** Each use that has a list of its own brings its line. */
export const productPlaces: Partial<Record<ProductUse, ProductPlace>> = {
  case: ofCase,
  sampling: linesOf(proofSamplingApi, 'proofSamplingId', 'proofSamplingProdId'),
  preservation: linesOf(proofEvidApi, 'proofEvidId', 'proofEvidProdId', false),
  productConfirmation: linesOf(proofProdConfirApi, 'proofProdConfirId', 'proofProdConfirProdId', false),
  sealDecision: ofDecision,
}

type Keep = (
  product: ProductRecord,
  bookId: string,
  use: ProductUse,
) => Promise<Reply<Partial<ProductRecord>>>

const keepers: Record<SaveTarget, Keep> = {
  async library(product) {
    const { lawTypeCode, pdtProductId } = product
    // It may say nothing of what it has kept.
    const reply = await productApi.productSave({ ...printedOn(product), lawTypeCode, pdtProductId })
    return { ...reply, data: {} }
  },
  case: ofCase.save,
  document: (product, bookId, use) => productPlaces[use]!.save(product, bookId),
  async inspection({ lawTypeId = '', lawTypeCode, ...product }, checklistId) {
    const { name, productCode, brand, company, companyCode, spec, batch } = product
    const reply = await checkProductsApi.saveProductInfo({
      checklistId,
      lawTypeId,
      lawTypeCode,
      name,
      productCode,
      brand,
      company,
      companyCode,
      spec,
      batch,
    })
    if (reply.code === respCode.REPEAT) return { code: reply.code, msg: '您已添加过此产品' }
    // Without an id it wasn't kept.
    return ok(reply) && !reply.data ? { failed: true } : { ...reply, data: { productId: reply.data } }
  },
}

/** What stands in a case of the simple procedure is put right there alone. */
async function correct(product: ProductRecord) {
  const { id = '', type, lawTypeCode, onsitePunishId } = product
  const simpleProcedureId = onsitePunishId || caseReference().simpleProcedureId
  const corrected = { ...printedOn(product), id, type, lawTypeCode, simpleProcedureId }
  const reply = await summaryProcedureApi.modifySimpleProduct(corrected)
  return ok(reply) ? product : void tipFailure(reply, '保存失败')
}

const printedText = (product: Partial<ProductRecord>) =>
  Object.values(printedOn(product as ProductRecord))
    .map((text) => text ?? '')
    .join('\n')

/** Takes out what the officer has corrected since: a paper would name the product twice. */
async function takeOut(
  keeper: SaveTarget,
  sent: ProductRecord,
  bookId: string,
  use: ProductUse,
  productId = '',
) {
  if (keeper === 'inspection') return checkProductsApi.delProductCheckDirectoryItem({ productId })
  const place = keeper === 'case' ? ofCase : productPlaces[use]!
  const reply = await place.list(keeper === 'case' ? '' : bookId)
  const made = reply.data?.findLast((row) => printedText(row) === printedText(sent))
  return made ? place.remove(String(made[place.id as keyof ProductRecord])) : reply
}

/**
 * Keeps a confirmed product wherever its use wants it, and stops at the first failure. It may be sent again
 * then: what the first places have already is no mistake, only a double where it was meant to go.
 */
export function productSaver(use: ProductUse, bookId: string, source: ProductSource) {
  const { savedTo: keeps } = productUses[use]
  const places = keeps.map((keeper) => {
    const save = (product: ProductRecord) => keepers[keeper](product, bookId, use)
    // The library may have it twice, and what stands somewhere already is only corrected.
    const adds = keeper !== 'library' && source !== 'stored'
    return adds
      ? senderWithoutDoubles(save, (sent, made) => takeOut(keeper, sent, bookId, use, made.productId))
      : save
  })

  return async (product: ProductRecord) => {
    if (use === 'case' && source === 'stored' && !currentInvestigation()) return correct(product)
    let kept = product
    for (const [i, save] of places.entries()) {
      const reply = await save(kept)
      const isThere = reply.code === respCode.REPEAT && i < places.length - 1
      if (!ok(reply) && !isThere) {
        tipFailure(reply, '保存失败')
        return undefined
      }
      const { pdtProductId, proofProductId, productId } = { ...kept, ...reply.data }
      kept = { ...kept, pdtProductId, proofProductId, productId }
    }
    return kept
  }
}
