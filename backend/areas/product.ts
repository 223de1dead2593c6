import { productApi, type PdtProduct } from '@/api/product'
import { noProduct } from '@/rules/products'
import { registeredProducts } from '../sample/products'
import { serial } from '../sample/tools'
import { answer, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { resolveCode } from '../server/traceCodes'
import type { Account } from './accounts'

interface LibraryProduct extends PdtProduct {
  /** The unit whose officers have added the product; empty if it comes from the public registers. */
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

const isVisible = (one: LibraryProduct, user: Account) => !one.unitId || one.unitId === user.unitId

function search(
  user: Account,
  { searchKey = '', lawTypeCode }: { searchKey?: string; lawTypeCode?: string },
) {
  const key = searchKey.trim().toLowerCase()
  return library.filter(
    (one) =>
      isVisible(one, user) &&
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
  return product && isVisible(product, user) ? product : refuse('产品不存在')
})

/** Products that officers confirm are offered to their whole unit from then on. */
answer(productApi.productSave, ({ params, user }) => {
  // The sent id isn't used: it may be that of a registered product, which would be overwritten. A batch belongs to the
  // packages that were inspected, not to the product.
  const { pdtProductId: _, ...product } = { ...noProduct, ...params, batch: '' }
  if (!product.name.trim()) refuse('请输入产品名称')
  const stored = search(user, { lawTypeCode: product.lawTypeCode }).find(
    (one) =>
      one.name === product.name && one.productCode === product.productCode && one.company === product.company,
  )
  const isFromRegister = stored && !stored.unitId
  if (isFromRegister) return
  library.save({ ...product, pdtProductId: stored?.pdtProductId, unitId: user.unitId })
})

/** The type of the codes on packages, by the law type of their products, and the message for a code of another type. */
const packageCodes: Record<string, { type: string; refusal: string } | undefined> = {
  2: { type: 'pesticide', refusal: '请扫描农药二维码' },
  4: { type: 'beast', refusal: '请扫描兽药二维码' },
}

/** The registered product whose package carries the scanned code; null if no register knows it. */
export function scannedProduct({ lawTypeCode, qrLink }: { lawTypeCode: string; qrLink: string }) {
  const expectedCode = packageCodes[lawTypeCode]
  const { type, data } = resolveCode(qrLink)
  if (!expectedCode || type !== expectedCode.type) refuse(expectedCode?.refusal ?? '此二维码不符合要求')
  // A pesticide's code names its registration, a veterinary drug's code its approval.
  const { certificateCode, pzwh } = data as { certificateCode?: string; pzwh?: string }
  const number = certificateCode ?? pzwh
  if (!number) return null
  return library.find((one) => !one.unitId && one.productCode === number) ?? null
}
answer(productApi.proByscan, ({ params }) => scannedProduct(params))

/** The buttons with which officers type the size of a package, such as "500g/袋x20袋/箱". */
const units = 'g kg ml L 粒 /袋 /瓶 /桶 x 袋/箱 瓶/箱 桶/箱'.split(' ')

// Type 1 says that a button inserts its own text.
answer(productApi.unitList, () => units.map((label) => ({ label, type: 1 })))
