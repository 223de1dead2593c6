import { expect, test, vi } from 'vitest'

vi.mock('@/platform/scanner', () => ({}))
vi.mock('@/services/permissions', () => ({}))
vi.mock('@/stack', () => ({}))
vi.mock('@/utils/tipTool', () => ({}))
vi.mock('@/services/operations', () => ({}))
const { classify } = await import('./scan')

test.each([
  ["the desktop's code for dictating", '{"name":"voice","code":"7"}', { kind: 'input', code: '7' }],
  ["the desktop's code for signing in", '{"name":"login","uuid":"8"}', { kind: 'login', uuid: '8' }],
  [
    'a code for dictating that also has all words of the other',
    '{"name":"voice","code":"7","uuid":"8","x":"login"}',
    { kind: 'input', code: '7' },
  ],
  [
    'the address on a product, with the words of a code for dictating',
    'https://x.example/?name=1&code=voice',
    { kind: 'product' },
  ],
  ['a barcode', '6901234567890', { kind: 'product' }],
])('recognises %s', (_, text, expected) => expect(classify(text)).toEqual(expected))
