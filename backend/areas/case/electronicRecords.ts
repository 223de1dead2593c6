import { proofElectronicRecordApi } from '@/api/case/electronicRecord'
import { partyName } from '@/rules/checkObject'
import { electronicRecordPaper } from '../../documents/papers/electronicRecord'
import { answer } from '../../server/answer'
import { lawParam } from '../common'
import { caseDocuments } from './caseDocuments'
import { requireCaseInfo } from './caseInfo'
import { caseOfficerOf, requireAllOfUnit, withCheckedOfficers } from './party'

caseDocuments('electronicRecord', proofElectronicRecordApi, {
  row: ({ litigantName, place }) => ({ litigantName, place }),
  paper: electronicRecordPaper,
  accept: ({ extractUser, ...sent }, { user }) => ({
    ...withCheckedOfficers(sent, user),
    ...(extractUser && { extractUser: requireAllOfUnit([extractUser], user)[0] }),
  }),
})

answer(proofElectronicRecordApi.defaultValue, ({ params, user }) => {
  const { party, officers } = requireCaseInfo(params, user)
  return {
    officeName: lawParam(user.unitId, 'office_name'),
    litigantName: partyName(party),
    extractUser: caseOfficerOf(user.id),
    lawUserDTOList: officers,
  }
})
