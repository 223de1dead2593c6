import { usePage } from '@/stack'

/** What every prompt of the overlay page has in hand. */
export function useOverlay() {
  const { args, leave, handBack } = usePage('components/coverTabbar/index')
  return {
    args,
    /** The only ways out: the page itself refuses to go back. */
    close: leave,
    answer: handBack,
  }
}
