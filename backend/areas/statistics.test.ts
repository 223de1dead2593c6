import { beforeEach, expect, it } from 'vitest'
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
import { resetCollections } from '../server/collection'
import { now } from '../server/now'
import { createServer } from '../server/server'
import { readPaper, signIn } from '../server/testing'

const app = await createServer()
beforeEach(resetCollections)

const [CITY, COUNTY, OTHER_CITY] = ['690100', '690103', '690200']
const [CITY_OFFICER, COUNTY_OFFICER] = [1, 11]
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
  ['an area and a procedure', { areaId: CITY, generalOrSimple: 2 }],
  ['a category of pesticides', { lawType: '201' }],
])('each figure counts the cases that it leads to: %s', async (_, query) => {
  const call = await signIn(app, CITY_OFFICER)
  /** How many cases the list holds. */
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
  const call = await signIn(app, COUNTY_OFFICER)
  const today = now().slice(0, 10)
  const days = { beginDate: `${today} 00:00:00`, endDate: `${today} 00:00:00` }
  const countToday = async () =>
    (await call(statisticsApi.statisticsCaseCount, { ...everyCase, ...days })).data.sum
  const countBefore = await countToday()
  const party = { enterpriseNature: 1, personName: '新来的店', checkObjectsDirectoryId: '', lawTypeCode: '1' }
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
    const search = { ...page, generalOrSimple: 2, pageSize: 500 }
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

it('an officer sees the units below his own, and nothing beyond his area', async () => {
  const city = await signIn(app, CITY_OFFICER)
  const county = await signIn(app, COUNTY_OFFICER)
  for (const [call, areaId] of [
    [city, OTHER_CITY],
    [county, '690104'],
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
  const { content } = (
    await city(statisticsApi.statisticsCaseList, { ...page, xzqhid: '690104', pageSize: 50 })
  ).data
  const decided = content.find((one: { caseNo: string }) => one.caseNo)
  const [file] = (await city(statisticsApi.statisticDetail, { id: decided.id })).data
  expect((await readPaper(file.srcFileName)).text).toContain(decided.caseNo)
  expect((await county(statisticsApi.statisticDetail, { id: decided.id })).msg).toBe('案件不存在')
})

it('the reports hold what was filed or decided, by month, procedure, number and officer', async () => {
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

  const all = await list({})
  const general = all.filter((one) => one.punishProcedure === 2)
  expect(await list({ punishProcedure: 2 })).toEqual(general)
  const [closed] = general.filter((one) => one.isComplete === 1)
  expect(closed).toMatchObject({
    fineAmount: expect.stringMatching(/^\d+$/),
    closeCaseDate: expect.any(String),
  })
  const { reportFormMonth: month, filingDocuNum, casePersonNames } = closed
  const inMonth = all.filter((one) => one.reportFormMonth === month)
  expect(await list({ beginMonth: month, endMonth: month })).toEqual(inMonth)
  expect(await list({ filingDocuNum, casePersonNames })).toEqual([closed])
  expect((await call(caseReportApi.detail, { id: closed.id })).data).toEqual(closed)
  // The case goes by the number of its filing; its decision has one of its own.
  expect(closed.punishDeciDocuNum).toMatch(/）罚〔\d+〕\d+号$/)
  const query = { ...page, searchText: filingDocuNum }
  expect((await call(statisticsApi.statisticsCaseList, query)).data.content).toMatchObject([
    { id: closed.id, caseNo: filingDocuNum },
  ])
  expect((await call(statisticsApi.caseListAssociation, query)).data).toMatchObject([
    { caseNo: filingDocuNum },
  ])
  // The city's own unit has decided two fines, and filed nothing yet.
  const ownReports = await list({ isIncludeSub: 0 })
  expect(ownReports.map((one) => [one.companyName, one.punishProcedure])).toEqual(
    Array(2).fill(['青穗市农业综合行政执法支队', 1]),
  )
  const stranger = await signIn(app, COUNTY_OFFICER)
  expect((await stranger(caseReportApi.detail, { id: closed.id })).msg).toBe('案件不存在')
})
