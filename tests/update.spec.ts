import type { Page } from '@playwright/test'
import { versionApi, type AppVersion } from '@/api/version'
import { expect, test } from './app'
import { encryptedForStore } from './signIn'

const newest: AppVersion = {
  versionCode: '1.2.0',
  versionUpdateType: '1',
  downloadUrl: '/app/vantelo.apk?sign=1',
  updateContent: '1. 现场检查可离线填写\n2. 修复已知问题',
}

async function publish(page: Page, version: AppVersion) {
  // At its last start the app has found the new version, and noted that under this key.
  await page.addInitScript(
    (encryptedTrue) => localStorage.setItem('updateApp', encryptedTrue),
    encryptedForStore(true),
  )
  await page.route(`**${versionApi.appVersion.path}*`, (route) =>
    route.fulfill({ json: { code: 'S0000', data: version } }),
  )
}

test('an officer puts off an update on the workbench, and then sees the guide for new officers', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await page.addInitScript(() => localStorage.removeItem('homepageGuide'))
  await publish(page, newest)
  await app.open('pages/index/index')
  const offer = page.getByRole('dialog').filter({ hasText: '发现新版本' })
  await expect(offer).toContainText('V1.2.0')
  await page.goBack()
  await expect(offer).toBeVisible()

  await offer.getByRole('button', { name: '暂不升级' }).click()
  const screenOfOffer = app.screen('components/coverTabbar/index')
  const guide = app.screen('components/coverTabbar/direction')
  await expect(screenOfOffer).toHaveCount(0)
  await expect(guide).toContainText('可以扫码登录电脑端')
})

test('an update waits until the officer leaves the form that a link opened', async ({ app, page }) => {
  await app.as('13800000001')
  await publish(page, newest)
  await page.clock.install()
  const form = await app.open('pages/helpFeedback/feedback')
  const offer = page.getByRole('dialog').filter({ hasText: '发现新版本' })
  await expect(form).toBeVisible()
  // The workbench would offer the update 1.4 seconds after its start.
  await page.clock.runFor(2500)
  await expect(offer).toHaveCount(0)
  await page.goBack()
  await expect(offer).toBeVisible()
})

test('a required update stays until it is installed, also after a broken download', async ({ app, page }) => {
  const requiredUpdate = { ...newest, versionUpdateType: '2' }
  await publish(page, requiredUpdate)
  await page.goto(app.url)
  const offer = page.getByRole('dialog').filter({ hasText: '发现新版本' })
  await expect(offer).toBeVisible()
  await page.goBack()
  await expect(offer.getByRole('button')).toHaveText(['立即更新'])

  // The back end has no file for the new version yet, so the first download fails.
  await offer.getByRole('button', { name: '立即更新' }).click()
  await expect(page.getByText('下载失败，请重试')).toBeVisible()
  await page.route('**/app/vantelo.apk*', (route) => route.fulfill({ body: 'package' }))
  const installer = page.waitForEvent('download')
  await offer.getByRole('button', { name: '立即更新' }).click()
  expect((await installer).suggestedFilename()).toBe('vantelo.apk')
})
