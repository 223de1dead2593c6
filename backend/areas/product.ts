import { productApi, type PdtProduct } from '@/api/product'
import { noProduct } from '@/rules/products'
import { registeredProducts } from '../sample/products'
import { serial } from '../sample/tools'
import { answer, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { resolveCode } from '../server/traceCodes'
import type { Account } from './accounts'

interface LibraryProduct extends PdtProduct {
  /** Whose officers have added it; empty for what the registers know. */
  unitId: string
}

const library = collection<LibraryProduct>(
  'products',
  () =>
    Object.entries(registeredProducts).flatMap(([lawTypeCode, products]) =>
      products.map((product, i) => ({
        ...product,
        pdtProductId: `${lawTypeCode}${serial(i + 1, 6)}`,
        unitId: '',
        lawTypeCode,
      })),
    ),
  'pdtProductId',
)

const seen = (user: Account) => (one: LibraryProduct) => !one.unitId || one.unitId === user.unitId

function search(
  user: Account,
  { searchKey = '', lawTypeCode }: { searchKey?: string; lawTypeCode?: string },
) {
  const key = searchKey.trim().toLowerCase()
  const visible = seen(user)
  return library.filter(
    (one) =>
      visible(one) &&
      (!lawTypeCode || one.lawTypeCode === lawTypeCode) &&
      `${one.name}\n${one.productCode}\n${one.company}`.toLowerCase().includes(key),
  )
}

answer(productApi.productList, ({ params, user }) => page(search(user, params), params))

answer(productApi.proBylink, ({ params, user }) =>
  suggestions(new Set(search(user, params).map((one) => one.name))),
)

answer(productApi.productDetail, ({ params, user }) => {
  const product = library.get(params.pdtProductId)
  return product && seen(user)(product) ? product : refuse('产品不存在')
})

/**
 * What officers confirm in a case is offered to their unit from then on. What the registers know stays as it
 * is; a batch belongs to the packages that were found, not to the product.
 */
answer(productApi.productSave, ({ params, user }) => {
  const { pdtProductId: _, ...product } = { ...noProduct, ...params, batch: '' }
  if (!product.name.trim()) refuse('请输入产品名称')
  const known = search(user, { lawTypeCode: product.lawTypeCode }).find(
    (one) =>
      one.name === product.name && one.productCode === product.productCode && one.company === product.company,
  )
  if (known && !known.unitId) return
  library.save({ ...product, pdtProductId: known?.pdtProductId, unitId: user.unitId })
})

/** The families whose packages carry codes: how their codes are told apart, and what is said of another. */
const coded: Record<string, { type: string; otherwise: string } | undefined> = {
  2: { type: 'pesticide', otherwise: '请扫描农药二维码' },
  4: { type: 'beast', otherwise: '请扫描兽药二维码' },
}

/** What the registers know of the product whose package carries a code. */
export function scannedProduct({ lawTypeCode, qrLink }: { lawTypeCode: string; qrLink: string }) {
  const wanted = coded[lawTypeCode]
  const { type, data } = resolveCode(qrLink)
  if (!wanted || type !== wanted.type) refuse(wanted?.otherwise ?? '此二维码不符合要求')
  const { certificateCode, pzwh } = data as { certificateCode?: string; pzwh?: string }
  const number = certificateCode ?? pzwh
  const found = number && library.find((one) => !one.unitId && one.productCode === number)
  return found || null
}
answer(productApi.proByscan, ({ params }) => scannedProduct(params))

const units = 'g kg ml L 粒 /袋 /瓶 /桶 x 袋/箱 瓶/箱 桶/箱'.split(' ')

answer(productApi.unitList, () => units.map((label) => ({ label, type: 1 })))
