const HOLD = 500
/** There is one long press at a time. */
let timer: ReturnType<typeof setTimeout> | undefined
let done = false
const end = () => clearTimeout(timer)

/** For a long press: `v-on="onHold(() => …)"`. Scrolling ends it. */
export const onLongPress = (run: () => unknown) => ({
  pointerdown() {
    done = false
    timer = setTimeout(() => {
      done = true
      run()
    }, HOLD)
  },
  pointerup: end,
  pointercancel: end,
  contextmenu: (event: Event) => event.preventDefault(),
  // On some phones lifting the finger is a tap all the same.
  click: (event: Event) => done && event.stopPropagation(),
})
