import { gpBasicApi } from '@/api/case/investigation'
import { productApi } from '@/api/product'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { noProduct } from '@/rules/products'
import { registeredProducts } from '../../sample/products'
import { pick, serial, times } from '../../sample/tools'
import { answer, MAY_NOT_DELETE, refuse, REPEAT } from '../../server/answer'
import { collection } from '../../server/collection'
import { refuseUnlessMayChange, mayChange } from '../../server/rights'
import type { Account } from '../accounts'
import { countyInvestigations, simpleCountyCases } from './countyCases'
import { findCaseInfo, requireCaseInfo, recordsOfCase, type CaseInfo } from './caseInfo'
import type { CaseProduct } from '@/api/product'

interface StoredProduct extends CaseProduct {
  unitId: string
  /** 2: the product was taken over from a licence record of the look-ups. */
  type?: number
  /** The fields whose tick an officer took away in the product's form. */
  unticked?: string[]
}

/** Law types, by their codes. */
export const PESTICIDE = '2'
const VETERINARY_DRUG = '4'

/** One product for each case about pesticides that the counties' units have. */
function countyPesticides() {
  const cases = [
    ...simpleCountyCases().map((one) => ({ ...one, gpId: '', simpleProcedureId: one.id })),
    ...countyInvestigations().map((one) => ({ ...one, gpId: one.id, simpleProcedureId: '' })),
  ]
  return cases
    .filter(({ act }) => act.type === PESTICIDE)
    .map(({ unitId, gpId, simpleProcedureId }, i) => ({
      ...pick(registeredProducts[PESTICIDE], i * 3),
      gpId,
      simpleProcedureId,
      unitId,
      id: String(201 + i),
      proofProductId: String(201 + i),
      lawTypeCode: PESTICIDE,
    }))
}

/** Of the samples, two belong to each of 13 investigations, and then one to each of 13 fines on the spot. */
export const caseProducts = collection<StoredProduct>('caseProducts', () => [
  ...times(39, (i) => {
    const caseId = String((i % 13) + 1)
    const isOfInvestigation = i < 2 * 13
    const reference = {
      gpId: isOfInvestigation ? caseId : '',
      simpleProcedureId: isOfInvestigation ? '' : caseId,
    }
    const { unitId, lawTypeCode, createTime } = findCaseInfo(reference)!
    // Some law types have no registered products. Their samples get veterinary drugs.
    const products = registeredProducts[lawTypeCode] ?? registeredProducts[VETERINARY_DRUG]
    return {
      ...pick(products, i),
      ...reference,
      id: String(i + 1),
      proofProductId: String(i + 1),
      unitId,
      brand: i % 3 ? '' : '田友',
      companyCode: `禾川许字第${serial(i + 1)}号`,
      spec: pick(['100g/袋', '500g/袋x20袋/箱', '5kg/桶'], i),
      batch: i % 4 ? createTime.slice(0, 4) + serial(i + 101) : '',
      lawTypeCode,
    }
  }),
  ...countyPesticides(),
])

type Listener = (caseInfo: CaseInfo, user: Account) => void
const listeners: Listener[] = []

/** Lets other files follow the products of a case, such as a decision whose facts name them. */
export function onCaseProductsChange(listener: Listener) {
  listeners.push(listener)
}

function callListeners(caseInfo: CaseInfo, user: Account) {
  for (const listener of listeners) listener(caseInfo, user)
}

const emptyProduct = { ...noProduct, gpId: '', simpleProcedureId: '' }

/** Ends the operation if the officer is of another unit. */
function requireProduct(id: string, user: Account) {
  const product = caseProducts.get(id) ?? refuse('产品不存在')
  return { product, caseInfo: requireCaseInfo(product, user) }
}

/** What is printed on a package. Products that agree in all of these fields are the same. */
const printedFields = ['name', 'productCode', 'company', 'spec', 'batch'] as const

