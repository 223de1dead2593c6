import { expect, test as base, type Page } from '@playwright/test'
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
    /** The back end itself, where another address serves the app. */
    readonly backend = url,
  ) {}

  /** Signs an officer in, with the first-use guides already seen. */
  as(loginName: string) {
    return signIn(this.page.context(), this.url, loginName)
  }

  /** Opens a screen by its address. */
  async open(route: Route, args: Record<string, string> = {}) {
    const query = new URLSearchParams(args).toString().replaceAll('+', '%20')
    await this.page.goto(`${this.url}/#/${route}${query && '?' + query}`)
    return this.screen(route)
  }

  /** The topmost open page of that route. */
  screen(route: Route) {
    return this.page.locator(`[data-route="${route}"]`).last()
  }

  /** Sets what the phone answers: refusals, a scanned code, a place. */
  async platform(answers: PhoneAnswers) {
    const set = (given: PhoneAnswers) =>
      Object.assign(((globalThis as { phoneAnswers?: object }).phoneAnswers ??= {}), given)
    await this.page.addInitScript(set, answers)
    await this.page.evaluate(set, answers)
  }

  /** Makes the server fail at an operation. */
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
    const asks = operation.method === 'GET'
    const query = asks ? `?${new URLSearchParams(params as Record<string, string>)}` : ''
    const response = await fetch(`${this.url}/api${operation.path}${query}`, {
      method: operation.method,
      headers: { 'Content-Type': 'application/json', token, deviceCode: `phone of ${loginName}` },
      body: asks ? undefined : JSON.stringify(params),
    })
    // What has been done may be answered with nothing.
    return JSON.parse((await response.text()) || '{}') as { code: string; data: A }
  }

  tool(name: string, body: object = {}) {
    return fetch(`${this.backend}/tools/${name}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
  }
}

export const test = base.extend<{ app: App }, { backend: string; foreign: boolean; served: string }>({
  backend: [
    async ({}, use) => {
      const { url, stop } = await startBackend()
      await use(url)
      stop()
    },
    // Starting takes long while the machine does other things.
    { scope: 'worker', timeout: 120_000 },
  ],
  /** The app is served apart, and what it asks is passed on to the back end, as to a real one. */
  foreign: [false, { option: true, scope: 'worker' }],
  served: [
    async ({ backend, foreign }, use) => {
      const front = foreign ? await startBackend({ BACKEND: backend }) : undefined
      await use(front?.url ?? backend)
      front?.stop()
    },
    { scope: 'worker', timeout: 120_000 },
  ],
  app: async ({ page, backend, served }, use) => {
    const app = new App(page, served, backend)
    await app.tool('reset')
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(String(error)))
    await use(app)
    expect(errors, 'errors that nobody caught').toEqual([])
  },
})

export { expect }
