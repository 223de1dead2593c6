import { beforeEach, expect, it } from 'vitest'
import { resetCollections } from '../server/collection'
import type { Account } from './accounts'
import { giveBackNumber, proposeNumber, skipNumbers, takeNumber } from './numbers'

beforeEach(resetCollections)

const series = { unitId: '101', kind: 'seal', year: 2026 }
const [one, two] = [{ id: '1' }, { id: '2' }] as Account[]

it('no number goes to two officers or two records, and none that stands on paper comes back', () => {
  expect([one, two, one].map((user) => proposeNumber(series, user))).toEqual([1, 2, 1])
  expect(() => takeNumber(series, 1, 'b', two)).toThrow('案号重复')
  takeNumber(series, 1, 'a', one)
  expect(() => takeNumber(series, 1, 'b', one)).toThrow('案号重复')
  giveBackNumber(series, 1, one)
  giveBackNumber(series, 2, one)
  expect(proposeNumber(series, one)).toBe(3)
  giveBackNumber(series, 2, two)
  expect(proposeNumber(series, two)).toBe(2)
})

it('a record that has several numbers keeps all of them from others', () => {
  takeNumber(series, [2, 4], 'a', one)
  expect([one, two].map((user) => proposeNumber(series, user))).toEqual([1, 5])
  expect(() => takeNumber(series, 3, 'b', two)).toThrow('案号重复')
  expect(() => takeNumber(series, [4, 9], 'b', two)).toThrow('案号重复')
  takeNumber(series, [3, 4], 'a', one)
  takeNumber(series, 2, 'b', two)
})

it('a record that is renumbered frees its number, and a skip moves the whole series', () => {
  takeNumber(series, 1, 'a', one)
  takeNumber(series, 7, 'a', one)
  expect(proposeNumber(series, one)).toBe(1)
  // What he was proposed before doesn't come back.
  takeNumber(series, 9, 'a', one)
  skipNumbers(series, 9)
  expect([one, two].map((user) => proposeNumber(series, user))).toEqual([10, 11])
  expect(proposeNumber({ ...series, year: 2027 }, two)).toBe(1)
})
