import { kindOf, noSignatures, type DocumentKindName } from '@/rules/documentKinds'
import { signedWords, type Paper } from '../../documents/papers/paper'
import { refuse } from '../../server/answer'
import type { Collection } from '../../server/collection'
import { areStoredFiles } from '../../server/files'
import { now } from '../../server/now'
import type { StoredDocument } from './caseDocuments'

export const APPROVAL_RUNNING = '文书审批中，不能修改'

export const textOf = (record: object | undefined, field: string) =>
  ((record as Record<string, unknown> | undefined)?.[field] ?? '') as string

/** An open end is when the paper was shown or signed, unless that was on another day: nobody asked all night. */
export function endTimeOf(record: object, shown = '') {
  const end = shown || now().slice(0, 16)
  const isSameDay = end.slice(0, 10) === textOf(record, 'startTime').slice(0, 10)
  return textOf(record, 'endTime') || (isSameDay ? end : '')
}

/** How the documents of a kind are signed and sealed, and lose both. */
export function documentSigning<R extends object>(
  name: DocumentKindName,
  records: Collection<StoredDocument<R>>,
  drawn: (record: StoredDocument<R>) => Paper,
) {
  type Stored = StoredDocument<R>
  const kind = kindOf(name)
  const none = { ...noSignatures(kind), verify: '' }
  const signatureFields = Object.keys(none)

  /** Who signs by this request. */
  const signersIn = (sent: Partial<R>, record: Stored | undefined) =>
    kind.signers.filter(({ field }) => textOf(sent, field) && textOf(sent, field) !== textOf(record, field))

  /** Puts a signature or the seal on. */
  function saveSigning(record: Stored, change: { seal?: string; [field: string]: unknown }) {
    const sealed = change.seal && !record.seal
    const next = { ...record, ...change, ...(sealed && { sealTime: now() }) }
    const words = signedWords(drawn(record), record.words, drawn(next))
    return records.save({ ...next, words })
  }

  /** A signature signs what is stored: nothing else is taken from the request that brings one. */
  function sign(sent: Partial<R>, record: Stored): Stored {
    const party = kind.signers[0].field
    // What the party has said with its signature a witness never replaces.
    const opinion = textOf(record, party) && !textOf(sent, party) ? [] : ['signContent', 'otherSignContent']
    const brought = [...signatureFields, ...opinion, 'receiverRelation'].filter((field) => field in sent)
    const change = Object.fromEntries(brought.map((field) => [field, textOf(sent, field)]))
    if (!areStoredFiles(kind.signers.map(({ field }) => textOf(change, field)).join(), 'evidenceSign/'))
      refuse('签名失败')
    const replaces = signatureFields.some(
      (field) => textOf(record, field) && field in change && change[field] !== textOf(record, field),
    )
    // A seal stands for what was signed when it was asked for.
    if (record.examineStatus !== 1 && replaces)
      refuse(record.examineStatus === 2 ? APPROVAL_RUNNING : '文书已盖章，不能更换签名')
    const undated = signersIn(sent, record).filter(({ dateField }) => !dateField)
    const today = Object.fromEntries(undated.map(({ field }) => [textOf(sent, field), now().slice(0, 10)]))
    const endTime = endTimeOf(record, textOf(sent, 'endTime'))
    // Who receives a document says among its words who he is: another one signs words of his own.
    const words = 'receiverRelation' in change ? undefined : record.words
    const signedOn = { ...record.signedOn, ...today }
    return saveSigning({ ...record, words }, { ...change, signedOn, ...(kind.closesOpenEnd && { endTime }) })
  }

  return {
    fields: signatureFields,
    saveSigning: saveSigning,
    sign,
    signersIn,
    /** Nobody has signed or sealed what it says now. */
    saveUnsigned: (record: Stored): Stored =>
      records.save({ ...record, ...none, examineStatus: 1, seal: '' }),
  }
}
