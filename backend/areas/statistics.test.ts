import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { caseReportApi, type CaseReportForm } from '@/api/caseReport'
import {
  NOT_HIS_AREA,
  statisticsApi,
  type AreaCount,
  type StatisticsCase,
  type VarietyCount,
} from '@/api/statistics'
import { commonApi } from '@/api/common'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { PERSON } from '@/rules/checkObject'
import { resetCollections } from '../server/collection'
import { now } from '../server/now'
import { createServer } from '../server/server'
import { readPaper, signIn } from '../server/testing'
import { units } from './units'

const app = await createServer()
beforeEach(resetCollections)
afterEach(() => void vi.useRealTimers())

const CITY = '690100'
/** Two counties of this city. */
const COUNTY = '690103'
const OTHER_COUNTY = '690104'
const OTHER_CITY = '690200'
const CITY_OFFICER = 1
const COUNTY_OFFICER = 11
const SIMPLE_PROCEDURE = 1
const GENERAL_PROCEDURE = 2
const year = new Date().getFullYear()

interface Query {
  areaId?: string
  lawType?: string
  beginDate?: string
  endDate?: string
  generalOrSimple?: number
}

/** A query for the cases of all times, areas and procedures. */
const everyCase = { beginDate: '', endDate: '', areaId: '', generalOrSimple: -1 }
const page = { ...everyCase, searchText: '', pageNum: 1, pageSize: 10 }

it.each<[string, Query]>([
  ['nothing chosen', {}],
  ['a time', { beginDate: `${year - 1}-08-01 00:00:00`, endDate: `${year}-08-22 00:00:00` }],
  ['an area and a procedure', { areaId: CITY, generalOrSimple: GENERAL_PROCEDURE }],
  ['a category of pesticides', { lawType: '201' }],
])('a tap on a figure lists as many cases as the figure says: %s', async (_, query) => {
  const call = await signIn(app, CITY_OFFICER)
  const countListed = async (more: Query) => {
    const { areaId: xzqhid = '', ...rest } = { ...query, ...more }
    return (await call(statisticsApi.statisticsCaseList, { ...page, ...rest, xzqhid })).data.totalElements
  }
  const { list: areas, sum } = (await call(statisticsApi.statisticsCaseCount, { ...everyCase, ...query }))
    .data
  expect(sum).toBeGreaterThan(0)
  expect(await countListed({})).toBe(sum)
  expect((areas as AreaCount[]).reduce((total, one) => total + one.caseCount, 0)).toBe(sum)
  for (const area of areas as AreaCount[])
    expect(await countListed({ areaId: area.xzqhid })).toBe(area.caseCount)
  // A figure by law type leads to all cases of the type, and not only to those of the chosen category.
  if (query.lawType) return
  const types: VarietyCount[] = (await call(statisticsApi.statisticsLawType, { ...everyCase, ...query })).data
  expect(types.reduce((total, one) => total + one.caseCount, 0)).toBe(sum)
  for (const type of types) expect(await countListed({ lawType: type.varietyTypeId })).toBe(type.caseCount)
})

it('a case counts from its first moment until it is deleted, and a period includes its whole last day', async () => {
  // The clock stands still, so that midnight can't pass during the test.
  vi.useFakeTimers({ toFake: ['Date'] })
  const call = await signIn(app, COUNTY_OFFICER)
  const today = now().slice(0, 10)
  const days = { beginDate: `${today} 00:00:00`, endDate: `${today} 00:00:00` }
  const countToday = async () =>
    (await call(statisticsApi.statisticsCaseCount, { ...everyCase, ...days })).data.sum
  const countBefore = await countToday()
  const party = {
    enterpriseNature: PERSON,
    personName: '新来的店',
    checkObjectsDirectoryId: '',
    lawTypeCode: '1',
  }
  const { data: id } = await call(summaryProcedureApi.createSimpleProcedure, party)
  expect(await countToday()).toBe(countBefore + 1)
  const search = { ...page, searchText: '新来的' }
  expect((await call(statisticsApi.statisticsCaseList, search)).data.content).toHaveLength(1)
  await call(summaryProcedureApi.newDelete, { id })
  expect(await countToday()).toBe(countBefore)
})

it('an investigation is listed under the present name of its authority', async () => {
  const call = await signIn(app, CITY_OFFICER)
  const agencies = async () => {
    const search = { ...page, generalOrSimple: GENERAL_PROCEDURE, pageSize: 500 }
    const { content } = (await call(statisticsApi.statisticsCaseList, search)).data
    return (content as StatisticsCase[]).map((one) => one.punishmentAgency)
  }
  const formerName = '青穗市农业农村局'
  expect(await agencies()).toContain(formerName)
  const name = { paramCode: 'office_name', paramValue: '青穗市农业局', officeId: '101' }
  await call(commonApi.saveForGp, name)
  expect(await agencies()).toContain(name.paramValue)
  expect(await agencies()).not.toContain(formerName)
})

