import { usePage } from '@/stack'

/** What every prompt of the overlay page uses: its arguments and the two ways to close. */
export function useOverlay() {
  const { args, leave, handBack } = usePage('components/coverTabbar/index')
  return {
    args,
    /** Closes without an answer. The back key doesn't close the page, so every prompt calls this or `answer()`. */
    close: leave,
    answer: handBack,
  }
}
