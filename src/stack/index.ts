import { inject, onMounted, onScopeDispose, watch, type InjectionKey, type Ref } from 'vue'
import type { GivenArgs } from './address'
import type { Route } from './pageTable'
import * as stack from './stack'
import type { BackSource, OpenPage } from './stack'

/**
 * What each screen takes and answers. Each feature declares its screens here, in its own `.d.ts` files, with these
 * fields. A screen that isn't declared takes nothing.
 *   args     the texts of its address
 *   handed   a record that stays in memory and out of the address
 *   answer   what `choose()` returns when the screen calls `handBack()`
 *   events   what the screen tells the page that opened it, its opener, while it stays open
 */
export interface Pages {}

type Contract<R> = R extends keyof Pages ? Pages[R] : {}
type ArgsOf<R> = Contract<R> extends { args: infer A } ? A : {}
/** The type of a declared field, such as `answer`; undefined where the screen doesn't declare it. */
type Part<R, K extends string> = Contract<R> extends { [key in K]: infer P } ? P : undefined
type HandedOf<R> = Part<R, 'handed'>
type AnswerOf<R> = Part<R, 'answer'>
type EventsOf<R> = { closed: void } & (Contract<R> extends { events: infer E } ? E : {})
/** Callers may also pass numbers, which travel as texts. */
type Sendable<A> = { [K in keyof A]: A[K] | number }
/** What follows the route when a page is opened. `args` may only be left out if the screen requires none. */
type ParamsOf<R> =
  Contract<R> extends { args: infer A }
    ? {} extends A
      ? [args?: Sendable<A>, handed?: HandedOf<R>]
      : [args: Sendable<A>, handed?: HandedOf<R>]
    : [args?: Record<string, never>, handed?: HandedOf<R>]

/** A route with its arguments, for links that stand in tables. */
export interface Link<R extends Route> {
  route: R
  args: Sendable<ArgsOf<R>>
}

/**
 * Opens a screen on top. A page of the tab bar is shown as by `switchTab()`, without its arguments. Returns `on()`, to
 * listen to the screen's events, or undefined if the route has no screen.
 */
export function openPage<R extends Route>(route: R, ...[args, handed]: ParamsOf<R>) {
  const page = stack.push(route, args as GivenArgs, handed)
  if (!page) return undefined
  return {
    on<E extends keyof EventsOf<R> & string>(event: E, listener: (payload: EventsOf<R>[E]) => void) {
      page.listeners.set(event, [...(page.listeners.get(event) ?? []), listener as never])
    },
  }
}

/** Opens a screen, such as a chooser, and waits for its answer; undefined when it closes without one. */
export function choose<R extends Route>(
  route: R,
  ...[args, handed]: ParamsOf<R>
): Promise<AnswerOf<R> | undefined> {
  const page = stack.push(route, args as GivenArgs, handed)
  if (!page) return Promise.resolve(undefined)
  return new Promise((resolve) => {
    page.listeners.set('answer', [resolve as never])
    // `handBack()` removes this listener, so that the answer counts.
    page.listeners.set('closed', [() => resolve(undefined)])
  })
}

export function replacePage<R extends Route>(route: R, ...[args, handed]: ParamsOf<R>) {
  return !!stack.replace(route, args as GivenArgs, handed)
}

/** Closes every page and opens one. */
export function relaunch<R extends Route>(route: R, ...[args, handed]: ParamsOf<R>) {
  return !!stack.relaunch(route, args as GivenArgs, handed)
}

/** Shows a page of the tab bar, and closes all pages that don't belong to the tab bar. */
export function switchTab(route: Route) {
  stack.goTab(route)
}

/** False if the address names no screen. */
export function openLink(text: string, args?: GivenArgs, handed?: unknown) {
  return !!stack.openAddress(text, args, handed)
}

/** Closes the top n pages. False if none was closed: the top page keeps itself open, or is the bottom one. */
export function back(n = 1) {
  return stack.back(n)
}

/**
 * Closes all pages above the nearest page of that route. False if there is none, or the top page keeps itself
 * open.
 */
export function backTo(route: Route) {
  const index = stack.pages.value.findLastIndex((page) => page.route === route)
  if (index < 0) return false
  const pagesAbove = stack.pages.value.length - 1 - index
  return pagesAbove === 0 || stack.back(pagesAbove)
}

/** The routes of the pages that lie over one another, the top one last. Tabs that are open beside them don't count. */
export function openRoutes(): Route[] {
  return stack.pages.value.map((page) => page.route)
}

export function topRoute(): Route | undefined {
  return stack.topPage.value?.route
}

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

