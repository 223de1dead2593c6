import type { CaseChange } from '@/api/case/investigation'
import type { SimpleParty } from '@/api/case/simple'
import type { ObjectChoice } from '@/api/checklist'
import type { CheckObjectDetail, CheckObjectDraft } from '@/api/checkObject'
import { emptyPartyHalves, isUnit, PERSON } from '@/rules/checkObject'

/** An empty form of a party. Kinds of business and law types are codes, joined by ",". */
export const emptyParty = {
  checkObjectsDirectoryId: '',
  enterpriseNature: PERSON,
  // The fields of a person and those of a unit. Only the half that `enterpriseNature` names is saved.
  ...emptyPartyHalves,
  enterpriseTypeCode: '',
  supervisesTypeCode: '',
  area: '',
  areaDesc: '',
  /** In stars. A party without any gets all five. */
  creditLevel: 5,
  /** The short names of a unit's law types. Empty for a person. */
  supervisesTypeNames: '',
  /** A value from the directory that the form doesn't show, but an inspection takes over. */
  supervisesId: '',
  /** A value from the directory that the form doesn't show, but an investigation takes over. */
  litigantFilePath: '',
}
export type Party = typeof emptyParty

export const sexOptions = [
  { text: '男', value: '1' },
  { text: '女', value: '2' },
]

/** An object of the directory, or the party of a case or document, where the ids and codes have other names. */
export type KnownParty = Partial<CheckObjectDetail & { id: string; objectDirectoryId: string }>

/** The text, if it holds codes. Some records have names there instead. */
const codesIn = (text = '') => (/^[\d,]*$/.test(text) ? text : '')

/** The form's data of a party that is known already. */
export function partyOf(known: KnownParty): Party {
  const filledFields = Object.entries(known).filter(([key, value]) => key in emptyParty && value)
  return {
    ...emptyParty,
    areaDesc: known.areaDTO?.fullname.replaceAll(' ', '') ?? '',
    ...Object.fromEntries(filledFields),
    checkObjectsDirectoryId: known.checkObjectsDirectoryId || known.objectDirectoryId || '',
    // A case without a party doesn't say which kind it will be.
    enterpriseNature: Number(known.enterpriseNature) || PERSON,
    personSex: String(known.personSex ?? ''),
    supervisesTypeCode: known.supervisesTypeCode || codesIn(known.supervisesType),
    enterpriseTypeCode: known.enterpriseTypeCode || codesIn(known.enterpriseType),
  }
}

/**
 * The party as the directory takes it. For a person the fields of a unit are sent empty, and for a unit those of a
 * person. `supervisesId` and `litigantFilePath` are left out, because the form doesn't show them. The directory takes
 * the codes of the law types twice, as `supervisesTypeCode` and as `supervisesType`.
 */
export function objectOf({
  supervisesId: _,
  litigantFilePath: __,
  enterpriseTypeCode: enterpriseType,
  ...party
}: Party): CheckObjectDraft {
  const otherKind = isUnit(party) ? 'person' : 'unit'
  const emptied = Object.keys(party).filter((key) => key.startsWith(otherKind))
  return {
    ...party,
    ...Object.fromEntries(emptied.map((key) => [key, ''])),
    supervisesType: party.supervisesTypeCode,
    enterpriseType,
  }
}

/**
 * The party as an investigation takes it: without the names of its area and its law types, and with the codes of the
 * law types only once, as `supervisesType`.
 */
export function casePartyOf(party: Party): CaseChange {
  const {
    checkObjectsDirectoryId: objectDirectoryId,
    supervisesTypeCode: _,
    supervisesTypeNames: __,
    areaDesc: ___,
    ...rest
  } = objectOf(party)
  return { ...rest, objectDirectoryId, litigantFilePath: party.litigantFilePath }
}

/** The party as a fine on the spot takes it. `id` is that of the party's record there, if it exists already. */
export function simplePartyOf(party: Party, id?: string): SimpleParty {
  const sent = objectOf(party)
  const { checkObjectsDirectoryId, enterpriseNature, area, supervisesType, enterpriseType } = sent
  const halves = Object.keys(emptyPartyHalves).map((field) => [
    field,
    sent[field as keyof typeof emptyPartyHalves],
  ])
  return {
    ...(Object.fromEntries(halves) as typeof emptyPartyHalves),
    id,
    checkObjectsDirectoryId,
    enterpriseNature,
    area,
    supervisesType,
    enterpriseType,
  }
}

/** The party as an inspection takes it. Only the fields of its kind, person or unit, are sent. */
export function inspectedPartyOf(party: Party, checklistId: string): ObjectChoice {
  const kind = isUnit(party) ? 'unit' : 'person'
  const { checkObjectsDirectoryId, enterpriseNature, area, supervisesId } = party
  return {
    ...Object.fromEntries(Object.entries(party).filter(([key]) => key.startsWith(kind))),
    checklistId,
    checkObjectsDirectoryId,
    checkObjectId: checkObjectsDirectoryId,
    enterpriseNature,
    area,
    supervisesId,
    supervisesType: party.supervisesTypeCode,
    enterpriseType: party.enterpriseTypeCode,
  }
}
