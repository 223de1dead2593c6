import type { Locator, Page, Route } from '@playwright/test'
import { PUBLISHED } from '@/api/notice'
import { orgPeopleApi } from '@/api/orgPeople'
import { quickApplicationApi } from '@/api/quickApplication'
import { expect, test } from './app'
import { drag } from './fingers'
import { encryptedForStore } from './signIn'

test('first start: agree, sign in by password, be shown around', async ({ app, page }) => {
  await app.platform({
    location: { latitude: 30, longitude: 104, address: { province: '禾川省', city: '青穗市' } },
  })
  await page.goto(app.url)
  await page.getByRole('button', { name: '其他登录方式' }).click()
  await page.getByRole('button', { name: '密码登录' }).click()
  const login = app.screen('pages/login/pwdLogin')
  await login.getByPlaceholder('请输入手机号').fill('13800000001')
  await login.getByPlaceholder('请输入密码').fill('Zhifa@2026')
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('请先阅读并同意协议')).toBeVisible()
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: '登录', exact: true }).click()
  const guide = app.screen('components/coverTabbar/direction')
  await expect(guide).toContainText('可以扫码登录电脑端')
  for (let step = 0; step < 5; step++) await guide.getByRole('button', { name: '下一步' }).click()
  await guide.getByRole('button', { name: '开始使用' }).click()
  await expect(app.screen('pages/index/index')).toContainText('待办工作')
  await expect(guide).toHaveCount(0)

  // The page for choosing applications has a guide of its own. Its second step leaves the button "保存" bright.
  const centre = await app.open('pages/index/applyManage')
  const secondGuide = app.screen('components/coverTabbar/applyDirection')
  await secondGuide.getByRole('button', { name: '下一步' }).click()
  const saveButton = (await centre.getByRole('button', { name: '保存' }).boundingBox())!
  await expect.poll(() => secondGuide.locator('.hole').boundingBox()).toEqual(saveButton)
})

test('the guide to the applications keeps what the officer had changed before it opened', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.open('pages/index/index')
  await page.evaluate(() => localStorage.removeItem('applypageGuide'))
  // The guide opens only when the test lets the time go on.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  const centre = await app.open('pages/index/applyManage')
  const removeButton = centre.getByRole('button', { name: '移除简易程序' })
  await centre.getByRole('button', { name: '管理' }).click()
  await removeButton.click()
  await expect(removeButton).toHaveCount(0)

  await page.clock.runFor(1500)
  await page.clock.resume()
  const guide = app.screen('components/coverTabbar/applyDirection')
  await guide.getByRole('button', { name: '下一步' }).click()
  await guide.getByRole('button', { name: '我知道了' }).click()
  await expect(guide).toHaveCount(0)
  await centre.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const stored = await app.call(quickApplicationApi.list, '13800000001', undefined)
  expect(stored.data.map((one) => one.menuName)).not.toContain('简易程序')
})

test('a workbench whose script did not arrive is loaded again when the officer wants to see it', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  // The app's first script has a name of the same form, so the workbench's script is known by a text in it.
  const scripts = /assets\/index-.*\.js$/
  const loseWorkbench = async (route: Route) => {
    const response = await route.fetch()
    if ((await response.text()).includes('待办工作')) await route.abort()
    else await route.fulfill({ response })
  }
  await page.route(scripts, loseWorkbench)
  await expect(await app.open('pages/law/index')).toBeVisible()
  const failure = page.getByRole('dialog', { name: '页面加载失败' })
  await expect(failure).toHaveCount(0)
  await page.goBack()
  await expect(failure).toBeVisible()
  await page.unroute(scripts, loseWorkbench)
  await failure.getByRole('button', { name: '重试' }).click()
  await expect(app.screen('pages/index/index')).toContainText('待办工作')
})

test("a colleague's notice raises the badge at once", async ({ app, page }) => {
  await app.as('13800000002')
  const socket = page.waitForEvent('websocket')
  await app.open('pages/index/index')
  const notices = app.screen('pages/index/index').getByRole('button', { name: /通知公告/ })
  const messages = page.getByRole('button', { name: '消息' })
  await expect(notices).toContainText('3')
  await expect(messages).toContainText('7')
  await socket
  await app.call(orgPeopleApi.save, '13800000010', {
    title: '紧急会议',
    content: '<p>现在</p>',
    type: '1',
    status: PUBLISHED,
    // The recipients. The signed-in officer has the id 2.
    notifyRecordIds: '2,3',
  })
  await expect(notices).toContainText('4')
  await expect(messages).toContainText('8')
})

/** How long the finger lies still before it moves, in milliseconds. Only a long press drags a tile. */
const SHORT_TOUCH = 0
const LONG_PRESS = 800

async function moveOnFirstTile(page: Page, centre: Locator, by: { x: number; y: number }, hold: number) {
  const first = centre.locator('.tile').first()
  await first.scrollIntoViewIfNeeded()
  const { x, y } = (await first.boundingBox())!
  await drag(page, { x: x + 30, y: y + 30 }, by, hold)
}

