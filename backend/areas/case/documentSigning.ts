import { emptiedSignatures, hasSignature, kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { sealStates } from '@/rules/sealProcess'
import { paperAtSigning, type Paper } from '../../documents/papers/paper'
import { refuse } from '../../server/answer'
import type { Collection } from '../../server/collection'
import { areFileStoreAddresses } from '../../server/files'
import { now } from '../../server/now'
import type { StoredDocument } from './caseDocuments'

export const APPROVAL_RUNNING = '文书审批中，不能修改'

export const textOf = (record: object | undefined, field: string) =>
  ((record as Record<string, unknown> | undefined)?.[field] ?? '') as string

/**
 * When an inquiry, inspection or sealing ended. If no officer has filled that in, the time when its paper was shown or
 * signed counts. On another day than that of the start, or before a start typed in advance, the end stays open.
 */
export function endTimeOf(record: object, shownAt = '') {
  const storedEnd = textOf(record, 'endTime')
  if (storedEnd) return storedEnd
  const end = shownAt || now().slice(0, 16)
  const start = textOf(record, 'startTime').slice(0, end.length)
  const isSameDay = end.slice(0, 10) === start.slice(0, 10)
  return isSameDay && end >= start ? end : ''
}

/** Puts signatures and the seal on the documents of a kind, and takes them off. */
export function documentSigning<R extends object>(
  name: DocumentKindName,
  records: Collection<StoredDocument<R>>,
  drawPaper: (record: StoredDocument<R>) => Paper,
) {
  type Stored = StoredDocument<R>
  const kind = kindOf(name)
  /** Empties all signatures with their dates, and the party's confirmation. */
  const emptiedSigning = { ...emptiedSignatures(kind), verify: '' }
  /** The fields with the signatures, with their dates, and with the party's confirmation. */
  const fieldsOfSigning = Object.keys(emptiedSigning)

  /** The signers whose signature is new in this request. */
  const newSignersIn = (sent: Partial<R>, record: Stored | undefined) =>
    kind.signers.filter(({ field }) => textOf(sent, field) && textOf(sent, field) !== textOf(record, field))

  /**
   * Saves a change of signatures or seal, together with the whole paper as it is then signed (`words`). If the document
   * bears a signature or the seal already, the stored words stay, and the new signature or seal is put on them
   * (`paperAtSigning`).
   */
  function saveSigning(record: Stored, change: { seal?: string; [field: string]: unknown }) {
    const isNewlySealed = change.seal && !record.seal
    const next = { ...record, ...change, ...(isNewlySealed && { sealTime: now() }) }
    const paperBefore = drawPaper(record)
    const paperAfter = drawPaper(next)
    // `paperBefore` shows whether somebody had signed or sealed already: only then the stored words count.
    const words = paperAtSigning(paperBefore, record.words, paperAfter)
    return records.save({ ...next, words })
  }

  /**
   * Signs the document as it is stored. So only the signatures, what the signers declared with them, and the `endTime`
   * that the app got together with the paper are taken from the request.
   */
  function sign(sent: Partial<R>, record: Stored): Stored {
    // The first signer is the party, or whoever accepts the document for it. The opinion that came with his signature
    // stays when a witness signs later.
    const partyField = kind.signers[0].field
    const keepsPartyOpinion = textOf(record, partyField) && !textOf(sent, partyField)
    const opinionFields = keepsPartyOpinion ? [] : ['signContent', 'otherSignContent']
    const change: Record<string, string> = {}
    for (const field of [...fieldsOfSigning, ...opinionFields, 'receiverRelation'])
      if (field in sent) change[field] = textOf(sent, field)

    // A removed signature is sent as an empty text, which passes.
    const pictures = kind.signers.map(({ field }) => textOf(change, field)).join()
    if (!areFileStoreAddresses(pictures, 'evidenceSign/')) refuse('签名失败')
    /** Whether a signature that stands on the document, its date or the confirmation would be changed or removed. */
    const changesGivenSignature = fieldsOfSigning.some(
      (field) => textOf(record, field) && field in change && change[field] !== textOf(record, field),
    )
    // While the approval of the seal runs, and once the document is sealed, a missing signature may still be
    // added, but none can be replaced.
    if (record.examineStatus !== sealStates.none && changesGivenSignature)
      refuse(record.examineStatus === sealStates.running ? APPROVAL_RUNNING : '文书已盖章，不能更换签名')

    // Where the kind has no field for the day of a signature, the day is kept by the address of the signature's
    // picture.
    const signedOn = { ...record.signedOn }
    for (const { field, dateField } of newSignersIn(sent, record)) {
      const picture = textOf(sent, field)
      if (!dateField) signedOn[picture] = now().slice(0, 10)
    }
    // The app got this end together with the paper, and sends it back with the signature. The first signature settles
    // what the paper says, so that a later one doesn't change the end.
    const endTimeOfShownPaper = textOf(sent, 'endTime')
    const endTime = endTimeOf(record, endTimeOfShownPaper)
    const settlesEnd = kind.closesOpenEnd && !hasSignature(kind, record)
    // Only a receipt of delivery has `receiverRelation`: how its one signer is related to the party. If somebody else
    // signs in his place, the stored words name the wrong relation. So the stored words are dropped, and `saveSigning`
    // stores the paper as it reads now. No other signature or seal depends on them: a receipt has neither.
    const bringsRelation = 'receiverRelation' in change
    const words = bringsRelation ? undefined : record.words
    return saveSigning({ ...record, words }, { ...change, signedOn, ...(settlesEnd && { endTime }) })
  }

  /**
   * Saves a document whose words have changed: nobody has signed or sealed the new ones. The old `words` may stay: they
   * don't count while the document bears neither signature nor seal, and the next one replaces them. `records.save`
   * refuses if the officer hasn't agreed to lose the signatures.
   */
  const saveUnsigned = (record: Stored): Stored =>
    records.save({ ...record, ...emptiedSigning, examineStatus: sealStates.none, seal: '' })

  return { fieldsOfSigning, saveSigning, sign, newSignersIn, saveUnsigned }
}
