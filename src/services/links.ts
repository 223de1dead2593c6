import { openLink, relaunch } from '@/stack'
import { readAddress } from '@/stack/address'
import { entryOf } from '@/stack/pageTable'
import { isSignedIn } from './session'

/** These replace all open pages. Any other screen opens as if the officer had tapped on it in the app. */
const loginPages: string[] = ['pages/login/oneclickLogin', 'pages/login/smsLogin', 'pages/login/pwdLogin']

/** The address of a link that was opened before the officer had signed in. */
let addressAfterLogin: string | undefined

/**
 * Opens the screen that a link from another app or the browser's address names. If the screen needs a login, it
 * opens after that. Returns whether a screen was opened.
 */
export function followLink(address: string) {
  const target = readAddress(address)
  if (!target) return false
  const { route, args } = target
  if (loginPages.includes(route)) {
    if (isSignedIn()) return false
    return relaunch(route, args as never)
  }
  if (isSignedIn() || entryOf(route).withoutLogin) return openLink(address)
  addressAfterLogin = address
  return false
}

/** To be called after a login: opens the screen of a link that had to wait for it. */
export function followWantedLink() {
  if (addressAfterLogin) openLink(addressAfterLogin)
  addressAfterLogin = undefined
}
