import type { DocumentKindName } from '@/rules/documentKinds'
import type { Envelope } from '../operation'
import { proofImageApi } from './extraction'
import { photocopyApi } from './photocopy'

/** Of a signature: the fields of its record, with the id of that. */
type Sent = Record<string, string | undefined>

const WITNESS = 1
const PARTY = 2

/** Kinds that don't take a signature like any other field of their record. */
export const signatureOperations: Partial<Record<DocumentKindName, (sent: Sent) => Promise<Envelope>>> = {
  extractionSheet: ({ gpProofImageId = '', sign, witnessSign, signContent, updateTime }) =>
    proofImageApi.sign({
      gpProofImageId,
      sign: sign ?? witnessSign ?? '',
      signContent,
      signType: sign ? PARTY : WITNESS,
      updateTime,
    }),
  photocopy: ({ gpProofPhotocopyId, gpId, sign, signContent, otherSignContent }) =>
    photocopyApi.save([{ gpProofPhotocopyId, gpId, sign, signContent, otherSignContent }]),
  photocopies: ({ gpId = '', sign = '', signContent, otherSignContent }) =>
    photocopyApi.manySign({ gpId, sign, signContent, otherSignContent }),
}
