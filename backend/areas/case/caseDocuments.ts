import type { DocumentApi, DocumentRow, PaperAnswer, Saved } from '@/api/case/documentApi'
import type { CaseReference } from '@/api/case/investigation'
import type { WithUpdateTime, Operation, PageQuery } from '@/api/operation'
import { kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { sealStates } from '@/rules/sealProcess'
import { withSigningDays, hashOfWords, type Paper } from '../../documents/papers/paper'
import { answer, page, refuse, type Sent } from '../../server/answer'
import { collection, type Collection } from '../../server/collection'
import { removeStoredFile, storedPath } from '../../server/files'
import { now, timeOfChange } from '../../server/now'
import {
  mayChange,
  mayDelete,
  refuseUnlessMayChange,
  refuseUnlessMayDelete,
  showUpdateFor,
} from '../../server/rights'
import { refuseIfChanged } from '../../server/unchanged'
import type { Account } from '../accounts'
import { addSealable } from '../workflow/seals'
import { documentSigning, endTimeOf, APPROVAL_RUNNING, textOf } from './documentSigning'
import { requireCaseInfo, recordsOfCase, type CaseInfo } from './caseInfo'
import { storePaper, storeOverprint, refuseUnlessPrintable, type PaperFile } from './keptPaper'

interface BackEndFields extends CaseReference {
  id: string
  unitId: string
  createById: string
  createTime: string
  updateById: string
  updateTime: string
  /** One of `sealStates`. */
  examineStatus: number
  /** The address of the unit's seal, once that stands on the paper. */
  seal?: string
  sealTime?: string
  file?: PaperFile
  /** The paper as it was signed or sealed: later versions of this system may word it otherwise. */
  words?: Paper
  /** The day of each signature, by its address, where the kind has no field for it. */
  signedOn?: Record<string, string>
}

export type StoredDocument<R> = Partial<R> & BackEndFields

interface DocumentSettings<R> {
  sample?: () => StoredDocument<R>[]
  /** The fields of a document that the list of its case shows. */
  row(record: StoredDocument<R>): Partial<DocumentRow>
  paper(record: StoredDocument<R>): Paper
  /**
   * The unit's printed form is drawn as the paper of an empty record. Where the paper of such a record would tick a
   * box, this holds the values with which it ticks none.
   */
  blankPaperValues?: Partial<R>
  /**
   * Puts right what an officer sends, or refuses it. `stored` is the document before this save; a new document has
   * none.
   */
  accept?(
    sent: Partial<R>,
    context: { caseInfo: CaseInfo; user: Account; stored?: StoredDocument<R> },
  ): Partial<R>
  /**
   * Runs after a save, when the document has its id. The fields that it answers, such as rows with ids, are stored too.
   * If it refuses the document, the save is undone.
   */
  afterSave?(record: StoredDocument<R>, user: Account): Partial<R> | undefined
  /** Fields that the app gets but that aren't stored. */
  extraFields?(record: StoredDocument<R>): Partial<R>
  /**
   * The reason why even its officers can neither change the words of its paper nor delete it any more. It can still be
   * signed.
   */
  whyLocked?(record: StoredDocument<R>): string | undefined
  /** For lists that ask for some of the case's documents only, or in an order of their own. */
  filterList?(records: StoredDocument<R>[], query: Partial<Record<keyof R, string>>): StoredDocument<R>[]
  /** Tells the officer what to fill in before the unit can seal the document. */
  missingForSeal?(record: StoredDocument<R>): string | undefined
  /** The record only reserves a place for evidence, and doesn't count as a document yet. */
  isPlaceholder?(record: StoredDocument<R>): boolean
  /** Removes what is stored elsewhere for a document, before the document itself is deleted. */
  onDelete?(id: string): void
}

export interface CaseDocuments<R> {
  /** For reading only. To change them, use `save` and `remove` below, which mind signatures and seals. */
  records: Omit<Collection<StoredDocument<R>>, 'save' | 'remove'>
  /** The document with its case. Ends the operation if the officer is of another unit. */
  read(id: string | undefined, user: Account): { record: StoredDocument<R>; caseInfo: CaseInfo }
  /** The same, but also ends the operation if he may not change the document, or if its approval runs. */
  readToChange(id: string | undefined, user: Account): { record: StoredDocument<R>; caseInfo: CaseInfo }
  /**
   * Saves the fields that an officer fills in; signatures among them are ignored. If the paper then has other words,
   * the document loses its signatures and its seal, or the save is refused if the officer hasn't agreed to lose
   * signatures.
   */
  save(sent: Partial<R>, user: Account): StoredDocument<R>
  /**
   * Most kinds are signed by their operation `save`. If the request brings a new signature, only what belongs to the
   * signing is stored, and otherwise the fields that an officer fills in. A new document that brings a signature
   * already is refused.
   */
  signOrSave(sent: Partial<R>, user: Account): StoredDocument<R>
  remove(id: string, user: Account): void
}

/** The documents of one kind, for whoever deals with all kinds. */
interface DocumentsOfKind {
  /** Without placeholders for evidence. */
  ofCase(caseInfo: CaseInfo): BackEndFields[]
  row(record: BackEndFields): Partial<DocumentRow>
  /** The address of a document's paper. */
  paper(id: string, user: Account): Promise<string>
  /** Removes placeholders, too. */
  removeOfCase(caseInfo: CaseInfo): void
}

const documentsByKind = new Map<DocumentKindName, DocumentsOfKind>()

/** Nobody sets these fields by sending them. */
const backEndFields = [
  'unitId',
  'createById',
  'createTime',
  'updateById',
  'updateTime',
  'examineStatus',
  'seal',
  'sealTime',
  'file',
  'words',
  'signedOn',
]

/**
 * The app asks for the history of a seal's approval by the document's id alone, without its kind. Ids of sealed kinds
 * therefore never overlap: new documents of each kind begin at a million of its own, and no two sealed samples have the
 * same id.
 */
const ID_SPAN = 1_000_000

/** Answers what every kind of document does: list, read, save, sign, delete, show as a paper. */
export function caseDocuments<R extends object>(
  name: DocumentKindName,
  /** `save` is missing where the kind's own file answers it. A kind with `savesToId` answers the bare id. */
  api: Omit<DocumentApi<R>, 'save'> & { save?: Operation<Partial<R> & WithUpdateTime, Saved<R> | string> },
  settings: DocumentSettings<R>,
): CaseDocuments<R> {
  type Stored = StoredDocument<R>
  const kind = kindOf(name)
  const records = collection<Stored>(`document.${name}`, settings.sample ?? (() => []), 'id', {
    idsAfter: kind.sealed ? kind.number * ID_SPAN : undefined,
    // The collection never removes these by itself. It refuses a save that empties one, unless the officer has agreed.
    signatures: kind.signers.map((signer) => signer.field as keyof Stored),
  })
  const documentsOf = (caseInfo: CaseInfo) => recordsOfCase<Stored>(records, caseInfo)
  const drawPaper = (record: Stored) => withSigningDays(settings.paper(record), record.signedOn)

  const signing = documentSigning(name, records, drawPaper)

  /**
   * The app sends the id in the kind's own field. `documentLines.ts`, which saves documents with changed products or
   * questions, passes it as `id`.
   */
  const idIn = (sent: Partial<R>) => textOf(sent, kind.idField) || textOf(sent, 'id')

  /**
   * Tells the app whether and why the document is locked for now. For a list of goods the app also reads `isExistsRel`.
   */
  function lockNotice(record: Stored) {
    const reason =
      record.examineStatus === sealStates.running ? APPROVAL_RUNNING : settings.whyLocked?.(record)
    return { beLinkd: !!reason, beLinkdStr: reason ?? '', isExistsRel: reason ? 1 : 0 }
  }

  /**
   * Refuses because of `whyLocked` alone. Callers test for a running approval themselves, each with its own message.
   */
  function refuseIfLocked(record: Stored) {
    const reason = settings.whyLocked?.(record)
    // The contract has this code for a record that can't be deleted. A refused change gets the same one.
    if (reason) refuse(reason, 'A0600')
  }

  function shownDocument(record: Stored, caseInfo: CaseInfo, user: Account): R {
    return {
      ...record,
      ...lockNotice(record),
      ...settings.extraFields?.(record),
      [kind.idField]: record.id,
      showUpdate: showUpdateFor(caseInfo, user),
    } as unknown as R
  }

  function read(id: string | undefined, user: Account) {
    const record = records.get(id) ?? refuse('文书不存在')
    return { record, caseInfo: requireCaseInfo(record, user) }
  }

  function readToChange(id: string | undefined, user: Account) {
    const { record, caseInfo } = read(id, user)
    refuseUnlessMayChange(caseInfo, user)
    if (record.examineStatus === sealStates.running) refuse(APPROVAL_RUNNING)
    return { record, caseInfo }
  }

  /**
   * Stores the signatures with what the signers declared beside them, such as an opinion on the evidence. If the record
   * has no end time yet, the one that `api.download` proposed is stored, too. All other fields of the request are
   * ignored.
   */
  function sign(sent: Partial<R>, user: Account) {
    const { record, caseInfo } = read(idIn(sent), user)
    refuseUnlessMayChange(caseInfo, user)
    refuseIfChanged(record, (sent as WithUpdateTime).updateTime, user)
    return signing.sign(sent, record)
  }

  /** Signatures have their own way: `sign`. */
  function fillableFields(sent: Partial<R>) {
    const notFillable = [...backEndFields, ...signing.fieldsOfSigning, 'id', kind.idField]
    const entries = Object.entries(sent).filter(([field]) => !notFillable.includes(field))
    return Object.fromEntries(entries) as Partial<R>
  }

  function save(sent: Partial<R>, user: Account): Stored {
    const id = idIn(sent)
    const stored = id ? read(id, user) : undefined
    const storedRecord = stored?.record
    const caseInfo = stored?.caseInfo ?? requireCaseInfo(sent, user)
    refuseUnlessMayChange(caseInfo, user)
    // The usual advice is to open the record again. Here the officer needn't: when he saves once more, the form reads
    // what his colleague wrote and shows it to him.
    refuseIfChanged(storedRecord, (sent as WithUpdateTime).updateTime, user, '请核对后再保存')

    const filledIn = fillableFields(sent)
    const accepted = settings.accept?.(filledIn, { caseInfo, user, stored: storedRecord }) ?? filledIn
    const fieldsOfNew = {
      unitId: caseInfo.unitId,
      createById: user.id,
      createTime: now(),
      examineStatus: sealStates.none,
    }
    const next = {
      ...(storedRecord ?? fieldsOfNew),
      ...accepted,
      gpId: caseInfo.gpId,
      simpleProcedureId: caseInfo.simpleProcedureId,
      updateById: user.id,
      updateTime: timeOfChange(storedRecord?.updateTime),
    } as Stored

    // Signatures, seal and approval hold for what the paper says: only a change of its words touches them.
    // `saveUnsigned` refuses if the officer hasn't agreed to lose the signatures.
    const hasOtherWords =
      storedRecord && hashOfWords(drawPaper(storedRecord)) !== hashOfWords(drawPaper(next))
    if (hasOtherWords && storedRecord.examineStatus === sealStates.running) refuse(APPROVAL_RUNNING)
    if (hasOtherWords) refuseIfLocked(storedRecord)
    const saved = hasOtherWords ? signing.saveUnsigned(next) : records.save(next)
    const fieldsWithIds = settings.afterSave?.(saved, user)
    return fieldsWithIds ? records.save({ ...saved, ...fieldsWithIds }) : saved
  }

  function signOrSave(sent: Partial<R>, user: Account) {
    const newSigners = signing.newSignersIn(sent, records.get(idIn(sent)))
    // A new document has no id yet, so `sign` refuses it.
    return newSigners.length ? sign(sent, user) : save(sent, user)
  }

  /**
   * Removes a document, even a signed one, with its latest file, without looking at anybody's rights. Earlier signed
   * files stay as a proof. The latest file is deleted only when the operation has succeeded.
   */
  function remove(record: Stored) {
    if (record.file) removeStoredFile(storedPath(record.file.address))
    settings.onDelete?.(record.id)
    records.remove(record.id)
  }

  function removeForUser(id: string, user: Account) {
    const { record, caseInfo } = read(id, user)
    refuseUnlessMayDelete(user, record, caseInfo)
    if (record.examineStatus === sealStates.running) refuse('文书审批中，不能删除')
    refuseIfLocked(record)
    remove(record)
  }

  /**
   * Answers the address of the document's paper, which is made anew if it has changed. With `asOverprint`, it is the
   * address of a sheet that has only the words for the gaps of the unit's printed form.
   */
  async function paperAddress(id: string, user: Account, asOverprint = false) {
    const { record } = read(id, user)
    const paper = drawPaper(record)
    if (asOverprint) {
      const emptyForm = settings.paper((settings.blankPaperValues ?? {}) as Stored)
      return storeOverprint(paper, emptyForm, kind.name)
    }
    refuseUnlessPrintable(paper)
    // If the document is signed or sealed, `storePaper` prints the words that the record stored then (`record.words`).
    const file = await storePaper(paper, kind.name, record)
    // While the paper was made, somebody may have changed the document or deleted it. So only the file is saved: `save`
    // merges it into the record as it is now.
    if (file !== record.file && records.get(id)) records.save({ id, file } as Partial<Stored>)
    return file.address
  }

  documentsByKind.set(name, {
    ofCase: (caseInfo) => documentsOf(caseInfo).filter((one) => !settings.isPlaceholder?.(one)),
    row: (record) => settings.row(record as unknown as Stored),
    paper: paperAddress,
    removeOfCase: (caseInfo) => documentsOf(caseInfo).forEach(remove),
  })

  if (kind.sealed)
    addSealable(kind.code, {
      find: (id) => records.get(id),
      // Refuses if something has to be filled in, and answers whether the officer has the right.
      mayRequestSeal(id, user) {
        const { caseInfo, record } = read(id, user)
        const missing = settings.missingForSeal?.(record)
        if (missing) refuse(missing)
        return mayChange(caseInfo, user)
      },
      // Runs whenever the approval or the seal changes. `saveSigning` also stores the words of the paper, so that they
      // stay as they were sealed.
      change(id, sealChange) {
        signing.saveSigning(records.get(id)!, sealChange)
      },
      paper: paperAddress,
    })

  answer(api.list, ({ params, user }) => {
    const caseInfo = requireCaseInfo(params as CaseReference, user)
    const showUpdate = showUpdateFor(caseInfo, user)
    const all = documentsOf(caseInfo)
    const query = params as Partial<Record<keyof R, string>>
    // Without an order of the kind's own, the document that was begun last comes first.
    const listed = settings.filterList ? settings.filterList(all, query) : all.reverse()
    // The app asks for some kinds page by page. Their answer, too, is a plain list of rows, without the total.
    const rows = kind.paged ? page(listed, params as Sent<PageQuery>).records : listed
    return rows.map((record) => ({
      ...settings.row(record),
      ...lockNotice(record),
      [kind.idField]: record.id,
      createTime: record.createTime,
      examineStatus: record.examineStatus,
      showUpdate,
      // 1: the officer may delete the document. 2: he may not.
      showDelete: mayDelete(user, record, caseInfo) ? 1 : 2,
    }))
  })
  answer(api.detail, ({ params, user }) => {
    const { record, caseInfo } = read((params as { id: string }).id, user)
    return shownDocument(record, caseInfo, user)
  })
  if (api.save)
    answer(api.save, ({ params, user }) => {
      const { id } = signOrSave(params as Partial<R>, user)
      return kind.savesToId ? id : ({ [kind.idField]: id } as unknown as Saved<R>)
    })
  // A request without a new signature is saved like one of `api.save`, with the fields that it brings.
  if (api.sign) answer(api.sign, ({ params, user }) => void signOrSave(params as Partial<R>, user))
  answer(api.delete, ({ params, user }) => {
    // Some kinds send one id, others several, joined by commas.
    const { id, ids } = params as { id?: string; ids?: string }
    const joinedIds = ids ?? id ?? ''
    for (const one of joinedIds.split(',')) removeForUser(one, user)
  })
  answer(api.download, async ({ params, user }): Promise<PaperAnswer> => {
    const { id, format } = params as { id: string; format?: string }
    // For some kinds the same operation makes the sheet for the printed form, if the app asks for it by `format`. For
    // others `downloadTaoDa` below does so.
    const asOverprint = kind.overprint?.operation === 'download' && Number(format) === kind.overprint.format
    const address = await paperAddress(id, user, asOverprint)
    if (!kind.closesOpenEnd) return address
    // The record may still lack the time at which the inquiry or inspection ended. Then the present time is proposed.
    // The app sends it back with the signature, and only then it is stored and printed.
    return { viewPath: address, endTime: endTimeOf(read(id, user).record) }
  })

  if (api.downloadTaoDa)
    answer(api.downloadTaoDa, ({ params, user }) => {
      const asOverprint = true
      return paperAddress((params as { id: string }).id, user, asOverprint)
    })

  return { records, read, readToChange, save, signOrSave, remove: removeForUser }
}

/** Kinds of which the case has no document are left out. */
export function documentsOfCase(caseInfo: CaseInfo) {
  const groups = []
  for (const [name, { ofCase, row }] of documentsByKind) {
    const records = ofCase(caseInfo).map((record) => ({ ...record, listRow: row(record) }))
    if (records.length) groups.push({ kind: kindOf(name), records })
  }
  return groups
}

/** `code` names the document's kind, as approvals do. */
export function paperAddressOf(code: string, id: string, user: Account) {
  for (const [name, documents] of documentsByKind)
    if (kindOf(name).code === code) return documents.paper(id, user)
  return refuse('文书不存在')
}

/** How many documents of each kind a case has, and how many of them bear the seal, by the names that its hub reads. */
export function countDocuments(caseInfo: CaseInfo) {
  const counts: Record<string, number> = {}
  for (const [name, { ofCase }] of documentsByKind) {
    const { counted, sealsCounted } = kindOf(name)
    const documents = ofCase(caseInfo)
    if (counted) counts[counted] = documents.length
    if (sealsCounted) counts[sealsCounted] = documents.filter((one) => one.seal).length
  }
  return counts
}

/** Removes all documents of a case, with their latest files. */
export function removeDocuments(caseInfo: CaseInfo) {
  for (const { removeOfCase } of documentsByKind.values()) removeOfCase(caseInfo)
}
