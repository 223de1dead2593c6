/**
 * Measures the start, forms, lists and operations over many records beside the least that each could cost, all on
 * this machine and in one run. Fails when one is too far off.
 *
 * Whatever else the machine does lengthens the time by the clock. So a screen is measured by the time for which its
 * page kept the processor busy, and what is compared runs in turn.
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
import installBrowserIfMissing, { ownBrowser } from './browser'

const OFFICER = '13800000001'

const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]

installBrowserIfMissing()

/**
 * The browser optimises code that runs often. An officer opens a form too seldom for that, and here it would make the
 * figures depend on how busy the machine is. So these flags switch it off. They also keep all work on scripts in the
 * page's own thread, where it is measured.
 */
const browser = await chromium.launch({
  ...ownBrowser(),
  args: ['--js-flags=--no-opt --no-maglev --single-threaded'],
})

/** A phone that shows no movement between pages, which would only prolong the run. */
const phone = {
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  reducedMotion: 'reduce',
} as const

async function openSignedIn(site: string, address = '') {
  const context = await browser.newContext(phone)
  await signIn(context, site, OFFICER)
  const page = await context.newPage()
  await page.goto(site + address)
  return page
}

type Measure = () => Promise<number>

async function compare(runs: number, own: Measure, least: Measure) {
  const ownCosts: number[] = []
  const leastCosts: number[] = []
  for (let run = 0; run < runs; run++) {
    ownCosts.push(await own())
    leastCosts.push(await least())
  }
  return median(ownCosts) / median(leastCosts)
}

/** Returns a function that does a step in the page and says for how many milliseconds that kept the processor busy. */
async function workMeter(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }
  return async (step: () => Promise<unknown>) => {
    const before = await workSoFar()
    await step()
    return (await workSoFar()) - before
  }
}

/** The work from the request to the first frame that shows a button. */
async function start(url: string) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  const measure = await workMeter(page)
  const work = await measure(async () => {
    await page.goto(url, { waitUntil: 'commit' })
    await page.waitForFunction(() => document.querySelector('.van-button'), undefined, { polling: 'raf' })
  })
  await context.close()
  return work
}

/** What `tests/form/main.ts` offers. */
interface FormPage {
  openForm(name: string, args?: object): void
  closeForm(): void
}

/** A screen of `tests/form`, and how many elements it shows once it is there. */
interface Form {
  name: string
  args?: object
  element: string
  count: number
}

/** How many times as much work it is to open a form as to open its bare fields. */
async function compareForms(url: string) {
  const page = await openSignedIn(url)
  // The forms open over this screen.
  await page.getByText('Below', { exact: true }).last().waitFor()
  const measure = await workMeter(page)

  const open = async (form: Form) => {
    const work = await measure(() =>
      page.evaluate(async ({ name, args, element, count }) => {
        await new Promise<void>((shown) => {
          const observer = new MutationObserver(() => {
            if (document.querySelectorAll(element).length < count) return
            observer.disconnect()
            shown()
          })
          observer.observe(document.body, { childList: true, subtree: true })
          ;(globalThis as unknown as FormPage).openForm(name, args)
        })
        // Some forms draw more of themselves in later frames. All of that counts, because it would otherwise depend on
        // chance how much of it falls into the measured time.
        for (let frame = 0; frame < 4; frame++) {
          await new Promise((next) => requestAnimationFrame(next))
          // The frame's own drawing follows, and a timer comes after it.
          await new Promise((next) => setTimeout(next))
        }
      }, form),
    )
    await page.evaluate(async (element) => {
      ;(globalThis as unknown as FormPage).closeForm()
      while (document.querySelector(element)) await new Promise((next) => requestAnimationFrame(next))
    }, form.element)
    return work
  }
  const compareWithBare = async (form: Form, bareName: string) => {
    const bare = { ...form, name: bareName, element: '[data-field]' }
    // The first times load files and let the browser prepare the code.
    await compare(
      8,
      () => open(form),
      () => open(bare),
    )
    return compare(
      32,
      () => open(form),
      () => open(bare),
    )
  }

  const field = '[data-field]'
  // The screen `step` shows a step of a fine on the spot: its acts (1), its products (2) or the penalty (3).
  const ratios = {
    form: await compareWithBare({ name: 'form', element: field, count: 35 }, 'bareForm'),
    document: await compareWithBare({ name: 'document', element: field, count: 8 }, 'bareDocument'),
    act: await compareWithBare(
      { name: 'step', args: { id: '1', step: 1 }, element: '.paged-row [role=radio]', count: 7 },
      'bareStep',
    ),
    products: await compareWithBare(
      { name: 'step', args: { id: '2', step: 2 }, element: '.ways button, article', count: 4 },
      'bareStep',
    ),
    penalty: await compareWithBare(
      { name: 'step', args: { id: '4', step: 3 }, element: '.step .legal, .step input', count: 4 },
      'bareStep',
    ),
  }
  await page.context().close()
  return ratios
}

