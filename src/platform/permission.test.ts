// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

vi.mock('./device', () => ({ isPhone: true }))
vi.mock('@/utils/tipTool', () => ({ tip: vi.fn() }))
const { askPermission, GRANTED, REFUSED, REFUSED_FOR_GOOD } = await import('./permission')

test('on a phone, a refusal of the microphone counts as final only if the officer refused the last time, too', async () => {
  // What the phone's web view says of the microphone. It doesn't tell a final refusal from any other.
  let state: PermissionState = 'prompt'
  const getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  vi.stubGlobal('navigator', {
    permissions: { query: async () => ({ state }) },
    mediaDevices: { getUserMedia },
  })

  expect(await askPermission('microphone')).toBe(REFUSED)
  // The officer allows the microphone in the phone's settings.
  state = 'granted'
  expect(await askPermission('microphone')).toBe(GRANTED)
  // Later he forbids it there again.
  state = 'prompt'
  expect(await askPermission('microphone')).toBe(REFUSED)
  expect(await askPermission('microphone')).toBe(REFUSED_FOR_GOOD)
})
