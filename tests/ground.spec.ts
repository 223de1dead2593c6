import { commonApi } from '@/api/common'
import type { Route } from '@/stack/pageTable'
import { expect, test } from './app'

/** What holds on every screen: the ways in and out, the keyboard, and what an officer sees when loading fails. */

test('an officer whose login has expired is told so in a prompt, which closes only by its button', async ({
  app,
  page,
}) => {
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

test('the way back from a screen opened by its address leads to the workbench, or to the login page', async ({
  app,
}) => {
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

test('a page that the officer has left while it was loading does not tell him that it failed', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const workbench = await app.open('pages/index/index')
  await expect(workbench).toContainText('待办工作')
  let failLoading = () => {}
  const failLoadingCalled = new Promise<void>((resolve) => (failLoading = resolve))
  await page.route(/assets\/.*\.js$/, async (route) => {
    await failLoadingCalled
    await route.abort()
  })
  const loading = page.waitForRequest(/assets\/.*\.js$/)
  await workbench.getByRole('button', { name: /通知公告/ }).click()
  await loading
  await page.goBack()
  // The app notes the failure here just before it would tell the officer.
  const noted = page.waitForEvent('console', (message) => message.text().includes('dynamically imported'))
  failLoading()
  await noted
  // A message would come with the next turn of the page's script.
  await page.evaluate(() => new Promise((next) => setTimeout(next, 100)))
  await expect(page.getByText('网络')).toHaveCount(0)
})

test("a row's hidden button comes into view while the keyboard has reached it", async ({ app, page }) => {
  await app.as('13800000001')
  const cases = await app.open('pages/invesEvidence/index')
  const row = cases.locator('.paged-row').first()
  await row.getByRole('button').first().focus()
  await page.keyboard.press('Tab')
  const deleteButton = row.getByRole('button', { name: '删除' })
  await expect(deleteButton).toBeFocused()
  await expect(deleteButton).toBeInViewport({ ratio: 1 })
  await page.keyboard.press('Tab')
  await expect(deleteButton).not.toBeInViewport()
})

test('a row opens by Enter as it does by a tap, and only once', async ({ app, page }) => {
  await app.as('13800000001')
  const hub = await app.open('pages/lawEnforcementCheck/checkRecord', { id: '1' })
  await hub.getByRole('button', { name: '农业行政执法检查记录表' }).press('Enter')
  await expect(page.getByRole('heading', { name: '执法检查记录表' }).last()).toBeVisible()
  // The workbench, the inspection and its paper are open, the paper only once.
  await expect(page.locator('[data-route]')).toHaveCount(3)
})

/** Screens that load what they show, each with a text that stands there only once it is loaded. */
const loadingScreens: [route: Route, args: Record<string, string>, content: string][] = [
  ['pages/invesEvidence/imgEvid/custormSort', {}, '添加证据类型'],
  ['pages/invesEvidence/basicInfo/index', { id: '1' }, '执法类别'],
  ['pages/invesEvidence/basicInfo/checkObject', { id: '1' }, '麦溪县'],
  ['pages/newPlan/checkObject', {}, '麦溪县'],
  ['pages/comPages/choosePeople', {}, '执法二大队'],
  ['pages/comPages/customGrouping', {}, '种子市场联合检查组'],
  ['pages/book/bookDepart', {}, '执法二大队'],
  ['pages/index/applyManage', {}, '执法办案'],
  ['pages/my/userInfo/index', {}, '执法证号'],
  ['pages/my/collect/index', {}, '执法头条'],
  ['pages/register/selectPosition', {}, '大队长'],
]

test('a screen whose data did not come offers to load them again', async ({ app, page }) => {
  await app.as('13800000001')
  // Some of the screens belong to the case that is open.
  await expect(await app.open('pages/invesEvidence/add', { id: '1' })).toContainText('上传证据提取单')
  for (const [route, args, content] of loadingScreens) {
    await page.route('**/api/**', (call) => call.abort())
    const screen = await app.open(route, args)
    const retry = screen.getByText('加载失败，点击重试')
    await expect(retry, route).toBeVisible()
    await expect(screen).not.toContainText(content)
    await expect(screen).not.toContainText('暂无数据')
    await page.unroute('**/api/**')
    await retry.tap()
    await expect(screen, route).toContainText(content)
    await expect(retry).toBeHidden()
  }
})
