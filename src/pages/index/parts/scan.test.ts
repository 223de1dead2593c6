import { expect, test, vi } from 'vitest'

vi.mock('@/platform/scanner', () => ({}))
vi.mock('@/services/permissions', () => ({}))
vi.mock('@/stack', () => ({}))
vi.mock('@/utils/tipTool', () => ({}))
vi.mock('@/services/operations', () => ({}))
const { classify } = await import('./scan')

// The desktop shows codes for dictating ("voice") and for signing in ("login"). All others stand on products.
test.each([
  ['{"name":"voice","code":"7"}', { kind: 'input', code: '7' }],
  ['{"name":"login","uuid":"8"}', { kind: 'login', uuid: '8' }],
  ['{"name":"voice","code":"7","uuid":"8","x":"login"}', { kind: 'input', code: '7' }],
  ['https://x.example/?name=1&code=voice', { kind: 'product' }],
  ['6901234567890', { kind: 'product' }],
])('%s', (text, expected) => expect(classify(text)).toEqual(expected))
