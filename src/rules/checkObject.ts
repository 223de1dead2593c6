/**
 * What is recorded about a party that is a person, and about one that is a unit. `enterpriseNature` says which half
 * counts. The app sends the other half empty or not at all, but while the officer types, and in some answers, both may
 * be filled.
 */
export const emptyPartyHalves = {
  /** The name of the person's business, if he runs one. */
  personName: '',
  personCreditCode: '',
  /** The person's own name. */
  personUsername: '',
  /** "1" male, "2" female. */
  personSex: '',
  personNation: '',
  personBirthday: '',
  personIdcard: '',
  /** Where the person works, and as what. */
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
  /** The id of the party's entry in the directory, in an investigation. */
  objectDirectoryId?: string
  /** The same id in the directory itself and in a fine on the spot. */
  checkObjectsDirectoryId?: string
}

/** The `enterpriseNature` of a party that is a person, and that of a unit. */
export const PERSON = 1
export const UNIT = 2

/**
 * Stands for a record's party until one is chosen. Its nature 0 lets notices say "你（单位）".
 */
export const unknownParty = {
  enterpriseNature: 0,
  ...emptyPartyHalves,
  checkObjectsDirectoryId: '',
  supervisesType: '',
  enterpriseType: '',
  area: '',
}

export const isUnit = (party: Party) => Number(party.enterpriseNature) === UNIT

/** The name of a person who runs a business is the name of the business. */
export const partyName = (party: Party) =>
  (isUnit(party) ? party.unitName : party.personName || party.personUsername) ?? ''

/** The name of a party for a list of names that is joined by ",": a comma within the name would split it. */
export const nameInList = (party: Party) => partyName(party).replaceAll(',', '，')

/** How a notice addresses its party. As long as nobody knows whether the party is a person, it names both. */
export function pronoun(enterpriseNature: number | undefined) {
  if (!enterpriseNature) return '你（单位）'
  return Number(enterpriseNature) === UNIT ? '你单位' : '你'
}

/**
 * How a notice addresses a party of which it has only the name. If that is the party of the case, its record says
 * whether it is a unit. Of anybody else only the name can tell.
 */
export function pronounByName(name: string | undefined | null, partyOfCase?: Party | null) {
  if (!name) return pronoun(undefined)
  if (partyOfCase && partyName(partyOfCase) === name) return pronoun(partyOfCase.enterpriseNature)
  return pronoun(name.includes('公司') ? UNIT : PERSON)
}

/** The person who answers for a party: of a unit, its legal representative. */
export const responsiblePerson = (party: Party) =>
  (isUnit(party) ? party.unitLegalPerson : party.personUsername) ?? ''

/**
 * The person who can be questioned for a party; empty if that is unsure. A party of which only a name was typed
 * is stored as a person, but the name may be that of a shop.
 */
export function personToQuestion(party: Party) {
  const isKnownPerson = party.personIdcard || party.objectDirectoryId || party.checkObjectsDirectoryId
  return isUnit(party) || isKnownPerson ? responsiblePerson(party) : ''
}

export const partyMobile = (party: Party) => (isUnit(party) ? party.unitMobile : party.personMobile) ?? ''

export const partyAddress = (party: Party) => (isUnit(party) ? party.unitAddress : party.personAddress) ?? ''

/**
 * Fits an address that begins with a province or with a city that is a province itself. The names are listed, because
 * other addresses hold the word 省 as well, such as 南环路省种子公司门市部. 上海市场12号 is a market, not the city.
 */
const beginsWithProvince = new RegExp(
  '^((河北|山西|辽宁|吉林|黑龙江|江苏|浙江|安徽|福建|江西|山东|河南|湖北|湖南|广东|海南|四川|贵州|云南|陕西|甘肃|青海|台湾)省' +
    '|(内蒙古|广西壮族|西藏|宁夏回族|新疆维吾尔)自治区|(北京|天津|上海|重庆)市(?!场))',
)

/**
 * Puts the names of the areas, from the largest down, before an address. If the address begins with one of them
 * itself, only the areas above that one are added. The address on the card of somebody from another province stays as
 * it is.
 */
export function addressWithAreaNames(areas: string[], address: string | undefined) {
  if (!address) return ''
  if (beginsWithProvince.test(address)) return address
  const firstInAddress = areas.findIndex((name) => address.startsWith(name))
  const missing = firstInAddress < 0 ? areas : areas.slice(0, firstInAddress)
  return missing.join('') + address
}

/** A party with whole addresses, as papers print them. */
export const withAreaNames = <P extends { unitAddress?: string; personAddress?: string }>(
  areas: string[],
  party: P,
): P => ({
  ...party,
  unitAddress: addressWithAreaNames(areas, party.unitAddress),
  personAddress: addressWithAreaNames(areas, party.personAddress),
})

/**
 * Whether two persons of the same name are different ones all the same: the shops have other owners, or the birthdays
 * differ. What isn't known of both doesn't count. A company is alone with its name, and keeps it when it gets another
 * representative.
 */
export function areNamesakes(one: Party, other: Party) {
  if (isUnit(one)) return false
  const differ = (text = '', otherText = '') => !!text && !!otherText && text !== otherText
  if (differ(one.personUsername, other.personUsername)) return true
  // Who corrects a slip in a birthday corrects it in the identity number, too. The numbers of two people differ in more
  // than two characters.
  const idCard = (one.personIdcard ?? '').toUpperCase()
  const otherIdCard = (other.personIdcard ?? '').toUpperCase()
  const changedCharacters = [...idCard].filter((character, index) => character !== otherIdCard[index])
  if (idCard && changedCharacters.length <= 2) return false
  // The form wants a number and a birthday. An officer who doesn't know them yet writes a text such as 未提供, and guesses
  // the birthday.
  const isPlaceholder = !!idCard && ![15, 18].includes(idCard.length)
  if (isPlaceholder) return false
  // A time may stand behind the birthday.
  return differ(one.personBirthday?.slice(0, 10), other.personBirthday?.slice(0, 10))
}

/** In capitals, because phones type small letters, and some records have them. */
export const partyCreditCode = (party: Party) =>
  ((isUnit(party) ? party.unitCreditCode : party.personCreditCode) ?? '').toUpperCase()

/**
 * Whether a birthday agrees with an identity number. Numbers of 18 or 15 characters contain the birthday. Numbers of
 * another length fit any birthday.
 */
export function birthdayFits(idCard: string, birthday: string) {
  // A time may stand behind the day, which the form doesn't show.
  const day = birthday.slice(0, 10).replaceAll('-', '')
  if (idCard.length === 18) return idCard.slice(6, 14) === day
  // The shorter numbers write the year with two digits.
  return idCard.length !== 15 || idCard.slice(6, 12) === day.slice(2)
}
