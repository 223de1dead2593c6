/**
 * A random draw leaves out the objects that were inspected within an interval. Tasks store the interval by one of these
 * codes; the value is its number of days.
 */
const daysByCode: Record<string, number> = { 1: 30, 2: 60, 3: 90, 4: 120, 5: 150, 6: 180 }
/** The code for a number of days that the officer types. */
export const CUSTOM_INTERVAL = '7'

export const intervalOptions = [
  ...Object.entries(daysByCode).map(([value, days]) => ({ value, text: `${days}天` })),
  { value: CUSTOM_INTERVAL, text: '自定义' },
]

export const intervalDays = (code: string, typedDays = '') =>
  code === CUSTOM_INTERVAL ? Number(typedDays) : (daysByCode[code] ?? 0)
