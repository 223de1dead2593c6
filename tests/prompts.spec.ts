import { userApi } from '@/api/user'
import { promptTypes } from '@/utils/promptTypes'
import { expect, test } from './app'

/** An officer without a certificate number, for which the workbench asks him. */
const WITHOUT_NUMBER = '13800000003'

test('an officer without a certificate number is asked for it, and not again once he has saved it', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await app.as(WITHOUT_NUMBER)
  const workbench = await app.open('pages/index/index')
  const prompt = app.screen('components/coverTabbar/index')
  await prompt.getByPlaceholder('请输入').fill('691010003')
  // What he has typed outlives a save that fails.
  await app.fault(userApi.saveUserWeek, 500, { times: 1 })
  await prompt.getByRole('button', { name: '保存' }).click()
  await expect(prompt.getByPlaceholder('请输入')).toHaveValue('691010003')
  await prompt.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(prompt).toHaveCount(0)

  // The workbench asks 2 seconds after it is shown, if at all. So he leaves it and comes back.
  await workbench.getByRole('button', { name: '许可认证' }).click()
  await app.screen('pages/license/index').getByRole('button', { name: '返回' }).click()
  await page.clock.runFor(2500)
  await expect(prompt).toHaveCount(0)
})

test('the prompt shows the certificate number that the phone remembers, until the back end answers a newer one', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const userRequests = `**${userApi.getUserInfo.path}`
  await page.route(userRequests, (route) => route.abort())
  const prompt = await app.open('components/coverTabbar/index', {
    type: String(promptTypes.completeProfile),
  })
  await expect(prompt.getByPlaceholder('请输入')).toHaveValue('691010001')
  await page.unroute(userRequests)
  const renewed = { id: '1', name: '陈立农', lawNumber: '691010009' }
  await app.call(userApi.saveLawNumber, '13800000001', { userDTOList: [renewed] })
  await page.reload()
  await expect(prompt.getByPlaceholder('请输入')).toHaveValue('691010009')
})

test('an officer whose login ends while a prompt is open gets to the login page', async ({ app, page }) => {
  await app.as(WITHOUT_NUMBER)
  await app.open('pages/index/index')
  const prompt = app.screen('components/coverTabbar/index')
  await prompt.getByPlaceholder('请输入').fill('691010003')
  await app.fault(userApi.saveUserWeek, 401, { text: '登录已失效' })
  await prompt.getByRole('button', { name: '保存' }).click()
  // The message is a prompt too, and lies over the first one.
  const message = app.screen('components/coverTabbar/index')
  await expect(message).toContainText('登录已失效')
  await message.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('本机号码一键登录')).toBeVisible()
  await expect(page.locator('[data-route]')).toHaveCount(1)
})

test("after a prompt that couldn't be loaded the officer can go on with the page below", async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const scriptOfPrompt = /PhoneChoice/
  await page.route(scriptOfPrompt, (route) => route.abort())
  const book = await app.open('pages/book/index')
  const prompt = app.screen('components/coverTabbar/index')
  await book.getByText('朱稻花').tap()
  await expect(page.getByText('网络异常')).toBeVisible()
  await expect(prompt).toHaveCount(0)
  await page.unroute(scriptOfPrompt)
  await book.getByText('朱稻花').tap()
  await expect(prompt.getByText('办公电话')).toBeVisible()
})
