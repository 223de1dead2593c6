import { expect, test, vi } from 'vitest'
import { callPhone } from './dialler'

test.each([
  ['0839-3261234', '08393261234'],
  ['（0839）3261234', '08393261234'],
  ['+86 138 0000 0001', '+8613800000001'],
  ['3261234、13800000001', '3261234'],
])('"%s" is dialled as %s', (text, number) => {
  const dialled: string[] = []
  vi.stubGlobal('phoneAnswers', { dialled })
  callPhone(text)
  expect(dialled).toEqual([number])
})
