import { expect, test } from 'vitest'
import { groupMobile } from './mobile'

test.each([
  ['138', '138'],
  ['1380000', '138 0000'],
  ['+86 138-0000-0001', '138 0000 0001'],
  ['13 800 000 0019', '138 0000 0001'],
])('%s is shown as %s', (typed, shown) => expect(groupMobile(typed)).toBe(shown))
