import { ok } from '@/api/operation'
import { checkProductsApi, type InspProduct } from '@/api/inspection/products'
import { openPage } from '@/stack'

const PESTICIDE = '2'
const BY_HAND = '6'

/** What an animal or its product is told by differs from goods with a label. */
export const productTitles = (product: InspProduct): [name: string, more: string] =>
  product.lawTypeCode === BY_HAND
    ? [product.productVariety ?? '', product.cargoOwner ?? '']
    : [product.name ?? '', product.productCode ?? '']

export const hasLabel = ({ lawTypeCode, productCode }: InspProduct) =>
  lawTypeCode === PESTICIDE && !!productCode

export const showLabel = ({ productCode = '' }: InspProduct) =>
  openPage('components/pageHorizontal/pageHorizontalHTML', {
    certificateCode: productCode,
    navTitle: '农药标签预览',
  })

const families = ['种子', '农药', '肥料', '兽药', '饲料']
export const familyName = ({ lawTypeCode }: InspProduct) => families[Number(lawTypeCode) - 1] ?? '动防'

export async function loadProduct(checklistId: string, productId: string) {
  const reply = await checkProductsApi.getProductCheckDirectory({ checklistId })
  const data = ok(reply) ? reply.data.find((one) => one.productId === productId) : undefined
  return { ...reply, data }
}
