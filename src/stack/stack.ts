import { computed, defineAsyncComponent, markRaw, shallowReactive, type Component } from 'vue'
import { readAddress, textArgs, writeAddress, type Args, type GivenArgs } from './address'
import { entryOf, HOME, type PageEntry, type Route } from './pageTable'

/** What closes a page: the arrow in its title bar, the phone's back key or gesture, or the app's own code. */
export type BackSource = 'arrow' | 'system' | 'code'

type Listener = (...values: never[]) => unknown

export interface OpenPage {
  id: number
  route: Route
  entry: PageEntry
  args: Args
  /** A record that the opener passed in memory, beside the arguments of the address. */
  handed: unknown
  component: Component
  hooks: Record<'show' | 'hide' | 'resume' | 'back' | 'close' | 'barButton', Listener[]>
  /** What the opener does when the page answers, closes or sends an event, by the event's name. */
  listeners: Map<string, Listener[]>
  /** Its screen is mounted. */
  ready: boolean
  /** It lies on top, and its `show` hooks have run. */
  shown: boolean
  closed: boolean
}

type Loader = () => Promise<Component>
/** A screen that is loaded when it is first opened, or one that is there from the start. */
type Screen = Loader | Component

/** What the stack needs of other parts of the app. */
interface Connections {
  /** The screens that exist, by route. */
  screens: Partial<Record<string, Screen>>
  /** Called with the address of a screen that could not be loaded. */
  failed(address: string): void
  /** Called when the officer goes back and no page is left to close. */
  atBottom(): void
  turnScreen(orientation: 'portrait' | 'landscape'): unknown
}

const connections: Connections = { screens: {}, failed() {}, atBottom() {}, turnScreen() {} }

const state = shallowReactive({
  /**
   * The lowest pages. Those of tabs all stay alive while one of them is shown; any other first page is alone.
   */
  roots: [] as OpenPage[],
  /** The one of them that is shown. */
  root: undefined as OpenPage | undefined,
  /** The pages over it, the top one last. */
  above: [] as OpenPage[],
  /** The page that is sliding in. The page below stays in view meanwhile. */
  entering: undefined as OpenPage | undefined,
  /** The page that is closed already, but still sliding out. */
  leaving: undefined as OpenPage | undefined,
  /** Taps are ignored while pages change, because a double tap was meant for the page before. */
  tapsHeld: false,
})

/** In milliseconds, as in `PageStack.vue`. */
const SLIDE = 220

function hasAnimations() {
  return typeof matchMedia !== 'undefined' && !matchMedia('(prefers-reduced-motion: reduce)').matches
}

let tapTimer: ReturnType<typeof setTimeout> | undefined

function holdTaps() {
  if (!hasAnimations()) return
  clearTimeout(tapTimer)
  state.tapsHeld = true
  tapTimer = setTimeout(() => (state.tapsHeld = false), SLIDE)
}

/** Lets a page slide in or out. */
function slide(way: 'entering' | 'leaving', page: OpenPage | undefined) {
  if (!page || !hasAnimations()) return
  holdTaps()
  state[way] = page
  setTimeout(() => {
    if (state[way] === page) state[way] = undefined
  }, SLIDE)
}

let lastId = 0

export const pages = computed(() => (state.root ? [state.root, ...state.above] : []))
/** The open pages, and those of other tabs. */
export const drawnPages = computed(() => [...state.roots, ...state.above])
export const leavingPage = computed(() => state.leaving)
export const enteringPage = computed(() => state.entering)
export const tapsHeld = computed(() => state.tapsHeld)
export const topPage = computed(() => pages.value.at(-1))

/**
 * The topmost page that covers the others, and the pages over it: these are transparent, or still sliding in.
 */
export const visiblePages = computed(() => {
  const coversOthers = (page: OpenPage) => !page.entry.window?.transparent && page !== state.entering
  const lowestVisible = pages.value.findLastIndex(coversOthers)
  return new Set(pages.value.slice(Math.max(lowestVisible, 0)))
})

export function connectStack(given: Partial<Connections>) {
  Object.assign(connections, given)
}

export function hasScreen(route: Route) {
  return !!connections.screens[route]
}

/**
 * The screen of a page while it is loaded. If that fails, the page is closed. `pageOf` is a function, because
 * the page is created with this component.
 */
function loadedScreen(loader: Loader, pageOf: () => OpenPage) {
  return defineAsyncComponent({
    loader,
    delay: 0,
    onError(error, _retry, fail) {
      console.error(error)
      fail()
      const page = pageOf()
      showOtherTab(page)
      remove([page])
      // A page that should answer another one can't be opened by itself, so the page below is named instead.
      connections.failed(isAwaited(page) ? currentAddress() : writeAddress(page.route, page.args))
    },
  })
}

