import { expect, test } from './app'

test('a plan is drawn up, approved, and carried out from the task of each officer it names', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const menu = await app.open('pages/process/index', { tab: '4' })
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

  async function openTask(loginName: string) {
    await app.as(loginName)
    await page.goto('about:blank')
    const list = await app.open('pages/process/index', { tab: '1' })
    await list.getByRole('button', { name: /春耕检查/ }).tap()
  }
  const task = app.screen('pages/process/detail')
  await openTask('13800000010')
  await task.getByRole('button', { name: '同意' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()

  await openTask('13800000001')
  await task.getByText('打开办理').tap()
  const place = app.screen('pages/taskTracking/checkDetail')
  await expect(place.getByText('未完成')).toBeVisible()
  await place.getByRole('button', { name: '执法检查' }).tap()
  await expect(app.screen('pages/lawEnforcementCheck/checkRecord').getByText('利民')).toBeVisible()
  await page.goBack()
  await page.goBack()
  await task.getByRole('button', { name: '办理完成' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
})
