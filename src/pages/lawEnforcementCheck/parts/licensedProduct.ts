import { checkProductsApi } from '@/api/inspection/products'
import { ok, SIGNED_SINCE, type Envelope } from '@/api/operation'
import { forgetLicenceProduct, licenceProduct } from '@/components/choose/proceedings'
import { productFields } from '@/rules/products'
import { tipFailure } from '@/services/operations'
import { respCode } from '@/utils/respCode'

/**
 * An inspection may be begun from a licence record. Adds the product of that record to the products that the inspection
 * checks. If that failed, the product waits for the next try. The failure is answered as a list, which the hub of the
 * inspection joins with its other failures.
 */
export async function addLicensedProduct(checklistId: string): Promise<Envelope[]> {
  const product = licenceProduct()
  if (!product) return []
  const { lawTypeId, lawTypeCode } = product
  const newProduct = { ...productFields(product), checklistId, lawTypeId, lawTypeCode }
  const reply = await checkProductsApi.saveProductInfo(newProduct)
  const isAdded = ok(reply) && !!reply.data
  // REPEAT: an earlier try had added the product, but its answer was lost. SIGNED_SINCE: the officer wants to keep
  // the record as the party has signed it, without the product.
  const isSettled = isAdded || [respCode.REPEAT, SIGNED_SINCE].includes(reply.code ?? '')
  if (isSettled) {
    forgetLicenceProduct()
    return []
  }
  // A success without the id of the new product means that the back end didn't store it.
  const failure: Envelope = ok(reply) ? { failed: true } : reply
  tipFailure(failure, '保存失败')
  return [{ ...failure, officerKnows: true }]
}
