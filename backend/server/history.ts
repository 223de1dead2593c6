import { collection } from './collection'
import { usualSearches } from './registry'

interface SearchEntry {
  id: string
  userId: string
  moduleCode: string
  /** What was looked for under that code, where one page serves several: a law type. */
  searchContentType?: string
  label: string
  time: number
  count: number
}

const COLLEAGUE = '9'

const usual: { moduleCode: string; labels: string[] }[] = []

/** What colleagues look for where no registry says it. */
export function addUsualSearches(moduleCode: string, labels: string[]) {
  usual.push({ moduleCode, labels })
}

/** A colleague has searched before, so that new officers see what is usual. */
export const searches = collection<SearchEntry>('searches', () =>
  [...usualSearches(4), ...usual].flatMap(({ moduleCode, labels }, i) =>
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

/** What is longer was pasted by mistake, and would fill the page of everybody to whom it is suggested. */
const LONGEST = 100

/**
 * Keeps what an officer searched for; the newest search of a text replaces the older one. Scrolling on
 * through its pages is no new search.
 */
export function rememberSearch(userId: string, moduleCode: string, params: unknown) {
  const sent = params as { searchKey?: unknown; current?: unknown; searchContentType?: string }
  const { searchKey, current = 1, searchContentType } = sent
  const label = String(searchKey ?? '').trim()
  if (!label || label.length > LONGEST || Number(current) > 1) return
  const known = searches.find(
    (one) =>
      one.userId === userId &&
      one.moduleCode === moduleCode &&
      one.searchContentType === searchContentType &&
      one.label === label,
  )
  searches.save({
    ...(known ?? { userId, moduleCode, searchContentType, label }),
    time: Date.now(),
    count: (known?.count ?? 0) + 1,
  })
}

/** Other searches would tell everybody whom an officer investigates. */
const isShared = (moduleCode: string) =>
  moduleCode === 'equipment' || [...usualSearches(0), ...usual].some((one) => one.moduleCode === moduleCode)

/** What all officers look for under a module code, the most frequent first. */
export function popularSearches(
  moduleCode: string,
  most: number,
  fits: (label: string) => boolean = () => true,
) {
  if (!isShared(moduleCode)) return []
  const counts = new Map<string, { id: string; label: string; count: number }>()
  for (const { id, label, count } of searches.filter((one) => one.moduleCode === moduleCode)) {
    counts.set(label, { id, label, count: count + (counts.get(label)?.count ?? 0) })
  }
  return [...counts.values()]
    .filter((one) => fits(one.label))
    .sort((a, b) => b.count - a.count)
    .slice(0, most)
    .map(({ id, label }) => ({ id, label }))
}
