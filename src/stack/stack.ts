import { computed, defineAsyncComponent, markRaw, shallowReactive, type Component } from 'vue'
import { readAddress, textArgs, writeAddress, type Args, type GivenArgs } from './address'
import { entryOf, HOME, type PageEntry, type Route } from './pageTable'

/** Who asks a page to close. */
export type BackSource = 'arrow' | 'system' | 'code'

type Listener = (...values: never[]) => unknown

export interface OpenPage {
  id: number
  route: Route
  entry: PageEntry
  args: Args
  handed: unknown
  component: Component
  hooks: Record<'show' | 'hide' | 'resume' | 'back' | 'close' | 'barButton', Listener[]>
  listeners: Map<string, Listener[]>
  ready: boolean
  shown: boolean
  closed: boolean
}

/** What is loaded already is a component. */
type Loader = () => Promise<Component>
type Screen = Loader | Component

interface Hands {
  /** The screens that exist, by route. */
  screens: Partial<Record<string, Screen>>
  /** The screen at that address could not be loaded. */
  failed(address: string): void
  /** Back was asked for with nothing left to close. */
  atBottom(): void
  turnScreen(orientation: 'portrait' | 'landscape'): unknown
}

const hands: Hands = { screens: {}, failed() {}, atBottom() {}, turnScreen() {} }

const state = shallowReactive({
  /** Tab pages stay alive while another tab is shown; any other first page stands alone. */
  roots: [] as OpenPage[],
  root: undefined as OpenPage | undefined,
  above: [] as OpenPage[],
  /** Sliding in: the page below stays in view until it has arrived. */
  entering: undefined as OpenPage | undefined,
  /** Closed, but still sliding out. */
  leaving: undefined as OpenPage | undefined,
  /** Another page has just come up: a second tap still means the one that was there. */
  tapsHeld: false,
})

const SLIDE = 220

function moves() {
  return typeof matchMedia !== 'undefined' && !matchMedia('(prefers-reduced-motion: reduce)').matches
}

let held: ReturnType<typeof setTimeout> | undefined

function holdTaps() {
  if (!moves()) return
  clearTimeout(held)
  state.tapsHeld = true
  held = setTimeout(() => (state.tapsHeld = false), SLIDE)
}

function slide(way: 'entering' | 'leaving', page: OpenPage | undefined) {
  if (!page || !moves()) return
  holdTaps()
  state[way] = page
  setTimeout(() => {
    if (state[way] === page) state[way] = undefined
  }, SLIDE)
}

let lastId = 0

export const pages = computed(() => (state.root ? [state.root, ...state.above] : []))
export const drawnPages = computed(() => [...state.roots, ...state.above])
export const leavingPage = computed(() => state.leaving)
export const enteringPage = computed(() => state.entering)
export const tapsHeld = computed(() => state.tapsHeld)
export const topPage = computed(() => pages.value.at(-1))

/** The top page, and what shows through above it. */
export const visiblePages = computed(() => {
  const first = pages.value.findLastIndex((page) => !page.entry.window?.through && page !== state.entering)
  return new Set(pages.value.slice(Math.max(first, 0)))
})

export function connectStack(given: Partial<Hands>) {
  Object.assign(hands, given)
}

export function hasScreen(route: Route) {
  return !!hands.screens[route]
}

function arriving(loader: Loader, find: () => OpenPage) {
  return defineAsyncComponent({
    loader,
    delay: 0,
    onError(error, _retry, fail) {
      console.error(error)
      fail()
      const page = find()
      stepAside(page)
      remove([page])
      hands.failed(isAwaited(page) ? currentAddress() : writeAddress(page.route, page.args))
    },
  })
}

function create(route: Route, args: Args, handed: unknown): OpenPage | undefined {
  const screen = hands.screens[route]
  if (!screen) return undefined
  const page: OpenPage = shallowReactive({
    id: ++lastId,
    route,
    entry: entryOf(route),
    args,
    handed,
    component: markRaw(typeof screen === 'function' ? arriving(screen as Loader, () => page) : screen),
    hooks: { show: [], hide: [], resume: [], back: [], close: [], barButton: [] },
    listeners: new Map(),
    ready: false,
    shown: false,
    closed: false,
  })
  return page
}

