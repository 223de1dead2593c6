import type { CaseQuery, StatisticsCase, Variety } from '@/api/statistics'
import { partyName } from '@/rules/checkObject'
import { pesticideRegisters } from '../../sample/pesticides'
import { num, refuse, type Sent } from '../../server/answer'
import { latestFirst } from '../../server/now'
import { unitsLookedAfter } from '../../server/rights'
import type { Account } from '../accounts'
import { chainOf, childrenOf, liesIn, regionOf, type Region } from '../area'
import { lawParam } from '../common'
import { lawTypes } from '../lawType'
import { units } from '../units'
import { investigations, type Investigation } from './investigations'
import { caseProducts } from './products'
import { numberOf, simpleCases, type SimpleCase } from './simple/cases'

/** A case of either procedure, as figures count it and lists show it. */
export interface CountedCase {
  shown: StatisticsCase
  createTime: string
  unitId: string
  /** The code of the county in which it counts. */
  county: string
  lawTypeCode: string
  /** The case itself: one of the two. */
  general?: Investigation
  simple?: SimpleCase
}

const COUNTY = '3'
const countyIn = (region: Region): string =>
  region.type === COUNTY ? region.id : countyIn(childrenOf(region.id)[0])

/**
 * A case counts where its party is. If nobody knows where that is, or it is beyond the unit's own area, it
 * counts where the unit has its seat: a city's in the city's first district.
 */
function countyOf(unitId: string, partyArea: string) {
  const { area } = units.get(unitId)!
  const chain = chainOf(liesIn(partyArea, area) ? partyArea : area)
  return countyIn(chain.find((one) => one.type === COUNTY) ?? chain.at(-1)!)
}

const GENERAL = 1
const SIMPLE = 0
const typeName = (code: string) => lawTypes.find((type) => type.code === code)?.fullName ?? ''
const names = (officers: readonly { userName: string }[]) => officers.map((one) => one.userName).join('、')

const general = investigations.derive((one): CountedCase => {
  const { gpId, unitId, lawTypeCode, createTime } = one
  return {
    general: one,
    createTime,
    unitId,
    county: countyOf(unitId, one.area),
    lawTypeCode,
    shown: {
      id: `${GENERAL}${gpId}`,
      caseName: one.caseName || partyName(one),
      caseNo: '',
      generalOrSimple: GENERAL,
      varietyType: typeName(lawTypeCode),
      punishmentAgency: lawParam(unitId, 'office_name'),
      informantName: names(one.userList),
      createTime,
    },
  }
})
const simple = simpleCases.derive((one): CountedCase => {
  const { id, unitId, lawTypeCode, createTime, lawEhaviorName, simpleObjectVO: party } = one
  return {
    simple: one,
    createTime,
    unitId,
    county: countyOf(unitId, party.area),
    lawTypeCode,
    shown: {
      id: `${SIMPLE}${id}`,
      caseName: `${partyName(party)}${lawEhaviorName && !one.decided ? '涉嫌' : ''}${lawEhaviorName}案`,
      caseNo: numberOf(one),
      generalOrSimple: SIMPLE,
      varietyType: typeName(lawTypeCode),
      punishmentAgency: one.officeName,
      informantName: names(one.personList),
      createTime,
    },
  }
})

/** What the pesticides of a case are for divides its cases further. */
const PESTICIDE = '2'
const purposes = [...new Set(pesticideRegisters.map((one) => one.pesticideCategory))]
export const pesticideTypes: Variety[] = purposes.map((varietyType, i) => ({
  varietyTypeId: `${PESTICIDE}0${i + 1}`,
  varietyType,
}))
export const typesBelow = (id: string) => (id === PESTICIDE ? pesticideTypes : [])
const purposeOf = new Map(pesticideRegisters.map((one) => [one.certificateCode, one.pesticideCategory]))

function isOfType(lawType: string) {
  const purpose = pesticideTypes.find((one) => one.varietyTypeId === lawType)?.varietyType
  if (!purpose) return (one: CountedCase) => one.lawTypeCode === lawType
  return ({ lawTypeCode, general, simple }: CountedCase) =>
    lawTypeCode === PESTICIDE &&
    (general
      ? caseProducts.where('gpId', general.gpId)
      : caseProducts.where('simpleProcedureId', simple!.id)
    ).some((product) => purposeOf.get(product.productCode) === purpose)
}

/**
 * The area that an officer sees when he asks for one: as much of it as his unit looks after, and nothing
 * when that is none.
 */
export function seenArea(asked: string | undefined, user: Account) {
  const own = units.get(user.unitId)!.area
  if (!asked || liesIn(own, asked)) return regionOf(own)
  return liesIn(asked, own) ? regionOf(asked) : undefined
}

export type CaseFilter = Sent<Omit<CaseQuery, 'pageNum' | 'pageSize'>>

/** The one answer to which cases a figure counts and a list shows. */
export function countedCases(query: CaseFilter, user: Account): CountedCase[] {
  const seen = seenArea(query.xzqhid, user)
  if (!seen) return []
  const { lawType, searchText = '', beginDate = '', endDate = '' } = query
  const [first, last] = [beginDate.slice(0, 10), endDate.slice(0, 10)]
  const procedure = num(query.generalOrSimple, -1)
  const byUnit = unitsLookedAfter(user)
  const key = searchText.trim()
  const ofType = lawType ? isOfType(lawType) : undefined
  const inArea = new Map<string, boolean>()
  const found: CountedCase[] = []
  const look = (cases: Iterable<CountedCase>) => {
    for (const one of cases) {
      if (!byUnit.has(one.unitId) || (first && one.createTime < first)) continue
      // "~" comes after every time of the last day.
      if (last && one.createTime > last + '~') continue
      if (!inArea.has(one.county)) inArea.set(one.county, liesIn(one.county, seen.id))
      if (!inArea.get(one.county) || (ofType && !ofType(one))) continue
      if (!key || one.shown.caseName.includes(key) || one.shown.caseNo.includes(key)) found.push(one)
    }
  }
  if (procedure !== 2) look(simple())
  if (procedure !== 1) look(general())
  return found
}

export const newestFirst = (cases: CountedCase[]) =>
  cases.sort((a, b) => latestFirst(a.createTime, b.createTime))

export const countedCase = (id: string, user: Account) =>
  countedCases({}, user).find((one) => one.shown.id === id) ?? refuse('案件不存在')
