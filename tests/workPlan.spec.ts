import { processApi } from '@/api/workflow'
import { workPlanApi } from '@/api/workPlan'
import { expect, eachTry, loseAnswer, test, type App } from './app'

/** `form` is the page on which the officer changes a plan. */
async function openPlans(app: App, officer: string) {
  await app.as(officer)
  const list = await app.open('pages/taskTracking/index')
  return { list, form: app.screen('pages/newPlan/index') }
}

test('a plan is drawn up, approved, and carried out from the task of each officer it names', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const menu = await app.open('pages/process/index', { tab: '4' })

  await test.step('an officer draws the plan up', async () => {
    await menu.getByText('手动指派').tap()
    const form = app.screen('pages/newPlan/index')
    await form.getByLabel('任务名称').tap()
    await page.keyboard.type('春耕检查')
    await form.getByLabel('开始时间').fill('2027-03-01')
    await form.getByLabel('结束时间').fill('2027-03-20')
    await form.getByText('+ 添加任务指派').tap()
    await expect(page.getByText('请将任务指派填写完整')).toBeVisible()
    await form.getByRole('button', { name: '选择' }).first().tap()
    const objects = app.screen('pages/newPlan/checkObject')
    await objects.getByRole('button', { name: '搜索' }).tap()
    await objects.getByPlaceholder('检查对象名称/法人').tap()
    await page.keyboard.type('利民')
    await page.keyboard.press('Enter')
    await objects.getByRole('checkbox').first().tap()
    await objects.getByRole('button', { name: '确认' }).tap()
    await form.getByRole('button', { name: '选择' }).last().tap()
    const officers = app.screen('pages/newPlan/checkPerson')
    await officers.getByRole('checkbox', { name: '陈立农' }).tap()
    await officers.getByRole('button', { name: '确认' }).tap()
    await form.getByRole('button', { name: '确认' }).tap()
    await page.getByRole('button', { name: '任务跟踪' }).tap()
    await expect(app.screen('pages/taskTracking/index').getByText('春耕检查')).toBeVisible()
  })

  async function openTask(loginName: string) {
    await app.as(loginName)
    // The app takes over the new login only when it starts again.
    await page.goto('about:blank')
    const list = await app.open('pages/process/index', { tab: '1' })
    await list.getByRole('button', { name: /春耕检查/ }).tap()
  }
  const task = app.screen('pages/process/detail')
  await page.setViewportSize({ width: 320, height: 480 })

  await test.step('the head of the office reads all of it on a small phone, and approves it', async () => {
    await openTask('13800000010')
    const period = task.locator('.van-cell', { hasText: '任务时间' })
    await expect(period).toBeVisible()
    // No line of the text is cut.
    expect(await period.evaluate((cell) => cell.scrollHeight - cell.clientHeight)).toBeLessThan(2)
    await task.getByRole('button', { name: '同意' }).tap()
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  const assignment = app.screen('pages/taskTracking/checkDetail')
  await test.step('the officer named in the plan opens his task, and is led to the place', async () => {
    await openTask('13800000001')
    await task.getByText('打开办理').tap()
    await expect(assignment.getByText('未完成')).toBeVisible()
    // The stand-in for the phone notes in `ledTo` to which places it was asked to lead.
    await app.platform({ ledTo: [] })
    await assignment.getByRole('button', { name: '导航' }).tap()
    const ledTo = () =>
      page.evaluate(() => (globalThis as { phoneAnswers?: { ledTo: string[] } }).phoneAnswers!.ledTo)
    await expect.poll(ledTo).toEqual([expect.stringContaining('农贸街')])
  })

  await test.step('he begins a fine and an inspection from the task', async () => {
    await assignment.getByRole('button', { name: '简易程序' }).tap()
    const party = page.getByPlaceholder('请搜索输入当事人')
    await expect(party).toHaveValue(/利民/)
    // The sheet for the new fine closes first, then the list of fines below it.
    await page.goBack()
    await expect(party).toBeHidden()
    await page.goBack()
    await assignment.getByRole('button', { name: '执法检查' }).tap()
    const inspection = app.screen('pages/lawEnforcementCheck/checkRecord')
    await expect(inspection.getByText('利民')).toBeVisible()
    await page.goBack()
    await expect(inspection).toHaveCount(0)
    // Leaves the page of the assignment.
    await page.goBack()
  })

  await test.step('he completes the task', async () => {
    await task.getByRole('button', { name: '办理完成' }).tap()
    await expect(page.getByText('提交成功')).toBeVisible()
  })
})

test('any officer of the unit changes, copies, closes and deletes a plan, whose approval begins anew or ends', async ({
  app,
  page,
}) => {
  await page.setViewportSize({ width: 320, height: 640 })
  const { list, form } = await openPlans(app, '13800000002')
  const rows = list.locator('.paged-row')
  const plan = (name: string) => rows.filter({ hasText: name })
  /** The changes of plans and approvals that the app asked for, such as "delete ids=3". */
  const sentChanges: string[] = []
  page.on('request', (request) => {
    const { pathname, search } = new URL(request.url())
    if (request.method() === 'GET' || !/workPlan|process|task/.test(pathname)) return
    const operation = pathname.split('/').at(-1)
    // Some deletions name the record in their address, others in their body.
    const body = request.method() === 'DELETE' ? request.postData() : ''
    sentChanges.push(`${operation} ${search || body}`)
  })
  /** Waits until these changes were sent since the last call, and no others. */
  const expectChanges = async (...expected: RegExp[]) => {
    await expect.poll(() => sentChanges).toEqual(expected.map((one) => expect.stringMatching(one)))
    sentChanges.length = 0
  }
  await expect(rows).toHaveCount(2)

  await test.step('changes the name of a plan', async () => {
    await plan('农资').getByRole('button', { name: '修改' }).first().tap()
    await form.getByLabel('任务名称').fill('年终农资检查')
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(plan('年终农资检查')).toHaveCount(1)
    // This plan had no approval before that would have to be withdrawn.
    await expectChanges(/^save/, /^start/)
  })

  await test.step('changes the plan once more, though the first answer is lost', async () => {
    // The change is stored, but its answer is lost. The second try must not take it for a colleague's change, and has
    // to start the approval.
    await page.route('**/workPlan/save', loseAnswer, eachTry)
    await plan('农资').getByRole('button', { name: '修改' }).first().tap()
    await form.getByLabel('任务名称').fill('年底农资检查')
    // The first task gets an area in place of its objects. The back end takes it for a new task, and answers it last.
    // The app mustn't take this new order for a colleague's change either.
    await form.locator('section .van-icon-clear').first().tap()
    await form.getByPlaceholder('请输入检查区域').first().fill('城关镇')
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('修改成功')).toBeVisible()
    const savesWithoutAnswer = Array<RegExp>(eachTry.times).fill(/^save/)
    await expectChanges(...savesWithoutAnswer, /^save/, /^deleteProcIns ids=\d+/, /^start/)
  })

  await test.step('copies the plan', async () => {
    await plan('年底农资检查').getByRole('button', { name: '复制' }).tap()
    await form.getByLabel('任务名称').fill('开春农资检查')
    await form.getByRole('button', { name: '确认' }).tap()
    await expect(rows).toHaveCount(3)
    await expectChanges(/^save/, /^start/)
  })

  await test.step('closes the old plan', async () => {
    await plan('年底农资检查').getByRole('button', { name: '关闭' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(plan('年底农资检查').getByRole('button')).toHaveText(['查看', '复制'])
    // The plan is saved as closed, and then its approval is ended.
    await expectChanges(/^save/, /^stop id=1/)
  })

  await test.step('deletes the copy', async () => {
    await plan('开春农资检查').getByRole('button', { name: '删除' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(rows).toHaveCount(2)
    await expectChanges(/^deleteProcessInstance \?procInsId=\d+/, /^delete ids=/)
  })
})

test('a new plan is stored once though its approval did not begin, and the next plan does not replace it', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const form = await app.open('pages/newPlan/index')
  const fill = async (name: string) => {
    await form.getByLabel('任务名称').fill(name)
    await form.getByLabel('开始时间').fill('2027-03-01')
    await form.getByLabel('结束时间').fill('2027-03-20')
    await form.getByPlaceholder('请输入检查区域或选择检查对象').fill('城关镇')
    await form.getByRole('button', { name: '选择' }).last().tap()
    const officers = app.screen('pages/newPlan/checkPerson')
    await officers.getByRole('checkbox', { name: '陈立农' }).tap()
    await officers.getByRole('button', { name: '确认' }).tap()
    await form.getByRole('button', { name: '确认' }).tap()
  }

  // The plan is stored, but the officer gets no answer. His next try changes this plan, but its approval can't begin.
  await app.fault(processApi.start, 500, { times: 1 })
  await page.route('**/workPlan/save', loseAnswer, eachTry)
  await fill('春季')
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await form.getByLabel('任务名称').fill('春季检查')
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('服务器异常')).toBeVisible()

  await page.goBack()
  await app.open('pages/newPlan/index')
  await fill('夏季检查')
  await page.getByRole('button', { name: '任务跟踪' }).tap()
  const names = app.screen('pages/taskTracking/index').locator('.paged-row h2')
  await expect(names.filter({ hasText: '春季' })).toHaveText([/春季检查/])
  await expect(names.filter({ hasText: '夏季检查' })).toHaveCount(1)
})

test('who changes a plan that a colleague has changed meanwhile is told, and keeps what he typed', async ({
  app,
  page,
}) => {
  const { list, form } = await openPlans(app, '13800000001')
  const openPlan = () => list.getByRole('button', { name: '修改' }).first().tap()
  // Another back end may store fields of a plan that the app doesn't know, such as `origin`. They are sent back to it.
  await page.route('**/workPlan/detail?*', async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    await route.fulfill({ response, json: { ...json, data: { ...json.data, origin: 'yearly', delFlag: 0 } } })
  })
  const saveRequest = page.waitForRequest('**/workPlan/save')
  await openPlan()
  await form.getByLabel('任务名称').fill('年终检查')
  const { data } = await app.call(workPlanApi.detail, '13800000002', { id: '1' })
  await app.call(workPlanApi.save, '13800000002', { ...data, planDesc: '先查种子' })
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('他人已修改此任务')).toBeVisible()
  await page.goBack()
  await openPlan()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(form.getByLabel('任务描述')).toHaveValue('先查种子')
  await form.getByRole('button', { name: '确认' }).tap()
  // The app knows `delFlag`, and leaves it to the back end.
  const { origin, delFlag } = (await saveRequest).postDataJSON()
  expect([origin, delFlag]).toEqual(['yearly', undefined])
  await expect(list.getByText('年终检查')).toBeVisible()
})