test('a finger that moves at once scrolls the tiles, and after a long press it drags one', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const centre = await app.open('pages/index/applyManage')
  await centre.getByRole('button', { name: '首页应用' }).click()
  const first = centre.locator('.tile').first()
  const top = async () => (await first.boundingBox())!.y
  const topBefore = await top()
  await moveOnFirstTile(page, centre, { x: 0, y: -100 }, SHORT_TOUCH)
  expect(await top()).toBeLessThan(topBefore - 40)
  await expect(first).toContainText('执法检查')
  await moveOnFirstTile(page, centre, { x: 120, y: 4 }, LONG_PRESS)
  await expect(first).toContainText('调查取证')
  await expect(centre.getByRole('button', { name: '保存' })).toBeVisible()
  await test.step('a tile that is dragged up leaves the page where it is', async () => {
    const fifth = centre.locator('.tile').nth(4)
    await fifth.scrollIntoViewIfNeeded()
    const { x, y } = (await fifth.boundingBox())!
    await drag(page, { x: x + 30, y: y + 30 }, { x: 0, y: -120 }, LONG_PRESS)
    await expect(first).toContainText('电子邮件')
    expect((await fifth.boundingBox())!.y).toBe(y)
    await drag(page, { x: x + 30, y: y - 50 }, { x: 0, y: 120 }, LONG_PRESS)
    await expect(first).toContainText('调查取证')
  })
  await test.step('after that, a finger on the button that removes a tile scrolls the page', async () => {
    const remove = (await first.getByRole('button', { name: /^移除/ }).boundingBox())!
    await drag(page, { x: remove.x + 20, y: remove.y + 20 }, { x: 0, y: -100 }, SHORT_TOUCH)
    expect((await first.boundingBox())!.y).toBeLessThan(remove.y - 40)
  })
  // Now the tiles can be put in order, but a short touch still drags none.
  await moveOnFirstTile(page, centre, { x: 0, y: -100 }, SHORT_TOUCH)
  await expect(first).toContainText('调查取证')
})

test('quick applications are removed, added, put in order and saved', async ({ app, page }) => {
  // The tiles are narrowest on a phone of this width.
  await page.setViewportSize({ width: 320, height: 640 })
  await app.as('13800000001')
  const isForOwnTiles = (url: URL) => url.pathname.endsWith(quickApplicationApi.list.path)
  await page.route(isForOwnTiles, (route) => route.abort())
  const centre = await app.open('pages/index/applyManage')
  // The officer's tiles couldn't be loaded. He can't change them now, because saving would replace those that are
  // stored. "管理" only tries to load them again, and stays "管理" as long as that fails.
  await expect(centre.getByText('加载失败，点击重试')).toBeVisible()
  await centre.getByRole('button', { name: '管理' }).click()
  await expect(centre.getByRole('button', { name: '管理' })).toBeVisible()
  await page.unroute(isForOwnTiles)
  // This time the tiles come, and he can change them.
  await centre.getByRole('button', { name: '管理' }).click()
  // After "取消" the stored tiles come slowly. They don't replace what he changes next.
  await page.route(isForOwnTiles, (route) => setTimeout(() => route.continue(), 1000), { times: 1 })
  const storedTiles = page.waitForResponse(`**${quickApplicationApi.list.path}`)
  await centre.getByRole('button', { name: '取消' }).click()
  await centre.getByRole('button', { name: '管理' }).click()
  await centre.getByRole('button', { name: '移除简易程序' }).click()
  await centre.getByRole('button', { name: '添加农药登记' }).click()
  await storedTiles

  await moveOnFirstTile(page, centre, { x: 120, y: 4 }, LONG_PRESS)
  await expect(centre.locator('.tile').first()).toContainText('调查取证')

  await app.fault(quickApplicationApi.edit, 500, { times: 1 })
  await centre.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('服务器异常')).toBeVisible()
  // After a save the page shows "管理" again, even if the save failed. So the officer taps it before he saves again. His
  // choice is still there.
  await centre.getByRole('button', { name: '管理' }).click()
  await centre.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await page.goBack()
  await expect(
    app.screen('pages/index/index').locator('[data-guide="applications"] button').first(),
  ).toContainText('调查取证')
  await expect(app.screen('pages/index/index')).toContainText('农药登记')
  // At the next start the tiles are shown before the back end answers.
  await page.route(isForOwnTiles, () => {})
  await page.reload()
  await expect(app.screen('pages/index/index')).toContainText('农药登记')
})

test('a lost login removes the records of the officer from the phone', async ({ app, page }) => {
  await app.as('13800000001')
  await app.open('pages/index/index')
  await expect(app.screen('pages/index/index')).toContainText('待办工作')
  await page.evaluate(
    (value) => localStorage.setItem('current_choose_people', value),
    encryptedForStore([{ id: '2' }]),
  )
  // The old page is left first, because its own requests would meet the lost login too.
  const address = page.url()
  await page.goto('about:blank')
  // This also ends all logins.
  await app.tool('reset')
  await page.goto(address)
  await app.screen('components/coverTabbar/index').getByRole('button', { name: '确认' }).click()
  const storedKeys = await page.evaluate(() => Object.keys(localStorage))
  expect(
    storedKeys.filter((key) =>
      /^(token|USER_INFO|USER_ROLE|USER_DATA|userCount|current_choose_people|quickApplications)$/.test(key),
    ),
  ).toEqual([])
})
