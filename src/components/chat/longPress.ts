/** In milliseconds. */
const SHORTEST_LONG_PRESS = 500
/** One timer is enough, because there is only one long press at a time. */
let timer: ReturnType<typeof setTimeout> | undefined
/** The press was long enough, and its work is done. */
let isDone = false
const end = () => clearTimeout(timer)

/** For a long press: `v-on="onLongPress(() => …)"`. Scrolling ends it. */
export const onLongPress = (run: () => unknown) => ({
  pointerdown() {
    // A second finger begins the press anew.
    end()
    isDone = false
    timer = setTimeout(() => {
      isDone = true
      run()
    }, SHORTEST_LONG_PRESS)
  },
  pointerup: end,
  pointercancel: end,
  // Otherwise a long press would also open the browser's own menu.
  contextmenu: (event: Event) => event.preventDefault(),
  // On some phones the end of a long press also counts as a tap, which must not reach the elements around this one.
  click: (event: Event) => isDone && event.stopPropagation(),
})