test('a plan that a colleague has changed while the app was closed keeps his changes beside the draft', async ({
  app,
  page,
}) => {
  const { list, form } = await openPlans(app, '13800000001')
  const areas = form.getByPlaceholder('请输入检查区域')
  await list.getByRole('button', { name: '修改' }).first().tap()
  await form.getByLabel('任务名称').fill('年终检查')
  await form.locator('section .van-icon-clear').first().tap()
  await areas.first().fill('城关镇')
  await page.goto('about:blank')

  const { data } = await app.call(workPlanApi.detail, '13800000002', { id: '1' })
  const added = { ...data!.taskAssignList[0], checkObjectId: '', checkObject: '河西镇' }
  const theirs = { ...data!, planName: '冬季检查', taskAssignList: [...data!.taskAssignList, added] }
  await app.call(workPlanApi.save, '13800000002', theirs)

  await app.open('pages/taskTracking/index')
  await list.getByRole('button', { name: '修改' }).first().tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(page.getByText('他人已修改此任务，请核对后再保存')).toBeVisible()
  await form.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByRole('dialog')).toContainText('任务名称：冬季检查')
  await page.getByRole('button', { name: '继续保存' }).tap()
  await expect(page.getByText('修改成功')).toBeVisible()
  const stored = await app.call(workPlanApi.detail, '13800000002', { id: '1' })
  expect(stored.data!.planName).toBe('年终检查')
  const objects = stored.data!.taskAssignList.map((task) => task.checkObject)
  expect(objects).toEqual(expect.arrayContaining(['城关镇', '河西镇']))
  expect(objects).toHaveLength(theirs.taskAssignList.length)
})
