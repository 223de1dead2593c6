import { commonApi } from '@/api/common'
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

test('an expired login is told in a prompt that only its button leaves', async ({ app, page }) => {
  await app.as('13800000001')
  await app.fault(commonApi.getConfig, 401, { text: '登录 100% & 已过期' })
  await app.open('pages/index/index')
  const prompt = app.screen('components/coverTabbar/index')
  await expect(prompt).toContainText('登录 100% & 已过期')
  await page.goBack()
  await expect(prompt).toBeVisible()
  await prompt.getByRole('button', { name: '确认' }).click()
  await expect(page.getByLabel('密码')).toBeVisible()
  await expect(app.screen('pages/index/index')).toHaveCount(0)
})
