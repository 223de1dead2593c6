/**
 * Measures what an officer waits for, on a processor slowed four times: the start beside an empty page of Vue
 * and Vant, a large form, and a look-up of 5,000 rows. Fails when one of them takes longer than it may.
 */
import { chromium, type Page } from '@playwright/test'
import { signIn } from '../tests/signIn'
import { serveSite } from '../tests/site'
import { startBackend } from './backend'
import { ownBrowser } from './browser'

const RUNS = 9
const SLOWER = 4

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]

const browser = await chromium.launch(ownBrowser())
const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'zh-CN' }

async function slow(page: Page, rate = SLOWER) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate })
}

/** Milliseconds from the request to the first frame that shows a button. */
async function start(url: string) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  await slow(page)
  await page.goto(url)
  const ready = await page.waitForFunction(
    () => document.querySelector('.van-button') && performance.now(),
    undefined,
    { polling: 'raf' },
  )
  const time = (await ready.jsonValue()) as number
  await context.close()
  return time
}

/** Milliseconds from the call to the frame after the fields are there: in a form, and written without one. */
async function openForm(url: string) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  await page.goto(url)
  await page.getByText('Below', { exact: true }).last().waitFor()
  await slow(page)
  const open = async (name: 'openForm' | 'openBare') => {
    const time = await page.evaluate(async (name) => {
      const begun = performance.now()
      ;(globalThis as unknown as Record<typeof name, () => void>)[name]()
      while (document.querySelectorAll('[data-field]').length < 35)
        await new Promise((next) => requestAnimationFrame(next))
      return performance.now() - begun
    }, name)
    await page.getByRole('button', { name: '返回' }).last().click()
    await page.waitForTimeout(400)
    return time
  }
  // The first time loads its file; after that it is the work itself.
  await open('openForm')
  await open('openBare')
  const times = { form: await open('openForm'), bare: await open('openBare') }
  await context.close()
  return times
}

async function lookUp(url: string) {
  const context = await browser.newContext(phone)
  await signIn(context, url, '13800000001')
  const page = await context.newPage()
  await page.goto(`${url}/#/pages/license/pesticide/pesticideRegister`)
  await page.getByText('大家都在搜').waitFor()
  const first = await page.evaluate(async () => {
    const button = [...document.querySelectorAll('button')].find((one) => one.textContent?.trim() === '搜索')!
    const begun = performance.now()
    button.click()
    while (!document.querySelector('.row')) await new Promise((next) => requestAnimationFrame(next))
    return performance.now() - begun
  })
  await slow(page)
  const longest = await page.evaluate(async () => {
    const body = document.querySelector('.search-body')!
    let last = await new Promise<number>((next) => requestAnimationFrame(next))
    const frames: number[] = []
    for (let i = 0; i < 240; i++) {
      body.scrollTop += 40
      const now = await new Promise<number>((next) => requestAnimationFrame(next))
      frames.push(now - last)
      last = now
    }
    return Math.max(...frames)
  })
  await context.close()
  return { first, longest }
}

const backend = await startBackend({ REGISTRY_ROWS: '5000' })
const empty = await serveSite('empty')
const form = await serveSite('form')

const starts = { app: [] as number[], empty: [] as number[] }
const forms: Awaited<ReturnType<typeof openForm>>[] = []
const lookUps: Awaited<ReturnType<typeof lookUp>>[] = []
for (let run = 0; run < RUNS; run++) {
  starts.empty.push(await start(empty.url))
  starts.app.push(await start(`${backend.url}/#/pages/login/pwdLogin`))
  forms.push(await openForm(form.url))
  lookUps.push(await lookUp(backend.url))
}

const results: [string, number, number, string][] = [
  ['Login page usable, against the empty page', median(starts.app) / median(starts.empty), 2.5, 'times'],
  [
    'Form of 35 fields opened, against its bare fields',
    median(forms.map(({ form, bare }) => form / bare)),
    1.4,
    'times',
  ],
  ['First page of 5,000 rows after the tap', median(lookUps.map((one) => one.first)), 300, 'ms'],
  ['Longest frame while scrolling', median(lookUps.map((one) => one.longest)), 50, 'ms'],
]
console.log(
  `Empty page ${median(starts.empty).toFixed(0)} ms, login page ${median(starts.app).toFixed(0)} ms`,
)
for (const [what, value, most, unit] of results)
  console.log(
    `${value <= most ? 'ok  ' : 'SLOW'} ${what}: ${value.toFixed(unit === 'ms' ? 0 : 2)} ${unit} (at most ${most})`,
  )

await browser.close()
await empty.close()
await form.close()
backend.stop()
process.exit(results.every(([, value, most]) => value <= most) ? 0 : 1)
