import { App } from '@capacitor/app'
import { SplashScreen } from '@capacitor/splash-screen'
import { isPhone } from './device'

export function closeSplash() {
  if (isPhone) SplashScreen.hide()
}

/** The app comes to the front; its first start counts as start, not as a return. */
export function onResume(run: () => void) {
  if (isPhone) App.addListener('resume', run)
  else document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && run())
}

/** The phone's own back key. The browser's belongs to its history. */
export function onBackKey(run: () => void) {
  if (isPhone) App.addListener('backButton', run)
}

/** A link that opened the app, now or later. */
export async function onLaunchLink(follow: (link: string) => void) {
  if (!isPhone) return
  App.addListener('appUrlOpen', ({ url }) => follow(url))
  const launch = await App.getLaunchUrl()
  if (launch) follow(launch.url)
}

/** In a browser, back to where the officer came from. */
export function toBackground() {
  if (isPhone) App.minimizeApp()
  else history.go(-2)
}

export function restart() {
  location.reload()
}
