import {
  getCurrentInstance,
  inject,
  onMounted,
  onScopeDispose,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import type { GivenArgs } from './address'
import type { Route } from './pageTable'
import * as stack from './stack'
import type { BackSource, OpenPage } from './stack'

/**
 * What each screen takes and answers, declared by its feature in `routes.d.ts`; a screen that
 * declares nothing takes nothing:
 *   args     texts of its address
 *   handed   a record that stays in memory and out of the address
 *   answer   what `choose` gets when the screen hands back
 *   events   what the screen sends its opener while it stays open
 */
export interface Pages {}

type Contract<R> = R extends keyof Pages ? Pages[R] : {}
type ArgsOf<R> = Contract<R> extends { args: infer A } ? A : {}
type Part<R, K extends string> = Contract<R> extends { [key in K]: infer P } ? P : undefined
type HandedOf<R> = Part<R, 'handed'>
type AnswerOf<R> = Part<R, 'answer'>
type EventsOf<R> = { closed: void } & (Contract<R> extends { events: infer E } ? E : {})
/** Arguments travel as text, whatever they are. */
type Sendable<A> = { [K in keyof A]: A[K] | number }
type Given<R> =
  Contract<R> extends { args: infer A }
    ? {} extends A
      ? [args?: Sendable<A>, handed?: HandedOf<R>]
      : [args: Sendable<A>, handed?: HandedOf<R>]
    : [args?: Record<string, never>, handed?: HandedOf<R>]

/** A screen with what it is opened with, for links that stand in tables. */
export interface Link<R extends Route> {
  route: R
  args: Sendable<ArgsOf<R>>
}

/** Opens a screen on top. A route without a screen opens nothing. */
export function openPage<R extends Route>(route: R, ...[args, handed]: Given<R>) {
  const page = stack.push(route, args as GivenArgs, handed)
  return (
    page && {
      on<E extends keyof EventsOf<R> & string>(event: E, listener: (payload: EventsOf<R>[E]) => void) {
        page.listeners.set(event, [...(page.listeners.get(event) ?? []), listener as never])
      },
    }
  )
}

/** Opens a screen that chooses something; undefined when it closes without an answer. */
export function choose<R extends Route>(
  route: R,
  ...[args, handed]: Given<R>
): Promise<AnswerOf<R> | undefined> {
  const page = stack.push(route, args as GivenArgs, handed)
  if (!page) return Promise.resolve(undefined)
  return new Promise((answer) => {
    page.listeners.set('answer', [answer as never])
    // An answer is sent before the page counts as closed, so the first of the two decides.
    page.listeners.set('closed', [() => answer(undefined)])
  })
}

export function replacePage<R extends Route>(route: R, ...[args, handed]: Given<R>) {
  return !!stack.replace(route, args as GivenArgs, handed)
}

/** Closes every page and opens one. */
export function relaunch<R extends Route>(route: R, ...[args, handed]: Given<R>) {
  return !!stack.relaunch(route, args as GivenArgs, handed)
}

export function switchTab(route: Route) {
  return !!stack.goTab(route)
}

/** Opens a ready-made address from a menu or a link; arguments given beside it are added. False when it names no screen. */
export function openLink(text: string, args?: GivenArgs, handed?: unknown) {
  return !!stack.openAddress(text, args, handed)
}

/** Closes the top n pages; false when the top page keeps itself open. */
export function back(n = 1) {
  return stack.back(n)
}

/** Closes what lies above the nearest page of that route. */
export function backTo(route: Route) {
  const at = stack.pages.value.findLastIndex((page) => page.route === route)
  const above = stack.pages.value.length - 1 - at
  return at >= 0 && (above === 0 || stack.back(above))
}

/** The routes of all open pages, the top one last. */
export function openRoutes(): Route[] {
  return stack.pages.value.map((page) => page.route)
}

export function topRoute(): Route | undefined {
  return stack.topPage.value?.route
}

export const pageKey: InjectionKey<OpenPage> = Symbol('page')

function here(): OpenPage {
  const page = inject(pageKey, undefined)
  if (!page) throw new Error('Only a screen and its parts can ask for their page')
  if (!page.ready && getCurrentInstance()) {
    onMounted(() => {
      page.ready = true
      stack.settle()
    })
  }
  return page
}

/** The page that a screen, or a part of one, stands on. */
export function usePage<R extends Route = never>(_route?: R) {
  const page = here()
  return {
    route: page.route,
    entry: page.entry,
    // Parts of pages ask without naming one.
    args: page.args as [R] extends [never] ? Partial<Record<string, string>> : ArgsOf<R>,
    /** Missing after a reload. */
    handed: page.handed as HandedOf<R> | undefined,
    isRoot: () => stack.pages.value[0] === page,
    isOnTop: () => stack.topPage.value === page,
    emit<E extends keyof EventsOf<R> & string>(event: E, payload?: EventsOf<R>[E]) {
      stack.emit(page, event, payload)
    },
    isAwaited: () => stack.isAwaited(page),
    /** Closes this page and gives its opener the answer. */
    handBack(answer: [R] extends [never] ? unknown : AnswerOf<R>) {
      const [resolve] = page.listeners.get('answer') ?? []
      page.listeners.delete('closed')
      stack.leave(page)
      ;(resolve as ((answer: unknown) => void) | undefined)?.(answer)
    },
    /** The arrow of the title bar. */
    goBack: () => stack.back(1, 'arrow'),
    /** A button of the title bar. */
    pressBarButton: (text: string) => stack.run(page, 'barButton', text),
    /** Closes this page, and all above it, without asking. */
    leave: () => stack.leave(page),
    /** Notes the id of the record that was begun here, so that the page shows it again after a restart of the app. */
    setId(id: string) {
      page.args = { ...page.args, id }
    },
  }
}

/** Opened, or uncovered when the page above closed. */
export function onShow(run: () => unknown) {
  const page = here()
  page.hooks.show.push(run)
  // A part that is drawn later has missed the opening.
  if (page.shown) onMounted(run)
  // One that has gone is told no more.
  onScopeDispose(() => (page.hooks.show = page.hooks.show.filter((one) => one !== run)))
}

export function onHide(run: () => unknown) {
  here().hooks.hide.push(run)
}

/** The app came back to the front with this page on top. */
export function onResume(run: () => unknown) {
  here().hooks.resume.push(run)
}

/** True keeps the page open. The arrow, the system's key and gesture, and code all ask here. */
export function onBack(keep: (source: BackSource) => boolean | void) {
  here().hooks.back.push(keep)
}

export function onClose(run: () => unknown) {
  here().hooks.close.push(run)
}

/** A button of the title bar was tapped. */
export function onBarButton(run: (text: string) => unknown) {
  here().hooks.barButton.push(run)
}

/** While `open` is true, back closes this layer instead of the page. */
export function closeOnBack(open: Ref<boolean>, close: () => void = () => (open.value = false)) {
  let gone: (() => void) | undefined
  const end = () => {
    gone?.()
    gone = undefined
  }
  watch(
    open,
    (isOpen) => {
      end()
      if (isOpen) gone = stack.openLayer(close, true)
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(end)
}

export { closeLayers, hasScreen, openLayer } from './stack'
export type { BackSource, GivenArgs, Route }
