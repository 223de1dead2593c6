import { userApi } from '@/api/user'
import { promptTypes } from '@/utils/promptTypes'
import { expect, test } from './app'

test('an officer without a certificate number is asked for it, and the workbench asks no more', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await app.as('13800000003')
  const workbench = await app.open('pages/index/index')
  const prompt = app.screen('components/coverTabbar/index')
  await prompt.getByPlaceholder('请输入').fill('691010003')
  await app.fault(userApi.saveUserWeek, 500, { times: 1 })
  await prompt.getByRole('button', { name: '保存' }).click()
  await expect(prompt.getByPlaceholder('请输入')).toHaveValue('691010003')
  await prompt.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(prompt).toHaveCount(0)

  await workbench.getByRole('button', { name: '许可认证' }).click()
  await app.screen('pages/license/index').getByRole('button', { name: '返回' }).click()
  // The workbench asks 2 seconds after it is shown, if at all.
  await page.clock.runFor(2500)
  await expect(prompt).toHaveCount(0)
})

test('a certificate number that is known need not be typed again, and a newer one replaces it', async ({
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

test('a login that is lost under an open prompt ends at the login page', async ({ app, page }) => {
  await app.as('13800000003')
  await app.open('pages/index/index')
  const prompt = app.screen('components/coverTabbar/index')
  await prompt.getByPlaceholder('请输入').fill('691010003')
  await app.fault(userApi.saveUserWeek, 401, { text: '登录已失效' })
  await prompt.getByRole('button', { name: '保存' }).click()
  await expect(prompt.last()).toContainText('登录已失效')
  await prompt.last().getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('本机号码一键登录')).toBeVisible()
  await expect(page.locator('[data-route]')).toHaveCount(1)
})

test("a prompt that can't be loaded leaves its page free", async ({ app, page }) => {
  await app.as('13800000001')
  await page.route(/PhoneChoice/, (route) => route.abort())
  const book = await app.open('pages/book/index')
  const prompt = app.screen('components/coverTabbar/index')
  await book.getByText('朱稻花').tap()
  await expect(page.getByText('网络异常')).toBeVisible()
  await expect(prompt).toHaveCount(0)
  await page.unroute(/PhoneChoice/)
  await book.getByText('朱稻花').tap()
  await expect(prompt.getByText('办公电话')).toBeVisible()
})
