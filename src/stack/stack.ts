import { computed, defineAsyncComponent, markRaw, shallowReactive, type Component } from 'vue'
import { readAddress, textArgs, writeAddress, type Args, type GivenArgs } from './address'
import { entryOf, HOME, type PageEntry, type Route } from './pageTable'

/**
 * What closes a page: the arrow in its title bar or a button that does the same, the phone's back key or gesture, or
 * the app's own code.
 */
export type BackSource = 'arrow' | 'system' | 'code'

type Listener = (...values: never[]) => unknown

export interface OpenPage {
  id: number
  route: Route
  /** The row of the route in the page table. */
  entry: PageEntry
  /** The texts that stand in the page's address, such as the id of a record. */
  args: Args
  /** A record that the page which opened this one has handed over in memory. It isn't part of the address. */
  handed: unknown
  /** The screen: what the page draws. */
  component: Component
  /** Functions of the screen that run at these moments. `onShow()` and its like in `index.ts` add them. */
  hooks: Record<'show' | 'hide' | 'resume' | 'back' | 'close' | 'barButton', Listener[]>
  /**
   * Functions of the page that opened this one, by the event at which they run. The events are "answer", "closed"
   * and those that the screen itself sends.
   */
  listeners: Map<string, Listener[]>
  /** The screen has been drawn for the first time. Only then its `show` hooks can run. */
  ready: boolean
  /** The page lies on top, and its `show` hooks have run. */
  shown: boolean
  /** The page was taken off the stack. It may still be sliding out. */
  closed: boolean
}

type Loader = () => Promise<Component>
/** A screen that is loaded when it is first opened, or one that is there from the start. */
type Screen = Loader | Component

/** What the stack needs of other parts of the app. */
interface Connections {
  /** The screens that exist, by route. */
  screens: Partial<Record<string, Screen>>
  /**
   * Called when a screen could not be loaded, and its page was closed. `address` is where the officer can try again:
   * the screen itself or, if another page waited for its answer, the topmost page which owes no answer.
   */
  failed(address: string): void
  /**
   * Called when a screen could not be loaded, but its page has to stay open, because no other lies at the bottom of the
   * stack. It is called as soon as the officer sees the empty page.
   */
  bottomPageFailed(address: string): void
  /** Called when the officer goes back from the bottom page, which never closes. */
  atBottom(): void
  turnScreen(orientation: 'portrait' | 'landscape'): unknown
}

const connections: Connections = {
  screens: {},
  failed() {},
  bottomPageFailed() {},
  atBottom() {},
  turnScreen() {},
}

const state = shallowReactive({
  /**
   * The pages that can lie at the bottom of the stack. The pages of the tab bar stay open here side by side. Any other
   * bottom page, such as the login page, is the only one.
   */
  roots: [] as OpenPage[],
  /** The page of `roots` that is shown. */
  root: undefined as OpenPage | undefined,
  /** The pages over `root`, the top one last. */
  above: [] as OpenPage[],
  /** The page that is sliding in. The page below stays in view meanwhile. */
  entering: undefined as OpenPage | undefined,
  /** The page that is closed already, but still sliding out. */
  leaving: undefined as OpenPage | undefined,
  /**
   * Taps are ignored while a page that lies over others opens, closes or is replaced: a double tap was meant for the
   * page before.
   */
  ignoresTaps: false,
})

/** How many milliseconds a page slides in or out. The styles in `PageStack.vue` name the same time. */
const SLIDE = 220

function hasAnimations() {
  return typeof matchMedia !== 'undefined' && !matchMedia('(prefers-reduced-motion: reduce)').matches
}

let tapTimer: ReturnType<typeof setTimeout> | undefined

function ignoreTaps() {
  if (!hasAnimations()) return
  clearTimeout(tapTimer)
  state.ignoresTaps = true
  tapTimer = setTimeout(() => (state.ignoresTaps = false), SLIDE)
}

function slide(way: 'entering' | 'leaving', page: OpenPage | undefined) {
  if (!page || !hasAnimations()) return
  ignoreTaps()
  state[way] = page
  setTimeout(() => {
    if (state[way] === page) state[way] = undefined
  }, SLIDE)
}

let lastId = 0

/** The pages that lie over one another, from the bottom to the top. */
export const pages = computed(() => (state.root ? [state.root, ...state.above] : []))
/** The same pages together with those of other tabs, which stay drawn while they are hidden. */
export const drawnPages = computed(() => [...state.roots, ...state.above])
export const leavingPage = computed(() => state.leaving)
export const enteringPage = computed(() => state.entering)
export const ignoresTaps = computed(() => state.ignoresTaps)
export const topPage = computed(() => pages.value.at(-1))

/**
 * The pages that can be seen: the topmost one that hides all below it, and the pages over that one, which are
 * transparent or still sliding in.
 */
