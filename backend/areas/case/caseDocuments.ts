import type { DocumentApi, DocumentRow, PaperAnswer, Saved } from '@/api/case/documentApi'
import type { CaseReference } from '@/api/case/investigation'
import type { Dated, Operation, PageQuery } from '@/api/operation'
import { kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { withSigningDays, hashOfWords, type Paper } from '../../documents/papers/paper'
import { answer, page, refuse, type Sent } from '../../server/answer'
import { collection, type Collection } from '../../server/collection'
import { removeStoredFile, storedPath } from '../../server/files'
import { now } from '../../server/now'
import { refuseUnlessMayChange, refuseUnlessMayDelete, mayChange, mayDelete } from '../../server/rights'
import { refuseIfChanged } from '../../server/unchanged'
import type { Account } from '../accounts'
import { addSealable } from '../workflow/seals'
import { documentSigning, endTimeOf, APPROVAL_RUNNING, textOf } from './documentSigning'
import { readCaseInfo, recordsOfCase, type CaseInfo } from './caseInfo'
import { storePaper, paperOnForm, refuseUnlessPrintable, type PaperFile } from './keptPaper'

/** What the back end keeps beside the fields that officers fill in. */
interface BackEndFields extends CaseReference {
  id: string
  unitId: string
  createById: string
  createTime: string
  updateById: string
  updateTime: string
  /** 1 not sealed, 2 its approval runs, 3 sealed. */
  examineStatus: number
  /** The address of the unit's seal, once that stands on the paper. */
  seal?: string
  sealTime?: string
  file?: PaperFile
  /** What the paper says, once somebody has signed or sealed it. */
  words?: Paper
  /** The day of each signature, by its address, where the kind has no field for it. */
  signedOn?: Record<string, string>
}

export type StoredDocument<R> = Partial<R> & BackEndFields

interface DocumentSettings<R> {
  sample?: () => StoredDocument<R>[]
  /** What the list of a case shows of one. */
  row(record: StoredDocument<R>): Partial<DocumentRow>
  paper(record: StoredDocument<R>): Paper
  /** Of an empty record, whose paper is the unit's printed form: what says that nothing is ticked. */
  emptyForm?: Partial<R>
  /** Puts right what arrives, or refuses it; `stored` is the document as it was. */
  accept?(
    sent: Partial<R>,
    about: { caseInfo: CaseInfo; user: Account; stored?: StoredDocument<R> },
  ): Partial<R>
  /** What changes once a document has its id, such as the ids of its rows. */
  afterSave?(record: StoredDocument<R>, user: Account): Partial<R> | undefined
  /** What is answered beside the record's own fields. */
  extraFields?(record: StoredDocument<R>): Partial<R>
  /** Why it can be neither changed nor deleted any more, although its officers might. */
  whyFixed?(record: StoredDocument<R>): string | undefined
  /** Which of the case's documents a list shows, where it asks for some only. */
  filterList?(records: StoredDocument<R>[], query: Partial<Record<keyof R, string>>): StoredDocument<R>[]
  /** What the paper still lacks before the unit can put its seal under it. */
  missingForSeal?(record: StoredDocument<R>): string | undefined
  /** Only its place is known: it is no document yet. */
  isPlaceholder?(record: StoredDocument<R>): boolean
  /** What goes with a deleted one. */
  onDelete?(id: string): void
}

export interface CaseDocuments<R> {
  /** To be read: `save` and `remove` below mind the signatures. */
  records: Omit<Collection<StoredDocument<R>>, 'save' | 'remove'>
  /** The document with its case, for officers of the unit; ends the operation otherwise. */
  read(id: string | undefined, user: Account): { record: StoredDocument<R>; caseInfo: CaseInfo }
  /** The same for who may change it, and while no approval runs. */
  readToChange(id: string | undefined, user: Account): { record: StoredDocument<R>; caseInfo: CaseInfo }
  save(sent: Partial<R>, user: Account): StoredDocument<R>
  /** What an officer sends: most kinds are signed by a save that brings a signature. */
  signOrSave(sent: Partial<R>, user: Account): StoredDocument<R>
  remove(id: string, user: Account): void
}

interface AnyDocuments {
  ofCase(caseInfo: CaseInfo): BackEndFields[]
  /** What the list of a case shows of one. */
  row(record: BackEndFields): Partial<DocumentRow>
  paper(id: string, user: Account): Promise<string>
  remove(caseInfo: CaseInfo): void
}

const documentsByKind = new Map<DocumentKindName, AnyDocuments>()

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

/** How a seal was approved is asked for by a document's id alone, so that each kind has ids of its own. */
const ID_SPAN = 1_000_000

/** Answers what every kind of document does: list, read, save, sign, delete, show as a paper. */
export function caseDocuments<R extends object>(
  name: DocumentKindName,
  api: Omit<DocumentApi<R>, 'save'> & { save?: Operation<Partial<R> & Dated, Saved<R> | string> },
  settings: DocumentSettings<R>,
): CaseDocuments<R> {
  type Stored = StoredDocument<R>
  const kind = kindOf(name)
  const records = collection<Stored>(`document.${name}`, settings.sample ?? (() => []), 'id', {
    lastSample: kind.sealed && kind.number * ID_SPAN,
    signatures: kind.signers.map((signer) => signer.field as keyof Stored),
  })
  const of = (caseInfo: CaseInfo) => recordsOfCase<Stored>(records, caseInfo)
  const drawn = (record: Stored) => withSigningDays(settings.paper(record), record.signedOn)

  const signing = documentSigning(name, records, drawn)

  const idIn = (sent: Partial<R>) => textOf(sent, kind.idField) || textOf(sent, 'id')

  /** Why it stays as it is for now. Goods lists say it by a number, decisions with the reason. */
  function links(record: Stored) {
    const why = record.examineStatus === 2 ? APPROVAL_RUNNING : settings.whyFixed?.(record)
    return { beLinkd: !!why, beLinkdStr: why ?? '', isExistsRel: why ? 1 : 0 }
  }

  function refuseIfLinked(record: Stored) {
    const why = settings.whyFixed?.(record)
    if (why) refuse(why, 'A0600')
  }

  function shown(record: Stored, caseInfo: CaseInfo, user: Account): R {
    return {
      ...record,
      ...links(record),
      ...settings.extraFields?.(record),
      [kind.idField]: record.id,
      showUpdate: mayChange(caseInfo, user) ? 1 : 2,
    } as unknown as R
  }

  function read(id: string | undefined, user: Account) {
    const record = records.get(id) ?? refuse('文书不存在')
    return { record, caseInfo: readCaseInfo(record, user) }
  }

  function readToChange(id: string | undefined, user: Account) {
    const found = read(id, user)
    refuseUnlessMayChange(found.caseInfo, user)
    if (found.record.examineStatus === 2) refuse(APPROVAL_RUNNING)
    return found
  }

  function sign(sent: Partial<R>, user: Account) {
    const { record, caseInfo } = read(idIn(sent), user)
    refuseUnlessMayChange(caseInfo, user)
    refuseIfChanged(record, (sent as Dated).updateTime, user)
    return signing.sign(sent, record)
  }

  function save(sent: Partial<R>, user: Account): Stored {
    const id = idIn(sent)
    const known = id ? read(id, user) : undefined
    const caseInfo = known?.caseInfo ?? readCaseInfo(sent, user)
    refuseUnlessMayChange(caseInfo, user)
    // The form shows what a colleague wrote beside what its officer typed.
    refuseIfChanged(known?.record, (sent as Dated).updateTime, user, '请核对后再保存')

    const own = Object.fromEntries(
      Object.entries(sent).filter(
        ([field]) => ![...backEndFields, ...signing.fields, 'id', kind.idField].includes(field),
      ),
    ) as Partial<R>
    const before = known?.record
    const next = {
      ...(before ?? {
        unitId: caseInfo.unitId,
        createById: user.id,
        createTime: now(),
        examineStatus: 1,
      }),
      ...(settings.accept?.(own, { caseInfo, user, stored: before }) ?? own),
      gpId: caseInfo.gpId,
      simpleProcedureId: caseInfo.simpleProcedureId,
      updateById: user.id,
      updateTime: now(),
    } as Stored
    const changed = before && hashOfWords(settings.paper(before)) !== hashOfWords(settings.paper(next))
    if (changed && before.examineStatus === 2) refuse(APPROVAL_RUNNING)
    if (changed) refuseIfLinked(before)
    const saved = changed ? signing.saveUnsigned(next) : records.save(next)
    const more = settings.afterSave?.(saved, user)
    return more ? records.save({ ...saved, ...more }) : saved
  }

  const signOrSave = (sent: Partial<R>, user: Account) =>
    (signing.signersIn(sent, records.get(idIn(sent))).length ? sign : save)(sent, user)

  function remove(record: Stored) {
    if (record.file) removeStoredFile(storedPath(record.file.address))
    settings.onDelete?.(record.id)
    records.remove(record.id)
  }

  function erase(id: string, user: Account) {
    const { record, caseInfo } = read(id, user)
    refuseUnlessMayDelete(user, record, caseInfo)
    if (record.examineStatus === 2) refuse('文书审批中，不能删除')
    refuseIfLinked(record)
    remove(record)
  }

  async function paper(id: string, user: Account, onForm = false) {
    const { record } = read(id, user)
    const made = drawn(record)
    if (onForm) return paperOnForm(made, settings.paper((settings.emptyForm ?? {}) as Stored), kind.name)
    refuseUnlessPrintable(made)
    const file = await storePaper(made, kind.name, record)
    // The record may have gone on while the paper was made.
    if (file !== record.file && records.get(id)) records.save({ id, file } as Partial<Stored>)
    return file.address
  }

  documentsByKind.set(name, {
    ofCase: (caseInfo) => of(caseInfo).filter((one) => !settings.isPlaceholder?.(one)),
    row: (record) => settings.row(record as unknown as Stored),
    paper,
    remove: (caseInfo) => of(caseInfo).forEach(remove),
  })

  if (kind.sealed)
    addSealable(kind.code, {
      find: (id) => records.get(id),
      mayAsk(id, user) {
        const { caseInfo, record } = read(id, user)
        const lack = settings.missingForSeal?.(record)
        return lack ? refuse(lack) : mayChange(caseInfo, user)
      },
      change: (id, change) => void signing.saveSigning(records.get(id)!, change),
      paper,
    })

  answer(api.list, ({ params, user }) => {
    const caseInfo = readCaseInfo(params as CaseReference, user)
    const showUpdate = mayChange(caseInfo, user) ? 1 : 2
    const all = of(caseInfo)
    const wanted = settings.filterList?.(all, params as Partial<Record<keyof R, string>>) ?? all.reverse()
    const rows = kind.paged ? page(wanted, params as Sent<PageQuery>).records : wanted
    return rows.map((record) => ({
      ...settings.row(record),
      ...links(record),
      [kind.idField]: record.id,
      createTime: record.createTime,
      examineStatus: record.examineStatus,
      showUpdate,
      showDelete: mayDelete(user, record, caseInfo) ? 1 : 2,
    }))
  })
  answer(api.detail, ({ params, user }) => {
    const { record, caseInfo } = read((params as { id: string }).id, user)
    return shown(record, caseInfo, user)
  })
  if (api.save)
    answer(api.save, ({ params, user }) => {
      const { id } = signOrSave(params as Partial<R>, user)
      return kind.savesToId ? id : ({ [kind.idField]: id } as unknown as Saved<R>)
    })
  if (api.sign) answer(api.sign, ({ params, user }) => void signOrSave(params as Partial<R>, user))
  answer(api.delete, ({ params, user }) => {
    const { id, ids = id } = params as { id?: string; ids?: string }
    for (const one of (ids ?? '').split(',')) erase(one, user)
  })
  answer(api.download, async ({ params, user }): Promise<PaperAnswer> => {
    const { id, format } = params as { id: string; format?: string }
    const onForm = kind.overprint?.operation === 'download' && Number(format) === kind.overprint.format
    const address = await paper(id, user, onForm)
    if (!kind.closesOpenEnd) return address
    return { viewPath: address, endTime: endTimeOf(read(id, user).record) }
  })

  if (api.downloadTaoDa)
    answer(api.downloadTaoDa, ({ params, user }) => paper((params as { id: string }).id, user, true))

  return { records, read, readToChange, save, signOrSave, remove: erase }
}

/** The documents of a case, the kinds without any left out. */
export const documentsOfCase = (caseInfo: CaseInfo) =>
  [...documentsByKind].flatMap(([name, { ofCase, row }]) => {
    const found = ofCase(caseInfo)
    return found.length
      ? [{ kind: kindOf(name), records: found.map((one) => ({ ...one, row: row(one) })) }]
      : []
  })

/** The address of a document's paper, found by what its kind is called on the wire. */
export function paperOf(code: string, id: string, user: Account) {
  const [, documents] = [...documentsByKind].find(([name]) => kindOf(name).code === code) ?? []
  return documents?.paper(id, user) ?? refuse('文书不存在')
}

/** How many documents of each kind a case has, and how many of them are sealed, as its hub reads them. */
export function countDocuments(caseInfo: CaseInfo) {
  const counts: Record<string, number> = {}
  for (const [name, documents] of documentsByKind) {
    const { counted, sealsCounted } = kindOf(name)
    const found = documents.ofCase(caseInfo)
    if (counted) counts[counted] = found.length
    if (sealsCounted) counts[sealsCounted] = found.filter((one) => one.seal).length
  }
  return counts
}

/** With a case go its documents and their files. */
export function removeDocuments(caseInfo: CaseInfo) {
  for (const documents of documentsByKind.values()) documents.remove(caseInfo)
}
