import { writPath } from '@/rules/caseWrits'
import type { PaperAnswer } from './case/documentApi'
import { get } from './operation'
import { LAW_PATH } from './paths'

/** One paper of a case. */
export interface CaseWrit {
  code?: string
  gpId?: string
  writId?: string
  /** Of evidence: 3 a copy, 4 a video, 5 a recording, which are files of their own. */
  type?: number | string
  image?: string
}

/** Name, place and time. */
interface CaseWritEntry extends CaseWrit {
  valueOne: string
  valueTwo: string
  valueThree: string
}

/** The papers of one kind; without a list it is a single one itself. */
export interface CaseWritGroup extends CaseWrit {
  name: string
  isList: number
  code: string
  writList?: CaseWritEntry[]
}

export const writOperations = {
  signatureExamineGpList: get<{ gpId: string }, CaseWritGroup[]>(
    LAW_PATH + '/app/general/gp/gp/signatureExamineGpList',
  ),
  make: get<
    { group: string; kind: string; make: string; gpId: string; id: string; format: number },
    PaperAnswer
  >(LAW_PATH + '/general/{group}/{kind}/{make}'),
}

const filed = [3, 4, 5]

/** Evidence that is a file of its own is shown as it is. */
export const evidenceFile = ({ code, type, image }: CaseWrit) =>
  code === 'gp_proof_image' && filed.includes(Number(type)) ? (image ?? '') : undefined

/** Has a paper made; nothing for what is no paper of a case. */
export async function makeWrit({ code = '', gpId = '', writId = '' }: CaseWrit) {
  const path = writPath(code)
  return path && (await writOperations.make({ ...path, gpId, id: writId, format: 1 })).data
}
