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
import { lawTypeShortName, numberOf, simpleCases, type SimpleCase } from './simple/cases'

/** A case of either procedure, as statistics count it and show it in lists. */
export interface CountedCase {
  /** What lists show of the case itself. `listedCase` adds what can change without the case. */
  shown: Omit<StatisticsCase, 'caseNo' | 'punishmentAgency'>
  createTime: string
  unitId: string
  /** The code of the county in which it counts. */
  county: string
  lawTypeCode: string
  /** The case itself: an investigation, or a fine on the spot. The other field is missing. */
  general?: Investigation
  simple?: SimpleCase
}

/** The `type` of a region that is a county. */
const COUNTY = '3'

/** The county itself, or the first one in a larger region. */
const firstCountyIn = (region: Region): string =>
  region.type === COUNTY ? region.id : firstCountyIn(childrenOf(region.id)[0])

/** The county itself, or all of those in a larger region. */
const countiesIn = (region: Region): string[] =>
  region.type === COUNTY ? [region.id] : childrenOf(region.id).flatMap(countiesIn)

/** The region itself, or its county if it is a town: cases are counted by county. */
function countyOrLarger(regionId: string): Region {
  // From the province down to the region itself.
  const regions = chainOf(regionId)
  const smallestRegion = regions.at(-1)!
  return regions.find((one) => one.type === COUNTY) ?? smallestRegion
}

/**
 * The county in which a case counts: that of its party. If the party's area is unknown or outside the unit's area, the
 * case counts where the unit has its seat. For a city's unit that is the city's first district.
 */
function countyOf(unitId: string, partyArea: string) {
  const { area } = units.get(unitId)!
  return firstCountyIn(countyOrLarger(liesIn(partyArea, area) ? partyArea : area))
}

/** The values of `generalOrSimple` in answers. Queries have others. */
const GENERAL = 1
const SIMPLE = 0
/** The values of `generalOrSimple` in queries. Any other asks for both procedures. */
const ONLY_SIMPLE = 1
const ONLY_GENERAL = 2

const typeName = (code: string) => lawTypes.find((type) => type.code === code)?.fullName ?? ''
const namesOf = (officers: readonly { userName: string }[]) => officers.map((one) => one.userName).join('、')

const monthOf = (time: string) => time.slice(0, 7)

/**
 * Cases with the same key form a group. A query mostly takes or leaves a group as a whole, so that thousands of cases
 * are counted without a look at each.
 */
const groupKey = ({ unitId, county, lawTypeCode, createTime }: CountedCase) =>
  [unitId, county, lawTypeCode, monthOf(createTime)].join()

/** Answers all investigations as counted cases, in their groups. At each call only changed ones are worked out anew. */
const groupsOfInvestigations = investigations.groupForCounting((one): CountedCase => {
  const { gpId, unitId, lawTypeCode, createTime } = one
  return {
    general: one,
    createTime,
    unitId,
    county: countyOf(unitId, one.area),
    lawTypeCode,
    shown: {
      // An investigation and a fine on the spot can have the same id, so the code of the procedure stands before it.
      id: `${GENERAL}${gpId}`,
      caseName: one.caseName || partyName(one),
      generalOrSimple: GENERAL,
      varietyType: typeName(lawTypeCode),
      informantName: namesOf(one.userList),
      createTime,
    },
  }
}, groupKey)

/** The same for fines on the spot. */
const groupsOfSimpleCases = simpleCases.groupForCounting((one): CountedCase => {
  const { id, unitId, lawTypeCode, createTime, lawEhaviorName, simpleObjectVO: party } = one
  // Until the penalty is decided, the act is only suspected (涉嫌).
  const suspected = lawEhaviorName && !one.decided ? '涉嫌' : ''
  return {
    simple: one,
    createTime,
    unitId,
    county: countyOf(unitId, party.area),
    lawTypeCode,
    shown: {
      id: `${SIMPLE}${id}`,
      caseName: `${partyName(party)}${suspected}${lawEhaviorName}案`,
      generalOrSimple: SIMPLE,
      varietyType: typeName(lawTypeCode),
      informantName: namesOf(one.personList),
      createTime,
    },
  }
}, groupKey)

type ApprovedSheet = ReturnType<typeof approvedSheet>

/**
 * The number of an approved sheet as its unit writes it; empty if none is approved. `word` stands for the kind of the
 * sheet, such as 立 for a filing.
 */
export const sheetNumber = (one: Investigation, word: string, approved: ApprovedSheet) =>
  documentNumberText({
    area: lawParam(one.unitId, 'district_abbr'),
    unit: lawParam(one.unitId, 'office_abbr'),
    type: lawTypeShortName(one.lawTypeCode),
    word,
    year: approved?.approvedAt.slice(0, 4),
    no: approved?.sheet.id,
  })

/** The number of a case. An investigation has the number of its filing, and none until that is approved. */
export function caseNoOf({ general, simple }: CountedCase) {
  if (!general) return numberOf(simple!)
  const filing = approvedSheet(general.gpId, 'gp_filing')
  return String(filing?.sheet.caseNo || sheetNumber(general, '立', filing))
}