type Printed = Pick<CaseProduct, (typeof printedFields)[number]>
const isSameProduct = (a: Printed, b: Printed) => printedFields.every((field) => a[field] === b[field])

/** Changes a product of a case, or adds one. Refuses a product that the case has already. */
export function saveProduct(sent: Partial<CaseProduct> & { type?: number }, user: Account) {
  // A document names its product by `proofProductId`. If the case doesn't have that product any more, it is added
  // again.
  const id = sent.id || caseProducts.get(sent.proofProductId)?.id
  const stored = id ? requireProduct(id, user) : undefined
  const caseInfo = stored?.caseInfo ?? requireCaseInfo(sent, user)
  refuseUnlessMayChange(caseInfo, user)
  const next = { ...emptyProduct, ...stored?.product, ...sent }
  const sameProduct = recordsOfCase(caseProducts, caseInfo).find(
    (one) => one.id !== id && isSameProduct(one, next),
  )
  // The refusal brings the product that is there: the app needs its id if a document shall name the product, too.
  if (sameProduct) refuse('您已添加过此产品', REPEAT, { data: sameProduct })

  const { gpId, simpleProcedureId, unitId } = caseInfo
  const lawTypeCode = next.lawTypeCode || caseInfo.lawTypeCode
  const saved = caseProducts.save({ ...next, id, gpId, simpleProcedureId, unitId, lawTypeCode })
  // Documents name a product by `proofProductId`. It equals the id, which a new product gets only by the save above.
  const product = caseProducts.save({ id: saved.id, proofProductId: saved.id })
  callListeners(caseInfo, user)
  return product
}

export function addProductIfMissing(sent: Partial<CaseProduct> & { type?: number }, user: Account) {
  // An id that was sent is that of the record from which the product is copied. `saveProduct` would change that record.
  const product = { ...emptyProduct, ...sent, id: '', proofProductId: '' }
  const productsOfCase = recordsOfCase(caseProducts, requireCaseInfo(product, user))
  const isThere = productsOfCase.some((one) => isSameProduct(one, product))
  if (!isThere) saveProduct(product, user)
}

export function removeProduct(id: string, user: Account) {
  const { product, caseInfo } = requireProduct(id, user)
  if (!mayChange(caseInfo, user)) refuse('您没有权限删除', MAY_NOT_DELETE)
  caseProducts.remove(product.id)
  callListeners(caseInfo, user)
}

answer(gpBasicApi.gpProofProduct, ({ params, user }) =>
  recordsOfCase(caseProducts, requireCaseInfo(params, user)),
)
answer(gpBasicApi.gpProofProductDetail, ({ params, user }) => requireProduct(params.id, user).product)
// The id of the case arrives as `gpId`, `gpid` or both. `basicId` is that of its basic record, which isn't needed here.
answer(gpBasicApi.gpProofProductSave, ({ params: { basicId: _, gpid, ...product }, user }) =>
  saveProduct({ ...product, gpId: product.gpId || gpid }, user),
)
answer(gpBasicApi.gpProofProductDel, ({ params, user }) =>
  removeProduct(params.id || params.proofProductId || '', user),
)

answer(productApi.productListSave, ({ params, user }) =>
  params.forEach((one) => addProductIfMissing(one, user)),
)

answer(summaryProcedureApi.detailSimpleProduct, ({ params, user }) => {
  const { product } = requireProduct(params.id, user)
  return { ...product, onsitePunishId: product.simpleProcedureId }
})
// The case gets a copy of the product, which doesn't refer to the one in the library (`pdtProductId`).
answer(summaryProcedureApi.saveSimpleProduct, ({ params: { pdtProductId: _, ...product }, user }) => {
  saveProduct(product, user)
})
answer(summaryProcedureApi.modifySimpleProduct, ({ params, user }) => {
  saveProduct(params, user)
})
answer(summaryProcedureApi.deleteSimpleProduct, ({ params, user }) => removeProduct(params.id, user))
