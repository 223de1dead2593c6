import { writPath } from '@/rules/caseWrits'
import type { PaperAnswer } from './case/documentApi'
import { get, ok } from './operation'
import { LAW_PATH } from './paths'

/** One paper of a case. */
export interface CaseWrit {
  code?: string
  gpId?: string
  writId?: string
  /** The kind of a piece of evidence. 3 a copy, 4 a video and 5 a recording are files, and need no paper. */
  type?: number | string
  image?: string
}

/** A paper in a list: two texts that tell it from the others, such as a name and a place, and its time. */
interface CaseWritEntry extends CaseWrit {
  valueOne: string
  valueTwo: string
  valueThree: string
}

/** The papers of one kind, or a single paper. */
export interface CaseWritGroup extends CaseWrit {
  name: string
  /** 1: all papers of a kind, in `writList`. 0: a single paper. */
  isList: number
  code: string
  writList?: CaseWritEntry[]
}

export const writOperations = {
  /** All papers of an investigation, for those who approve one of its steps. */
  signatureExamineGpList: get<{ gpId: string }, CaseWritGroup[]>(
    LAW_PATH + '/app/general/gp/gp/signatureExamineGpList',
  ),
  make: get<
    { group: string; kind: string; make: string; gpId: string; id: string; format: number },
    PaperAnswer
  >(LAW_PATH + '/general/{group}/{kind}/{make}'),
}

const typesWithFile = [3, 4, 5]

/** The file of a copy, a video or a recording, which is shown itself. Undefined for what has to be made as a paper. */
export const evidenceFile = ({ code, type, image }: CaseWrit) =>
  code === 'gp_proof_image' && typesWithFile.includes(Number(type)) ? (image ?? '') : undefined

/** The `format` that `make` takes for every paper. The documents' own downloads differ by kind (`screenFormat`). */
const FOR_SCREEN = 1

/** Has a paper made. Undefined if that failed, or if the code names no paper of a case. */
export async function makeWrit({ code = '', gpId = '', writId = '' }: CaseWrit) {
  const path = writPath(code)
  if (!path) return undefined
  const reply = await writOperations.make({ ...path, gpId, id: writId, format: FOR_SCREEN })
  return ok(reply) ? reply.data : undefined
}
