/**
 * Opens a screen as a signed-in officer and saves a picture of it:
 *   npm run shot -- pages/law/index id=7 [--as 13800000002] [--width 320] [--wait 500] [--out shots/law.png] [--nobody]
 *   npm run shot -- gallery [open=date]     every widget, and the layers that Gallery.vue names
 */
import { chromium } from '@playwright/test'
import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { parseArgs } from 'node:util'
import { signIn } from '../tests/signIn'
import { browserPath } from './browser'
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
const out = values.out ?? `shots/${route.replaceAll('/', '-')}.png`

const { url, server, backend } = await startDev(0)
const browser = await chromium.launch({ executablePath: browserPath() })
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
const gallery = route === 'gallery'
if (gallery) await page.setViewportSize({ width: Number(values.width), height: 2900 })
const address = gallery ? `tests/gallery/index.html?${query}` : `#/${route}${query && '?' + query}`
await page.goto(`${url}/${address}`, { waitUntil: 'networkidle' })
await page.waitForTimeout(Number(values.wait))
mkdirSync(dirname(out), { recursive: true })
await page.screenshot({ path: out })
console.log(out)
await browser.close()
await server.close()
backend.stop()
process.exit(0)
