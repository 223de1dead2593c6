import { proofSiterecordApi } from '@/api/case/siteRecord'
import { siteRecordPaper } from '../../documents/papers/siteRecord'
import { refuse } from '../../server/answer'
import { caseDocuments } from './caseDocuments'
import { officersNamed } from './party'

export const MANY = 2

export const siteRecords = caseDocuments('siteRecord', proofSiterecordApi, {
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: siteRecordPaper,
  accept({ lawUserDTOList, noteUser, ...sent }, { user }) {
    if (lawUserDTOList && lawUserDTOList.length < MANY) refuse('至少选择两个检查（勘验）人员')
    return {
      ...sent,
      ...(lawUserDTOList && { lawUserDTOList: officersNamed(lawUserDTOList, user) }),
      ...(noteUser && { noteUser: officersNamed([noteUser], user)[0] }),
    }
  },
})
