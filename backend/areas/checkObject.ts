import { checkObjectsApi, checkPersonApi, type CheckObjectDetail } from '@/api/checkObject'
import { emptyPartyHalves, partyName, PERSON, responsiblePerson, UNIT } from '@/rules/checkObject'
import { kilometresTo } from '../sample/mapGrid'
import { creditCode, pick, serial, times } from '../sample/tools'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { requireUnitLooksAfter, looksAfter } from '../server/rights'
import { accounts, userRecord, type Account } from './accounts'
import { lawTypes } from './lawType'
import { chainOf, setObjectCounter, fullName, liesIn, regions } from './area'
import { units } from './units'

/** An object of the directory as it is stored: kinds of business and law types by their codes. */
export type CheckObject = Omit<CheckObjectDetail, 'areaDTO' | 'distance'> & {
  areaDesc: string
  creditLevel: number
  /** The unit that entered it or, if none did, that corrected it first. */
  unitId?: string
}

const towns = regions.filter((one) => one.type === '4')
/** Each sample trade with the code of its law type. */
const trades: [string, string][] = [
  ['农资经营部', '2'],
  ['种子门市部', '1'],
  ['蔬菜种植合作社', '7'],
  ['畜禽养殖场', '4'],
  ['农药经营部', '2'],
  ['肥料销售点', '3'],
]
const people = ['罗满仓', '高田亩', '石耕野', '白禾', '余播种', '丁满园', '范桑梓']

const emptyObject: CheckObject = {
  checkObjectsDirectoryId: '',
  enterpriseNature: PERSON,
  ...emptyPartyHalves,
  enterpriseType: '',
  enterpriseTypeCode: '',
  supervisesType: '',
  supervisesTypeCode: '',
  area: '',
  areaDesc: '',
  creditLevel: 5,
}

/** An invented identity number with a correct check digit. */
function idCard(area: string, birthday: string, order: number) {
  const body = area.slice(0, 6) + birthday.replaceAll('-', '') + serial(order, 3)
  const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
  const sum = weights.reduce((total, weight, i) => total + weight * Number(body[i]), 0)
  return body + '10X98765432'[sum % 11]
}

/** Every third object is a person, the others are units. */
export function sampleObject(i: number): CheckObject {
  const town = pick(towns, i * 3)
  const [trade, type] = pick(trades, i)
  const name = `${town.name}${pick(['丰收', '利民', '满仓', '田友', '助农', '春晖'], i)}${trade}`
  const person = pick(people, i)
  const common = {
    ...emptyObject,
    checkObjectsDirectoryId: String(i + 1),
    area: town.id,
    areaDesc: fullName(town.id),
    supervisesTypeCode: type,
    enterpriseTypeCode: i % 4 ? '2' : '1,2',
    // Every seventh object has level 2, the others have 3 to 5.
    creditLevel: 5 - (i % 7 === 6 ? 3 : i % 3),
  }
  const mobile = `1370000${serial(i + 1)}`
  if (i % 3) {
    return {
      ...common,
      enterpriseNature: UNIT,
      unitName: name,
      unitCreditCode: creditCode(900 + i),
      unitLegalPerson: person,
      unitMobile: i % 11 === 10 ? '' : mobile,
      unitAddress: `${town.name}农贸街${i + 2}号`,
    }
  }
  const birthday = `19${70 + (i % 25)}-0${(i % 9) + 1}-1${i % 9}`
  return {
    ...common,
    enterpriseNature: PERSON,
    // Every second person runs a business, which has a name and a credit code.
    personName: i % 2 ? name : '',
    personCreditCode: i % 2 ? creditCode(900 + i) : '',
    personUsername: person,
    personSex: i % 2 ? '1' : '2',
    personNation: '汉族',
    personBirthday: birthday,
    personIdcard: idCard(town.id, birthday, i + 1),
    personWork: '个体经营',
    personAddress: `${i + 3}组`,
    personMobile: mobile,
  }
}

export const sampleObjects = () => times(64, sampleObject)

export const checkObjects = collection<CheckObject>('checkObjects', sampleObjects, 'checkObjectsDirectoryId')
const isOfType = (one: CheckObject, lawTypeCode?: string) =>
  !lawTypeCode || one.supervisesTypeCode.split(',').includes(lawTypeCode)
// The list of regions shows how many objects each has. `area.ts` can't import the objects, because this file needs its
// regions.
setObjectCounter(
  (region, user, lawTypeCode) =>
    objectsLookedAfter(user).filter((one) => liesIn(one.area, region) && isOfType(one, lawTypeCode)).length,
)

/** The objects that an officer's unit looks after. */
export const objectsLookedAfter = (user: Account) => checkObjects.filter((one) => looksAfter(one, user))

/** The names of the kinds of business, by their codes. */
const kinds: Record<string, string> = { 1: '生产', 2: '经营' }
/** The names of several codes, which are joined by ",". */
const namesOf = (codes: string, nameOf: (code: string) => string | undefined) =>
  codes.split(',').flatMap((code) => nameOf(code) ?? [])

type ListEntry = Pick<CheckObjectDetail, 'redBlackListId' | 'listTime' | 'isExistCheck'>
let listEntryOf: (objectId: string) => ListEntry = () => ({})

/**
 * Called by the area of the red and black lists, which knows on which list an object stands, and whether it was
 * inspected.
 */
