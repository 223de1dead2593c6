import { expect, it } from 'vitest'
import { hasEnded } from './hasEnded'

// Half an hour after midnight in China, when other time zones still have the day before.
const now = Date.parse('2026-05-03T00:30:00+08:00')

it.each([
  ['2026-05-02', true],
  ['2026年5月3日', false],
  ['2026/05/04 00:00:00', false],
  ['2020年1月1日至2021年1月1日', true],
  ['2021-01-01至2999-12-31', false],
  // Without a date nobody can say.
  ['长期', undefined],
  [undefined, undefined],
])('what lasts until %s has ended: %s', (text, ended) => expect(hasEnded(text, now)).toBe(ended))
