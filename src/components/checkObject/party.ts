import type { CaseChange } from '@/api/case/investigation'
import type { SimpleParty } from '@/api/case/simple'
import type { ObjectChoice } from '@/api/checklist'
import type { CheckObjectDetail, CheckObjectDraft } from '@/api/checkObject'
import { isUnit, emptyPartyHalves } from '@/rules/checkObject'

/** What the form of a party holds; kinds of business and law types by their codes, joined by ",". */
export const emptyParty = {
  checkObjectsDirectoryId: '',
  enterpriseNature: 1,
  ...emptyPartyHalves,
  enterpriseTypeCode: '',
  supervisesTypeCode: '',
  area: '',
  areaDesc: '',
  creditLevel: 5,
  /** Of a unit, the short names of its law types. */
  supervisesTypeNames: '',
  /** What else the directory says of it; records take it over. */
  supervisesId: '',
  litigantFilePath: '',
}
export type Party = typeof emptyParty

export const sexOptions = [
  { text: '男', value: '1' },
  { text: '女', value: '2' },
]

/** A check object, or the party as cases and documents have it: these name its id and its codes otherwise. */
export type KnownParty = Partial<CheckObjectDetail & { id: string; objectDirectoryId: string }>

const codesIn = (text = '') => (/^[\d,]*$/.test(text) ? text : '')

export function partyOf(known: KnownParty): Party {
  const given = Object.entries(known).filter(([key, value]) => key in emptyParty && value)
  return {
    ...emptyParty,
    areaDesc: known.areaDTO?.fullname.replaceAll(' ', '') ?? '',
    ...Object.fromEntries(given),
    checkObjectsDirectoryId: known.checkObjectsDirectoryId || known.objectDirectoryId || '',
    // A case without a party doesn't say which kind it will be.
    enterpriseNature: Number(known.enterpriseNature) || 1,
    personSex: String(known.personSex ?? ''),
    supervisesTypeCode: known.supervisesTypeCode || codesIn(known.supervisesType),
    enterpriseTypeCode: known.enterpriseTypeCode || codesIn(known.enterpriseType),
  }
}

/** As it is sent: what belongs to the other kind of party is emptied. */
export function objectOf({
  supervisesId: _,
  litigantFilePath: __,
  enterpriseTypeCode: enterpriseType,
  ...party
}: Party): CheckObjectDraft {
  const other = isUnit(party) ? 'person' : 'unit'
  const emptied = Object.keys(party).filter((key) => key.startsWith(other))
  return {
    ...party,
    ...Object.fromEntries(emptied.map((key) => [key, ''])),
    supervisesType: party.supervisesTypeCode,
    enterpriseType,
  }
}

/** As the party of a case. */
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

/** As the party of a fine on the spot, whose record of it goes on with the id that it has. */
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

/** As the inspected party. Only the half that it has is sent. */
export function inspectedPartyOf(party: Party, checklistId: string): ObjectChoice {
  const half = isUnit(party) ? 'unit' : 'person'
  const { checkObjectsDirectoryId, enterpriseNature, area, supervisesId } = party
  return {
    ...Object.fromEntries(Object.entries(party).filter(([key]) => key.startsWith(half))),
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
