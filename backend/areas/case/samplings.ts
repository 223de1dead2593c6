import { proofSamplingApi, type SampledProduct, type SamplingVoucher } from '@/api/case/sampling'
import { pronounByName, partyName } from '@/rules/checkObject'
import { samplingPaper } from '../../documents/papers/sampling'
import { samplingSamples } from '../../sample/casePapers'
import { answer } from '../../server/answer'
import { lawParam } from '../common'
import { caseDocuments, type CaseDocuments } from './caseDocuments'
import { documentProducts } from './documentProducts'
import { requireCaseInfo, recordsOfCase } from './caseInfo'
import { withCheckedOfficers } from './party'
import { caseProducts } from './products'

const products = documentProducts<SamplingVoucher, SampledProduct>(
  'sampling',
  proofSamplingApi,
  () => samplings,
  { idField: 'proofSamplingProdId', ownerField: 'proofSamplingId' },
  // The vouchers that a new folder of records begins with have products already. The app asks for a product by its id
  // alone, so the back end has to know the vouchers of these products, too.
  samplingSamples,
)

const samplings: CaseDocuments<SamplingVoucher> = caseDocuments('sampling', proofSamplingApi, {
  sample: samplingSamples,
  row: ({ objectName, place }) => ({ objectName, place }),
  paper: samplingPaper,
  accept: (sent, { user }) => withCheckedOfficers(sent, user),
  afterSave: products.giveIds,
  onDelete: products.onDelete,
})

/** Answers the first values of a new voucher, from its case. */
answer(proofSamplingApi.dataBack, ({ params, user }) => {
  const caseInfo = requireCaseInfo(params, user)
  const objectName = partyName(caseInfo.party)
  return {
    companyName: lawParam(user.unitId, 'office_name'),
    objectName,
    // How the voucher addresses the party: 你 or 你单位.
    enterpriseNatureStr: pronounByName(objectName, caseInfo.party),
    // In spite of its name, this field holds the illegal acts.
    caseName: caseInfo.acts.join(','),
    // Two officers are enough. Others can be chosen in the form.
    lawUserDTOList: caseInfo.officers.slice(0, 2),
    prodList: recordsOfCase(caseProducts, caseInfo).map(
      ({ id, unitId: _, simpleProcedureId: __, ...product }) => ({
        ...product,
        proofProductId: id,
      }),
    ),
  }
})
