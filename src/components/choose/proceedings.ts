import type { IllegalProduct } from '@/components/lookup/kinds'
import { productFields } from '@/rules/products'
import { openPage, replacePage } from '@/stack'
import { storageTool } from '@/utils/storageTool'
import type { ProductRecord } from './products'

const KEY = 'illegalProduct'

/** The product of the licence record from which the officer proceeds. */
export const licenceProduct = () => storageTool.data.get<IllegalProduct>(KEY)
export const storeLicenceProduct = (product: IllegalProduct) => storageTool.data.set(KEY, product)
export const forgetLicenceProduct = () => storageTool.data.remove(KEY)

function newCaseData(product: ProductRecord) {
  return { lawTypeCode: product.lawTypeCode, productVOList: [productFields(product)] }
}

/** The `type` of a product in a fine on the spot: taken over from a licence. */
const OF_LICENCE = 2

/**
 * What officers can begin against the product of a licence, by the names of the menu's entries, in the order in which
 * they are offered. Each gets the product as the officer has completed it.
 */
export const proceedings: Record<string, (product: ProductRecord) => unknown> = {
  执法检查(product) {
    // Once the inspection has been begun, it reads the product from this storage.
    storageTool.data.set(KEY, { ...licenceProduct(), ...productFields(product) })
    return replacePage('pages/lawEnforcementCheck/checkRecord', { isLicense: 'true' })
  },
  调查取证: (product) => openPage('pages/invesEvidence/index', {}, newCaseData(product)),
  简易程序(product) {
    const { lawTypeCode, productVOList } = newCaseData(product)
    const licenceProducts = productVOList.map((one) => ({ ...one, type: OF_LICENCE }))
    return openPage('pages/summaryProcedure/index', {}, { lawTypeCode, productVOList: licenceProducts })
  },
}
