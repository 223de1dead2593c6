import { expect, it } from 'vitest'
import { changePart, daysIn, readDate, writeDate } from './dateText'

// Which parts a date has.
const WHOLE_DATE = 1
const YEAR_AND_MONTH = 2
const MONTH_AND_DAY = 4
// What stands between the parts.
const UNITS = 0
const SLASHES = 2
const HYPHENS = 3

it.each([
  ['2024-05-03', WHOLE_DATE, HYPHENS, '2024-05-03'],
  ['2024年5月3日', WHOLE_DATE, SLASHES, '2024/5/3'],
  ['2024/5', YEAR_AND_MONTH, UNITS, '2024年5月'],
  ['05-03', MONTH_AND_DAY, HYPHENS, '05-03'],
] as const)('reads %s and writes it in the way that is asked for', (text, mode, separatorCode, written) => {
  expect(writeDate(readDate(text, mode), separatorCode)).toBe(written)
})

it('takes the last day of the month if the chosen month lacks the day', () => {
  // A part that was read keeps its zero ("01"); a part that was changed is written without one.
  const february = changePart(readDate('2024-01-31', WHOLE_DATE), '月', 2)
  expect([writeDate(february, HYPHENS), daysIn(february)]).toEqual(['2024-2-29', 29])
})
