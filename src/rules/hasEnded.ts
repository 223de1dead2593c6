/** Finds the days in a text, such as 2020年1月1日, 2020/1/1 or 2020-01-01. */
const dayPattern = /(\d{4})[年/.-](\d{1,2})[月/.-](\d{1,2})/g

/** China has one time zone. */
const HOURS_AHEAD_OF_UTC = 8

/** Whether the last day that a text names is over, as in "2020年1月1日至2021年1月1日"; undefined if it names none. */
export function hasEnded(text: unknown, now = Date.now()) {
  const lastDay = [...String(text ?? '').matchAll(dayPattern)].at(-1)
  if (!lastDay) return undefined
  const [, year, month, day] = lastDay.map(Number)
  // The day is over at midnight in China, also where a back end runs in another time zone.
  const startOfNextDay = Date.UTC(year, month - 1, day + 1) - HOURS_AHEAD_OF_UTC * 3_600_000
  return startOfNextDay <= now
}
