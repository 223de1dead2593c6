import { watch } from 'vue'
import { back, currentAddress } from './stack'

/**
 * Keeps the browser's address at the current page, so that a reload opens it again, and lets the browser's back
 * key close pages. For that, the browser's history always has an entry "below" under the app's "top" one: when
 * the browser arrives there, the officer has pressed back. `openTyped` opens an address that was typed into the
 * browser.
 */
export function followBrowser(openTyped: (address: string) => void) {
  const addTopEntry = () => history.pushState({ app: 'top' }, '')
  if (!history.state?.app) {
    history.replaceState({ app: 'below' }, '')
    addTopEntry()
  }
  const nameScreen = () => history.replaceState({ app: 'top' }, '', '#' + currentAddress())
  watch(currentAddress, nameScreen, { flush: 'post' })

  addEventListener('popstate', ({ state }) => {
    // Only a typed address has an entry without the app's mark.
    if (!state) openTyped(startAddress())
    else {
      // Back from the entry that a typed address leaves behind leads here, too.
      addTopEntry()
      back(1, 'system')
    }
    nameScreen()
  })
}

/** The addresses of screens that could not be loaded. */
const failedAddresses = new Set<string>()

/**
 * Reloads the app at a screen that couldn't be loaded twice. A browser never asks again for a script that it
 * once failed to get, and after an update the scripts of the older version are gone. False at the first
 * failure, and where the server can't be reached.
 */
export async function startAnewAt(address: string) {
  const hasFailedBefore = failedAddresses.has(address)
  failedAddresses.add(address)
  if (!hasFailedBefore) return false
  const server = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  if (!server?.ok) return false
  history.replaceState(history.state, '', '#' + address)
  location.reload()
  return true
}

/** The page that the browser's address names, if any. */
export function startAddress() {
  return location.hash.slice(1)
}
