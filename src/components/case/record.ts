import dayjs from 'dayjs'
import { shallowRef } from 'vue'
import type { LawPerson } from '@/api/case/investigation'
import type { WrittenRecord } from '@/api/case/writtenRecord'
import { areaNames } from '@/components/checkObject/areaNames'
import type { FormField } from '@/components/form/fields'
import { addressWithAreaNames, isUnit, partyAddress, withAreaNames } from '@/rules/checkObject'
import type { Litigant } from '@/rules/litigant'
import { lawParam } from '@/services/lawParams'
import { currentCase } from '@/services/openCase'
import { currentUser } from '@/services/session'
import { isEmpty } from '@/utils/dataTool'

/** What records that are written on site have in common. */

type Header = Pick<WrittenRecord, 'officeName' | 'startTime' | 'endTime' | 'place'>

type Party = NonNullable<ReturnType<typeof currentCase>>['party']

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

/** Officers as records write them; a case may carry more of them than that. */
export const lawPersons = (officers: LawPerson[]): LawPerson[] =>
  officers.map(({ userId, userName, lawNumber, lawUserId, lawUserName }) => ({
    userId: lawUserId || userId,
    userName: lawUserName || userName,
    lawNumber,
    isCreateUser: 0,
  }))

/** The same for evidence, which marks who made it. */
export const evidenceOfficers = (officers: LawPerson[]): LawPerson[] =>
  lawPersons(officers).map((one, i) => ({
    ...one,
    isCreateUser: officers[i].isCreateUser || one.userId === currentUser()?.id ? 1 : 0,
  }))

/** What a back end proposes for a new document, and what stands for that which it leaves empty. */
export function filled<R extends object>(
  answered: Partial<R> | undefined,
  otherwise: Partial<R>,
): Partial<R> {
  const given = Object.entries(answered ?? {}).filter(([, value]) => !isEmpty(value))
  return { ...answered, ...otherwise, ...Object.fromEntries(given) }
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

/** What a document proposes as its place where the phone doesn't know it: the party's address, with its town. */
export async function placeOfParty(party: Party | null | undefined) {
  return party ? addressWithAreaNames(await areaNames(party.area), partyAddress(party)) : ''
}

/** A new record takes from its case what it needs, and keeps it. */
export async function beginRecord(): Promise<Partial<WrittenRecord>> {
  const caseRecord = currentCase()
  const [officeName, areas] = await Promise.all([
    lawParam('office_name'),
    areaNames(caseRecord?.party.area ?? ''),
  ])
  // The directory keeps the town apart from an address such as "3组", which says nothing without it.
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

type Picks = (before: LawPerson[]) => Promise<LawPerson[] | void>

/**
 * Whom the photos of a sheet name. A colleague may have begun a stored one: what is added to it now was taken by
 * the officer who has it open, until he picks somebody else there.
 */
export function usePhotographer(stored: boolean, pick: Picks) {
  const named = shallowRef(stored ? [myself()] : undefined)
  return {
    name: (written: LawPerson[] | undefined) => officerNames(named.value ?? written),
    async pick(before: LawPerson[]) {
      const picked = await pick(before)
      if (picked) named.value = picked
      return picked
    },
  }
}

/** A field of a form for several officers, written as its document wants them. */
export const officersField = <K extends string>(
  key: K,
  label: string,
  pick: Picks,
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

/** The same for one. */
export const officerField = <K extends string>(
  key: K,
  label: string,
  pick: Picks,
  write: (officers: LawPerson[]) => LawPerson[] = lawPersons,
) => ({
  key,
  label,
  kind: 'chosen' as const,
  shown: (officer: LawPerson) => officerNames([officer]),
  async choose(record: { [field in K]?: LawPerson }) {
    const before = record[key]
    return write((await pick(before ? [before] : [])) ?? [])[0]
  },
})

/** When and where it was written; `of` is what was done there. */
export const timeAndPlaceFields = (of = '') =>
  [
    { key: 'officeName', label: '农业行政处罚机关全称' },
    { key: 'startTime', label: `${of}时间`, kind: 'datetime' },
    {
      key: 'endTime',
      label: '结束时间',
      kind: 'datetime',
      rules: [
        {
          test: (end, { startTime }) => !startTime || end >= startTime.slice(0, end.length),
          message: '结束时间不能早于开始时间',
        },
      ],
    },
    { key: 'place', label: `${of}地点`, kind: 'slot' },
  ] satisfies FormField<Header>[]
