import { watch } from 'vue'
import { back, currentAddress } from './stack'

/**
 * Keeps the browser's address at the current page, or at the one below a chooser, so that a reload opens that page
 * again. Also lets the browser's back key close pages. For that, the browser's history always has two entries of the
 * app: "top", where it stands, and "below", where it arrives when the officer presses back.
 */
export function followBrowser(openTypedAddress: (address: string) => void) {
  const addTopEntry = () => history.pushState({ app: 'top' }, '')
  if (!history.state?.app) {
    history.replaceState({ app: 'below' }, '')
    addTopEntry()
  }
  const showAddress = () => history.replaceState({ app: 'top' }, '', '#' + currentAddress())
  watch(currentAddress, showAddress, { flush: 'post' })

  addEventListener('popstate', ({ state }) => {
    // Only a typed address has an entry without the app's mark.
    if (!state) openTypedAddress(startAddress())
    else {
      // The officer has pressed back. He arrives at "below" or, after he has typed an address, at an older "top".
      addTopEntry()
      back(1, 'system')
    }
    showAddress()
  })
}

/** The addresses given to `reloadAfterSecondFailure` so far. */
const failedAddresses = new Set<string>()

/**
 * Called when a screen couldn't be loaded, with its address or, for a chooser, that of the page below. At the second
 * call for an address, reloads the app there if the server can be reached: a browser never asks again for a script that
 * it once failed to get, and after an update the scripts of the older version are gone. Answers whether it reloads.
 */
export async function reloadAfterSecondFailure(address: string) {
  const hasFailedBefore = failedAddresses.has(address)
  failedAddresses.add(address)
  if (!hasFailedBefore) return false
  const server = await fetch(location.pathname, { cache: 'no-store' }).catch(() => undefined)
  if (!server?.ok) return false
  history.replaceState(history.state, '', '#' + address)
  location.reload()
  return true
}

/** The address within the app that stands behind the "#" of the browser's address; empty if there is none. */
export function startAddress() {
  return location.hash.slice(1)
}
