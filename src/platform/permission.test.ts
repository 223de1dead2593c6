// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

vi.mock('./device', () => ({ isPhone: true }))
vi.mock('@/utils/tipTool', () => ({ tip: vi.fn() }))
const { askPermission, GRANTED, REFUSED, REFUSED_FOR_GOOD } = await import('./permission')

test('only two refusals of the microphone in a row count as one for good', async () => {
  let state: PermissionState = 'prompt'
  const getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  vi.stubGlobal('navigator', {
    permissions: { query: async () => ({ state }) },
    mediaDevices: { getUserMedia },
  })

  expect(await askPermission('microphone')).toBe(REFUSED)
  // He allows it in the phone's settings, and takes that back later.
  state = 'granted'
  expect(await askPermission('microphone')).toBe(GRANTED)
  state = 'prompt'
  expect(await askPermission('microphone')).toBe(REFUSED)
  expect(await askPermission('microphone')).toBe(REFUSED_FOR_GOOD)
})