/** The page of the component that is being set up. */
function currentPage(): OpenPage {
  const page = inject(pageKey, undefined)
  if (!page) throw new Error('Only a screen and its parts can ask for their page')
  // A page's `show` hooks wait until something of it is drawn. The first part that is mounted reports that here.
  if (!page.ready) {
    onMounted(() => {
      page.ready = true
      stack.finishPageChange()
    })
  }
  return page
}

/**
 * The page of a screen. With its route named, `args`, `handed` and the answer have the types that the screen declares.
 * Parts that several screens share name none.
 */
export function usePage<R extends Route = never>(_route?: R) {
  const page = currentPage()
  return {
    route: page.route,
    /** The row of the route in the page table. */
    entry: page.entry,
    /** Texts only. Without a route any of them may be missing. */
    args: page.args as [R] extends [never] ? Partial<Record<string, string>> : ArgsOf<R>,
    /** Missing after a reload. */
    handed: page.handed as HandedOf<R> | undefined,
    /** Whether the page is the bottom one, which has no way back. */
    isRoot: () => stack.pages.value[0] === page,
    isOnTop: () => stack.topPage.value === page,
    emit<E extends keyof EventsOf<R> & string>(event: E, payload?: EventsOf<R>[E]) {
      stack.emit(page, event, payload)
    },
    isAwaited: () => stack.isAwaited(page),
    /** Closes this page and gives its opener the answer. An opener that listens to `closed` isn't told. */
    handBack(answer: [R] extends [never] ? unknown : AnswerOf<R>) {
      const [resolve] = (page.listeners.get('answer') ?? []) as ((answer: unknown) => void)[]
      // Otherwise the page, as it closes, would answer `choose()` with undefined.
      page.listeners.delete('closed')
      stack.leave(page)
      resolve?.(answer)
    },
    /** Goes back as the arrow of the title bar does. Some pages' own buttons that lead back use it, too. */
    goBack: () => stack.back(1, 'arrow'),
    /** Runs what `onBarButton()` was given. */
    pressBarButton: (text: string) => stack.runHooks(page, 'barButton', text),
    /** Closes this page, and all above it, without asking. */
    leave: () => stack.leave(page),
    /**
     * Opens another screen in place of this page. Nothing happens if the officer has left this page meanwhile, or
     * another one lies over it: what he sees then stays.
     */
    replaceWith<N extends Route>(route: N, ...params: ParamsOf<N>) {
      if (stack.topPage.value === page) replacePage(route, ...params)
    },
    /**
     * Puts the id of a record that was begun on this page into the page's address, so that the page shows the record
     * again after a new start of the app. The `args` that the screen has already read stay as they are.
     */
    setId(id: string) {
      page.args = { ...page.args, id }
    },
  }
}

/** Runs when the page is opened, and each time that it lies on top again. */
export function onShow(run: () => unknown) {
  const page = currentPage()
  page.hooks.show.push(run)
  // A part that is added to an open page has missed the opening.
  if (page.shown) onMounted(run)
  onScopeDispose(() => (page.hooks.show = page.hooks.show.filter((one) => one !== run)))
}

/**
 * Runs when another page covers this one, or another tab takes its place. When this page closes, only `onClose` runs.
 */
export function onHide(run: () => unknown) {
  currentPage().hooks.hide.push(run)
}

/** Runs when the app comes back to the front with this page on top. */
export function onResume(run: () => unknown) {
  currentPage().hooks.resume.push(run)
}

/**
 * `keepsOpen` runs when the officer or `back()` wants to close this page while it lies on top. If it returns true, the
 * page stays. It isn't asked when the page closes together with one above it, nor by `leave()`, `handBack()`,
 * `replaceWith()`, `replacePage()`, `relaunch()` or `switchTab()`.
 */
export function onBack(keepsOpen: (source: BackSource) => boolean | void) {
  currentPage().hooks.back.push(keepsOpen)
}

export function onClose(run: () => unknown) {
  currentPage().hooks.close.push(run)
}

export function onBarButton(run: (text: string) => unknown) {
  currentPage().hooks.barButton.push(run)
}

/**
 * For a sheet or dialog that the page's own screen draws, so that it disappears with the page. While `open` is true,
 * the back key and the arrow of the title bar close it instead of the page.
 */
export function closeOnBack(open: Ref<boolean>, close: () => void = () => (open.value = false)) {
  let unregister: (() => void) | undefined
  const unregisterLayer = () => {
    unregister?.()
    unregister = undefined
  }
  watch(
    open,
    (isOpen) => {
      unregisterLayer()
      if (isOpen) unregister = stack.registerLayer(close, { drawnByPage: true })
    },
    // At once ("sync"), because `registerLayer` takes the page that is on top at this moment for the layer's own.
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(unregisterLayer)
}

export { closeLayers, hasScreen, registerLayer } from './stack'
export type { BackSource, GivenArgs, Route }
