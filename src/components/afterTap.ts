import { ref, watch } from 'vue'

const PAUSE = 300

/**
 * True while something that a tap began goes on, and for a moment after: a second tap still means the first,
 * whatever has come in the place of its button.
 */
export function afterTap(isBusy: () => boolean) {
  const held = ref(isBusy())
  const settle = () => (held.value = isBusy())
  watch(isBusy, (busy) => (busy ? settle() : setTimeout(settle, PAUSE)), { flush: 'sync' })
  return held
}
