import { commonApi } from '@/api/common'
import { expect, test } from './app'

test('an expired login is told in a prompt that only its button leaves', async ({ app, page }) => {
  await app.as('13800000001')
  await app.fault(commonApi.getConfig, 401, { text: '登录 100% & 已过期' })
  await app.open('pages/index/index')
  const prompt = app.screen('components/coverTabbar/index')
  await expect(prompt).toContainText('登录 100% & 已过期')
  await page.goBack()
  await expect(prompt).toBeVisible()
  await prompt.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('本机号码一键登录')).toBeVisible()
  await expect(app.screen('pages/index/index')).toHaveCount(0)
})

test('a screen opened by its address can be left, also one that needs no login', async ({ app }) => {
  const leave = () => app.screen('pages/privacy/index').getByRole('button', { name: '返回' }).click()
  await app.open('pages/privacy/index', { type: '1' })
  await leave()
  await expect(app.screen('pages/login/oneclickLogin')).toBeVisible()
  await app.as('13800000001')
  await app.page.reload()
  await app.open('pages/privacy/index', { type: '1' })
  await leave()
  await expect(app.screen('pages/index/index')).toBeVisible()
})

test('a tab that cannot be loaded leaves the officer on the one before', async ({ app, page }) => {
  await app.as('13800000001')
  const workbench = await app.open('pages/index/index')
  await expect(workbench).toContainText('待办工作')
  await page.context().setOffline(true)
  await workbench.getByRole('button', { name: /我的$/ }).click()
  await expect(workbench.getByRole('button', { name: '通讯录' })).toBeVisible()
  await page.context().setOffline(false)
  await workbench.getByRole('button', { name: /我的$/ }).click()
  await expect(app.screen('pages/my/index')).toContainText('陈立农')
})
