import { openLink, relaunch } from '@/stack'
import { readAddress } from '@/stack/address'
import { entryOf, HOME } from '@/stack/pageTable'
import { isSignedIn } from './session'

/** They stand alone; every other screen lies over the first page, so that it can be left. */
const loginPages: string[] = ['pages/login/oneclickLogin', 'pages/login/smsLogin', 'pages/login/pwdLogin']

/** A link that came before the officer had signed in. */
let wanted: string | undefined

/**
 * Opens what a link from outside names: another app, or the browser's address. Known screens only, and
 * those that need a login wait for it.
 */
export function followLink(address: string) {
  const named = readAddress(address, HOME)
  if (!named) return false
  if (loginPages.includes(named.route)) return !isSignedIn() && relaunch(named.route, named.args as never)
  if (isSignedIn() || entryOf(named.route).open) return openLink(address)
  wanted = address
  return false
}

/** After a login: the screen that was asked for before it. */
export function followWantedLink() {
  if (wanted) openLink(wanted)
  wanted = undefined
}
