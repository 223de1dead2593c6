/**
 * Opens a screen as a signed-in officer and saves a picture of it:
 *   npm run shot -- pages/law/index id=7 [--as 13800000002] [--width 320] [--wait 500] [--out shots/law.png] [--nobody]
 *   npm run shot -- gallery [open=date]     every widget in its states; `open` one layer alone
 */
import { chromium } from '@playwright/test'
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { parseArgs } from 'node:util'
import { pageTable } from '@/stack/pageTable'
import { signIn } from '../tests/signIn'
import { serveSite } from '../tests/site'
import { startBackend } from './backend'
import provideBrowser, { ownBrowser } from './browser'
import { startDev } from './dev'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: '13800000001' },
    width: { type: 'string', default: '390' },
    wait: { type: 'string', default: '500' },
    out: { type: 'string' },
    nobody: { type: 'boolean' },
  },
})
const [route, ...args] = positionals
const gallery = route === 'gallery'
if (!gallery && !(route in pageTable)) {
  console.error(`${route ?? 'Nothing'} is no route; \`npm run routes\` lists them`)
  process.exit(1)
}

/** Some thirty pages at once are too much for a server that builds them as they are asked for. */
async function startGallery() {
  const backend = await startBackend()
  const site = await serveSite('gallery', backend.url)
  return { url: site.url.replace(/\/$/, ''), server: site, backend }
}

const { url, server, backend } = await (gallery ? startGallery() : startDev(0))
provideBrowser()
const browser = await chromium.launch(ownBrowser())
const context = await browser.newContext({
  viewport: { width: Number(values.width), height: 844 },
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  reducedMotion: 'reduce',
})
if (!values.nobody) await signIn(context, url, values.as)
const page = await context.newPage()
page.on('console', (message) => message.type() === 'error' && console.error('console:', message.text()))
page.on('pageerror', (error) => console.error('error:', error.message))
const query = args.map((arg) => arg.split(/=(.*)/s).slice(0, 2).map(encodeURIComponent).join('=')).join('&')
const address = gallery ? query && `?${query}` : `#/${route}${query && '?' + query}`
/** Among the gallery's thirty pages one may keep the network busy; they are worth a picture all the same. */
const rest = () =>
  page
    .waitForLoadState('networkidle', { timeout: 20_000 })
    .catch(() => console.error('Something still loads: the picture may lack it'))
await page.goto(`${url}/${address}`, { timeout: 90_000 })
await rest()
if (gallery && !args.length) {
  // All of it at once, the frames at its end included.
  const height = await page.locator('.app-body').evaluate((body) => body.scrollHeight + 60)
  await page.setViewportSize({ width: Number(values.width), height })
  await rest()
}
await page.waitForTimeout(Number(values.wait))
const out = values.out ?? `shots/${route.replaceAll('/', '-')}.png`
mkdirSync(dirname(out), { recursive: true })
await page.screenshot({ path: out })
console.log(out)
await browser.close()
await server.close()
backend.stop()
process.exit(0)
