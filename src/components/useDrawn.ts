import { onMounted, ref } from 'vue'
import { afterDraw } from '@/utils/afterDraw'

/**
 * True once the screen has been drawn. Dialogs and sheets wait for it with `v-if`: even closed they take as long to
 * create as the fields that the officer waits for, and nobody opens them before he sees the screen.
 */
export function useDrawn() {
  const drawn = ref(false)
  onMounted(() => afterDraw(() => (drawn.value = true)))
  return drawn
}
