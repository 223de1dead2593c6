import { watch } from 'vue'
import { back, currentAddress, topPage } from './stack'

/**
 * The address names the top page. The browser's back key belongs to the page stack: entries lie below
 * the app's own, and arriving at one means that back was pressed.
 */
export function followBrowser(openTyped: (address: string) => void) {
  const arm = () => history.pushState({ app: 'top' }, '')
  if (!history.state?.app) {
    history.replaceState({ app: 'below' }, '')
    arm()
  }
  const nameTop = () => history.replaceState({ app: 'top' }, '', '#' + currentAddress())
  watch(topPage, nameTop, { flush: 'post' })

  addEventListener('popstate', ({ state }) => {
    if (!state) openTyped(startAddress())
    else {
      // Typed addresses leave entries of their own behind; from each of them back leads here.
      arm()
      back(1, 'system')
    }
    nameTop()
  })
}

/** The page that the browser's address names, if any. */
export function startAddress() {
  return location.hash.slice(1)
}
