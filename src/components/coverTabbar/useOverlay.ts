import { usePage } from '@/stack'

/** What every prompt of the overlay page has in hand. */
export function useOverlay() {
  const page = usePage('components/coverTabbar/index')
  return {
    args: page.args,
    opener: page.opener,
    /** The only way out: the page itself refuses to go back. */
    close: page.leave,
  }
}

/** A document below must not be drawn again just because a prompt lay over it. */
export function useSealOverlay() {
  const overlay = useOverlay()
  return {
    ...overlay,
    close() {
      if (overlay.opener && 'isUpload' in overlay.opener.offers) overlay.opener.offers.isUpload = false
      overlay.close()
    },
  }
}

/** Structures travel as JSON text; what can't be read counts as absent. */
export function readJson<T>(text: string | undefined, otherwise: T): T {
  try {
    return text ? (JSON.parse(text) as T) : otherwise
  } catch {
    return otherwise
  }
}
