import { ok } from '@/api/operation'
import { checkProductsApi, type InspProduct } from '@/api/inspection/products'
import { openPage } from '@/stack'

/** The `lawTypeCode` of pesticides, and that of animals. Animals have no label, so officers type in what they are. */
const PESTICIDE = '2'
const ANIMAL = '6'

/**
 * The two texts by which officers recognise a product: for an animal its kind and its owner, for goods with a label
 * their name and their code.
 */
export const productTitles = (product: InspProduct): [title: string, subtitle: string] =>
  product.lawTypeCode === ANIMAL
    ? [product.productVariety ?? '', product.cargoOwner ?? '']
    : [product.name ?? '', product.productCode ?? '']

/** The app can show the labels of pesticides only, and finds them by the code of the product. */
export const canShowLabel = ({ lawTypeCode, productCode }: InspProduct) =>
  lawTypeCode === PESTICIDE && !!productCode

export const showLabel = ({ productCode = '' }: InspProduct) =>
  openPage('components/pageHorizontal/pageHorizontalHTML', {
    certificateCode: productCode,
    navTitle: '农药标签预览',
  })

/** The names of the law types with the codes 1 to 5. Products with any other code count as animals, "动防". */
const lawTypeNames = ['种子', '农药', '肥料', '兽药', '饲料']
export const lawTypeName = ({ lawTypeCode }: InspProduct) => lawTypeNames[Number(lawTypeCode) - 1] ?? '动防'

/** A success without `data` means that the product was deleted. */
export async function loadProduct(checklistId: string, productId: string) {
  const reply = await checkProductsApi.getProductCheckDirectory({ checklistId })
  const data = ok(reply) ? reply.data.find((one) => one.productId === productId) : undefined
  return { ...reply, data }
}
