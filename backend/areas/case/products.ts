import { gpBasicApi } from '@/api/case/investigation'
import { productApi } from '@/api/product'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { noProduct } from '@/rules/products'
import { registeredProducts } from '../../sample/products'
import { pick, serial, times } from '../../sample/tools'
import { answer, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { refuseUnlessMayChange, mayChange } from '../../server/rights'
import type { Account } from '../accounts'
import { generalCountyCases, simpleCountyCases } from './countyCases'
import { findCaseInfo, readCaseInfo, recordsOfCase, type CaseInfo } from './caseInfo'
import type { CaseProduct } from '@/api/product'

interface KeptProduct extends CaseProduct {
  unitId: string
  /** 2: it came with a licence. */
  type?: number
  /** Which of its fields an officer has found wrong or left out, in the row's form. */
  unticked?: string[]
}

export const PESTICIDE = '2'

/** The cases of the counties' units that are about pesticides have one each. */
const countyPesticides = () =>
  [
    ...simpleCountyCases().map((one) => ({ ...one, gpId: '', simpleProcedureId: one.id })),
    ...generalCountyCases().map((one) => ({ ...one, gpId: one.id, simpleProcedureId: '' })),
  ]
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

/** The first 26 belong to investigations, the others to cases of the simple procedure. */
export const caseProducts = collection<KeptProduct>('caseProducts', () => [
  ...times(39, (i) => {
    const caseId = String((i % 13) + 1)
    const reference = { gpId: i < 26 ? caseId : '', simpleProcedureId: i < 26 ? '' : caseId }
    const { unitId, lawTypeCode, createTime } = findCaseInfo(reference)!
    return {
      ...pick(registeredProducts[lawTypeCode] ?? registeredProducts[4], i),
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
/** For what a case says of its products. */
export const onCaseProductsChange = (listener: Listener) => void listeners.push(listener)
const tell = (caseInfo: CaseInfo, user: Account) => listeners.forEach((listener) => listener(caseInfo, user))

const newProduct = { ...noProduct, gpId: '', simpleProcedureId: '' }

function existing(id: string, user: Account) {
  const product = caseProducts.get(id) ?? refuse('产品不存在')
  return { product, caseInfo: readCaseInfo(product, user) }
}

/** Two packages of one product differ by what is printed on them. */
const printed = ['name', 'productCode', 'company', 'spec', 'batch'] as const

export function saveProduct(sent: Partial<CaseProduct> & { type?: number }, user: Account) {
  // Documents name a product that may have left the case since.
  const id = sent.id || caseProducts.get(sent.proofProductId)?.id
  const known = id ? existing(id, user) : undefined
  const caseInfo = known?.caseInfo ?? readCaseInfo(sent, user)
  refuseUnlessMayChange(caseInfo, user)
  const next = { ...newProduct, ...known?.product, ...sent }
  const same = recordsOfCase(caseProducts, caseInfo).find(
    (one) => one.id !== id && printed.every((field) => one[field] === next[field]),
  )
  // Who only needs it to be there learns which one it is.
  if (same) refuse('您已添加过此产品', 'A0507', { data: same })
  const { gpId, simpleProcedureId, unitId } = caseInfo
  const lawTypeCode = next.lawTypeCode || caseInfo.lawTypeCode
  const saved = caseProducts.save({ ...next, id, gpId, simpleProcedureId, unitId, lawTypeCode })
  const product = caseProducts.save({ id: saved.id, proofProductId: saved.id })
  tell(caseInfo, user)
  return product
}

/** What an inspection or a licence hands over; what the case has already is no mistake there. */
export function addProduct(sent: Partial<CaseProduct> & { type?: number }, user: Account) {
  const product = { ...newProduct, ...sent, id: '', proofProductId: '' }
  const there = recordsOfCase(caseProducts, readCaseInfo(product, user)).some((one) =>
    printed.every((field) => one[field] === product[field]),
  )
  if (!there) saveProduct(product, user)
}

export function removeProduct(id: string, user: Account) {
  const { product, caseInfo } = existing(id, user)
  if (!mayChange(caseInfo, user)) refuse('您没有权限删除', 'A0420')
  caseProducts.remove(product.id)
  tell(caseInfo, user)
}

answer(gpBasicApi.gpProofProduct, ({ params, user }) =>
  recordsOfCase(caseProducts, readCaseInfo(params, user)),
)
answer(gpBasicApi.gpProofProductDetail, ({ params, user }) => existing(params.id, user).product)
answer(gpBasicApi.gpProofProductSave, ({ params: { basicId: _, gpid, ...product }, user }) =>
  saveProduct({ ...product, gpId: product.gpId || gpid }, user),
)
answer(gpBasicApi.gpProofProductDel, ({ params, user }) =>
  removeProduct(params.id || params.proofProductId || '', user),
)

answer(productApi.productListSave, ({ params, user }) => params.forEach((one) => addProduct(one, user)))

answer(summaryProcedureApi.detailSimpleProduct, ({ params, user }) => {
  const { product } = existing(params.id, user)
  return { ...product, onsitePunishId: product.simpleProcedureId }
})
answer(summaryProcedureApi.saveSimpleProduct, ({ params: { pdtProductId: _, ...product }, user }) => {
  saveProduct({ ...product, gpId: '' }, user)
})
answer(summaryProcedureApi.modifySimpleProduct, ({ params, user }) => {
  saveProduct(params, user)
})
answer(summaryProcedureApi.deleteSimpleProduct, ({ params, user }) => removeProduct(params.id, user))
