import { proofSamplingApi, type SampledProduct, type SamplingVoucher } from '@/api/case/sampling'
import { partyName } from '@/rules/checkObject'
import { addressOf } from '@/rules/samplingSentence'
import { samplingPaper } from '../../documents/papers/sampling'
import { answer } from '../../server/answer'
import { lawParam } from '../common'
import { caseDocuments, type CaseDocuments } from './caseDocuments'
import { documentLines } from './documentLines'
import { heldCase, ofCase } from './heldCase'
import { severalNamed } from './party'
import { caseProducts } from './products'

const products = documentLines<SamplingVoucher, 'prodList', Partial<SampledProduct>>(
  'sampling',
  () => samplings,
  'prodList',
  ['proofSamplingProdId', 'proofSamplingId'],
)

export const samplings: CaseDocuments<SamplingVoucher> = caseDocuments('sampling', proofSamplingApi, {
  row: ({ objectName, place }) => ({ objectName, place }),
  paper: samplingPaper,
  accept: ({ lawUserDTOList, ...sent }, { user }) => ({
    ...sent,
    ...(lawUserDTOList && { lawUserDTOList: severalNamed(lawUserDTOList, user) }),
  }),
  saved: ({ id, unitId, prodList }) => prodList && { prodList: products.named(prodList, id, unitId) },
  removed: products.removed,
})

answer(proofSamplingApi.dataBack, ({ params, user }) => {
  const held = heldCase(params, user)
  const objectName = partyName(held.party)
  return {
    companyName: lawParam(user.unitId, 'office_name'),
    objectName,
    enterpriseNatureStr: addressOf(objectName),
    caseName: held.acts.join(','),
    lawUserDTOList: held.officers.slice(0, 2),
    prodList: ofCase(caseProducts, held).map(({ id, unitId: _, simpleProcedureId: __, ...product }) => ({
      ...product,
      proofProductId: id,
    })),
  }
})

answer(
  proofSamplingApi.proList,
  ({ params, user }) => products.list(params.proofSamplingId, user) as SampledProduct[],
)
answer(
  proofSamplingApi.proDetail,
  ({ params, user }) => products.detail(params.proofSamplingProdId, user) as SampledProduct,
)
answer(proofSamplingApi.proSave, ({ params, user }) => products.save(params, user) as SampledProduct)
answer(proofSamplingApi.proDelete, ({ params, user }) => products.remove(params.proofSamplingProdId, user))
