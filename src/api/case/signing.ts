import type { DocumentKindName } from '@/rules/documentKinds'
import type { Envelope } from '../operation'
import { proofImageApi } from './extraction'
import { photocopyApi } from './photocopy'

/** The fields of a document that a signature sets, with the document's id and the `updateTime` of what was signed. */
type SignatureFields = Record<string, string | undefined>

const WITNESS = 1
const PARTY = 2

/** How a signature is sent, for the kinds where neither `sign` nor `save` of `DocumentApi` takes it. */
export const signatureOperations: Partial<
  Record<DocumentKindName, (sent: SignatureFields) => Promise<Envelope>>
> = {
  extractionSheet: ({ gpProofImageId = '', sign, witnessSign, signContent, updateTime }) =>
    proofImageApi.sign({
      gpProofImageId,
      sign: sign || witnessSign || '',
      signContent,
      signType: sign ? PARTY : WITNESS,
      updateTime,
    }),
  photocopy: ({ gpProofPhotocopyId, gpId, sign, signContent, otherSignContent }) =>
    photocopyApi.save([{ gpProofPhotocopyId, gpId, sign, signContent, otherSignContent }]),
  // One signature for all copies of the case.
  photocopies: ({ gpId = '', sign = '', signContent, otherSignContent }) =>
    photocopyApi.manySign({ gpId, sign, signContent, otherSignContent }),
}
