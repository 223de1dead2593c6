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
}

export const UNIT = 2

export const isUnit = (party: Party) => Number(party.enterpriseNature) === UNIT

export const partyName = (party: Party) =>
  (isUnit(party) ? party.unitName : party.personName || party.personUsername) ?? ''

/** Who answers for it. */
export const partyPerson = (party: Party) =>
  (isUnit(party) ? party.unitLegalPerson : party.personUsername) ?? ''

export const partyMobile = (party: Party) => (isUnit(party) ? party.unitMobile : party.personMobile) ?? ''

export const partyCreditCode = (party: Party) =>
  (isUnit(party) ? party.unitCreditCode : party.personCreditCode) ?? ''
