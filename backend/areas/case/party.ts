import type { CaseAct, CaseParty, LawPerson } from '@/api/case/investigation'
import type { CheckObjectDetail } from '@/api/checkObject'
import { emptyPartyHalves, isUnit, partyName, personToQuestion } from '@/rules/checkObject'
import { actClasses, acts } from '../../sample/laws'
import { looksAfter, requireSameUnit } from '../../server/rights'
import { refuse } from '../../server/answer'
import { accounts, type Account } from '../accounts'
import { checkObjects } from '../checkObject'

/** What cases copy from the registers of parties, officers and acts when they are begun. */

/** The fields of a party of which nothing is known yet. */
export const noParty: CaseParty = {
  // A person, or a person's business.
  enterpriseNature: 1,
  ...emptyPartyHalves,
  objectDirectoryId: '',
  supervisesType: '',
  enterpriseType: '',
  area: '',
  // Five stars, until an officer rates the party.
  creditLevel: 5,
  litigantFilePath: '',
}

const partyFields = Object.keys(noParty) as (keyof CaseParty)[]

export function partyFieldsOf(record: Partial<CaseParty>): Partial<CaseParty> {
  const present = partyFields.filter((field) => record[field] !== undefined)
  return Object.fromEntries(present.map((field) => [field, record[field]]))
}

/**
 * The party that an officer sends. If it refers to an object of the directory that his unit doesn't look after, it is
 * accepted without this reference.
 */
export function partyWithoutForeignReference(sent: Partial<CaseParty>, user: Account): Partial<CaseParty> {
  const object = sent.objectDirectoryId ? checkObjects.get(sent.objectDirectoryId) : undefined
  const isForeign = object && !looksAfter(object, user)
  return { ...partyFieldsOf(sent), ...(isForeign && { objectDirectoryId: '' }) }
}

/**
 * The app sends a name that was only typed as `personName`, the name of a person's business. Without the credit code of
 * a business it counts as the person's own name, `personUsername`.
 */
export const moveTypedNameToPerson = (party: CaseParty): CaseParty =>
  isUnit(party) || party.personUsername || party.personCreditCode
    ? party
    : { ...party, personUsername: party.personName, personName: '' }

export const partyFromObject = (object: CheckObjectDetail): CaseParty => ({
  ...noParty,
  ...partyFieldsOf(object as Partial<CaseParty>),
  objectDirectoryId: object.checkObjectsDirectoryId,
  supervisesType: object.supervisesTypeCode,
  enterpriseType: object.enterpriseTypeCode,
})

/**
 * Whom the text of an inspection's record is about. If the party is a business, the record names only the person who was
 * present for it.
 */
export function partyOfRecord(litigantName: string | undefined, party: CaseParty) {
  // A private person answers for himself, a business has somebody who does. If only a name was typed for the party, it
  // may be that of a business.
  const isPrivatePerson = personToQuestion(party) === partyName(party)
  return (isPrivatePerson && litigantName) || partyName(party)
}

export function caseOfficerOf(userId: string): LawPerson {
  const account = accounts.get(userId)
  return { userId, userName: account?.name ?? '', lawNumber: account?.lawNumber ?? '' }
}

/**
 * Those of the officers who can act in a case of the user's unit: only its own. Officers of other units may have helped
 * with the inspection from which the case comes.
 */
export const officersOfUnit = (officers: LawPerson[], user: Account) =>
  officers.filter(({ userId }) => accounts.get(userId)?.unitId === user.unitId)

type SentOfficer = Omit<LawPerson, 'lawNumber'>

/** The officers by their ids, with names and numbers from the accounts. */
export const requireAllOfUnit = (list: SentOfficer[], user: Account): LawPerson[] =>
  list.map(({ userId, lawUserId, isCreateUser }) => {
    // The app sends the same id under either name.
    const id = lawUserId || userId
    requireSameUnit(accounts.get(id) ?? refuse('执法人员不存在'), user)
    return { ...caseOfficerOf(id), ...(isCreateUser !== undefined && { isCreateUser }) }
  })

/** At least two officers act in a case, and sign most of its documents. */
export function requireTwoOrMoreOfUnit(list: SentOfficer[], user: Account, tooFew = '至少选择两个执法人员') {
  return list.length < 2 ? refuse(tooFew) : requireAllOfUnit(list, user)
}

interface WithOfficers {
  lawUserDTOList?: LawPerson[]
  /** The officer who writes the record. */
  noteUser?: LawPerson
}

/**
 * The sent fields of a document, its officers with names and numbers from the accounts. Refuses fewer than two
 * officers, and those of other units.
 */
export function withCheckedOfficers<R extends WithOfficers>(sent: R, user: Account, tooFew?: string): R {
  const { lawUserDTOList, noteUser } = sent
  return {
    ...sent,
    ...(lawUserDTOList && { lawUserDTOList: requireTwoOrMoreOfUnit(lawUserDTOList, user, tooFew) }),
    ...(noteUser && { noteUser: requireAllOfUnit([noteUser], user)[0] }),
  }
}

export function caseActOf(id: string): CaseAct | undefined {
  const act = acts.find((one) => one.id === id)
  return (
    act && {
      lawEhaviorId: act.id,
      lawEhaviorName: act.name,
      classifyId: act.classifyId,
      classifyName: actClasses[act.classifyId],
    }
  )
}
