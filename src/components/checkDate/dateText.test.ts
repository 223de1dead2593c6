import { expect, it } from 'vitest'
import { changePart, daysIn, readDate, writeDate } from './dateText'

// The first number says which parts a date has, the second one how it is written.
it.each([
  ['2024-05-03', 1, 3, '2024-05-03'],
  ['2024年5月3日', 1, 2, '2024/5/3'],
  ['2024/5', 2, 0, '2024年5月'],
  ['05-03', 4, 3, '05-03'],
] as const)('reads %s and writes it again', (text, mode, interval, written) => {
  expect(writeDate(readDate(text, mode), interval)).toBe(written)
})

it('moves a day that the month lacks to its last', () => {
  const february = changePart(readDate('2024-01-31', 1), '月', 2)
  expect([writeDate(february, 3), daysIn(february)]).toEqual(['2024-2-29', 29])
})
