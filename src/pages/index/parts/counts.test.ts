import { expect, test } from 'vitest'
import { badgeText, capCount, mayAskForSignature } from './counts'

test('counts are cut where they would not fit', () => {
  expect([undefined, 0, 99, 100].map(badgeText)).toEqual([undefined, undefined, '99', '99+'])
  expect([9998, 9999].map(capCount)).toEqual(['9998', '9999+'])
})

test('an officer who put his signature off is asked for it again after a week', () => {
  const now = Date.parse('2026-12-20T10:00:00')
  // An unreadable time may lie within the last week, so the officer isn't asked.
  const timesOfPuttingOff = ['', '2026-12-14 10:00:00', '2026-12-12 10:00:00', 'unreadable']
  expect(timesOfPuttingOff.map((time) => mayAskForSignature(time, now))).toEqual([true, false, true, false])
})
