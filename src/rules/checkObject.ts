interface Party {
  enterpriseNature: number
  unitName?: string
  personName?: string
  personUsername?: string
  unitLegalPerson?: string
  unitMobile?: string
  personMobile?: string
  unitCreditCode?: string
  personCreditCode?: string
  unitAddress?: string
  personAddress?: string
}

export const UNIT = 2

/** Both halves of a party, of which one is filled. */
export const noHalf = {
  personName: '',
  personCreditCode: '',
  personUsername: '',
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

export const isUnit = (party: Party) => Number(party.enterpriseNature) === UNIT

export const partyName = (party: Party) =>
  (isUnit(party) ? party.unitName : party.personName || party.personUsername) ?? ''

/** Who answers for it. */
export const partyPerson = (party: Party) =>
  (isUnit(party) ? party.unitLegalPerson : party.personUsername) ?? ''

export const partyMobile = (party: Party) => (isUnit(party) ? party.unitMobile : party.personMobile) ?? ''

export const partyAddress = (party: Party) => (isUnit(party) ? party.unitAddress : party.personAddress) ?? ''

export const partyCreditCode = (party: Party) =>
  (isUnit(party) ? party.unitCreditCode : party.personCreditCode) ?? ''

/** An identity number of 18 or 15 signs holds its owner's birthday; others are not compared. */
export function birthdayFits(idCard: string, birthday: string) {
  const day = birthday.replaceAll('-', '')
  if (idCard.length === 18) return idCard.slice(6, 14) === day
  return idCard.length !== 15 || idCard.slice(6, 12) === day.slice(2)
}