export const listedCase = (one: CountedCase): StatisticsCase => ({
  ...one.shown,
  caseNo: caseNoOf(one),
  punishmentAgency: one.general ? lawParam(one.unitId, 'office_name') : one.simple!.officeName,
})

/** Cases about pesticides are divided further, by the purpose of the pesticide, such as 杀虫剂. */
const purposes = [...new Set(pesticideRegisters.map((one) => one.pesticideCategory))]
const pesticideTypes: Variety[] = purposes.map((varietyType, i) => ({
  varietyTypeId: `${PESTICIDE}0${i + 1}`,
  varietyType,
}))
/** The types into which a law type is divided. Only pesticides have some. */
export const subtypesOf = (lawTypeCode: string) => (lawTypeCode === PESTICIDE ? pesticideTypes : [])

const purposeByCertificate = new Map(
  pesticideRegisters.map((one) => [one.certificateCode, one.pesticideCategory]),
)

/** Whether the case is about a pesticide for this purpose. */
function hasPesticideFor(purpose: string, { general, simple }: CountedCase) {
  const products = general
    ? caseProducts.where('gpId', general.gpId)
    : caseProducts.where('simpleProcedureId', simple!.id)
  return products.some((product) => purposeByCertificate.get(product.productCode) === purpose)
}

/**
 * The region whose cases an officer sees when he asks for a region: the part of it that his unit looks after. Without a
 * region he sees all of his unit's area, and for a region outside of that nothing. For a town's unit this answers the
 * county of the town, in which its cases count. `caseGroups` leaves out those of the county's other units.
 */
export function visibleArea(askedArea: string | undefined, user: Account) {
  const unitArea = units.get(user.unitId)!.area
  if (!askedArea || liesIn(unitArea, askedArea)) return countyOrLarger(unitArea)
  return liesIn(askedArea, unitArea) ? regionOf(askedArea) : undefined
}

type CaseFilter = Partial<Sent<Omit<CaseQuery, 'pageNum' | 'pageSize'>>>

/** Cases of one unit, county, law type and month. */
interface CaseGroup {
  county: string
  lawTypeCode: string
  month: string
  count: number
  /** Can be gone through only once. */
  cases: Iterable<CountedCase>
}

/** The cases that a query finds, in groups. Figures and lists both come from here, so that they always agree. */
export function caseGroups(query: CaseFilter, user: Account): CaseGroup[] {
  const area = visibleArea(query.xzqhid, user)
  if (!area) return []
  const unitIds = unitsLookedAfter(user)
  const counties = new Set(countiesIn(area))
  const purpose = pesticideTypes.find((one) => one.varietyTypeId === query.lawType)?.varietyType
  const lawType = purpose ? PESTICIDE : query.lawType
  const firstDay = query.beginDate?.slice(0, 10) ?? ''
  const lastDay = query.endDate?.slice(0, 10) ?? ''
  const searchText = query.searchText?.trim()

  /** Conditions that don't hold for a whole group, so that each of its cases is tested. */
  const tests: ((one: CountedCase) => boolean)[] = []
  if (searchText)
    tests.push((one) => one.shown.caseName.includes(searchText) || caseNoOf(one).includes(searchText))
  if (purpose) tests.push((one) => hasPesticideFor(purpose, one))
  // "~" comes after every time of a day, so that the last day counts as a whole.
  const isInTime = ({ createTime }: CountedCase) =>
    createTime >= firstDay && (!lastDay || createTime < lastDay + '~')

  const procedure = num(query.generalOrSimple, -1)
  const allGroups = [
    ...(procedure === ONLY_GENERAL ? [] : groupsOfSimpleCases()),
    ...(procedure === ONLY_SIMPLE ? [] : groupsOfInvestigations()),
  ]
  const groups: CaseGroup[] = []
  for (const group of allGroups) {
    // All cases of a group have the same unit, county, law type and month, so any of them tells these.
    const [anyCase] = group.values()
    if (!anyCase || !unitIds.has(anyCase.unitId) || !counties.has(anyCase.county)) continue
    const { county, lawTypeCode } = anyCase
    const month = monthOf(anyCase.createTime)
    if (lawType && lawTypeCode !== lawType) continue
    if (month < monthOf(firstDay) || (lastDay && month > monthOf(lastDay))) continue

    // Only in the first and the last month may some of the days lie outside the time that was asked for.
    const isEdge = [firstDay, lastDay].some((day) => monthOf(day) === month)
    const testsOfGroup = isEdge ? [isInTime, ...tests] : tests
    if (testsOfGroup.length) {
      const cases = [...group.values()].filter((one) => testsOfGroup.every((test) => test(one)))
      groups.push({ county, lawTypeCode, month, count: cases.length, cases })
    } else groups.push({ county, lawTypeCode, month, count: group.size, cases: group.values() })
  }
  return groups
}

export const countCases = (groups: CaseGroup[]) => groups.reduce((sum, one) => sum + one.count, 0)

/** The cases of these groups one by one. A month is sorted only when its first case is asked for. */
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

/** A case by the id that lists show. Ends the operation if the officer may not see the case. */
export function requireCountedCase(id: string, user: Account) {
  for (const { cases } of caseGroups({}, user)) for (const one of cases) if (one.shown.id === id) return one
  return refuse('案件不存在')
}
