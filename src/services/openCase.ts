import { gpBasicApi, type CaseChange, type CaseRecord, type CaseReference } from '@/api/case/investigation'
import type { SummaryFile } from '@/api/case/simple'
import type { OnsitePunish } from '@/api/onsitePunish'
import { ok, type Envelope } from '@/api/operation'
import { noOnsiteParty } from '@/rules/checkObject'
import { documentKinds, kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { storageTool } from '@/utils/storageTool'

/**
 * The case in hand, and which of its documents the officer may change. Only this file reads and writes the
 * keys under which both are stored.
 */

const { data } = storageTool

/** An investigation, a case of the simple procedure, and one of its older form. */
const keys = { investigation: 'proofCase', simple: 'summaryFilePro', older: 'summaryPro' } as const

export function openInvestigation(record: CaseRecord) {
  data.set(keys.investigation, record)
}

/** An investigation that is still open would take its documents. */
export function openSimpleCase(record: SummaryFile) {
  data.remove(keys.investigation)
  data.set(keys.simple, record)
}

/** The older form of a fine on the spot opens the same case; other pages find it like any of its procedure. */
export function openOlderCase(record: OnsitePunish) {
  closeCase()
  data.set(keys.older, {
    ...record,
    simpleObjectVO: record.gpOnsiteObject,
    page: 1,
    gpProofImageTypeNames: '',
    gpProofSiterecordList: [],
  } satisfies SummaryFile)
}

export const currentInvestigation = () => data.get<CaseRecord>(keys.investigation)
export const currentSimpleCase = () => data.get<SummaryFile>(keys.simple) ?? data.get<SummaryFile>(keys.older)

/**
 * Changes an investigation, mostly the one in hand: each save says which one it is, and else only what is new.
 * Without all of that a back end would begin another one.
 */
export async function changeInvestigation(gpId: string, change: CaseChange): Promise<Envelope> {
  const held = currentInvestigation()
  const reply = held?.gpId === gpId ? undefined : await gpBasicApi.gpProofDetail({ gpId })
  if (reply && !ok(reply)) return reply
  const { id, lawTypeCode } = reply?.data ?? held!
  return gpBasicApi.gpProofSave({ gpId, id, lawTypeCode, ...change })
}

/** No case is in hand any more. */
export function closeCase() {
  Object.values(keys).forEach((key) => data.remove(key))
}

/** Notes what is in hand; what it answers takes that up again. */
export function rememberCurrentCase() {
  const rights = Object.values(documentKinds).map(({ rightKey }) => rightKey)
  const held = [...Object.values(keys), IN_HAND, ...rights].map((key) => [key, data.get(key)] as const)
  return () => held.forEach(([key, value]) => (value === null ? data.remove(key) : data.set(key, value)))
}

/** What a record of the case in hand belongs to; an investigation comes first. */
export function caseReference(): Required<CaseReference> {
  const gpId = currentInvestigation()?.gpId ?? ''
  return { gpId, simpleProcedureId: gpId ? '' : (currentSimpleCase()?.id ?? ''), onsitePunishId: '' }
}

/** The same as a kind of document says it: most belong to investigations alone. */
export function caseReferenceFor(kind: DocumentKindName): CaseReference {
  const reference = caseReference()
  return kindOf(kind).simple ? reference : { gpId: reference.gpId }
}

/** What documents of either procedure take from their case. */
export function currentCase() {
  const general = currentInvestigation()
  if (general) return { ...general, party: general, officers: general.userList ?? [] }
  const simple = currentSimpleCase()
  return simple
    ? { ...simple, party: simple.simpleObjectVO ?? noOnsiteParty, officers: simple.personList ?? [] }
    : undefined
}

/** Officers of a unit read its cases, and those who handle one change it. A silent back end decides at the save. */
export const mayChangeCase = () => Number(currentCase()?.showUpdate ?? 1) === 1

/** The document that a right was given for; another one of its kind has none. */
const IN_HAND = 'documentInHand'

interface InHand {
  kind: DocumentKindName
  id: string
}

/**
 * The officer takes up a document: 1 he may change it, 2 he may read it. A new one has no id yet, and who may
 * change its case may write it.
 */
export function setCurrentDocument(kind: DocumentKindName, id = '', right = mayChangeCase() ? 1 : 2) {
  data.set(kindOf(kind).rightKey, right)
  data.set(IN_HAND, { kind, id } satisfies InHand)
}

export function mayEditDocument(kind: DocumentKindName, id = '') {
  const held = data.get<InHand>(IN_HAND)
  return held?.kind === kind && held.id === id && data.get(kindOf(kind).rightKey) === 1
}

export function clearCurrentDocument() {
  for (const { rightKey } of Object.values(documentKinds)) data.set(rightKey, '')
  data.remove(IN_HAND)
}
