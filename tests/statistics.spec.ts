import type { Locator } from '@playwright/test'
import { caseReportApi } from '@/api/caseReport'
import { statisticsApi } from '@/api/statistics'
import { expect, test } from './app'

const textOf = async (element: Locator) =>
  (await element.getAttribute('aria-label')) ?? (await element.textContent())!
/** The number of cases that an element shows. */
const countIn = async (element: Locator) => Number(/(\d+)件/.exec(await textOf(element))![1])

test('an officer gets from a figure to its cases, from a column to those of a county, and to a decision', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const workbench = await app.open('pages/index/index')
  // The waiting tasks push the figures down when they are loaded, and a tap before would miss them.
  await page.waitForLoadState('networkidle')
  await workbench.getByRole('button', { name: '监管对象' }).tap()

  const figures = app.screen('pages/index/statistics')
  const seedFigure = figures.getByRole('button', { name: /种子/ })
  const countOfAllDays = await countIn(seedFigure)

  // The officer sees the cases of this city only, so the figures stay the same.
  await test.step('chooses the area', async () => {
    await figures.getByRole('button', { name: '全国' }).tap()
    await figures.getByRole('button', { name: '禾川省' }).tap()
    await figures.getByRole('button', { name: '青穗市' }).tap()
    await figures.getByRole('button', { name: '确认' }).tap()
    await expect(figures.getByRole('button', { name: '青穗市' })).toBeVisible()
  })

  // The figures are to start at the second day on which 南陌县 had cases. If the column of that county forgot the day, it
  // would open more cases than it counts.
  const allOfCounty = {
    xzqhid: '690105', // 南陌县
    lawType: '1', // 种子
    searchText: '',
    generalOrSimple: -1, // both procedures
    beginDate: '',
    endDate: '',
    pageNum: 1,
    pageSize: 100,
  }
  const { data } = await app.call(statisticsApi.statisticsCaseList, '13800000001', allOfCounty)
  const daysWithCases = data.content.map((one) => one.createTime.slice(0, 10)).sort()

  await test.step('narrows the figures to later days', async () => {
    const secondDay = daysWithCases.find((day) => day > daysWithCases[0])!
    await figures.getByLabel('开始时间').first().fill(secondDay)
    await expect.poll(() => countIn(seedFigure)).toBeLessThan(countOfAllDays)
  })

  const countOfCity = await countIn(seedFigure)
  await seedFigure.tap()

  const cases = app.screen('pages/index/statisticsCase')
  await expect(cases.getByRole('heading', { level: 2 })).toHaveText(`全市案件总量 ${countOfCity}件`)
  const column = cases.getByRole('button', { name: /^南陌县\d+件$/ })
  const countOfCounty = await countIn(column)

  await test.step('opens the cases of a county', async () => {
    await column.tap()
    await expect(cases.getByRole('heading', { level: 2 })).toHaveText(
      `全区县下辖单位案件总量 ${countOfCounty}件`,
    )
    await expect(cases.locator('.paged-row')).toHaveCount(countOfCounty)
  })

  const detail = app.screen('pages/index/statisticsCaseDetail')
  await test.step('finds a decision by its number', async () => {
    const decided = cases.getByRole('button', { name: /简罚/ }).first()
    const [number] = /南农.*?号/.exec(await textOf(decided))!
    await cases.getByPlaceholder('案件名称、案号').pressSequentially(number.slice(-6), { delay: 30 })
    await cases.getByRole('listitem').first().tap()
    await expect(cases.getByPlaceholder('案件名称、案号')).toHaveValue(number)
    await expect(cases.locator('.paged-row')).toHaveCount(1)
    await decided.tap()
    await expect(detail).toContainText(number)
    await detail.getByRole('button', { name: '当场行政处罚决定书' }).tap()
    await expect(app.screen('pages/comPages/webView/web').locator('canvas').first()).toBeVisible()
  })

  await test.step('goes back to the cases of the whole city', async () => {
    await page.goBack()
    await expect(app.screen('pages/comPages/webView/web')).toHaveCount(0)
    await page.goBack()
    await expect(detail).toHaveCount(0)
    await page.goBack()
    await expect(cases.getByRole('heading', { level: 2 })).toHaveText(`全市案件总量 ${countOfCity}件`)
  })

  await test.step('closes the suggestions for a text that is deleted', async () => {
    await cases.getByPlaceholder('案件名称、案号').pressSequentially('简罚')
    await expect(cases.getByRole('listitem').first()).toBeVisible()
    await cases.getByRole('button', { name: '清空' }).tap()
    await expect(cases.getByRole('listitem')).toHaveCount(0)
  })
})

test('an officer loads failed figures again, and sees none for a city that isn’t his', async ({
  app,
  page,
}) => {
  // An officer of 麦溪县, which doesn't belong to 白溪市.
  await app.as('13800000011')
  await app.fault(statisticsApi.statisticsCaseCount, 500, { times: 1 })
  const figures = await app.open('pages/index/statistics')
  await figures.getByRole('button', { name: '加载失败，点击重试' }).tap()
  const county = figures.getByRole('button', { name: /麦溪县/ })
  await expect(county).toBeVisible()
  await figures.getByRole('button', { name: '全国' }).tap()
  await figures.getByRole('button', { name: '禾川省' }).tap()
  await figures.getByRole('button', { name: '白溪市' }).tap()
  await figures.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('您只能查看本辖区的案件')).toBeVisible()
  await expect(figures.getByText('暂无排名')).toHaveCount(2)
})

test('an officer finds the report of a case by month and procedure, and reads its fine and how it ended', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const allByGeneralProcedure = {
    companyId: '101',
    isIncludeSub: 1,
    status: '',
    caseTypeId: '',
    filingDocuNum: '',
    beginMonth: '',
    endMonth: '',
    punishProcedure: '2',
    casePersonNames: '',
    current: 1,
    size: 100,
  }
  const { data } = await app.call(caseReportApi.list, '13800000001', allByGeneralProcedure)
  const { reportFormMonth: month, fineAmount } = data.records[0]
  const inMonth = data.records.filter((one) => one.reportFormMonth === month)

  const list = await app.open('pages/caseReport/list')
  await list.getByRole('button', { name: '筛选' }).tap()
  await list.getByLabel('结束年月').fill(month)
  await list.getByLabel('开始年月').fill('2099-01')
  await expect(page.getByText('开始年月不能大于结束年月')).toBeVisible()
  await list.getByLabel('开始年月').fill(month)
  await list.getByRole('radio', { name: '一般' }).tap()
  await list.getByRole('button', { name: '确认' }).tap()
  await expect(list.locator('.paged-row')).toHaveCount(inMonth.length)
  await list.locator('.paged-row button').first().tap()
  const form = app.screen('pages/caseReport/detail')
  await expect(form).toContainText(`罚款 ${fineAmount}元`)
  await expect(form).toContainText('行政处罚决定执行完毕')
})
