/** The time in China, as records write it; `later` by so many milliseconds. */
export const now = (later = 0) =>
  new Date(Date.now() + 8 * 3_600_000 + later).toISOString().slice(0, 19).replace('T', ' ')