export function setListEntryFinder(find: typeof listEntryOf) {
  listEntryOf = find
}

/** The object with the names of its kinds of business, its law types and its area beside their codes. */
export function withCodeNames({ unitId: _, ...object }: CheckObject): CheckObjectDetail {
  const lawTypeName = (code: string) => lawTypes.find((type) => type.code === code)?.fullName
  const areaNames = chainOf(object.area).map((region) => region.name)
  return {
    ...object,
    enterpriseType: namesOf(object.enterpriseTypeCode, (code) => kinds[code]).join(),
    supervisesType: namesOf(object.supervisesTypeCode, lawTypeName).join(),
    areaDTO: { code: object.area, fullname: areaNames.join(' ') },
  }
}

/** The object as the directory answers it. */
export const shownObject = (object: CheckObject): CheckObjectDetail => ({
  ...withCodeNames(object),
  ...listEntryOf(object.checkObjectsDirectoryId),
})

export const hasNameLike = (one: CheckObject, key: string) =>
  `${partyName(one)}\n${responsiblePerson(one)}`.includes(key.trim())

answer(checkObjectsApi.list, ({ params, user }) => {
  const { areaId, searchKey = '', supervisesType } = params
  const matches = objectsLookedAfter(user).filter(
    (object) =>
      (!areaId || liesIn(object.area, areaId)) &&
      hasNameLike(object, searchKey) &&
      isOfType(object, supervisesType),
  )
  if (!params.lng || !params.lat) return page(matches, params, shownObject)
  const place = { longitude: num(params.lng), latitude: num(params.lat) }
  const nearestFirst = matches
    .map((object) => ({ ...object, distance: kilometresTo(object.area, place) }))
    .sort((a, b) => a.distance - b.distance)
  return page(nearestFirst, params, shownObject)
})
answer(checkObjectsApi.link, ({ params, user }) =>
  suggestions(
    objectsLookedAfter(user)
      .filter((one) => hasNameLike(one, params.searchKey))
      .map(partyName),
  ),
)

type IsSentTo = (objectId: string, user: Account) => boolean
const accessTests: IsSentTo[] = []

/** Called by the areas that send officers out. An officer may open and change each object that he is sent to. */
export function addObjectAccess(isSentTo: IsSentTo) {
  accessTests.push(isSentTo)
}

/** Ends the operation unless the officer's unit looks after the object, or he is sent there. */
export function requireObject(id: string, user: Account) {
  const object = checkObjects.get(id)
  const isSentThere = object && accessTests.some((isSentTo) => isSentTo(id, user))
  return isSentThere ? object : requireUnitLooksAfter(object ?? refuse('检查对象不存在'), user)
}

answer(checkObjectsApi.getById, ({ params, user }) =>
  shownObject(requireObject(params.checkObjectsDirectoryId, user)),
)

/**
 * The codes to store. The app sends them in the field in which it gets the names. Another client may send the names
 * back, and then `otherwise` is stored.
 */
const codesToStore = (sent: string | undefined, otherwise: string) =>
  sent !== undefined && /^[\d,]*$/.test(sent) ? sent : otherwise

answer(checkObjectsApi.save, ({ params, user }) => {
  // The names of the law types (`supervisesTypeNames`) aren't stored, since they follow from the codes.
  const { supervisesTypeNames: _, supervisesType, enterpriseType, ...sent } = params
  const id = sent.checkObjectsDirectoryId
  const stored = id ? requireObject(id, user) : undefined
  // An object without a unit gets that of the officer who corrects it. So he still sees it if he moves it to an area
  // that his unit doesn't look after.
  const record = { ...(stored ?? emptyObject), ...sent, unitId: stored?.unitId ?? user.unitId }
  if (!partyName(record)) refuse('请填写名称')
  if (!chainOf(record.area).length) refuse('请选择区域')
  const saved = checkObjects.save({
    ...record,
    supervisesTypeCode: codesToStore(supervisesType, record.supervisesTypeCode),
    enterpriseTypeCode: codesToStore(enterpriseType, record.enterpriseTypeCode),
    // Only a rating changes the credit of a stored object. A new one may bring its own.
    creditLevel: stored?.creditLevel ?? (sent.creditLevel || emptyObject.creditLevel),
  })
  return { checkObjectsDirectoryId: saved.checkObjectsDirectoryId }
})

/** The officers of all units. */
const activeOfficers = (key = '') =>
  accounts.filter((one) => one.state === 'active' && `${one.name}\n${one.mobile}`.includes(key.trim()))
answer(checkPersonApi.list, ({ params, user }) => {
  // The app sends the area "root" to search the officers of all units. Without an area only those of the officer's own
  // unit are answered: these can be put on a case.
  const officers = activeOfficers(params.searchKey).filter(
    (one) => params.areaId || one.unitId === user.unitId,
  )
  return page(officers, params, (one) => ({
    userId: one.id,
    name: one.name,
    lawNumber: one.lawNumber,
    mobile: one.mobile,
    companyName: units.get(one.unitId)?.name ?? '',
    businessSpecialityDesc: userRecord(one).userInfoDTO?.businessSpecialityDesc ?? '',
  }))
})
// Only the search over all units asks for suggestions.
answer(checkPersonApi.link, ({ params }) =>
  suggestions(activeOfficers(params.searchKey).map((one) => one.name)),
)
