import { collection } from './collection'
import { usualSearches } from './registry'

interface SearchEntry {
  id: string
  userId: string
  moduleCode: string
  /** The law type in whose records the officer searched. Only pages with a choice of law types send it. */
  searchContentType?: string
  label: string
  time: number
  count: number
}

/** The id of the account to which the sample searches belong. */
const COLLEAGUE = '9'

/**
 * The module codes that areas gave to `shareSearchesAmongOfficers`, with their examples. The samples are made of them
 * once all areas are loaded.
 */
const sharedByAreas: { moduleCode: string; labels: string[] }[] = []

/**
 * Lets all officers see what is searched for under this code, beginning with the examples. Searches in registries are
 * shared without this call.
 */
export function shareSearchesAmongOfficers(moduleCode: string, { examples }: { examples: string[] }) {
  sharedByAreas.push({ moduleCode, labels: examples })
}

/** How many of a registry's names become sample searches. */
const EXAMPLES_OF_REGISTRY = 4

/** The samples are searches of a colleague, so that new officers see what is often looked for. */
export const searches = collection<SearchEntry>('searches', () =>
  [...usualSearches(EXAMPLES_OF_REGISTRY), ...sharedByAreas].flatMap(({ moduleCode, labels }, i) =>
    labels.map((label, n) => ({
      // No module has more than ten labels.
      id: String(i * 10 + n + 1),
      userId: COLLEAGUE,
      moduleCode,
      label,
      time: 0,
      count: labels.length - n,
    })),
  ),
)

/** A longer text was pasted by mistake, and would fill the page of everybody to whom it is suggested. */
const LONGEST = 100

/** Counts how often an officer has searched for a text. Requests for further pages of the same search don't count. */
export function rememberSearch(userId: string, moduleCode: string, params: unknown) {
  const sent = params as { searchKey?: unknown; current?: unknown; searchContentType?: string }
  const { searchKey, current = 1, searchContentType } = sent
  const label = String(searchKey ?? '').trim()
  if (!label || label.length > LONGEST || Number(current) > 1) return
  const stored = searches.find(
    (one) =>
      one.userId === userId &&
      one.moduleCode === moduleCode &&
      one.searchContentType === searchContentType &&
      one.label === label,
  )
  searches.save({
    ...(stored ?? { userId, moduleCode, searchContentType, label }),
    time: Date.now(),
    count: (stored?.count ?? 0) + 1,
  })
}

/**
 * Whether all officers may see what was searched for under this code. Other searches would tell them whom a colleague
 * investigates.
 */
function isShared(moduleCode: string) {
  // Only the module codes count here, so no examples are asked for.
  const sharedModules = [...usualSearches(0), ...sharedByAreas]
  return sharedModules.some((one) => one.moduleCode === moduleCode)
}

export function popularSharedSearches(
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
