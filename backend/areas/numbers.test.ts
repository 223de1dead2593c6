import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { resetCollections } from '../server/collection'
import type { Account } from './accounts'
import { giveBackNumber, reserveNumber, continueAfter, takeNumber } from './numbers'

beforeEach(resetCollections)
afterEach(() => void vi.useRealTimers())

const series = { unitId: '101', kind: 'seal', year: 2026 }
const [officer, colleague] = [{ id: '1' }, { id: '2' }] as Account[]

it('a number is reserved for one officer and goes to one record, and can’t be given back once a record has it', () => {
  expect([officer, colleague, officer].map((user) => reserveNumber(series, user))).toEqual([1, 2, 1])
  expect(() => takeNumber(series, 1, 'b', colleague)).toThrow('案号重复')
  takeNumber(series, 1, 'a', officer)
  expect(() => takeNumber(series, 1, 'b', officer)).toThrow('案号重复')

  // A record has 1 by now, and 2 is reserved for the colleague. So the officer can't give back either of them.
  giveBackNumber(series, 1, officer)
  giveBackNumber(series, 2, officer)
  expect(reserveNumber(series, officer)).toBe(3)
  giveBackNumber(series, 2, colleague)
  expect(reserveNumber(series, colleague)).toBe(2)
})

it('a record that has several numbers keeps all of them from others', () => {
  // A pair is the first and the last number: here the record gets 2, 3 and 4.
  takeNumber(series, [2, 4], 'a', officer)
  expect([officer, colleague].map((user) => reserveNumber(series, user))).toEqual([1, 5])
  expect(() => takeNumber(series, 3, 'b', colleague)).toThrow('案号重复')
  expect(() => takeNumber(series, [4, 9], 'b', colleague)).toThrow('案号重复')
  // With 3 and 4 alone, the record leaves 2 to another one.
  takeNumber(series, [3, 4], 'a', officer)
  takeNumber(series, 2, 'b', colleague)
})

it('a record that gets another number frees its former one, and a series can go on after a higher number', () => {
  takeNumber(series, 1, 'a', officer)
  takeNumber(series, 7, 'a', officer)
  expect(reserveNumber(series, officer)).toBe(1)

  // The officer takes 9 instead of the 1 that was reserved for him, and the series goes on from there.
  takeNumber(series, 9, 'a', officer)
  continueAfter(series, 9)
  expect([officer, colleague].map((user) => reserveNumber(series, user))).toEqual([10, 11])
  expect(reserveNumber({ ...series, year: 2027 }, colleague)).toBe(1)
})

it('a number is kept for an hour after it was last proposed', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const MINUTE = 60_000
  const proposeAfter = (minutes: number, user: Account) => {
    vi.advanceTimersByTime(minutes * MINUTE)
    return reserveNumber(series, user)
  }
  expect(proposeAfter(0, officer)).toBe(1)
  expect(proposeAfter(50, officer)).toBe(1)
  // The officer's 1 was first proposed 70 minutes ago, but last only 20 minutes ago.
  expect(proposeAfter(20, colleague)).toBe(2)
  expect(proposeAfter(61, colleague)).toBe(1)
})
