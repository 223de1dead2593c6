import { existsSync } from 'node:fs'
import { pageTable, type Route } from '@/stack/pageTable'
import { expect, test } from './app'

const built = (Object.keys(pageTable) as Route[]).filter((route) => existsSync(`src/${route}.vue`))
const GROUPS = 6

for (let group = 0; group < GROUPS; group++)
  test(`screens open without an error, part ${group + 1}`, async ({ app, page }) => {
    const errors: string[] = []
    page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
    await app.as('13800000001')
    for (const route of built.filter((_, i) => i % GROUPS === group)) {
      // By its address alone: a screen that needs more says so and goes back.
      await app.open(route)
      await page.waitForLoadState('networkidle')
      await expect(page.locator('.page:not(.hidden) > *').last(), route).toBeAttached()
      expect(errors, route).toEqual([])
    }
  })
