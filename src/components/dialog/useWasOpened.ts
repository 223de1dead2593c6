import { ref, watch, type Ref } from 'vue'

/**
 * Whether a popup has been opened yet. With `v-if` it is created only then: even a closed popup takes as long to create
 * as several fields, and an officer never opens most of them.
 */
export function useWasOpened(isOpen: Ref<boolean>) {
  const wasOpened = ref(isOpen.value)
  watch(isOpen, () => (wasOpened.value = true))
  return wasOpened
}
