import type { IllegalProduct } from '@/components/lookup/kinds'
import { openPage, replacePage } from '@/stack'
import { storageTool } from '@/utils/storageTool'
import type { ProductRecord } from './products'

/** What a new case is begun with. */
function seed({ lawTypeCode, name, brand, company, companyCode, productCode, spec, batch }: ProductRecord) {
  const product = { name, brand, company, companyCode, productCode, spec, batch }
  return { lawTypeCode, productVOList: [product] }
}

/** Such cases tell where a product comes from. */
const OF_LICENCE = 2

/** How officers go on against the product of a licence, by what the menu calls it. */
export const proceedings: Record<string, (product: ProductRecord) => unknown> = {
  执法检查(product) {
    const { name, productCode, brand, company, companyCode, spec, batch } = product
    const corrected = { name, productCode, brand, company, companyCode, spec, batch }
    // The inspection takes it from there once it has been begun.
    storageTool.data.set(KEY, { ...licenceProduct(), ...corrected })
    return replacePage('pages/lawEnforcementCheck/checkRecord', { isLicense: 'true' })
  },
  调查取证: (product) => openPage('pages/invesEvidence/index', {}, seed(product)),
  简易程序(product) {
    const { productVOList, ...given } = seed(product)
    const ofLicence = productVOList.map((one) => ({ ...one, type: OF_LICENCE }))
    return openPage('pages/summaryProcedure/index', {}, { ...given, productVOList: ofLicence })
  },
}

const KEY = 'illegalProduct'

/** The product that a licence record has handed over. */
export const licenceProduct = () => storageTool.data.get<IllegalProduct>(KEY)
export const forgetLicenceProduct = () => storageTool.data.remove(KEY)
