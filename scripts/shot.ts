/**
 * Opens a screen as a signed-in officer and saves a picture of it:
 *   npm run shot -- pages/law/index id=7 [--as 13800000002] [--width 320] [--wait 500] [--out shots/law.png] [--nobody]
 *   npm run shot -- gallery [open=date]     every widget in its states; with `open`, a single layer
 * `--nobody` opens the screen without a login, `--wait` waits some more milliseconds before the picture.
 */
import { chromium } from '@playwright/test'
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { parseArgs } from 'node:util'
import { pageTable } from '@/stack/pageTable'
import { signIn } from '../tests/signIn'
import { serveSite } from '../tests/site'
import { startBackend } from './backend'
import installBrowserIfMissing, { ownBrowser } from './browser'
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
const isGallery = route === 'gallery'
if (!isGallery && !(route in pageTable)) {
  console.error(`${route ?? 'Nothing'} is no route; \`npm run routes\` lists them`)
  process.exit(1)
}

/**
 * The gallery shows some thirty pages at once. They are built before, because a server for development, which builds
 * each file when it is asked for, would take too long.
 */
async function startGallery() {
  const backend = await startBackend()
  const site = await serveSite('gallery', backend.url)
  return { url: site.url.replace(/\/$/, ''), server: site, backend }
}

const { url, server, backend } = await (isGallery ? startGallery() : startDev(0))
installBrowserIfMissing()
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
page.on('console', (message) => {
  if (message.type() === 'error') console.error('console:', message.text())
})
page.on('pageerror', (error) => console.error('error:', error.message))

/** "id=7" as a part of an address. Further "=" belong to the value. */
function queryPart(arg: string) {
  const [name, value] = arg.split(/=(.*)/s)
  return value === undefined
    ? encodeURIComponent(name)
    : `${encodeURIComponent(name)}=${encodeURIComponent(value)}`
}
const query = args.length ? `?${args.map(queryPart).join('&')}` : ''
const address = isGallery ? query : `#/${route}${query}`

/** One of the gallery's pages may never end loading, and the picture is taken anyway. */
async function waitUntilLoaded() {
  try {
    await page.waitForLoadState('networkidle', { timeout: 20_000 })
  } catch {
    console.error('Something still loads: the picture may lack it')
  }
}
await page.goto(`${url}/${address}`, { timeout: 90_000 })
await waitUntilLoaded()
if (isGallery && !args.length) {
  // The window becomes as high as the whole gallery, so that one picture shows all of it.
  const height = await page.locator('.app-body').evaluate((body) => body.scrollHeight + 60)
  await page.setViewportSize({ width: Number(values.width), height })
  await waitUntilLoaded()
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