it('a case shows no decision while its penalty is decided anew for another act', async () => {
  const call = await signIn(app, CITY_OFFICER)
  const searchDecided = { ...page, generalOrSimple: SIMPLE_PROCEDURE, searchText: '简罚', pageSize: 500 }
  const { content } = (await call(statisticsApi.statisticsCaseList, searchDecided)).data
  const { id } = (content as StatisticsCase[]).find((one) => one.informantName.includes('陈立农'))!
  const decisions = async () => (await call(statisticsApi.statisticDetail, { id })).data
  expect(await decisions()).toHaveLength(1)
  const otherAct = { lawEhaviorId: '1', isUpdateViolation: '', isUpdateBasis: '', isUpdateDiscretionary: '' }
  // In statistics the code of the procedure stands before the id of the case.
  await call(summaryProcedureApi.newChooseLawEhavior, { id: id.slice(1), ...otherAct })
  expect(await decisions()).toEqual([])
})

it('an officer sees the units below his own, and nothing beyond his area', async () => {
  const city = await signIn(app, CITY_OFFICER)
  const county = await signIn(app, COUNTY_OFFICER)
  for (const [call, areaId] of [
    [city, OTHER_CITY],
    [county, OTHER_COUNTY],
    [county, 'nowhere'],
  ] as const) {
    expect((await call(statisticsApi.statisticsCaseCount, { ...everyCase, areaId })).code).toBe(NOT_HIS_AREA)
    expect(
      (await call(statisticsApi.statisticsCaseList, { ...page, xzqhid: areaId })).data.totalElements,
    ).toBe(0)
  }
  // Asked for more than he may see, the county's officer learns of his own cases only.
  const countyFigures = (await county(statisticsApi.statisticsCaseCount, { ...everyCase, areaId: CITY })).data
  expect(countyFigures.list.map((one: AreaCount) => one.xzqhid)).toEqual([COUNTY])

  // The city's officer reads the decision of a case in one county. An officer of the other county doesn't.
  const casesOfOtherCounty = { ...page, xzqhid: OTHER_COUNTY, pageSize: 50 }
  const { content } = (await city(statisticsApi.statisticsCaseList, casesOfOtherCounty)).data
  // In the samples, every case of this county that has a number is also decided.
  const decidedCase = content.find((one: { caseNo: string }) => one.caseNo)
  const [decision] = (await city(statisticsApi.statisticDetail, { id: decidedCase.id })).data
  expect((await readPaper(decision.srcFileName)).text).toContain(decidedCase.caseNo)
  expect((await county(statisticsApi.statisticDetail, { id: decidedCase.id })).msg).toBe('案件不存在')
})

it('officers of a town’s unit see its cases, which count in the county of the town', async () => {
  const call = await signIn(app, COUNTY_OFFICER)
  const figures = async () => (await call(statisticsApi.statisticsCaseCount, everyCase)).data
  const figuresOfCounty = await figures()
  expect(figuresOfCounty.sum).toBeGreaterThan(0)
  const town = `${COUNTY}001`
  // The officer's own unit becomes that of a town.
  const ownUnit = units.find((unit) => unit.area === COUNTY)!
  units.save({ ...ownUnit, area: town })
  expect(await figures()).toEqual(figuresOfCounty)
})

it('officers filter the monthly reports of cases by month, procedure, number and officer', async () => {
  const call = await signIn(app, CITY_OFFICER)
  const everyReport = {
    companyId: '101',
    isIncludeSub: 1,
    status: '',
    caseTypeId: '',
    filingDocuNum: '',
    beginMonth: '',
    endMonth: '',
    punishProcedure: '',
    casePersonNames: '',
    current: 1,
    size: 100,
  }
  const list = async (filter: object): Promise<CaseReportForm[]> =>
    (await call(caseReportApi.list, { ...everyReport, ...filter })).data.records

  const reports = await list({})
  const generalReports = reports.filter((one) => one.punishProcedure === GENERAL_PROCEDURE)
  expect(await list({ punishProcedure: GENERAL_PROCEDURE })).toEqual(generalReports)
  const closedCase = generalReports.find((one) => one.isComplete === 1)!
  expect(closedCase).toMatchObject({
    fineAmount: expect.stringMatching(/^\d+$/),
    closeCaseDate: expect.any(String),
  })
  const { reportFormMonth: month, filingDocuNum, casePersonNames } = closedCase
  const inMonth = reports.filter((one) => one.reportFormMonth === month)
  expect(await list({ beginMonth: month, endMonth: month })).toEqual(inMonth)
  expect(await list({ filingDocuNum, casePersonNames })).toEqual([closedCase])
  expect((await call(caseReportApi.detail, { id: closedCase.id })).data).toEqual(closedCase)

  // Lists name the case by the number of its filing. Its decision has a number of its own.
  expect(closedCase.punishDeciDocuNum).toMatch(/）罚〔\d+〕\d+号$/)
  const query = { ...page, searchText: filingDocuNum }
  expect((await call(statisticsApi.statisticsCaseList, query)).data.content).toMatchObject([
    { id: closedCase.id, caseNo: filingDocuNum },
  ])
  expect((await call(statisticsApi.caseListAssociation, query)).data).toMatchObject([
    { caseNo: filingDocuNum },
  ])

  // The city's own unit has decided two fines on the spot, and filed no investigation yet.
  const ownReports = await list({ isIncludeSub: 0 })
  expect(ownReports.map((one) => [one.companyName, one.punishProcedure])).toEqual(
    Array(2).fill(['青穗市农业综合行政执法支队', SIMPLE_PROCEDURE]),
  )
  const stranger = await signIn(app, COUNTY_OFFICER)
  expect((await stranger(caseReportApi.detail, { id: closedCase.id })).msg).toBe('案件不存在')
})
