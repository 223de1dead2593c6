import { onMounted, ref } from 'vue'
import { afterDraw } from '@/utils/afterDraw'

/**
 * True once the screen stands: closed dialogs and sheets cost as much as the fields that an officer waits for,
 * and nobody opens one before he sees it.
 */
export function useDrawn() {
  const drawn = ref(false)
  onMounted(() => afterDraw(() => (drawn.value = true)))
  return drawn
}
