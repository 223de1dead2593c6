import { checkObjectsApi, checkPersonApi, type CheckObjectDetail } from '@/api/checkObject'
import { emptyPartyHalves, partyName, responsiblePerson, UNIT } from '@/rules/checkObject'
import { kilometresTo } from '../sample/mapGrid'
import { creditCode, pick, serial, times } from '../sample/tools'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { requireLookedAfter, looksAfter } from '../server/rights'
import { accounts, userRecord, type Account } from './accounts'
import { lawTypes } from './lawType'
import { chainOf, addObjectCounter, fullName, liesIn, regions } from './area'
import { units } from './units'

/** As it is kept: kinds and law types by their codes. */
export type CheckObject = Omit<CheckObjectDetail, 'areaDTO' | 'distance'> & {
  areaDesc: string
  creditLevel: number
  /** The unit that entered it. */
  unitId?: string
}

const towns = regions.filter((one) => one.type === '4')
/** Each trade with its law type. */
const trades: [string, string][] = [
  ['农资经营部', '2'],
  ['种子门市部', '1'],
  ['蔬菜种植合作社', '7'],
  ['畜禽养殖场', '4'],
  ['农药经营部', '2'],
  ['肥料销售点', '3'],
]
const people = ['罗满仓', '高田亩', '石耕野', '白禾', '余播种', '丁满园', '范桑梓']

const empty: CheckObject = {
  checkObjectsDirectoryId: '',
  enterpriseNature: 1,
  ...emptyPartyHalves,
  enterpriseType: '',
  enterpriseTypeCode: '',
  supervisesType: '',
  supervisesTypeCode: '',
  area: '',
  areaDesc: '',
  creditLevel: 5,
}

/** An invented number whose last sign is right. */
function idCard(area: string, birthday: string, order: number) {
  const body = area.slice(0, 6) + birthday.replaceAll('-', '') + serial(order, 3)
  const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
  const sum = weights.reduce((total, weight, i) => total + weight * Number(body[i]), 0)
  return body + '10X98765432'[sum % 11]
}

