import { proofSiterecordApi } from '@/api/case/siteRecord'
import { siteRecordPaper } from '../../documents/papers/siteRecord'
import { caseDocuments } from './caseDocuments'
import { officersNamed, severalNamed } from './party'

export const siteRecords = caseDocuments('siteRecord', proofSiterecordApi, {
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: siteRecordPaper,
  accept({ lawUserDTOList, noteUser, ...sent }, { user }) {
    return {
      ...sent,
      ...(lawUserDTOList && {
        lawUserDTOList: severalNamed(lawUserDTOList, user, '至少选择两个检查（勘验）人员'),
      }),
      ...(noteUser && { noteUser: officersNamed([noteUser], user)[0] }),
    }
  },
})
