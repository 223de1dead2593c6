import { get, getToChange, post } from '../operation'
import { LAW_PATH } from '../paths'
import { documentApi } from './documentApi'
import type { CaseReference } from './investigation'
import type { Template } from './template'

/**
 * Copies of papers as evidence. They are made on the desktop and have no page of their own here. The pages that show
 * and sign any document could do so for them, but nothing opens those for a copy.
 */
export interface Photocopy extends CaseReference {
  gpProofPhotocopyId: string
  typeName: string
  /** The addresses of the copies, joined by ",". */
  images: string
  sign?: string
  /** What the signer says about them: the number of an opinion, as in `rules/evidenceOpinion.ts`. */
  signContent?: string
  /** The signer's own words, if his opinion is 其他. */
  otherSignContent?: string
}

const PHOTOCOPY = LAW_PATH + '/app/general/proof/gpProofPhotocopy/'

export const photocopyApi = {
  ...documentApi<Photocopy>('photocopy'),
  /** Saves or signs several copies at a time. The signing pages would send a single one, as a list. */
  save: post<Partial<Photocopy>[], void>(PHOTOCOPY + 'save'),
  /** The templates that the officer may use: his own, the official ones, and those shared in his unit. */
  templatePhotocopy: get<void, Template[]>(LAW_PATH + '/template/photocopy/gpTemplatePhotocopy/listBySelf'),
  /** All copies of a case on one paper. `id` is that of the case. */
  manyDownload: get<{ id: string }, string>(PHOTOCOPY + 'manyDownload'),
  /** Puts one signature under all copies of a case. */
  manySign: getToChange<
    { gpId: string; sign: string; signContent?: string; otherSignContent?: string },
    void
  >(PHOTOCOPY + 'manySign'),
}
