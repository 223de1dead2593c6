import type { CaseAct, CaseParty, LawPerson } from '@/api/case/investigation'
import type { CheckObjectDetail } from '@/api/checkObject'
import { isUnit, emptyPartyHalves } from '@/rules/checkObject'
import { actClasses, acts } from '../../sample/laws'
import { looksAfter, requireSameUnit } from '../../server/rights'
import { refuse } from '../../server/answer'
import { accounts, type Account } from '../accounts'
import { checkObjects } from '../checkObject'

/** What cases copy from the registers of parties, officers and acts when they are begun. */

export const noParty: CaseParty = {
  enterpriseNature: 1,
  ...emptyPartyHalves,
  objectDirectoryId: '',
  supervisesType: '',
  enterpriseType: '',
  area: '',
  creditLevel: 5,
  litigantFilePath: '',
}

const partyFields = Object.keys(noParty) as (keyof CaseParty)[]

/** The fields of a party that a record carries. */
export const partyFieldsOf = (record: Partial<CaseParty>) =>
  Object.fromEntries(
    partyFields.filter((field) => record[field] !== undefined).map((field) => [field, record[field]]),
  ) as Partial<CaseParty>

/** The party that an officer sends; of the register it may name only what his unit looks after. */
export function acceptedParty(sent: Partial<CaseParty>, user: Account): Partial<CaseParty> {
  const object = sent.objectDirectoryId ? checkObjects.get(sent.objectDirectoryId) : undefined
  return { ...partyFieldsOf(sent), ...(object && !looksAfter(object, user) && { objectDirectoryId: '' }) }
}

/** A name that was only typed is a person's, unless it has the credit code of a business. */
export const typedNameAsPerson = (party: CaseParty): CaseParty =>
  isUnit(party) || party.personUsername || party.personCreditCode
    ? party
    : { ...party, personUsername: party.personName, personName: '' }

/** A check object as the party of a case. */
export const partyFromObject = (object: CheckObjectDetail): CaseParty => ({
  ...noParty,
  ...partyFieldsOf(object as Partial<CaseParty>),
  objectDirectoryId: object.checkObjectsDirectoryId,
  supervisesType: object.supervisesTypeCode,
  enterpriseType: object.enterpriseTypeCode,
})

export function lawPerson(userId: string): LawPerson {
  const account = accounts.get(userId)
  return { userId, userName: account?.name ?? '', lawNumber: account?.lawNumber ?? '' }
}

/** Who of an inspection's officers writes its case: whoever another unit lent doesn't. */
export const officersOfUnit = (officers: LawPerson[], user: Account) =>
  officers.filter(({ userId }) => accounts.get(userId)?.unitId === user.unitId)

type Named = Omit<LawPerson, 'lawNumber'>

/** Officers are who the accounts say they are, whatever names arrive; `isCreateUser` marks who wrote it. */
export const checkedOfficers = (list: Named[], user: Account): LawPerson[] =>
  list.map(({ userId, lawUserId, isCreateUser }) => {
    const id = lawUserId || userId
    requireSameUnit(accounts.get(id), user, '执法人员不存在')
    return { ...lawPerson(id), ...(isCreateUser !== undefined && { isCreateUser }) }
  })

/** A case and most of its documents have two officers at least. */
export function twoOrMoreOfficers(list: Named[], user: Account, tooFew = '至少选择两个执法人员') {
  return list.length < 2 ? refuse(tooFew) : checkedOfficers(list, user)
}

interface NamesOfficers {
  lawUserDTOList?: LawPerson[]
  noteUser?: LawPerson
}

/** What arrives for a document, with its officers as the accounts have them. */
export function withCheckedOfficers<R extends NamesOfficers>(sent: R, user: Account, tooFew?: string): R {
  const { lawUserDTOList: several, noteUser: one } = sent
  return {
    ...sent,
    ...(several && { lawUserDTOList: twoOrMoreOfficers(several, user, tooFew) }),
    ...(one && { noteUser: checkedOfficers([one], user)[0] }),
  }
}

export function actOf(id: string): CaseAct | undefined {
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
