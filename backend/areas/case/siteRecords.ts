import { proofSiterecordApi } from '@/api/case/siteRecord'
import { siteRecordPaper } from '../../documents/papers/siteRecord'
import { siteRecordSamples } from '../../sample/casePapers'
import { answer, refuse } from '../../server/answer'
import { caseDocuments } from './caseDocuments'
import { withCheckedOfficers } from './party'
import { addProductIfMissing } from './products'

export const siteRecords = caseDocuments('siteRecord', proofSiterecordApi, {
  sample: siteRecordSamples,
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: siteRecordPaper,
  accept: (sent, { user }) => withCheckedOfficers(sent, user, '至少选择两个检查（勘验）人员'),
})

// The request also names a case, by `gpId` or `onsitePunishId`. Both are ignored: the product goes to the record's own
// case.
answer(
  proofSiterecordApi.saveProduct,
  ({ params: { gpProofSiterecordId, onsitePunishId: _, ...product }, user }) => {
    const { gpId, simpleProcedureId } = siteRecords.readToChange(gpProofSiterecordId, user).caseInfo
    addProductIfMissing({ ...product, gpId, simpleProcedureId }, user)
  },
)
answer(proofSiterecordApi.saveLitigantName, ({ params, user }) => {
  const litigantName = params.litigantName.trim()
  if (!litigantName) refuse('请输入当事人')
  siteRecords.save({ id: params.id, litigantName }, user)
})
