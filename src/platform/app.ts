import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { SplashScreen } from '@capacitor/splash-screen'
import { testAnswer } from './answers'
import { isPhone } from './device'

export function closeSplash() {
  if (isPhone) SplashScreen.hide()
}

/** The app comes to the front; its first start counts as start, not as a return. */
export function onResume(run: () => void) {
  if (isPhone) App.addListener('resume', run)
  else document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && run())
}

/** Something else covers the app, or it ends. */
export function onLeave(run: () => void) {
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && run())
}

/** The phone's own back key. The browser's belongs to its history. */
export function onBackKey(run: () => void) {
  if (isPhone) App.addListener('backButton', run)
}

/** A link that opens the app, now or later. The one that started it is kept until somebody listens. */
export function onLaunchLink(follow: (link: string) => void) {
  const set = testAnswer('launchLink')
  if (set) follow(set)
  if (isPhone) App.addListener('appUrlOpen', ({ url }) => follow(url))
}

/** In a browser, back to where the officer came from. An iPhone lets no app leave by itself. */
export function leaveApp() {
  if (isPhone) App.minimizeApp().catch(() => {})
  else history.go(-2)
}

/** At the first page, with nothing over it. */
export function restartApp() {
  history.replaceState(history.state, '', location.pathname)
  location.reload()
}

/** Another site in a browser of its own. */
export function openBrowser(url: string) {
  if (isPhone) Browser.open({ url })
  else window.open(url, '_blank', 'noopener')
}
