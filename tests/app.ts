import { expect, test as base, type Page, type Route as RoutedRequest } from '@playwright/test'
import type { OperationInfo } from '@/api/operation'
import type { PhoneAnswers } from '@/platform/answers'
import type { Route } from '@/stack/pageTable'
import type { Fault } from '../backend/server/faults'
import { startBackend } from '../scripts/backend'
import { requestToken, signIn } from './signIn'

/** The app in a real browser, with a back end of its own. */
export class App {
  constructor(
    readonly page: Page,
    readonly url: string,
    /** The back end's own address, which differs from `url` where another server serves the app. */
    readonly backend = url,
  ) {}

  /**
   * Signs an officer in, with the first-use guides already seen. An app that is open already takes over the new login
   * only when its page is loaded again.
   */
  as(loginName: string) {
    return signIn(this.page.context(), this.url, loginName)
  }

  /** Opens a screen by its address. */
  async open(route: Route, args: Record<string, string> = {}) {
    const query = new URLSearchParams(args).toString().replaceAll('+', '%20')
    await this.page.goto(`${this.url}/#/${route}${query && '?' + query}`)
    return this.screen(route)
  }

  /** Opens the page of the first investigation. Documents can only be opened once that page has read its case. */
  async openInvestigation() {
    const hub = await this.open('pages/invesEvidence/add', { id: '1' })
    await expect(hub.getByText('制作询问笔录')).toBeVisible()
    return hub
  }

  /** Opens the questions of an inquiry, if the first investigation has no other one. */
  async openInquiryQuestions(party: string) {
    const hub = await this.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText('1份询问笔录').tap()
    await this.page.getByText(party).tap()
    await this.screen('pages/invesEvidence/askRecord/recordInfo').getByText('修改问答笔录').tap()
    const editor = this.screen('pages/invesEvidence/askRecord/askQuestion')
    await expect(editor.getByRole('button', { name: '添加问题' })).toBeVisible()
    return editor
  }

  /** The topmost open page of that route. */
  screen(route: Route) {
    return this.page.locator(`[data-route="${route}"]`).last()
  }

  /** Sets what the phone answers, such as a refusal, a scanned code or a place: at once, and after each reload. */
  async platform(answers: PhoneAnswers) {
    const addAnswers = (added: PhoneAnswers) => {
      const page = globalThis as { phoneAnswers?: PhoneAnswers }
      page.phoneAnswers = Object.assign(page.phoneAnswers ?? {}, added)
    }
    await this.page.addInitScript(addAnswers, answers)
    await this.page.evaluate(addAnswers, answers)
  }

  /** Makes the back end fail at an operation, `times` times or always. Its answer then says `text`. */
  async fault({ method, path }: OperationInfo, fault: Fault, more: { times?: number; text?: string } = {}) {
    await this.tool('fault', { method, path, fault, ...more })
  }

  /** Calls an operation for another officer, as his own phone would. */
  async call<Q, A>(
    operation: OperationInfo & { types?: { query: Q; answer: A } },
    loginName: string,
    params: Q,
  ) {
    const token = await requestToken(this.url, loginName)
    const isGet = operation.method === 'GET'
    const query = isGet ? `?${new URLSearchParams(params as Record<string, string>)}` : ''
    const response = await fetch(`${this.url}/api${operation.path}${query}`, {
      method: operation.method,
      headers: { 'Content-Type': 'application/json', token, deviceCode: `phone of ${loginName}` },
      body: isGet ? undefined : JSON.stringify(params),
    })
    // An operation that only does something may answer an empty body.
    return JSON.parse((await response.text()) || '{}') as { code: string; data: A }
  }

  /** Asks the back end for something that only tests may have: "fault", or "reset" for records as at the start. */
  tool(name: string, body: object = {}) {
    return fetch(`${this.backend}/tools/${name}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
  }
}

/** Holds the requests to these addresses back until the returned function is called. With `times`, only so many. */
export async function holdRequests(
  page: Page,
  urls: Parameters<Page['route']>[0],
  options?: { times: number },
) {
  let release = () => {}
  const isReleased = new Promise<void>((resolve) => (release = resolve))
  await page.route(urls, (request) => isReleased.then(() => request.fallback()), options)
  return release
}

/**
 * Resolves when the app sends its next request to these addresses. The request goes no further until the test
 * continues, answers or aborts it.
 */
export const holdNextRequest = (page: Page, urls: string) =>
  new Promise<RoutedRequest>((resolve) => page.route(urls, resolve, { times: 1 }))

/**
 * Resolves when the back end has made its next answer at these addresses. The answer reaches the app only when the
 * returned function is called.
 */
export async function holdNextAnswer(page: Page, urls: string) {
  const request = await holdNextRequest(page, urls)
  const response = await request.fetch()
  return () => request.fulfill({ response })
}

/** For `page.route()`: the app sends a write three times before it tells the officer that no answer came. */
export const eachTry = { times: 3 }

/** For `page.route()`: the back end does what the request asks for, but its answer never arrives. */
export async function loseAnswer(request: RoutedRequest) {
  await request.fetch()
  await request.abort()
}

/**
 * Lets the phone end the app while it waits for an answer, and starts it again. `send` sends the request. The back end
 * does what it asks for, but doesn't answer, and another app covers this one. A page that is left would learn that its
 * request failed, but an app that the phone ends learns nothing. So the first page stays open, and a second one, which
 * finds the same storage, stands for the next start.
 */
export async function endAppBeforeAnswer(
  { page, url }: App,
  { path }: OperationInfo,
  send: () => Promise<unknown>,
) {
  let isDone = false
  const doWithoutAnswer = async (request: RoutedRequest) => {
    await request.fetch()
    isDone = true
  }
  await page.route((address) => address.pathname.endsWith(path), doWithoutAnswer)
  await send()
  await expect.poll(() => isDone).toBe(true)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  return new App(await page.context().newPage(), url)
}

export const test = base.extend<{ app: App }, { backend: string; foreign: boolean; appUrl: string }>({
  backend: [
    async ({}, use) => {
      const { url, stop } = await startBackend()
      await use(url)
      stop()
    },
    // Starting takes long while the machine does other things.
    { scope: 'worker', timeout: 120_000 },
  ],
  /** With `foreign`, a server of its own serves the app and passes requests on to the back end, as to a real one. */
  foreign: [false, { option: true, scope: 'worker' }],
  /** The address at which the browser finds the app. */
  appUrl: [
    async ({ backend, foreign }, use) => {
      const appServer = foreign ? await startBackend({ BACKEND: backend }) : undefined
      await use(appServer?.url ?? backend)
      appServer?.stop()
    },
    { scope: 'worker', timeout: 120_000 },
  ],
  app: async ({ page, backend, appUrl }, use) => {
    const app = new App(page, appUrl, backend)
    await app.tool('reset')
    const errors: string[] = []
    // A journey may open a second page, so the errors of all pages are collected.
    page.context().on('weberror', (one) => errors.push(String(one.error())))
    await use(app)
    expect(errors, 'errors that nobody caught').toEqual([])
  },
})

export { expect }
