import type { Page } from '@playwright/test'
import { NON_DIRECTIONAL, randomDrawApi } from '@/api/randomDraw'
import { processApi } from '@/api/workflow'
import { workPlanApi } from '@/api/workPlan'
import { planStatus } from '@/rules/planStatus'
import { expect, eachTry, loseAnswer, test, type App } from './app'

const form = (app: App) => app.screen('pages/randomly-assigned/create/create')
const preview = (app: App) => app.screen('pages/randomly-assigned/preview/preview')

/** The first tap on a type chooses it, the next one takes it off again. */
async function tapTypes(app: App, ...rows: number[]) {
  await form(app).getByRole('button', { name: '监管类别' }).tap()
  const types = app.screen('pages/register/lawType')
  for (const row of rows) await types.getByRole('checkbox').nth(row).tap()
  await types.getByRole('button', { name: '确认' }).tap()
}

/** Types how many percent of the businesses of one kind are drawn. */
async function typePercent(app: App, page: Page, kind: string, percent: string) {
  await form(app).getByRole('button', { name: '企业类型' }).tap()
  const kinds = app.screen('pages/randomly-assigned/components/radio-page')
  await kinds.getByLabel(kind).tap()
  await page.keyboard.type(percent)
  await kinds.getByRole('button', { name: '确认' }).tap()
}

/** Answers the list of tasks. */
async function beginTask(app: App, page: Page, kind: 'directional' | 'non-directional', name: string) {
  await app.as('13800000001')
  const list = await app.open(`pages/randomly-assigned/${kind}`)
  await list.getByRole('button', { name: '新增' }).tap()
  await form(app).getByLabel('任务名称').tap()
  await page.keyboard.type(name)
  await form(app).getByLabel('开始时间').fill('2027-03-01')
  await form(app).getByLabel('结束时间').fill('2027-03-20')
  return list
}

/** The id of the first task that is stored. */
const TASK_ID = '1001'

