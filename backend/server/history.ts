import { collection } from './collection'

export interface SearchEntry {
  id: string
  userId: string
  moduleCode: string
  label: string
  time: number
  count: number
}

export const searches = collection<SearchEntry>('searches', () => [])

/** Keeps what an officer searched for; the newest search of a text replaces the older one. */
export function remember(userId: string, moduleCode: string, params: unknown) {
  const label = String((params as { searchKey?: unknown }).searchKey ?? '').trim()
  if (!label) return
  const known = searches.find(
    (one) => one.userId === userId && one.moduleCode === moduleCode && one.label === label,
  )
  searches.save({
    ...(known ?? { userId, moduleCode, label }),
    time: Date.now(),
    count: (known?.count ?? 0) + 1,
  })
}
