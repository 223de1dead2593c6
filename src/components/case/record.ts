import dayjs from 'dayjs'
import { shallowRef } from 'vue'
import type { LawPerson } from '@/api/case/investigation'
import type { WrittenRecord } from '@/api/case/writtenRecord'
import type { FormField } from '@/components/form/fields'
import { isUnit, partyAddress, withAreaNames } from '@/rules/checkObject'
import type { Litigant } from '@/rules/litigant'
import { lawParam } from '@/services/lawParams'
import { currentCase } from '@/services/openCase'
import { areaNames } from '@/services/partyPlace'
import { currentUser } from '@/services/session'
import { isEmpty } from '@/utils/dataTool'

type Header = Pick<WrittenRecord, 'officeName' | 'startTime' | 'endTime' | 'place'>

type Party = NonNullable<ReturnType<typeof currentCase>>['party']

/**
 * Who stands in a record for the party: the person himself, or the head of a unit. If the head isn't known, it is the
 * unit's name.
 */
function litigantOf(party: Party): Partial<Litigant> {
  if (isUnit(party)) return { litigantName: party.unitLegalPerson || party.unitName }
  return {
    litigantName: party.personUsername || party.personName,
    litigantSex: party.personSex,
    litigantIdcard: party.personIdcard,
    litigantMobile: party.personMobile,
    litigantWorkUnit: party.personWork,
    litigantAddress: party.personAddress,
  }
}

/**
 * Officers as documents store them. Some pages hand them in with their id and name as `lawUserId` and `lawUserName`.
 * None of them is marked as the creator of the document (`isCreateUser`).
 */
export const lawPersons = (officers: LawPerson[]): LawPerson[] =>
  officers.map(({ userId, userName, lawNumber, lawUserId, lawUserName }) => ({
    userId: lawUserId || userId,
    userName: lawUserName || userName,
    lawNumber,
    isCreateUser: 0,
  }))

/**
 * Officers as evidence and receipts store them: `isCreateUser` marks the signed-in officer, if he is among them, and
 * those who were marked before.
 */
export const markMyselfAsCreator = (officers: LawPerson[]): LawPerson[] =>
  lawPersons(officers).map((one, index) => ({
    ...one,
    isCreateUser: officers[index].isCreateUser || one.userId === currentUser()?.id ? 1 : 0,
  }))

/** The record with the `defaults` in the fields that it has left empty or at 0. */
export function fillEmptyFields<R extends object>(
  record: Partial<R> | undefined,
  defaults: Partial<R>,
): Partial<R> {
  const filledFields = Object.entries(record ?? {}).filter(([, value]) => !isEmpty(value))
  return { ...record, ...defaults, ...Object.fromEntries(filledFields) }
}

export function myself(): LawPerson {
  const user = currentUser()
  return {
    userId: user?.id ?? '',
    userName: user?.name ?? '',
    lawNumber: user?.userInfoDTO?.lawNumber ?? '',
    isCreateUser: 0,
  }
}

/**
 * The fields with which a new written record begins, such as that of an inspection on site or of an inquiry. Place,
 * officers and party are copied from its case, which may change later.
 */
export async function beginRecord(): Promise<Partial<WrittenRecord>> {
  const caseRecord = currentCase()
  const [officeName, areas] = await Promise.all([
    lawParam('office_name'),
    areaNames(caseRecord?.party.area ?? ''),
  ])
  // An address such as "3组" says nothing without its town, which only the party's `area` names.
  const party = caseRecord && withAreaNames(areas, caseRecord.party)
  return {
    officeName,
    lawUnit: officeName,
    startTime: dayjs().format('YYYY-MM-DD HH:mm'),
    endTime: '',
    place: party ? partyAddress(party) : '',
    lawUserDTOList: lawPersons(caseRecord?.officers ?? []),
    noteUser: myself(),
    ...(party && litigantOf(party)),
  }
}

export const officerNames = (officers: LawPerson[] | undefined) =>
  (officers ?? []).map((one) => one.userName || one.lawUserName).join(',')

type PickOfficers = (chosenBefore: LawPerson[]) => Promise<LawPerson[] | void>

/**
 * The officers whose names are written on new photos of a document. A colleague may have begun a stored document, so
 * its new photos name the officer who has it open, until he picks somebody else. Photos of a new document name the
 * photographers that it states.
 */
export function usePhotographers(isStored: boolean, pick: PickOfficers) {
  const photographers = shallowRef(isStored ? [myself()] : undefined)
  return {
    names: (statedPhotographers: LawPerson[] | undefined) =>
      officerNames(photographers.value ?? statedPhotographers),
    async pick(chosenBefore: LawPerson[]) {
      const picked = await pick(chosenBefore)
      if (picked) photographers.value = picked
      return picked
    },
  }
}

/** `write` turns the officers into what the document stores. */
export const officersField = <K extends string>(
  key: K,
  label: string,
  pick: PickOfficers,
  write: (officers: LawPerson[]) => LawPerson[] = lawPersons,
) => ({
  key,
  label,
  kind: 'chosen' as const,
  shown: officerNames,
  async choose(record: { [field in K]?: LawPerson[] }) {
    const chosen = await pick(record[key] ?? [])
    return chosen && write(chosen)
  },
})

export const officerField = <K extends string>(
  key: K,
  label: string,
  pick: PickOfficers,
  write: (officers: LawPerson[]) => LawPerson[] = lawPersons,
) => ({
  key,
  label,
  kind: 'chosen' as const,
  shown: (officer: LawPerson) => officerNames([officer]),
  async choose(record: { [field in K]?: LawPerson }) {
    const chosenBefore = record[key]
    const chosen = await pick(chosenBefore ? [chosenBefore] : [])
    // Without a choice this is undefined, and the field stays as it is.
    return write(chosen ?? [])[0]
  },
})

/**
 * The lines for office, time and place of a written record. `act` is the word for what was done there, such as "检查".
 */
export const officeTimeAndPlaceFields = (act = '') =>
  [
    { key: 'officeName', label: '农业行政处罚机关全称' },
    { key: 'startTime', label: `${act}时间`, kind: 'datetime' },
    {
      key: 'endTime',
      label: '结束时间',
      kind: 'datetime',
      rules: [
        {
          // A back end may have added seconds to the stored start, which a chosen end doesn't have.
          test: (end, { startTime }) => !startTime || end >= startTime.slice(0, end.length),
          message: '结束时间不能早于开始时间',
        },
      ],
    },
    { key: 'place', label: `${act}地点`, kind: 'slot' },
  ] satisfies FormField<Header>[]
