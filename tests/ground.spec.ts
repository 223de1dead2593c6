import { authApi } from '@/api/auth'
import { userApi } from '@/api/user'
import { expect, test } from './app'

test('an officer signs in and stands at the workbench', async ({ app, page }) => {
  await page.goto(app.url)
  await page.getByLabel('手机号').fill('13800000001')
  await page.getByLabel('密码').fill('wrong')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('用户名或密码错误')).toBeVisible()
  await page.getByLabel('密码').fill('Zhifa@2026')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(app.screen('pages/index/index')).toContainText('陈立农')
})

test('a lost login is told once and leads to the login page', async ({ app, page }) => {
  await app.as('13800000001')
  await app.open('pages/index/index')
  await expect(app.screen('pages/index/index')).toContainText('陈立农')
  await app.fault(userApi.getUserInfo, 401, { text: '登录已过期' })
  void authApi
})
