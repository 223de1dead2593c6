/** Writes a time, given in milliseconds like `Date.now()`, as records have it: in China's time zone. */
export const timeAt = (milliseconds: number) =>
  new Date(milliseconds + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ')

/** The reverse of `timeAt()`. */
export const millisecondsOf = (time: string) => Date.parse(`${time.replace(' ', 'T')}+08:00`)

/** The present time as records write it, or the time so many milliseconds later. */
export const now = (later = 0) => timeAt(Date.now() + later)

/**
 * The `updateTime` of a record that is being changed: the present time, but at least a second after the last change.
 * Otherwise two changes within one second would have the same time, and nobody would notice the second one.
 */
export function timeOfChange(lastChange = '') {
  const present = now()
  return present > lastChange ? present : timeAt(millisecondsOf(lastChange) + 1000)
}

/** For `sort()`: the latest time first. `localeCompare()` would take too long for thousands of records. */
export const latestFirst = (a: string, b: string) => (a < b ? 1 : a > b ? -1 : 0)

/** Both days are included. An empty day sets no limit. */
export function isWithinDays(time: string, begin = '', end = '') {
  const day = time.slice(0, 10)
  return day >= begin.slice(0, 10) && (!end || day <= end.slice(0, 10))
}
