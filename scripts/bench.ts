/**
 * Measures what an officer waits for beside the least that it could cost, all on this machine and in one run:
 * the start, forms, a list that scrolls, and operations over many records. Fails when one is too far off.
 */
import { chromium, type Page } from '@playwright/test'
import { proofCaseApi } from '@/api/case/investigation'
import type { SiteRecord } from '@/api/case/siteRecord'
import { documentApi } from '@/api/case/documentApi'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import type { OperationInfo } from '@/api/operation'
import { statisticsApi } from '@/api/statistics'
import { processApi } from '@/api/workflow'
import { requestToken, signIn } from '../tests/signIn'
import { serveSite } from '../tests/site'
import { startBackend } from './backend'
import provideBrowser, { ownBrowser } from './browser'

const RUNS = 9
const SLOWER = 4
const OFFICER = '13800000001'
const FIELD = '[data-field]'

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]

provideBrowser()
const browser = await chromium.launch(ownBrowser())
const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: 'zh-CN' }

async function slow(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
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

/** How often longer a form takes from the call to the frame that shows its fields than these alone. */
async function openForms(url: string) {
  const context = await browser.newContext(phone)
  await signIn(context, url, OFFICER)
  const page = await context.newPage()
  await page.goto(url)
  await page.getByText('Below', { exact: true }).last().waitFor()
  await slow(page)
  const open = async (name: string, fields: number, field = FIELD, args = {}) => {
    const time = await page.evaluate(
      async ({ name, fields, field, args }) => {
        const begun = performance.now()
        ;(globalThis as unknown as { openForm(name: string, args: object): void }).openForm(name, args)
        while (document.querySelectorAll(field).length < fields)
          await new Promise((next) => requestAnimationFrame(next))
        // That frame's own drawing follows, and a message comes after it.
        const { port1, port2 } = new MessageChannel()
        const drawn = new Promise((come) => (port1.onmessage = come))
        port2.postMessage(0)
        await drawn
        return performance.now() - begun
      },
      { name, fields, field, args },
    )
    await page.getByRole('button', { name: '返回' }).last().tap()
    // While it slides away its fields would count for the next one's.
    await page.locator(field).first().waitFor({ state: 'detached' })
    return time
  }
  const compare = async (name: string, bare: string, fields: number, field?: string, args?: object) => {
    const times: [number, number][] = []
    for (let i = 0; i < 5; i++)
      times.push([await open(name, fields, field, args), await open(bare, fields, FIELD, args)])
    // The first times load files and let the browser prepare the code; after that it is the work itself.
    const steady = times.slice(2)
    return median(steady.map(([own]) => own)) / median(steady.map(([, plain]) => plain))
  }
  const ratios = {
    form: await compare('form', 'bareForm', 35),
    document: await compare('document', 'bareDocument', 8),
    act: await compare('step', 'bareStep', 7, '.paged-row [role=radio]', { id: '1', step: 1 }),
    products: await compare('step', 'bareStep', 4, '.ways button, article', { id: '2', step: 2 }),
    penalty: await compare('step', 'bareStep', 4, '.step .legal, .step input', { id: '4', step: 3 }),
  }
  await context.close()
  return ratios
}

/** How many frames are dropped while the list on the screen scrolls through 240. Runs in the page. */
async function dropFrames() {
  const body = document.querySelector('.search-body')!
  body.scrollTop = 0
  const begun = await new Promise<number>((next) => requestAnimationFrame(next))
  let ended = begun
  for (let i = 0; i < 240; i++) {
    body.scrollTop += 40
    ended = await new Promise<number>((next) => requestAnimationFrame(next))
  }
  return Math.round(((ended - begun) / 1000) * 60) - 240
}

/** Frames that a look-up drops beyond those of a plain list of the same rows. */
async function scroll(url: string) {
  const context = await browser.newContext(phone)
  await signIn(context, url, OFFICER)
  const page = await context.newPage()
  await page.goto(`${url}/#/pages/license/pesticide/pesticideRegister`)
  await page.getByRole('button', { name: '搜索' }).click()
  await page.locator('.row').first().waitFor()
  await slow(page)
  const own = await page.evaluate(dropFrames)
  await page.evaluate(() => {
    const list = document.querySelector('.search-body')!
    list.replaceWith(list.cloneNode(true))
  })
  const plain = await page.evaluate(dropFrames)
  await context.close()
  return own - plain
}

/** Milliseconds from the tap in a case to the first rows of its records on site. */
async function openDocuments(url: string, id: string) {
  const context = await browser.newContext(phone)
  await signIn(context, url, OFFICER)
  const page = await context.newPage()
  await page.goto(`${url}/#/pages/invesEvidence/add?id=${id}`)
  const entry = page.getByText('份现场检查（勘验）笔录')
  await entry.waitFor()
  await slow(page)
  const time = await entry.evaluate(async (row: HTMLElement) => {
    const begun = performance.now()
    row.click()
    while (!document.querySelector('.paged-row')) await new Promise((next) => requestAnimationFrame(next))
    return performance.now() - begun
  })
  await context.close()
  return time
}

/** How often longer the second call takes than the first, by the medians of calls in turn. */
async function compareCalls(...calls: (() => Promise<unknown>)[]) {
  const times = calls.map((): number[] => [])
  for (let run = 0; run < 60; run++)
    for (const [i, call] of calls.entries()) {
      const begun = performance.now()
      await call()
      times[i].push(performance.now() - begun)
    }
  const [few, many] = times.map(median)
  return many / few
}

async function caller(url: string) {
  const token = await requestToken(url, OFFICER)
  return async <Q>({ method, path }: OperationInfo & { types?: { query: Q } }, params: NoInfer<Q>) => {
    const asks = method === 'GET'
    const query = asks ? `?${new URLSearchParams(params as never)}` : ''
    const response = await fetch(`${url}/api${path}${query}`, {
      method,
      headers: { 'Content-Type': 'application/json', token },
      body: asks ? undefined : JSON.stringify(params),
    })
    const { code, msg } = (await response.json()) as { code?: string; msg?: string }
    // Some answers come without a code.
    if (!response.ok || (code ?? 'S0000') !== 'S0000') throw new Error(`${path}: ${msg}`)
  }
}

/** All that the dashboard asks for when its figures are narrowed to some months. */
async function openDashboard(call: Awaited<ReturnType<typeof caller>>) {
  const year = new Date().getFullYear()
  const days = { beginDate: `${year - 1}-03-05`, endDate: `${year}-10-20` }
  const cases = { ...days, areaId: '', generalOrSimple: -1 }
  await Promise.all([
    call(statisticsApi.statisticsCaseCount, cases),
    call(statisticsApi.statisticsLawType, cases),
    call(statisticsApi.homeWorkCount, { ...days, isHomePage: 0 }),
    call(statisticsApi.taskCount, { ...days, isHomePage: 0 }),
  ])
}

const backend = await startBackend({ REGISTRY_ROWS: '5000', CASE_ROWS: '5000', TASK_ROWS: '5000' })
const small = await startBackend({ CASE_ROWS: '50', TASK_ROWS: '50' })
const empty = await serveSite('empty')
const forms = await serveSite('form', backend.url)

const [ofMany, ofFew] = [await caller(backend.url), await caller(small.url)]
const firstPage = { current: 1, size: 10 }
const cases = await compareCalls(
  () => ofFew(proofCaseApi.gpProofList, firstPage),
  () => ofMany(proofCaseApi.gpProofList, firstPage),
)
const finished = { ...firstPage, title: '', beginDate: '', endDate: '' }
const tasks = await compareCalls(
  () => ofFew(processApi.historic, finished),
  () => ofMany(processApi.historic, finished),
)
const counting = [await startBackend({ CASE_ROWS: '200' }), await startBackend({ CASE_ROWS: '20000' })]
const counters = await Promise.all(counting.map((one) => caller(one.url)))
const dashboard = await compareCalls(...counters.map((call) => () => openDashboard(call)))
counting.forEach((one) => one.stop())

const { save } = documentApi<SiteRecord>('siteRecord')
for (const [gpId, documents] of [
  ['1', 5],
  ['2', 300],
] as const)
  for (let i = 0; i < documents; i++) await ofFew(save, { gpId, type: 1, status: 2 })
const hub = await compareCalls(
  () => ofFew(proofCaseApi.proofStatistics, { gpId: '1' }),
  () => ofFew(proofCaseApi.proofStatistics, { gpId: '2' }),
)

for (const [id, visitRecord] of [
  ['2', 2],
  ['4', 3],
] as const)
  await ofMany(summaryProcedureApi.setVisitRecord, { id, visitRecord })

const starts = { app: [] as number[], empty: [] as number[] }
const opened: Awaited<ReturnType<typeof openForms>>[] = []
const dropped: number[] = []
const documents = { few: [] as number[], many: [] as number[] }
for (let run = 0; run < RUNS; run++) {
  starts.empty.push(await start(empty.url))
  starts.app.push(await start(`${backend.url}/#/pages/login/pwdLogin`))
  opened.push(await openForms(forms.url.replace(/\/$/, '')))
  dropped.push(await scroll(backend.url))
  documents.few.push(await openDocuments(small.url, '1'))
  documents.many.push(await openDocuments(small.url, '2'))
}

const results: [what: string, value: number, most: number][] = [
  ['Login page usable, against the empty page', median(starts.app) / median(starts.empty), 2],
  ['Form of 35 fields, against its bare fields', median(opened.map((one) => one.form)), 1.4],
  ['Record on site, against its bare fields', median(opened.map((one) => one.document)), 1.4],
  ['Acts to fine for, against their bare names', median(opened.map((one) => one.act)), 1.4],
  ['Products of a fine, against their bare fields', median(opened.map((one) => one.products)), 1.4],
  ['Penalty of a fine, against its bare fields', median(opened.map((one) => one.penalty)), 1.4],
  ['Frames dropped of 240 by a look-up, beyond those of a plain list', median(dropped), 2],
  ['First page of 5,000 cases, against 50', cases, 1.3],
  ['First page of 5,000 finished tasks, against 50', tasks, 1.3],
  ['Dashboard over 20,000 cases, against 200', dashboard, 3],
  ['Counts of a case with 300 documents, against 5', hub, 1.3],
  ['First page of 300 documents, against 5', median(documents.many) / median(documents.few), 1.3],
]
for (const [what, value, most] of results)
  console.log(`${value <= most ? 'ok  ' : 'SLOW'} ${what}: ${value.toFixed(2)} (at most ${most})`)

await browser.close()
await empty.close()
await forms.close()
backend.stop()
small.stop()
process.exit(results.every(([, value, most]) => value <= most) ? 0 : 1)
