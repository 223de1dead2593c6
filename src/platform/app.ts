import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { SplashScreen } from '@capacitor/splash-screen'
import { testAnswer } from './answers'
import { isPhone } from './device'

export function closeSplash() {
  if (isPhone) SplashScreen.hide()
}

function onVisibility(state: DocumentVisibilityState, run: () => void) {
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === state) run()
  })
}

/** The start of the app doesn't count as a return. */
export function onResume(run: () => void) {
  if (isPhone) App.addListener('resume', run)
  else onVisibility('visible', run)
}

/** Calls `run` whenever something else covers the app, and when the app ends. */
export function onLeave(run: () => void) {
  onVisibility('hidden', run)
}

/** A browser's back key moves in the browser's history instead. */
export function onBackKey(run: () => void) {
  if (isPhone) App.addListener('backButton', run)
}

/** The link that started the app isn't lost: it waits for this call. */
export function onLaunchLink(follow: (link: string) => void) {
  const testLink = testAnswer('launchLink')
  if (testLink) follow(testLink)
  if (isPhone) App.addListener('appUrlOpen', ({ url }) => follow(url))
}

/**
 * Puts the app into the background; a browser goes back to the page from which the officer came. An iPhone lets no app
 * leave by itself, so nothing happens there.
 */
export function leaveApp() {
  if (isPhone) App.minimizeApp().catch(() => {})
  // The app has two entries in the browser's history: see `stack/browser.ts`.
  else history.go(-2)
}

/** Starts the app again at its first page. */
export function restartApp() {
  // Without its "#" the browser's address no longer names the page that is open now.
  history.replaceState(history.state, '', location.pathname)
  location.reload()
}

/** Opens another site outside the app's own pages: on a phone in a browser over the app, else in a new tab. */
export function openBrowser(url: string) {
  if (isPhone) Browser.open({ url })
  else window.open(url, '_blank', 'noopener')
}
