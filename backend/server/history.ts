import { collection } from './collection'
import { usualSearches } from './registry'

export interface SearchEntry {
  id: string
  userId: string
  moduleCode: string
  label: string
  time: number
  count: number
}

const COLLEAGUE = '9'

/** A colleague has searched before, so that new officers see what is usual. */
export const searches = collection<SearchEntry>('searches', () =>
  usualSearches(4).flatMap(({ moduleCode, labels }, i) =>
    labels.map((label, n) => ({
      id: String(i * 10 + n + 1),
      userId: COLLEAGUE,
      moduleCode,
      label,
      time: 0,
      count: labels.length - n,
    })),
  ),
)

/**
 * Keeps what an officer searched for; the newest search of a text replaces the older one. Scrolling on
 * through its pages is no new search.
 */
export function remember(userId: string, moduleCode: string, params: unknown) {
  const { searchKey, current = 1 } = params as { searchKey?: unknown; current?: unknown }
  const label = String(searchKey ?? '').trim()
  if (!label || Number(current) > 1) return
  const known = searches.find(
    (one) => one.userId === userId && one.moduleCode === moduleCode && one.label === label,
  )
  searches.save({
    ...(known ?? { userId, moduleCode, label }),
    time: Date.now(),
    count: (known?.count ?? 0) + 1,
  })
}