/** A tab that can't be loaded leaves the officer where there is a tab bar, and can be tapped again. */
function stepAside(page: OpenPage) {
  const others = state.roots.filter((root) => root !== page)
  if (!others.length) return
  state.roots = others
  if (state.root === page) state.root = others.at(-1)
}

export function run(page: OpenPage, hook: keyof OpenPage['hooks'], ...values: unknown[]): unknown[] {
  return page.hooks[hook].map((listener) => (listener as (...values: unknown[]) => unknown)(...values))
}

export function emit(page: OpenPage, event: string, payload: unknown) {
  page.listeners.get(event)?.forEach((listener) => (listener as (payload: unknown) => void)(payload))
}

let shownOrientation = 'portrait'

/** Tells pages that they were covered or uncovered. */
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
    hands.turnScreen(orientation)
  }
  if (top?.ready && !top.shown) {
    top.shown = true
    run(top, 'show')
  }
}

function close(gone: OpenPage[]) {
  for (const page of [...gone].reverse()) {
    if (page.closed) continue
    page.closed = true
    closeLayers([page])
    run(page, 'close')
    emit(page, 'closed', undefined)
  }
}

function remove(gone: OpenPage[]) {
  slide('leaving', gone.at(-1))
  state.above = state.above.filter((page) => !gone.includes(page))
  close(gone)
  settle()
}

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

export function relaunch(route: Route, given?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const page = create(route, textArgs(given), handed)
  if (!page) return undefined
  const gone = drawnPages.value
  state.roots = [page]
  state.root = page
  state.above = []
  close(gone)
  settle()
  return page
}

/** Closes everything above the tabs and shows one of them. */
export function goTab(route: Route): OpenPage | undefined {
  const known = state.roots.find((page) => page.route === route)
  const page = known ?? create(route, {}, undefined)
  if (!page) return undefined
  const gone = [...state.above, ...state.roots.filter((root) => !root.entry.tab)]
  state.roots = [...state.roots.filter((root) => root.entry.tab), ...(known ? [] : [page])]
  state.root = page
  state.above = []
  close(gone)
  settle()
  return page
}

/** Layers over their pages (dialogs, sheets, a scanner), the topmost last. */
const layers: { page?: OpenPage; drawnByPage: boolean; close(): void }[] = []

/** Says that a layer is open: back closes it first. What it answers says that the layer is gone. */
export function openLayer(closeLayer: () => void, drawnByPage = false) {
  const layer = { page: topPage.value, drawnByPage, close: closeLayer }
  layers.push(layer)
  return () => {
    const at = layers.indexOf(layer)
    if (at >= 0) layers.splice(at, 1)
  }
}

/** Ends what lies over these pages and wouldn't go with them: questions, sheets, a running camera. */
export function closeLayers(of: OpenPage[] = pages.value) {
  const over = layers.filter(({ page, drawnByPage }) => !drawnByPage && page && of.includes(page))
  over.reverse().forEach((layer) => layer.close())
}

/** Closes the top n pages, unless the top page keeps itself open. Never closes the bottom one. */
export function back(n = 1, source: BackSource = 'code'): boolean {
  const top = topPage.value
  if (!top) return false
  const layer = source !== 'code' && layers.findLast((one) => one.page === top)
  if (layer) {
    layer.close()
    return false
  }
  if (run(top, 'back', source).includes(true)) return false
  if (!state.above.length) {
    if (source !== 'code') hands.atBottom()
    return false
  }
  remove(state.above.slice(-n))
  return true
}

/** Closes this page and all above it without asking. */
export function leave(page: OpenPage) {
  const at = state.above.indexOf(page)
  if (at >= 0) remove(state.above.slice(at))
}

export function resume() {
  if (topPage.value) run(topPage.value, 'resume')
}

/** Somebody waits for its answer; who opened it by its address doesn't. */
export const isAwaited = (page: OpenPage) => page.listeners.has('answer')

/** Where the app goes on when it was ended: a page that answers another one has nobody to answer then. */
export function currentAddress() {
  const page = pages.value.findLast((one) => !isAwaited(one))
  return page ? writeAddress(page.route, page.args) : '/'
}

export function openAddress(text: string, more?: GivenArgs, handed?: unknown): OpenPage | undefined {
  const address = readAddress(text, topPage.value?.route ?? HOME)
  return address && push(address.route, { ...address.args, ...more }, handed)
}
