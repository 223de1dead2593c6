import { ref, watch } from 'vue'

/** How much longer taps are ignored, in milliseconds. */
const PAUSE = 300

/**
 * True while the work that a tap has begun goes on, and a moment longer. By then another button may have taken the
 * place of the first one, and the second tap of a hasty officer would hit it.
 */
export function tapsBlockedWhile(isBusy: () => boolean) {
  const blocked = ref(isBusy())
  function update() {
    blocked.value = isBusy()
  }
  function onChange(busy: boolean) {
    if (busy) update()
    else setTimeout(update, PAUSE)
  }
  // At once: a tap may come before Vue's next update.
  watch(isBusy, onChange, { flush: 'sync' })
  return blocked
}
