import { get } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { CaseReference, LawPerson } from './investigation'

/** Photos of an inspection or a survey, with what they prove. */
export interface ScenePhoto extends CaseReference {
  id: string
  /** 1 inspection, 2 survey. */
  writType: number
  /** Their stored paths, joined by ",". */
  images: string
  /** YYYY-MM-DD HH:mm:ss */
  time: string
  address: string
  /** What the photos show. */
  content: string
  /** The officer who took the photos: always one. */
  personDTOList: LawPerson[]
  /** The officers who make the inspection or survey. */
  lawUserDTOList: LawPerson[]
  /** What the photos prove. */
  certifyContent: string
  /** Back ends expect 2 with every save. */
  status: number
  litiSign?: string
  witnessSign?: string
  /** What the signer says about the photos: the number of an opinion, as in `rules/evidenceOpinion.ts`. */
  signContent?: string
  /** The signer's own words, if his opinion is 其他. */
  otherSignContent?: string
}

export const proofPhotoApi = {
  ...documentApi<ScenePhoto>('scenePhoto'),
  /** The first values of new photos, from their case. */
  dataBack: get<{ gpId: string }, Partial<ScenePhoto>>(LAW_PATH + '/app/general/proof/gpProofPhoto/dataBack'),
}