/** Runs in the page. */
async function scrollDown() {
  const body = document.querySelector('.search-body')!
  body.scrollTop = 0
  for (let frame = 0; frame < 120; frame++) {
    body.scrollTop += 40
    await new Promise((next) => requestAnimationFrame(next))
  }
}

/** The work of scrolling a look-up, which loads its rows meanwhile, divided by that of a plain list of these rows. */
async function compareScrolling(url: string) {
  const ofLookup: number[] = []
  const ofPlainList: number[] = []
  for (let run = 0; run < 5; run++) {
    const page = await openSignedIn(url, '/#/pages/license/pesticide/pesticideRegister')
    await page.getByRole('button', { name: '搜索' }).click()
    await page.locator('.row').first().waitFor()
    const measure = await workMeter(page)
    ofLookup.push(await measure(() => page.evaluate(scrollDown)))
    await page.evaluate(() => {
      const list = document.querySelector('.search-body')!
      list.replaceWith(list.cloneNode(true))
    })
    ofPlainList.push(await measure(() => page.evaluate(scrollDown)))
    await page.context().close()
  }
  return median(ofLookup) / median(ofPlainList)
}

/** Returns a measure of the work from the tap in a case to the first rows of its records on site. */
async function openingDocuments(url: string, caseId: string): Promise<Measure> {
  const page = await openSignedIn(url, `/#/pages/invesEvidence/add?id=${caseId}`)
  const entry = page.getByText('份现场检查（勘验）笔录')
  const measure = await workMeter(page)
  return async () => {
    await entry.waitFor()
    const work = await measure(() =>
      entry.evaluate(async (row: HTMLElement) => {
        row.click()
        while (!document.querySelector('.paged-row')) await new Promise((next) => requestAnimationFrame(next))
      }),
    )
    await page.getByRole('button', { name: '返回' }).last().tap()
    await page.locator('.paged-row').first().waitFor({ state: 'detached' })
    return work
  }
}

/** How many times as long the back end takes for the second call as for the first. */
function compareCalls(few: () => Promise<unknown>, many: () => Promise<unknown>) {
  const timed = (call: () => Promise<unknown>) => async () => {
    const startedAt = performance.now()
    await call()
    return performance.now() - startedAt
  }
  return compare(200, timed(many), timed(few))
}