export const visiblePages = computed(() => {
  const coversOthers = (page: OpenPage) => !page.entry.window?.transparent && page !== state.entering
  const lowestVisible = pages.value.findLastIndex(coversOthers)
  return new Set(pages.value.slice(Math.max(lowestVisible, 0)))
})

/** Called at the start of the app. */
export function connectStack(given: Partial<Connections>) {
  Object.assign(connections, given)
}

export function hasScreen(route: Route) {
  return !!connections.screens[route]
}

/**
 * A screen whose script is loaded when the page opens. `pageOf` is a function, because the page is created only after
 * its screen.
 */
function lazyScreen(loader: Loader, pageOf: () => OpenPage) {
  return defineAsyncComponent({
    loader,
    delay: 0,
    onError(error, _retry, fail) {
      console.error(error)
      fail()
      endFailedPage(pageOf())
    },
  })
}

/**
 * Closes a page whose screen couldn't be loaded, so that the officer can open it again from the page that he sees then.
 * If it is the only bottom page, it stays open and empty, and he is told.
 */
function endFailedPage(page: OpenPage) {
  // The officer has gone back while the script was loading.
  if (page.closed) return
  const isOnlyRoot = state.roots.length === 1 && state.root === page
  if (isOnlyRoot) {
    // No other page can take its place. It may still be covered, so the officer is told when he sees that it is empty.
    page.hooks.show.push(() => connections.bottomPageFailed(currentAddress()))
    // The page will never be drawn, but its `show` hooks run only if it is ready.
    page.ready = true
    finishPageChange()
    return
  }
  // `removeTab` takes the page off the stack if it is a tab, `closePages` if it lies over one. `closePages` also runs
  // the `close` hooks of either.
  removeTab(page)
  closePages([page])
  // A page that owes an answer can't be opened by its address. The officer tries again from the page below it.
  connections.failed(isAwaited(page) ? currentAddress() : writeAddress(page.route, page.args))
}

/** Creates a page that isn't on the stack yet; undefined if the route has no screen. */
function createPage(route: Route, args: Args, handed: unknown): OpenPage | undefined {
  const screen = connections.screens[route]
  if (!screen) return undefined
  const component = typeof screen === 'function' ? lazyScreen(screen as Loader, () => page) : screen
  const page: OpenPage = shallowReactive({
    id: ++lastId,
    route,
    entry: entryOf(route),
    args,
    handed,
    component: markRaw(component),
    hooks: { show: [], hide: [], resume: [], back: [], close: [], barButton: [] },
    listeners: new Map(),
    ready: false,
    shown: false,
    closed: false,
  })
  return page
}

/**
 * Takes this page out of the open tabs, if it is one, so that the officer can tap the tab again. Another open tab is
 * shown in its place.
 */
function removeTab(page: OpenPage) {
  const others = state.roots.filter((root) => root !== page)
  state.roots = others
  if (state.root === page) state.root = others.at(-1)
}

export function runHooks(page: OpenPage, hook: keyof OpenPage['hooks'], ...values: unknown[]): unknown[] {
  return page.hooks[hook].map((listener) => (listener as (...values: unknown[]) => unknown)(...values))
}

/** Tells the page that opened this one of an event, if it listens. */
export function emit(page: OpenPage, event: string, payload: unknown) {
  page.listeners.get(event)?.forEach((listener) => (listener as (payload: unknown) => void)(payload))
}

let shownOrientation = 'portrait'

/**
 * The last step of each change of the stack: runs the `hide` and `show` hooks of the pages that were covered or
 * uncovered, and turns the phone's screen for the top page.
 */
export function finishPageChange() {
  const top = topPage.value
  for (const page of drawnPages.value) {
    if (page !== top && page.shown) {
      page.shown = false
      runHooks(page, 'hide')
    }
  }
  const orientation = top?.entry.orientation ?? 'portrait'
  if (top && orientation !== shownOrientation) {
    shownOrientation = orientation
    connections.turnScreen(orientation)
  }
  if (top?.ready && !top.shown) {
    top.shown = true
    runHooks(top, 'show')
  }
}

/** Tells pages that were taken off the stack, and those that opened them, that they are closed; the topmost first. */
function endPages(removed: OpenPage[]) {
  for (const page of [...removed].reverse()) {
    if (page.closed) continue
    page.closed = true
    closeLayers([page])
    runHooks(page, 'close')
    emit(page, 'closed', undefined)
  }
}

/** Closes pages that lie over the bottom one. The topmost of them slides out. */
function closePages(closing: OpenPage[]) {
  slide('leaving', closing.at(-1))
  state.above = state.above.filter((page) => !closing.includes(page))
  endPages(closing)
  finishPageChange()
}

