import { proofPhotoApi } from '@/api/case/scenePhoto'
import { scenePhotoPaper } from '../../documents/papers/scenePhoto'
import { answer, refuse } from '../../server/answer'
import { areFileStoreAddresses } from '../../server/files'
import { caseDocuments } from './caseDocuments'
import { requireCaseInfo } from './caseInfo'
import { requireAllOfUnit, withCheckedOfficers } from './party'

caseDocuments('scenePhoto', proofPhotoApi, {
  row: ({ content, address }) => ({ content, address }),
  paper: scenePhotoPaper,
  accept({ personDTOList, ...sent }, { user }) {
    if (!areFileStoreAddresses(sent.images ?? '')) refuse('照片有误，请重新上传')
    return {
      ...withCheckedOfficers(sent, user),
      // The officer who took the photos, in a list of one.
      ...(personDTOList && { personDTOList: requireAllOfUnit(personDTOList, user) }),
    }
  },
})

/** The first values of new photos. */
answer(proofPhotoApi.dataBack, ({ params, user }) => ({
  lawUserDTOList: requireCaseInfo(params, user).officers,
}))
