/** Both halves of a party, of which one is filled. */
export const emptyPartyHalves = {
  personName: '',
  personCreditCode: '',
  personUsername: '',
  /** "1" male, "2" female. */
  personSex: '',
  personNation: '',
  personBirthday: '',
  personIdcard: '',
  personWork: '',
  personAddress: '',
  personMobile: '',
  unitName: '',
  unitCreditCode: '',
  unitLegalPerson: '',
  unitMobile: '',
  unitAddress: '',
}
export type PartyHalves = typeof emptyPartyHalves

interface Party extends Partial<PartyHalves> {
  enterpriseNature: number
  /** Its entry in the directory, as investigations and as fines on the spot name it. */
  objectDirectoryId?: string
  checkObjectsDirectoryId?: string
}

export const UNIT = 2

/** The party of a fine on the spot that has none yet: notices leave open whom they speak to. */
export const noOnsiteParty = {
  enterpriseNature: 0,
  ...emptyPartyHalves,
  checkObjectsDirectoryId: '',
  supervisesType: '',
  enterpriseType: '',
  area: '',
}

export const isUnit = (party: Party) => Number(party.enterpriseNature) === UNIT

export const partyName = (party: Party) =>
  (isUnit(party) ? party.unitName : party.personName || party.personUsername) ?? ''

/** Its name among others that are joined by ",". */
export const nameInList = (party: Party) => partyName(party).replaceAll(',', '，')

/** How a notice speaks to its party; without one it leaves that open. */
export function pronoun(enterpriseNature: number | undefined) {
  if (!enterpriseNature) return '你（单位）'
  return Number(enterpriseNature) === UNIT ? '你单位' : '你'
}

/** The same by a name: the case knows its own party, of others only the name tells. */
export function pronounByName(name: string | undefined | null, known?: Party | null) {
  if (!name) return pronoun(undefined)
  const nature =
    known && partyName(known) === name ? known.enterpriseNature : name.includes('公司') ? UNIT : 1
  return pronoun(nature)
}

/** Who answers for it. */
export const responsiblePerson = (party: Party) =>
  (isUnit(party) ? party.unitLegalPerson : party.personUsername) ?? ''

/** Who can be questioned for it. A name that was only typed counts as a person's, but it may be that of a shop. */
export const personToQuestion = (party: Party) =>
  isUnit(party) || party.personIdcard || party.objectDirectoryId || party.checkObjectsDirectoryId
    ? responsiblePerson(party)
    : ''

export const partyMobile = (party: Party) => (isUnit(party) ? party.unitMobile : party.personMobile) ?? ''

export const partyAddress = (party: Party) => (isUnit(party) ? party.unitAddress : party.personAddress) ?? ''

/** An address behind the names of its area, from the top down, without those that it says itself. */
export function addressWithAreaNames(areas: string[], address: string | undefined) {
  if (!address) return ''
  const said = areas.findIndex((name) => address.startsWith(name))
  return areas.slice(0, said < 0 ? undefined : said).join('') + address
}

/** A party as papers tell it. */
export const withAreaNames = <P extends { unitAddress?: string; personAddress?: string }>(
  areas: string[],
  party: P,
): P => ({
  ...party,
  unitAddress: addressWithAreaNames(areas, party.unitAddress),
  personAddress: addressWithAreaNames(areas, party.personAddress),
})

export const partyCreditCode = (party: Party) =>
  (isUnit(party) ? party.unitCreditCode : party.personCreditCode) ?? ''

/** An identity number of 18 or 15 signs holds its owner's birthday; others are not compared. */
export function birthdayFits(idCard: string, birthday: string) {
  // A time may stand behind the day, which the form doesn't show.
  const day = birthday.slice(0, 10).replaceAll('-', '')
  if (idCard.length === 18) return idCard.slice(6, 14) === day
  return idCard.length !== 15 || idCard.slice(6, 12) === day.slice(2)
}
