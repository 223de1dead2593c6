import { proofSiterecordApi } from '@/api/case/siteRecord'
import { siteRecordPaper } from '../../documents/papers/siteRecord'
import { caseDocuments } from './caseDocuments'
import { withOfficers } from './party'

export const siteRecords = caseDocuments('siteRecord', proofSiterecordApi, {
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: siteRecordPaper,
  accept: (sent, { user }) => withOfficers(sent, user, '至少选择两个检查（勘验）人员'),
})
