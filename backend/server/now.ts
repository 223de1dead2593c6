/** The time in China as records write it, or the time so many milliseconds later. */
export const now = (later = 0) =>
  new Date(Date.now() + 8 * 3_600_000 + later).toISOString().slice(0, 19).replace('T', ' ')

/** For `sort()`: the latest time first. `localeCompare()` would take too long for thousands of records. */
export const latestFirst = (a: string, b: string) => (a < b ? 1 : a > b ? -1 : 0)