/** Signs the officer in, and returns a function with which he calls operations of that back end. */
async function caller(url: string) {
  const token = await requestToken(url, OFFICER)
  return async <Q>({ method, path }: OperationInfo & { types?: { query: Q } }, params: NoInfer<Q>) => {
    const isGet = method === 'GET'
    const query = isGet ? `?${new URLSearchParams(params as never)}` : ''
    const response = await fetch(`${url}/api${path}${query}`, {
      method,
      headers: { 'Content-Type': 'application/json', token },
      body: isGet ? undefined : JSON.stringify(params),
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
  // The empty area and -1 stand for all areas and for both procedures.
  const cases = { ...days, areaId: '', generalOrSimple: -1 }
  await Promise.all([
    call(statisticsApi.statisticsCaseCount, cases),
    call(statisticsApi.statisticsLawType, cases),
    call(statisticsApi.homeWorkCount, { ...days, isHomePage: 0 }),
    call(statisticsApi.taskCount, { ...days, isHomePage: 0 }),
  ])
}

const largeOffice = await startBackend({ REGISTRY_ROWS: '5000', CASE_ROWS: '5000', TASK_ROWS: '5000' })
const smallOffice = await startBackend({ CASE_ROWS: '50', TASK_ROWS: '50' })
const emptyPage = await serveSite('empty')
const formPages = await serveSite('form', largeOffice.url)
const callLarge = await caller(largeOffice.url)
const callSmall = await caller(smallOffice.url)

const firstPage = { current: 1, size: 10 }
const caseList = await compareCalls(
  () => callSmall(proofCaseApi.gpProofList, firstPage),
  () => callLarge(proofCaseApi.gpProofList, firstPage),
)
const finishedTasks = { ...firstPage, title: '', beginDate: '', endDate: '' }
const taskList = await compareCalls(
  () => callSmall(processApi.historic, finishedTasks),
  () => callLarge(processApi.historic, finishedTasks),
)

const officeOf200Cases = await startBackend({ CASE_ROWS: '200' })
const officeOf20000Cases = await startBackend({ CASE_ROWS: '20000' })
const callOf200 = await caller(officeOf200Cases.url)
const callOf20000 = await caller(officeOf20000Cases.url)
const dashboard = await compareCalls(
  () => openDashboard(callOf200),
  () => openDashboard(callOf20000),
)
officeOf200Cases.stop()
officeOf20000Cases.stop()

const CASE_OF_15 = '1'
const CASE_OF_300 = '2'
const { save } = documentApi<SiteRecord>('siteRecord')
async function addDocuments(gpId: string, count: number) {
  // `type` 1 is an inspection. The app sends `status` 2 with every document.
  for (let i = 0; i < count; i++) await callSmall(save, { gpId, type: 1, status: 2 })
}
await addDocuments(CASE_OF_15, 15)
await addDocuments(CASE_OF_300, 300)
const caseCounts = await compareCalls(
  () => callSmall(proofCaseApi.proofStatistics, { gpId: CASE_OF_15 }),
  () => callSmall(proofCaseApi.proofStatistics, { gpId: CASE_OF_300 }),
)

// Brings two fines to the steps at which `compareForms` opens them: the products and the penalty.
await callLarge(summaryProcedureApi.setVisitRecord, { id: '2', visitRecord: 2 })
await callLarge(summaryProcedureApi.setVisitRecord, { id: '4', visitRecord: 3 })

const login = await compare(
  9,
  () => start(`${largeOffice.url}/#/pages/login/pwdLogin`),
  () => start(emptyPage.url),
)
const opened = await compareForms(formPages.url.replace(/\/$/, ''))
const scrolling = await compareScrolling(largeOffice.url)
const documentList = await compare(
  15,
  await openingDocuments(smallOffice.url, CASE_OF_300),
  await openingDocuments(smallOffice.url, CASE_OF_15),
)

/**
 * Each limit lies about a fifth above the highest value that several runs of one version gave. Work that grew with the
 * number of records would exceed those of the last five many times over. Only the dashboard goes through all cases: its
 * limit shows a cost that grows faster than their number.
 */
const results: [what: string, value: number, most: number][] = [
  ['Login page usable, against the empty page', login, 1.85],
  ['Form of 35 fields, against its bare fields', opened.form, 3.8],
  ['Record on site, against its bare fields', opened.document, 1.9],
  ['Acts to fine for, against their bare names', opened.act, 1.7],
  ['Products of a fine, against their bare fields', opened.products, 1.9],
  ['Penalty of a fine, against its bare fields', opened.penalty, 1.75],
  ['Scrolling a look-up, against a plain list of its rows', scrolling, 2.2],
  ['First page of 5,000 cases, against 50', caseList, 1.3],
  ['First page of 5,000 finished tasks, against 50', taskList, 1.4],
  ['Dashboard over 20,000 cases, against 200', dashboard, 8],
  ['Counts of a case with 300 documents, against 15', caseCounts, 1.25],
  ['First page of 300 documents, against 15', documentList, 1.5],
]
for (const [what, value, most] of results)
  console.log(`${value <= most ? 'ok  ' : 'SLOW'} ${what}: ${value.toFixed(2)} (at most ${most})`)

await browser.close()
await emptyPage.close()
await formPages.close()
largeOffice.stop()
smallOffice.stop()
process.exit(results.every(([, value, most]) => value <= most) ? 0 : 1)
