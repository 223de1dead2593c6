import { expect, test } from 'vitest'
import { partsOf, plainGap } from './sentence'

test('a signed paper that an older version has stored gets no new lines below its words', () => {
  const stored = { gap: 'elsewhere', text: '☑异地保存于', offered: true } as const
  expect(partsOf([stored])).toEqual(partsOf([plainGap(stored.gap, stored.text)]))
})