/** A page of the tab bar is opened by `goTab` instead, without arguments. Undefined if the route has no screen. */
export function push(route: Route, args?: GivenArgs, handed?: unknown): OpenPage | undefined {
  if (entryOf(route).tab) return goTab(route)
  const page = createPage(route, textArgs(args), handed)
  if (!page) return undefined
  if (state.root) {
    state.above = [...state.above, page]
    slide('entering', page)
  } else {
    state.roots = [page]
    state.root = page
  }
  finishPageChange()
  return page
}

/** Opens a page in place of the top one. If that is also the bottom page, those of other tabs are closed with it. */
export function replace(route: Route, args?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const old = topPage.value
  if (!old || !state.above.length) return relaunch(route, args, handed)
  const page = createPage(route, textArgs(args), handed)
  if (!page) return undefined
  state.above = [...state.above.slice(0, -1), page]
  ignoreTaps()
  endPages([old])
  finishPageChange()
  return page
}

/** Closes all pages and opens one. */
export function relaunch(route: Route, args?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const page = createPage(route, textArgs(args), handed)
  if (!page) return undefined
  const closing = drawnPages.value
  state.roots = [page]
  state.root = page
  state.above = []
  endPages(closing)
  finishPageChange()
  return page
}

/** Shows a page of the tab bar, and closes all pages that don't belong to the tab bar. */
export function goTab(route: Route): OpenPage | undefined {
  const openTab = state.roots.find((page) => page.route === route)
  const page = openTab ?? createPage(route, {}, undefined)
  if (!page) return undefined
  const tabs = state.roots.filter((root) => root.entry.tab)
  const closing = [...state.roots.filter((root) => !root.entry.tab), ...state.above]
  state.roots = openTab ? tabs : [...tabs, page]
  state.root = page
  state.above = []
  endPages(closing)
  finishPageChange()
  return page
}

interface Layer {
  /** The page over which the layer lies. */
  page?: OpenPage
  /** The layer is part of the page's own screen, and disappears with it. */
  drawnByPage: boolean
  close(): void
}

/** Dialogs, sheets and cameras that lie over their pages, the topmost last. */
const layers: Layer[] = []

/**
 * Called when a layer has opened over the top page: the back key then closes the layer before the page. Returns a
 * function to call when the layer has closed.
 */
export function registerLayer(closeLayer: () => void, { drawnByPage = false } = {}) {
  const layer = { page: topPage.value, drawnByPage, close: closeLayer }
  layers.push(layer)
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0) layers.splice(index, 1)
  }
}

/**
 * Closes the layers over these pages that wouldn't disappear with them, such as questions and a running camera.
 */
export function closeLayers(pagesBelow: OpenPage[] = pages.value) {
  const closing = layers.filter(({ page, drawnByPage }) => !drawnByPage && page && pagesBelow.includes(page))
  closing.reverse().forEach((layer) => layer.close())
}

/**
 * Closes the top n pages, and returns whether they were closed. The top page may keep itself open, and the bottom
 * page never closes. If a layer lies over the top page, the arrow and the back key close only the layer.
 */
export function back(n = 1, source: BackSource = 'code'): boolean {
  const top = topPage.value
  if (!top) return false
  if (source !== 'code') {
    const layer = layers.findLast((one) => one.page === top)
    if (layer) {
      layer.close()
      return false
    }
  }
  const staysOpen = runHooks(top, 'back', source).includes(true)
  if (staysOpen) return false
  if (!state.above.length) {
    if (source !== 'code') connections.atBottom()
    return false
  }
  closePages(state.above.slice(-n))
  return true
}

/** Closes this page and all above it without asking. The bottom page never closes. */
export function leave(page: OpenPage) {
  const index = state.above.indexOf(page)
  if (index >= 0) closePages(state.above.slice(index))
}

/** Called when the app has come back to the front. */
export function resume() {
  if (topPage.value) runHooks(topPage.value, 'resume')
}

/**
 * Whether another page waits for this one's answer. A page that was opened by its address has nobody to answer. The page
 * for the SMS code answers by an event of its own, because it may stay open and send another code.
 */
export const isAwaited = (page: OpenPage) => page.listeners.has('answer') || page.listeners.has('smsCode')

/**
 * The address at which the app starts again: that of the topmost page which owes no other page an answer. After a new
 * start there would be nobody to take the answer.
 */
export function currentAddress() {
  const page = pages.value.findLast((one) => !isAwaited(one))
  return page ? writeAddress(page.route, page.args) : '/'
}

/**
 * Opens the page of an address, which may be relative to the top page, with more arguments beside those of the address.
 * Answers undefined if the address names no screen.
 */
export function openAddress(text: string, moreArgs?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const address = readAddress(text, topPage.value?.route ?? HOME)
  return address && push(address.route, { ...address.args, ...moreArgs }, handed)
}
