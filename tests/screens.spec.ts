import axe from 'axe-core'
import { existsSync } from 'node:fs'
import { pageTable, type Route } from '@/stack/pageTable'
import type { Page } from '@playwright/test'
import { expect, test } from './app'

const routesWithScreen = (Object.keys(pageTable) as Route[]).filter((route) => existsSync(`src/${route}.vue`))
/** The screens are shared out to this many tests, which run side by side. */
const GROUPS = 6
const HOME = 'pages/index/index'

/** Where an officer who is signed in, and has nothing in hand, ends up instead. */
const leadsTo: Partial<Record<Route, Route>> = {
  'pages/login/smsLogin': HOME,
  'pages/login/pwdLogin': HOME,
  'pages/login/oneclickLogin': HOME,
  // A signed-in officer can't open a login page by its address, but this page opens one from within the app.
  'components/pageHorizontal/pageHorizontalLogin': 'pages/login/oneclickLogin',
  // These pages lead on or back at once, because they are opened without the values that they need.
  'components/pageHorizontal/pageHorizontal': HOME,
  'components/pageHorizontal/pageHorizontalDouble': HOME,
  'pages/index/authorization': HOME,
  'pages/invesEvidence/signature/transition': HOME,
  'pages/my/signature/transition': HOME,
  'pages/my/accountSecurity/setPwd': HOME,
  'pages/my/userInfo/modifyInfo': HOME,
  'pages/randomly-assigned/components/area-page': HOME,
  'pages/thirdPage/seed': HOME,
  'pages/verifyCode/index': HOME,
}

/** What keeps an officer from reading or using a screen, in the sun or with a screen reader. */
async function accessibilityFaults(page: Page) {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source)
  return page.evaluate(async () => {
    // A box that still fades in is half transparent, which would count as too little contrast. Spinners never end.
    const fades = document
      .getAnimations()
      .filter((animation) => animation.effect?.getComputedTiming().endTime !== Infinity)
    await Promise.allSettled(fades.map((animation) => animation.finished))
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run(
      // Messages come and go by themselves, also while the faults are looked for.
      { exclude: ['.van-toast'] },
      {
        resultTypes: ['violations'],
        rules: {
          // Vant's tabs always name a panel, also where a list lies below them that is no panel of theirs.
          'aria-valid-attr-value': { enabled: false },
          // Officers scroll with a finger, and today's browsers scroll such regions by keys too.
          'scrollable-region-focusable': { enabled: false },
        },
      },
    )
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html} ${failureSummary}`))
  })
}

for (let group = 0; group < GROUPS; group++)
  test(`each screen opens by its address, part ${group + 1}`, async ({ app, page }) => {
    test.setTimeout(180_000)
    const errors: string[] = []
    page.on('console', (message) => {
      // A screen that is opened without its record's id asks the back end in vain.
      if (message.type() === 'error' && !message.text().includes('status of 400')) errors.push(message.text())
    })
    await app.as('13800000001')
    await app.platform({ location: { longitude: 105.8, latitude: 32.4 } })
    const visiblePages = page.locator('[data-route]:not([inert])')
    for (const route of routesWithScreen.filter((_, i) => i % GROUPS === group)) {
      await app.open(HOME)
      await app.open(route)
      await page.waitForLoadState('networkidle')
      await expect.soft(visiblePages.last(), route).toHaveAttribute('data-route', leadsTo[route] ?? route)
      expect(errors, route).toEqual([])
      expect.soft(await accessibilityFaults(page), route).toEqual([])
    }
  })

test('enlarged letters stay whole in titles, tabs and buttons of a small phone', async ({ app, page }) => {
  await app.as('13800000001')
  await page.setViewportSize({ width: 320, height: 640 })
  await page.addInitScript(() => {
    const letters = new CSSStyleSheet()
    letters.replaceSync('* { -webkit-text-size-adjust: 150% !important }')
    document.adoptedStyleSheets = [letters]
  })
  for (const route of [
    'pages/index/applyManage',
    'pages/license/index',
    'pages/comPages/checkPro/index',
    'pages/agriculturalSupervision/shopPrescrip/index',
    'pages/invesEvidence/evidenceFirstkept/index',
    'pages/invesEvidence/askRecord/partyPeople',
  ] as const) {
    const screen = await app.open(route)
    await expect(screen.locator('h1')).toBeVisible()
    // Letters may reach a few pixels beyond their line. Only more than that means that a line is cut.
    const cut = screen
      .locator('h1, button, .van-tab__text')
      .evaluateAll((all) =>
        all
          .filter((one) => one.scrollWidth > one.clientWidth + 1 || one.scrollHeight > one.clientHeight + 10)
          .map((one) => one.textContent),
      )
    expect(await cut, route).toEqual([])
  }
})