export function sampleObject(i: number): CheckObject {
  const town = pick(towns, i * 3)
  const [trade, type] = pick(trades, i)
  const name = `${town.name}${pick(['丰收', '利民', '满仓', '田友', '助农', '春晖'], i)}${trade}`
  const person = pick(people, i)
  const common = {
    ...empty,
    checkObjectsDirectoryId: String(i + 1),
    area: town.id,
    areaDesc: fullName(town.id),
    supervisesTypeCode: type,
    enterpriseTypeCode: i % 4 ? '2' : '1,2',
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
    enterpriseNature: 1,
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
addObjectCounter(
  (region, user, lawTypeCode) =>
    supervisedObjects(user).filter((one) => liesIn(one.area, region) && isOfType(one, lawTypeCode)).length,
)

/** The objects that an officer's unit looks after. */
export const supervisedObjects = (user: Account) => checkObjects.filter((one) => looksAfter(one, user))

const kinds: Record<string, string> = { 1: '生产', 2: '经营' }
const named = (codes: string, name: (code: string) => string | undefined) =>
  codes.split(',').flatMap((code) => name(code) ?? [])

type Known = Pick<CheckObjectDetail, 'redBlackListId' | 'listTime' | 'isExistCheck'>
let known: (objectId: string) => Known = () => ({})

/** For the area that keeps the lists on which objects stand. */
export function addListEntryFinder(of: typeof known) {
  known = of
}

/** With the names that belong to the codes. */
export function withCodeNames({ unitId: _, ...one }: CheckObject): CheckObjectDetail {
  const chain = chainOf(one.area)
  return {
    ...one,
    enterpriseType: named(one.enterpriseTypeCode, (code) => kinds[code]).join(),
    supervisesType: named(
      one.supervisesTypeCode,
      (code) => lawTypes.find((type) => type.code === code)?.fullName,
    ).join(),
    areaDTO: { code: one.area, fullname: chain.map((region) => region.name).join(' ') },
  }
}

/** As the directory answers it. */
export const shownObject = (one: CheckObject): CheckObjectDetail => ({
  ...withCodeNames(one),
  ...known(one.checkObjectsDirectoryId),
})

export const hasNameLike = (one: CheckObject, key: string) =>
  `${partyName(one)}\n${responsiblePerson(one)}`.includes(key.trim())

answer(checkObjectsApi.list, ({ params, user }) => {
  const { areaId, searchKey = '', supervisesType } = params
  const found: (CheckObject & { distance?: number })[] = supervisedObjects(user).filter(
    (one) =>
      (!areaId || liesIn(one.area, areaId)) && hasNameLike(one, searchKey) && isOfType(one, supervisesType),
  )
  const nearest =
    params.lng && params.lat
      ? found
          .map((one) => ({
            ...one,
            distance: kilometresTo(one.area, { longitude: num(params.lng), latitude: num(params.lat) }),
          }))
          .sort((a, b) => a.distance - b.distance)
      : found
  return page(nearest, params, shownObject)
})
answer(checkObjectsApi.link, ({ params, user }) =>
  suggestions(
    supervisedObjects(user)
      .filter((one) => hasNameLike(one, params.searchKey))
      .map(partyName),
  ),
)
type IsSentTo = (objectId: string, user: Account) => boolean
const sendings: IsSentTo[] = []

/** For the areas that send officers out, to objects of other units too. */
export const addObjectAccess = (isSentTo: IsSentTo) => void sendings.push(isSentTo)

/** The object with that id, if the officer's unit looks after it or he is sent there; ends the operation otherwise. */
export function requireObject(id: string, user: Account) {
  const object = checkObjects.get(id)
  return object && sendings.some((isSentTo) => isSentTo(id, user))
    ? object
    : requireLookedAfter(object, user, '检查对象不存在')
}

answer(checkObjectsApi.getById, ({ params, user }) =>
  shownObject(requireObject(params.checkObjectsDirectoryId, user)),
)
/** A form sends the codes it has chosen; a record that was never opened in one still has their names. */
const codes = (sent: string | undefined, known: string | undefined) =>
  sent !== undefined && /^[\d,]*$/.test(sent) ? sent : known

answer(checkObjectsApi.save, ({ params, user }) => {
  const { supervisesTypeNames: _, supervisesType, enterpriseType, ...sent } = params
  const id = sent.checkObjectsDirectoryId
  const known = id ? requireObject(id, user) : undefined
  // Whoever corrects it keeps it in sight, wherever it moves.
  const record = { ...(known ?? empty), ...sent, unitId: known?.unitId ?? user.unitId }
  if (!partyName(record)) refuse('请填写名称')
  if (!chainOf(record.area).length) refuse('请选择区域')
  const saved = checkObjects.save({
    ...record,
    supervisesTypeCode: codes(supervisesType, record.supervisesTypeCode),
    enterpriseTypeCode: codes(enterpriseType, record.enterpriseTypeCode),
    // Only a rating changes it.
    creditLevel: known?.creditLevel ?? (sent.creditLevel || 5),
  })
  return { checkObjectsDirectoryId: saved.checkObjectsDirectoryId }
})

const inspectors = (key = '') =>
  accounts.filter((one) => one.state === 'active' && `${one.name}\n${one.mobile}`.includes(key.trim()))
answer(checkPersonApi.list, ({ params, user }) => {
  // Without an area these are the officers that can be put on a case: those of the unit.
  const found = inspectors(params.searchKey).filter((one) => params.areaId || one.unitId === user.unitId)
  return page(found, params, (one) => ({
    userId: one.id,
    name: one.name,
    lawNumber: one.lawNumber,
    mobile: one.mobile,
    companyName: units.get(one.unitId)?.name ?? '',
    businessSpecialityDesc: userRecord(one).userInfoDTO?.businessSpecialityDesc ?? '',
  }))
})
answer(checkPersonApi.link, ({ params }) => suggestions(inspectors(params.searchKey).map((one) => one.name)))
