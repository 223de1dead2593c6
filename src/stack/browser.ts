import { watch } from 'vue'
import { back, currentAddress } from './stack'

/**
 * The address names the page at which a reload goes on. The browser's back key belongs to the page stack: entries
 * lie below the app's own, and arriving at one means that back was pressed.
 */
export function followBrowser(openTyped: (address: string) => void) {
  const arm = () => history.pushState({ app: 'top' }, '')
  if (!history.state?.app) {
    history.replaceState({ app: 'below' }, '')
    arm()
  }
  const nameScreen = () => history.replaceState({ app: 'top' }, '', '#' + currentAddress())
  watch(currentAddress, nameScreen, { flush: 'post' })

  addEventListener('popstate', ({ state }) => {
    if (!state) openTyped(startAddress())
    else {
      // Typed addresses leave entries of their own behind; from each of them back leads here.
      arm()
      back(1, 'system')
    }
    nameScreen()
  })
}

/** Screens that could not be loaded, by their addresses. */
const shut = new Set<string>()

/**
 * A browser never asks again for a script that it once failed to get, and those of an older version are gone:
 * the second time the app starts anew, at that screen. False where that wouldn't help.
 */
export async function startAnewAt(address: string) {
  const again = shut.has(address)
  shut.add(address)
  if (!again) return false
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
