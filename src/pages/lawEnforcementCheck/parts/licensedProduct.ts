import { checkProductsApi } from '@/api/inspection/products'
import { ok, SIGNED_SINCE, type Envelope } from '@/api/operation'
import { forgetLicensed, licensed } from '@/components/choose/proceedings'
import { tipFailure } from '@/services/operations'
import { respCode } from '@/utils/respCode'

/**
 * The product of a licence record that led to the inspection is checked in it. Answers what failed, to be tried
 * again.
 */
export async function addLicensedProduct(checklistId: string): Promise<Envelope[]> {
  const product = licensed()
  if (!product) return []
  const { lawTypeId, productType, name, productCode, brand, company, companyCode, spec, batch } = product
  const added = {
    checklistId,
    lawTypeId,
    lawTypeCode: productType,
    name,
    productCode,
    brand,
    company,
    companyCode,
    spec,
    batch,
  }
  const reply = await checkProductsApi.saveProductInfo(added)
  // The answer to an earlier try may have been lost; or the officer keeps the record as it was signed.
  if ((ok(reply) && reply.data) || [respCode.REPEAT, SIGNED_SINCE].includes(reply.code ?? '')) {
    forgetLicensed()
    return []
  }
  // Without an id it wasn't kept.
  const failure: Envelope = ok(reply) ? { failed: true } : reply
  tipFailure(failure, '保存失败')
  return [{ ...failure, told: true }]
}
