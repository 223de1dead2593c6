import { proofPhotoApi } from '@/api/case/scenePhoto'
import { scenePhotoPaper } from '../../documents/papers/scenePhoto'
import { answer, refuse } from '../../server/answer'
import { areStored } from '../../server/files'
import { caseDocuments } from './caseDocuments'
import { heldCase } from './heldCase'
import { officersNamed, withOfficers } from './party'

caseDocuments('scenePhoto', proofPhotoApi, {
  row: ({ content, address }) => ({ content, address }),
  paper: scenePhotoPaper,
  accept({ personDTOList, ...sent }, { user }) {
    if (!areStored(sent.images ?? '')) refuse('照片有误，请重新上传')
    return {
      ...withOfficers(sent, user),
      ...(personDTOList && { personDTOList: officersNamed(personDTOList, user) }),
    }
  },
})

answer(proofPhotoApi.dataBack, ({ params, user }) => ({
  lawUserDTOList: heldCase(params, user).officers,
}))
