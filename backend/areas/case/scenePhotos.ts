import { proofPhotoApi } from '@/api/case/scenePhoto'
import { scenePhotoPaper } from '../../documents/papers/scenePhoto'
import { answer, refuse } from '../../server/answer'
import { areStored } from '../../server/files'
import { caseDocuments } from './caseDocuments'
import { heldCase } from './heldCase'
import { officersNamed, severalNamed } from './party'

caseDocuments('scenePhoto', proofPhotoApi, {
  row: ({ content, address }) => ({ content, address }),
  paper: scenePhotoPaper,
  accept({ personDTOList, lawUserDTOList, ...sent }, { user }) {
    if (!areStored(sent.images ?? '')) refuse('照片有误，请重新上传')
    return {
      ...sent,
      ...(personDTOList && { personDTOList: officersNamed(personDTOList, user) }),
      ...(lawUserDTOList && { lawUserDTOList: severalNamed(lawUserDTOList, user) }),
    }
  },
})

answer(proofPhotoApi.dataBack, ({ params, user }) => ({
  lawUserDTOList: heldCase(params, user).officers,
}))