function create(route: Route, args: Args, handed: unknown): OpenPage | undefined {
  const screen = connections.screens[route]
  if (!screen) return undefined
  const component = typeof screen === 'function' ? loadedScreen(screen as Loader, () => page) : screen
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
 * If this page is a tab that couldn't be loaded, shows another open tab in its place, so that the officer can tap the
 * tab again. Without another one it stays.
 */
function showOtherTab(page: OpenPage) {
  const others = state.roots.filter((root) => root !== page)
  if (!others.length) return
  state.roots = others
  if (state.root === page) state.root = others.at(-1)
}

/** Runs the hooks of a page, and returns what each of them answers. */
export function run(page: OpenPage, hook: keyof OpenPage['hooks'], ...values: unknown[]): unknown[] {
  return page.hooks[hook].map((listener) => (listener as (...values: unknown[]) => unknown)(...values))
}

export function emit(page: OpenPage, event: string, payload: unknown) {
  page.listeners.get(event)?.forEach((listener) => (listener as (payload: unknown) => void)(payload))
}

let shownOrientation = 'portrait'

/**
 * Runs the `hide` and `show` hooks of pages that were covered or uncovered, and turns the screen for the top
 * page.
 */
export function settle() {
  const top = topPage.value
  for (const page of drawnPages.value) {
    if (page !== top && page.shown) {
      page.shown = false
      run(page, 'hide')
    }
  }
  const orientation = top?.entry.orientation ?? 'portrait'
  if (top && orientation !== shownOrientation) {
    shownOrientation = orientation
    connections.turnScreen(orientation)
  }
  if (top?.ready && !top.shown) {
    top.shown = true
    run(top, 'show')
  }
}

/** Ends pages that were taken off the stack, the topmost first. */
function close(removed: OpenPage[]) {
  for (const page of [...removed].reverse()) {
    if (page.closed) continue
    page.closed = true
    closeLayers([page])
    run(page, 'close')
    emit(page, 'closed', undefined)
  }
}

function remove(closing: OpenPage[]) {
  slide('leaving', closing.at(-1))
  state.above = state.above.filter((page) => !closing.includes(page))
  close(closing)
  settle()
}

/** Opens a page on top of the others; undefined if the route has no screen. */
export function push(route: Route, given?: GivenArgs, handed?: unknown): OpenPage | undefined {
  if (entryOf(route).tab) return goTab(route)
  const page = create(route, textArgs(given), handed)
  if (!page) return undefined
  if (state.root) {
    state.above = [...state.above, page]
    slide('entering', page)
  } else {
    state.roots = [page]
    state.root = page
  }
  settle()
  return page
}

/** Opens a page in place of the top one. */
export function replace(route: Route, given?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const old = topPage.value
  if (!old || !state.above.length) return relaunch(route, given, handed)
  const page = create(route, textArgs(given), handed)
  if (!page) return undefined
  state.above = [...state.above.slice(0, -1), page]
  holdTaps()
  close([old])
  settle()
  return page
}

/** Closes all pages and opens one. */
export function relaunch(route: Route, given?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const page = create(route, textArgs(given), handed)
  if (!page) return undefined
  const closing = drawnPages.value
  state.roots = [page]
  state.root = page
  state.above = []
  close(closing)
  settle()
  return page
}

/** Closes everything above the tabs and shows one of them. */
export function goTab(route: Route): OpenPage | undefined {
  const openTab = state.roots.find((page) => page.route === route)
  const page = openTab ?? create(route, {}, undefined)
  if (!page) return undefined
  const tabs = state.roots.filter((root) => root.entry.tab)
  const closing = [...state.above, ...state.roots.filter((root) => !root.entry.tab)]
  state.roots = openTab ? tabs : [...tabs, page]
  state.root = page
  state.above = []
  close(closing)
  settle()
  return page
}

interface Layer {
  page?: OpenPage
  /** It is part of the page, and disappears with it. */
  drawnByPage: boolean
  close(): void
}

/** Dialogs, sheets and cameras that lie over their pages, the topmost last. */
const layers: Layer[] = []

/**
 * Says that a layer has opened over the top page, so that the back key closes it before the page. Returns a
 * function to call when the layer has closed.
 */
export function openLayer(closeLayer: () => void, drawnByPage = false) {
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
export function closeLayers(below: OpenPage[] = pages.value) {
  const closing = layers.filter(({ page, drawnByPage }) => !drawnByPage && page && below.includes(page))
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
  const staysOpen = run(top, 'back', source).includes(true)
  if (staysOpen) return false
  if (!state.above.length) {
    if (source !== 'code') connections.atBottom()
    return false
  }
  remove(state.above.slice(-n))
  return true
}

/** Closes this page and all above it without asking. */
export function leave(page: OpenPage) {
  const index = state.above.indexOf(page)
  if (index >= 0) remove(state.above.slice(index))
}

/** The app has come back to the front. */
export function resume() {
  if (topPage.value) run(topPage.value, 'resume')
}

/**
 * Whether another page waits for this one's answer. A page that was opened by its address has nobody to answer.
 */
export const isAwaited = (page: OpenPage) => page.listeners.has('answer')

/**
 * The address at which the app starts again. It names no page that answers another one, which would be gone
 * then.
 */
export function currentAddress() {
  const page = pages.value.findLast((one) => !isAwaited(one))
  return page ? writeAddress(page.route, page.args) : '/'
}

/**
 * Opens the page of an address, with more arguments beside those of the address; undefined if it names no
 * screen.
 */
export function openAddress(text: string, more?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const address = readAddress(text, topPage.value?.route ?? HOME)
  return address && push(address.route, { ...address.args, ...more }, handed)
}
