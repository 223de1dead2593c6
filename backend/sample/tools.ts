import { database } from '../server/database'
import { now } from '../server/now'

/** The sample registries are made from few lists, always in the same way. */

const thisYear = new Date().getFullYear()

/**
 * The year from which the samples count. Officers go on working with samples, so these must not move into the next
 * year: a folder of records keeps the year of its first start.
 */
export const YEAR = database?.firstYear(thisYear) ?? thisYear

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** A day in the year `YEAR + yearOffset`. Following values of `i` give days all over that year. */
export function scatteredDay(yearOffset: number, i: number, form: 'chinese' | '-' = 'chinese') {
  const [month, date] = [twoDigits(((i * 5) % 12) + 1), twoDigits(((i * 7) % 28) + 1)]
  return form === '-' ? `${YEAR + yearOffset}-${month}-${date}` : `${YEAR + yearOffset}年${month}月${date}日`
}

/**
 * A time in the last twelve months. Following values of `i` give days all over them. `timeOfDay` is such as "09:30:00".
 */
export function scatteredTime(i: number, timeOfDay: string) {
  const timeThisYear = `${scatteredDay(0, i, '-')} ${timeOfDay}`
  return timeThisYear < now() ? timeThisYear : `${scatteredDay(-1, i, '-')} ${timeOfDay}`
}

/** Behind the last entry the list begins again. */
export function pick<T>(list: readonly T[], i: number): T {
  return list[((i % list.length) + list.length) % list.length]
}

export function times<T>(n: number, make: (i: number) => T): T[] {
  return Array.from({ length: n }, (_, i) => make(i))
}

export function serial(n: number, digits = 4) {
  return String(n).padStart(digits, '0')
}

/** A company's credit code, with 18 characters; the same for the same number. */
export function creditCode(n: number) {
  const sevenSigns = (n * 7919 + 1_000_003).toString(36).toUpperCase().padStart(7, 'K').slice(-7)
  return `91690${twoDigits((n % 4) + 1)}0MA${sevenSigns}X`
}

/** How many rows a registry gets: `usual`, or more when `REGISTRY_ROWS` asks for many to measure speed. */
export function rowsAtLeast(usual: number) {
  return Math.max(usual, Number(process.env.REGISTRY_ROWS) || 0)
}
