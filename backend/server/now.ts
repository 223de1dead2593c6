/** The time in China, as records write it; `later` by so many milliseconds. */
export const now = (later = 0) =>
  new Date(Date.now() + 8 * 3_600_000 + later).toISOString().slice(0, 19).replace('T', ' ')

/** Sorts by times, which compare as they are written; by the rules of a language thousands take too long. */
export const latestFirst = (a: string, b: string) => (a < b ? 1 : a > b ? -1 : 0)
