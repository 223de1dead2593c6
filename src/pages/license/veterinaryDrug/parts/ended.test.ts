import { expect, it } from 'vitest'
import { endedText } from './ended'

const now = new Date(2026, 4, 3, 12).getTime()

it.each([
  ['2026-05-02', '已到期'],
  ['2026年5月3日', '未到期'],
  ['2026/05/04 00:00:00', '未到期'],
  ['长期', '-'],
  ['', '-'],
  [undefined, '-'],
])('%s: %s', (date, text) => expect(endedText(date, now)).toBe(text))
