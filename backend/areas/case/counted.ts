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

const firstCountyIn = (region: Region): string =>
  region.type === COUNTY ? region.id : firstCountyIn(childrenOf(region.id)[0])

const countiesIn = (region: Region): string[] =>
  region.type === COUNTY ? [region.id] : childrenOf(region.id).flatMap(countiesIn)

/** Cases are counted by county, not by town. */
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

/** A change makes a new record, for which `work` is done again. */
function oncePerRecord<T extends object>(work: (record: T) => CountedCase) {
  const done = new WeakMap<T, CountedCase>()
  return (record: T) => {
    if (!done.has(record)) done.set(record, work(record))
    return done.get(record)!
  }
}

const countInvestigation = oncePerRecord((one: Investigation): CountedCase => {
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
})

const countSimpleCase = oncePerRecord((one: SimpleCase): CountedCase => {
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
})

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

/** An investigation has the number of its filing, and none until that is approved. */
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
/** Only pesticides have subtypes. */
export const subtypesOf = (lawTypeCode: string) => (lawTypeCode === PESTICIDE ? pesticideTypes : [])

const purposeByCertificate = new Map(
  pesticideRegisters.map((one) => [one.certificateCode, one.pesticideCategory]),
)

function hasPesticideFor(purpose: string, { general, simple }: CountedCase) {
  const products = general
    ? caseProducts.where('gpId', general.gpId)
    : caseProducts.where('simpleProcedureId', simple!.id)
  return products.some((product) => purposeByCertificate.get(product.productCode) === purpose)
}

/**
 * The region whose cases an officer sees when he asks for a region: the part of it that his unit looks after. Without a
 * region he sees all of his unit's area, and for a region outside of that nothing. For a town's unit this answers the
 * county of the town, in which its cases count. `findCases` leaves out those of the county's other units.
 */
export function visibleArea(askedArea: string | undefined, user: Account) {
  const unitArea = units.get(user.unitId)!.area
  if (!askedArea || liesIn(unitArea, askedArea)) return countyOrLarger(unitArea)
  return liesIn(askedArea, unitArea) ? regionOf(askedArea) : undefined
}

type CaseFilter = Partial<Sent<Omit<CaseQuery, 'pageNum' | 'pageSize'>>>

/** Figures and lists both come from here, so that they always agree. */
export function findCases(query: CaseFilter, user: Account): CountedCase[] {
  const area = visibleArea(query.xzqhid, user)
  if (!area) return []
  const unitIds = unitsLookedAfter(user)
  const counties = new Set(countiesIn(area))
  const purpose = pesticideTypes.find((one) => one.varietyTypeId === query.lawType)?.varietyType
  const lawType = purpose ? PESTICIDE : query.lawType
  const firstDay = query.beginDate?.slice(0, 10) ?? ''
  const lastDay = query.endDate?.slice(0, 10) ?? ''
  const searchText = query.searchText?.trim()
  const procedure = num(query.generalOrSimple, -1)
  const cases = [
    ...(procedure === ONLY_GENERAL ? [] : simpleCases.all().map(countSimpleCase)),
    ...(procedure === ONLY_SIMPLE ? [] : investigations.all().map(countInvestigation)),
  ]
  return cases.filter(
    (one) =>
      unitIds.has(one.unitId) &&
      counties.has(one.county) &&
      (!lawType || one.lawTypeCode === lawType) &&
      one.createTime >= firstDay &&
      // "~" comes after every time of a day, so that the last day counts as a whole.
      (!lastDay || one.createTime < lastDay + '~') &&
      (!searchText || one.shown.caseName.includes(searchText) || caseNoOf(one).includes(searchText)) &&
      (!purpose || hasPesticideFor(purpose, one)),
  )
}

export const newestFirst = (cases: CountedCase[]) =>
  cases.toSorted((a, b) => latestFirst(a.createTime, b.createTime))

/** A case by the id that lists show. Ends the operation if the officer may not see the case. */
export function requireCountedCase(id: string, user: Account) {
  return findCases({}, user).find((one) => one.shown.id === id) ?? refuse('案件不存在')
}