test('a random draw becomes one plan, though a colleague changes it and answers are lost', async ({
  app,
  page,
}) => {
  await page.setViewportSize({ width: 320, height: 640 })
  const list = await beginTask(app, page, 'non-directional', '春季双随机')

  await test.step('fills in whom to draw', async () => {
    await tapTypes(app, 0, 1)
    await typePercent(app, page, '经营', '120')
    await expect(page.getByText('数字必须在0～100之间')).toBeVisible()
    // That leaves 12.
    await page.keyboard.press('Backspace')
    await app
      .screen('pages/randomly-assigned/components/radio-page')
      .getByRole('button', { name: '确认' })
      .tap()
    await expect(form(app).getByText('经营:12%')).toBeVisible()
    await expect(form(app).getByText(/检查对象总数：[1-9]/)).toBeVisible()
    await form(app).getByLabel('分组数量').tap()
    await page.keyboard.type('1')
    await form(app).getByLabel('每组人数').tap()
    await page.keyboard.type('2')
    await form(app).getByRole('button', { name: '抽选并预览' }).tap()
  })

  // A colleague renames the task and draws again, before the officer confirms.
  await expect(preview(app).getByText('春季双随机')).toBeVisible()
  const { data: task } = await app.call(randomDrawApi.getById, '13800000002', { id: TASK_ID })
  const renamedTask = { ...task, planName: '春季双随机检查' }
  await app.call(randomDrawApi.saveInfo, '13800000002', renamedTask)
  await app.call(randomDrawApi.getRandomList, '13800000002', { id: TASK_ID })

  await test.step('reads what a colleague changed in the task', async () => {
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await expect(page.getByText('任务已被修改，请核对后再确认')).toBeVisible()
    await expect(preview(app).getByText('春季双随机检查')).toBeVisible()
  })

  await test.step('makes the plan, whose answer is lost', async () => {
    // The officer then replaces an inspector, which must not lead to a second plan.
    await page.route('**/workPlan/save', loseAnswer, eachTry)
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
  })

  await test.step('replaces an inspector', async () => {
    const inspectors = preview(app).locator('section p').last()
    const namesBefore = await inspectors.innerText()
    await preview(app).getByRole('button', { name: '回避' }).tap()
    await page.getByRole('checkbox', { name: namesBefore.split('，')[0] }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(inspectors).not.toHaveText(namesBefore)
  })

  await test.step('reads whom a colleague has drawn meanwhile', async () => {
    // The plan is saved, but the result of the draw isn't, so a colleague can still draw again.
    await app.fault(randomDrawApi.saveResult, 503, eachTry)
    const refused = page.waitForResponse('**/random/saveResult')
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await refused
    // The colleague changes only the size of the group. The preview doesn't show the size, but it shows whom the
    // colleague has drawn.
    await app.call(randomDrawApi.saveInfo, '13800000002', {
      ...renamedTask,
      groups: [{ personsNumber: '1' }],
    })
    await app.call(randomDrawApi.getRandomList, '13800000002', { id: TASK_ID })
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await expect(page.getByText('任务已被修改，请核对后再确认')).toBeVisible()
    const oneName = /^[^，]+$/
    await expect(preview(app).locator('section p').last()).toHaveText(oneName)
  })

  await test.step('confirms once more after a lost answer', async () => {
    await page.route('**/random/saveResult', loseAnswer, eachTry)
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await expect(list.getByText('已抽选')).toBeVisible()
  })

  await test.step('reads the plan, which was sent for approval once', async () => {
    await list.getByRole('button', { name: '查看' }).tap()
    await expect(app.screen('pages/taskTracking/detail').getByText('春季双随机').first()).toBeVisible()
    const processes = await app.call(processApi.myApplyed, '13800000001', {
      title: '春季双随机',
      beginDate: '',
      endDate: '',
    })
    expect(processes).toMatchObject({ total: 1 })
  })

  await test.step('makes no second plan from an old preview', async () => {
    await app.open('pages/randomly-assigned/preview/preview', { id: TASK_ID })
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    await expect(page.getByText('任务已抽选')).toBeVisible()
  })

  const search = { searchKey: '春季双随机', current: 1, size: 10 }
  const plans = await app.call(workPlanApi.findList, '13800000001', search)
  expect(plans).toMatchObject({ data: { total: 1 } })

  const searchPage = await app.open('pages/randomly-assigned/search/search', {
    taskType: String(NON_DIRECTIONAL),
  })

  await test.step('reads the plan from the search while a colleague closes it', async () => {
    await searchPage.getByRole('textbox').pressSequentially('春季')
    await page.keyboard.press('Enter')
    await searchPage.getByRole('button', { name: '查看' }).tap()
    await expect(app.screen('pages/taskTracking/detail').getByText('春季双随机').first()).toBeVisible()
    await app.call(randomDrawApi.savePlan, '13800000002', {
      id: plans.data.records[0].id,
      status: planStatus.closed,
    })
    await page.goBack()
    await expect(searchPage.locator('.paged-row').getByRole('button')).toHaveText(['查看'])
  })
})

test('a task that was saved without an answer is stored once, though the app was ended before the next try', async ({
  app,
  page,
}) => {
  await beginTask(app, page, 'non-directional', '春季双随机')
  await tapTypes(app, 0)
  await typePercent(app, page, '经营', '100')
  await form(app).getByLabel('分组数量').pressSequentially('1')
  await form(app).getByLabel('每组人数').pressSequentially('1')
  const save = form(app).getByRole('button', { name: '保存' })
  await page.route('**/random/saveInfo', loseAnswer, eachTry)
  await save.tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()

  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await form(app).getByLabel('任务名称').fill('春季双随机检查')
  await save.tap()
  await expect(form(app)).toHaveCount(0)
  const tasks = await app.call(randomDrawApi.list, '13800000001', {
    taskType: NON_DIRECTIONAL,
    current: 1,
    size: 10,
  })
  expect(tasks.data.records.map((one) => one.planName)).toEqual(['春季双随机检查'])
})

test('two groups share out the areas, and their plan can be followed until it is closed', async ({
  app,
  page,
}) => {
  const list = await beginTask(app, page, 'directional', '分片检查')
  const first = form(app).getByRole('region', { name: '第1组' })
  const second = form(app).getByRole('region', { name: '第2组' })
  const areas = app.screen('pages/randomly-assigned/components/area-page')

  await test.step('chooses the types of the parties', async () => {
    // Areas are counted by law type, so the officer is asked for the types first.
    await first.getByText('检查区域').tap()
    await expect(page.getByRole('status').getByText('请选择监管类别')).toBeVisible()
    await tapTypes(app, 0, 1, 2, 3)
    await typePercent(app, page, '经营', '100')
  })

  await test.step('gives the first group a whole district', async () => {
    await first.getByText('检查区域').tap()
    await areas.getByRole('checkbox', { name: /^东篱区\([1-9]/ }).tap()
    await areas.getByRole('button', { name: '确认' }).tap()
    await first.getByLabel('执法人员数').tap()
    await page.keyboard.type('2')
  })

  await test.step('gives the second group all towns of another district', async () => {
    await form(app).getByRole('button', { name: '添加分组' }).tap()
    // The areas don't load at first, and the officer opens the other tab before he loads them again.
    await page.route('**/directive/getNumberByArea', loseAnswer, eachTry)
    await second.getByText('检查区域').tap()
    const loadAgain = areas.getByRole('button', { name: '加载失败' })
    await expect(loadAgain).toBeVisible()
    await areas.getByRole('tab', { name: '乡镇/街道' }).tap()
    await loadAgain.tap()
    await expect(loadAgain).toHaveCount(0)
    // The second group can't have the first one's district.
    await areas.getByRole('tab', { name: '区/县' }).tap()
    await expect(areas.getByRole('checkbox', { name: /^东篱区/ })).toBeDisabled()
    await areas.getByRole('tab', { name: '乡镇/街道' }).tap()
    await areas.getByRole('button', { name: /选择区\/县/ }).tap()
    await expect(page.getByRole('button', { name: '东篱区' })).toHaveCount(0)
    await page.getByRole('button', { name: '西畴区' }).tap()
    await expect(areas.getByRole('checkbox')).toHaveCount(4)
    for (const town of await areas.getByRole('checkbox').all()) await town.tap()
    await areas.getByRole('button', { name: '确认' }).tap()
    await second.getByLabel('执法人员数').tap()
    await page.keyboard.type('1')
  })

  await test.step('takes two types off again, so that fewer objects remain', async () => {
    const counts = async () => {
      const texts = await form(app).locator('.van-cell', { hasText: '检查对象数' }).allInnerTexts()
      return texts.map((text) => Number(/\d+/.exec(text)))
    }
    const countsBefore = await counts()
    await tapTypes(app, 0, 2)
    await expect
      .poll(async () => (await counts()).every((count, index) => count < countsBefore[index]))
      .toBe(true)
  })

  const chosenOfficers = await test.step('draws the officers, and replaces some', async () => {
    await form(app).getByRole('button', { name: '抽选并预览' }).tap()
    // The drawn names roll past in a dialog before the preview opens.
    await expect(page.getByRole('dialog').getByText('检查人员')).toBeVisible()

    const officers = preview(app).locator('section').first().locator('p').last()
    const [firstOfficer, secondOfficer] = (await officers.innerText()).split('，')
    const replace = async (names: string[]) => {
      await preview(app).getByRole('button', { name: '回避' }).first().tap()
      for (const name of names) await page.getByRole('checkbox', { name }).tap()
      await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    }
    await replace([secondOfficer])
    await expect(officers).toHaveText(new RegExp(`^${firstOfficer}，(?!${secondOfficer})`))
    // The unit has six officers. Once these two are replaced, only those are left who must not go.
    await replace((await officers.innerText()).split('，'))
    await expect(officers).not.toHaveText(new RegExp(firstOfficer))
    const shownOfficers = await officers.innerText()
    await replace(shownOfficers.split('，').slice(1))
    await expect(page.getByText('没有可替换的执法人员')).toBeVisible()
    await preview(app).getByRole('button', { name: '确定' }).last().tap()
    return shownOfficers
  })

  await test.step('follows the plan, and closes it', async () => {
    await list.getByRole('button', { name: '查看' }).tap()
    const plan = app.screen('pages/taskTracking/detail')
    await expect(plan.getByText('分片检查').first()).toBeVisible()
    await expect(plan.getByText(chosenOfficers.replace('，', ','))).toBeVisible()
    // Each group has a row, which ends with this word.
    await expect(plan.getByText('详情')).toHaveCount(2)
    await page.goBack()
    await list.getByRole('button', { name: '关闭' }).tap()
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(list.locator('.paged-row').getByRole('button')).toHaveText(['查看'])
  })
})
