import { database } from '../server/database'

/** The sample registries are made from few lists, always in the same way. */

const now = new Date().getFullYear()

/** Officers go on with samples, which must not turn into next year's: they stay in the year of their first start. */
export const YEAR = database?.firstYear(now) ?? now

const two = (value: number) => String(value).padStart(2, '0')

/** A day so many years from now; `i` scatters the days over the year. */
export function dayAfterYears(years: number, i: number, sign: 'chinese' | '-' = 'chinese') {
  const [month, date] = [two(((i * 5) % 12) + 1), two(((i * 7) % 28) + 1)]
  return sign === '-' ? `${YEAR + years}-${month}-${date}` : `${YEAR + years}年${month}月${date}日`
}

export function pick<T>(list: readonly T[], i: number): T {
  return list[((i % list.length) + list.length) % list.length]
}

export function times<T>(n: number, make: (i: number) => T): T[] {
  return Array.from({ length: n }, (_, i) => make(i))
}

export function serial(n: number, digits = 4) {
  return String(n).padStart(digits, '0')
}

/** 18 characters, as companies carry them; the same for the same number. */
export function creditCode(n: number) {
  return `91690${two((n % 4) + 1)}0MA${(n * 7919 + 1_000_003).toString(36).toUpperCase().padStart(7, 'K').slice(-7)}X`.slice(
    0,
    18,
  )
}

/** How many rows a registry has: more than its usual ones when speed is measured. */
export function rowCount(usual: number) {
  return Math.max(usual, Number(process.env.REGISTRY_ROWS) || 0)
}
