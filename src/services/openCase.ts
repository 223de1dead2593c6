import { gpBasicApi, type CaseChange, type CaseRecord, type CaseReference } from '@/api/case/investigation'
import type { SummaryFile } from '@/api/case/simple'
import type { OnsitePunish } from '@/api/onsitePunish'
import { ok, type Reply } from '@/api/operation'
import { unknownParty } from '@/rules/checkObject'
import { documentKinds, kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { storageTool } from '@/utils/storageTool'

/**
 * The case that the officer has open, and the document of it that he has open. Only this file reads and writes
 * the keys under which the phone keeps them.
 */

const { data } = storageTool

/** An open case is kept under one of these keys. Cases of the simple procedure have an older form, too. */
const keys = { investigation: 'proofCase', simple: 'summaryFilePro', older: 'summaryPro' } as const

/**
 * The key of the open document. Whether the officer may change it is stored apart, under the `rightKey` of its kind.
 * Some kinds share that key, so the right counts only for the document that is named here.
 */
const CURRENT_DOCUMENT = 'documentInHand'

export function openInvestigation(record: CaseRecord) {
  data.set(keys.investigation, record)
}

/** The open investigation is forgotten: otherwise it would go on counting as the current case. */
export function openSimpleCase(record: SummaryFile) {
  data.remove(keys.investigation)
  data.set(keys.simple, record)
}

/** Opens a fine on the spot in its older form, as a simple case, so that other pages need to know only that. */
export function openCaseInOlderForm(record: OnsitePunish) {
  forgetOpenCase()
  data.set(keys.older, {
    ...record,
    simpleObjectVO: record.gpOnsiteObject,
    // The older form lacks the next three fields. It has no steps, so it counts as at the first one.
    page: 1,
    gpProofImageTypeNames: '',
    gpProofSiterecordList: [],
  } satisfies SummaryFile)
}

export const currentInvestigation = () => data.get<CaseRecord>(keys.investigation)
export const currentSimpleCase = () => data.get<SummaryFile>(keys.simple) ?? data.get<SummaryFile>(keys.older)

/**
 * Saves a change of an investigation, mostly of the current one. Beside the changed fields, `gpId` and `id` are sent,
 * without which a back end would create another investigation, and `lawTypeCode`, which every save sends.
 */
export async function changeInvestigation(
  gpId: string,
  change: CaseChange,
): Promise<Reply<{ gpId: string }>> {
  let investigation = currentInvestigation()
  if (investigation?.gpId !== gpId) {
    const reply = await gpBasicApi.gpProofDetail({ gpId })
    if (!ok(reply)) return reply
    investigation = reply.data
  }
  const { id, lawTypeCode } = investigation
  return gpBasicApi.gpProofSave({ gpId, id, lawTypeCode, ...change })
}

export function forgetOpenCase() {
  Object.values(keys).forEach((key) => data.remove(key))
}

/** Returns a function that opens the same case and document again, whatever was opened since. */
export function rememberCurrentCase() {
  const rightKeys = Object.values(documentKinds).map(({ rightKey }) => rightKey)
  const remembered = new Map<string, unknown>()
  for (const key of [...Object.values(keys), CURRENT_DOCUMENT, ...rightKeys])
    remembered.set(key, data.get(key))
  return () => {
    for (const [key, value] of remembered) {
      if (value === null) data.remove(key)
      else data.set(key, value)
    }
  }
}

/**
 * The ids by which records of the current case name it: that of an investigation or that of a simple case.
 * `onsitePunishId` is always empty here, though some operations name a simple case by it.
 */
export function caseReference(): Required<CaseReference> {
  const gpId = currentInvestigation()?.gpId ?? ''
  const simpleProcedureId = gpId ? '' : (currentSimpleCase()?.id ?? '')
  return { gpId, simpleProcedureId, onsitePunishId: '' }
}

/**
 * The ids by which a document of the current case names it. Most kinds of documents exist in investigations only, and
 * send no id of a simple case.
 */
export function caseReferenceFor(kind: DocumentKindName): CaseReference {
  const reference = caseReference()
  return kindOf(kind).simple ? reference : { gpId: reference.gpId }
}

/** The open case of either procedure, with its party and officers under the same names. */
export function currentCase() {
  const investigation = currentInvestigation()
  if (investigation) return { ...investigation, party: investigation, officers: investigation.userList ?? [] }
  const simpleCase = currentSimpleCase()
  if (!simpleCase) return undefined
  return {
    ...simpleCase,
    party: simpleCase.simpleObjectVO ?? unknownParty,
    officers: simpleCase.personList ?? [],
  }
}

/**
 * Officers of a unit may read its cases; those who handle a case may change it. Where the back end doesn't send
 * `showUpdate`, the app allows changes, and the back end decides when they are saved.
 */
export const mayChangeCase = () => Number(currentCase()?.showUpdate ?? 1) === 1

interface CurrentDocument {
  kind: DocumentKindName
  id: string
}

/** The officer's right to a document, as lists of documents answer it and as the phone stores it. */
export const MAY_CHANGE = 1
export const READ_ONLY = 2

/** A new document has no id yet. */
export function setCurrentDocument(
  kind: DocumentKindName,
  id = '',
  right = mayChangeCase() ? MAY_CHANGE : READ_ONLY,
) {
  data.set(kindOf(kind).rightKey, right)
  data.set(CURRENT_DOCUMENT, { kind, id } satisfies CurrentDocument)
}

export function mayEditDocument(kind: DocumentKindName, id = '') {
  const current = data.get<CurrentDocument>(CURRENT_DOCUMENT)
  const isCurrent = current?.kind === kind && current.id === id
  return isCurrent && data.get(kindOf(kind).rightKey) === MAY_CHANGE
}

export function clearCurrentDocument() {
  for (const { rightKey } of Object.values(documentKinds)) data.remove(rightKey)
  data.remove(CURRENT_DOCUMENT)
}
