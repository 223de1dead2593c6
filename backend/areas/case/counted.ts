import type { CaseQuery, StatisticsCase, Variety } from '@/api/statistics'
import { documentNumberText } from '@/rules/caseNumber'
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
import { approvedSheet } from '../workflow/sheets'
import { investigations, type Investigation } from './investigations'
import { caseProducts, PESTICIDE } from './products'
import { lawTypeOf, numberOf, simpleCases, type SimpleCase } from './simple/cases'

/** A case of either procedure, as figures count it and lists show it. */
export interface CountedCase {
  /** Its number follows from its papers. */
  shown: Omit<StatisticsCase, 'caseNo'>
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

const countiesIn = (region: Region): Set<string> =>
  new Set(region.type === COUNTY ? [region.id] : childrenOf(region.id).flatMap((one) => [...countiesIn(one)]))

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

const monthOf = (time: string) => time.slice(0, 7)
/** A figure counts them whole, except in the months in which its time begins and ends. */
const alike = ({ unitId, county, lawTypeCode, createTime }: CountedCase) =>
  [unitId, county, lawTypeCode, monthOf(createTime)].join()

const general = investigations.groupFacts((one): CountedCase => {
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
      generalOrSimple: GENERAL,
      varietyType: typeName(lawTypeCode),
      punishmentAgency: lawParam(unitId, 'office_name'),
      informantName: names(one.userList),
      createTime,
    },
  }
}, alike)
const simple = simpleCases.groupFacts((one): CountedCase => {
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
      generalOrSimple: SIMPLE,
      varietyType: typeName(lawTypeCode),
      punishmentAgency: one.officeName,
      informantName: names(one.personList),
      createTime,
    },
  }
}, alike)

type ApprovedSheet = ReturnType<typeof approvedSheet>

/** The number of a document that was approved, in its unit's form. */
export const sheetNumber = (one: Investigation, word: string, approved: ApprovedSheet) =>
  documentNumberText({
    area: lawParam(one.unitId, 'district_abbr'),
    unit: lawParam(one.unitId, 'office_abbr'),
    type: lawTypeOf(one.lawTypeCode),
    word,
    year: approved?.approvedAt.slice(0, 4),
    no: approved?.sheet.id,
  })

/** An investigation goes by the number of its filing, once that is approved. */
export function caseNoOf({ general, simple }: CountedCase) {
  if (!general) return numberOf(simple!)
  const filing = approvedSheet(general.gpId, 'gp_filing')
  return String(filing?.sheet.caseNo || sheetNumber(general, '立', filing))
}

/** What the pesticides of a case are for divides its cases further. */
const purposes = [...new Set(pesticideRegisters.map((one) => one.pesticideCategory))]
const pesticideTypes: Variety[] = purposes.map((varietyType, i) => ({
  varietyTypeId: `${PESTICIDE}0${i + 1}`,
  varietyType,
}))
export const subtypesOf = (id: string) => (id === PESTICIDE ? pesticideTypes : [])
const purposeOf = new Map(pesticideRegisters.map((one) => [one.certificateCode, one.pesticideCategory]))

const isFor =
  (purpose: string) =>
  ({ general, simple }: CountedCase) =>
    (general
      ? caseProducts.where('gpId', general.gpId)
      : caseProducts.where('simpleProcedureId', simple!.id)
    ).some((product) => purposeOf.get(product.productCode) === purpose)

/**
 * The area that an officer sees when he asks for one: as much of it as his unit looks after, and nothing
 * when that is none.
 */
export function visibleArea(asked: string | undefined, user: Account) {
  const own = units.get(user.unitId)!.area
  if (!asked || liesIn(own, asked)) return regionOf(own)
  return liesIn(asked, own) ? regionOf(asked) : undefined
}

type CaseFilter = Partial<Sent<Omit<CaseQuery, 'pageNum' | 'pageSize'>>>

/** Cases of one county, law type and month. */
interface CaseGroup {
  county: string
  lawTypeCode: string
  month: string
  count: number
  cases: Iterable<CountedCase>
}

/** The one answer to which cases a figure counts and a list shows. */
export function caseGroups(query: CaseFilter, user: Account): CaseGroup[] {
  const seen = visibleArea(query.xzqhid, user)
  if (!seen) return []
  const byUnit = unitsLookedAfter(user)
  const counties = countiesIn(seen)
  const purpose = pesticideTypes.find((one) => one.varietyTypeId === query.lawType)?.varietyType
  const lawType = purpose ? PESTICIDE : query.lawType
  const [begin = '', end = ''] = [query.beginDate, query.endDate].map((day) => day?.slice(0, 10))
  const key = query.searchText?.trim()

  const tests: ((one: CountedCase) => boolean)[] = []
  if (key) tests.push((one) => one.shown.caseName.includes(key) || caseNoOf(one).includes(key))
  if (purpose) tests.push(isFor(purpose))
  // "~" comes after every time of a day.
  const inTime = ({ createTime }: CountedCase) => createTime >= begin && (!end || createTime < end + '~')

  const procedure = num(query.generalOrSimple, -1)
  const groups = [...(procedure === 2 ? [] : simple()), ...(procedure === 1 ? [] : general())]
  return groups.flatMap((group) => {
    const [one] = group.values()
    if (!one || !byUnit.has(one.unitId) || !counties.has(one.county)) return []
    const { county, lawTypeCode } = one
    const month = monthOf(one.createTime)
    if ((lawType && lawTypeCode !== lawType) || month < monthOf(begin) || (end && month > monthOf(end)))
      return []
    const isEdge = [begin, end].some((day) => monthOf(day) === month)
    const asked = isEdge ? [inTime, ...tests] : tests
    const cases = asked.length
      ? [...group.values()].filter((each) => asked.every((test) => test(each)))
      : undefined
    return { county, lawTypeCode, month, count: cases?.length ?? group.size, cases: cases ?? group.values() }
  })
}

export const countCases = (groups: CaseGroup[]) => groups.reduce((sum, one) => sum + one.count, 0)

/** The same cases one by one. Only the months that are reached are put in order. */
export function* casesNewestFirst(groups: CaseGroup[]) {
  const months = new Map<string, CountedCase[]>()
  for (const { month, cases } of groups) {
    const inMonth = months.get(month) ?? []
    for (const one of cases) inMonth.push(one)
    months.set(month, inMonth)
  }
  for (const month of [...months.keys()].sort().reverse())
    yield* months.get(month)!.sort((a, b) => latestFirst(a.createTime, b.createTime))
}

export function readCountedCase(id: string, user: Account) {
  for (const one of casesNewestFirst(caseGroups({}, user))) if (one.shown.id === id) return one
  return refuse('案件不存在')
}
