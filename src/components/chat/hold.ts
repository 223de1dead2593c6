const HOLD = 500
/** There is one long press at a time. */
let timer: ReturnType<typeof setTimeout> | undefined
const end = () => clearTimeout(timer)

/** For a long press: `v-on="onHold(() => …)"`. Scrolling ends it. */
export const onHold = (run: () => unknown) => ({
  pointerdown: () => void (timer = setTimeout(run, HOLD)),
  pointerup: end,
  pointercancel: end,
  contextmenu: (event: Event) => event.preventDefault(),
})
