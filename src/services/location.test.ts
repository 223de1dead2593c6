// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import type { PhoneAnswers } from '@/platform/answers'
import { GRANTED, REFUSED, REFUSED_FOR_GOOD } from '@/platform/permission'
import { promptActions, promptTypes } from '@/utils/promptTypes'

const tip = vi.hoisted(() => vi.fn())
const openPage = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tipTool', () => ({ tip }))
vi.mock('@/stack', () => ({ openPage }))

const { getAddress, getAddressQuietly, getAppAddress, LocationPermission, SERVICE_OFF } =
  await import('./location')

const phone = (phoneAnswers: PhoneAnswers) => vi.stubGlobal('phoneAnswers', phoneAnswers)
// No map service answers here.
vi.stubGlobal('fetch', () => Promise.reject(new Error('offline')))
const here = { latitude: 32.4, longitude: 105.8 }

afterEach(() => vi.clearAllMocks())

// Both functions answer the permission. Only `getAppAddress()` also tells the officer how to allow the location later,
// and only on an iPhone, which asks once.
test.each<[PhoneAnswers, permission: number, isToldHow: boolean]>([
  [{ location: here }, GRANTED, false],
  [{ location: 'off' }, SERVICE_OFF, false],
  [{ location: 'refused', osName: 'android' }, REFUSED, false],
  [{ location: 'refusedForGood', osName: 'android' }, REFUSED_FOR_GOOD, false],
  [{ location: 'refusedForGood', osName: 'ios' }, REFUSED_FOR_GOOD, true],
])('for %o the location permission is %i', async (answers, permission, isToldHow) => {
  phone(answers)
  expect([await LocationPermission(), await getAppAddress()]).toEqual([permission, permission])
  expect(tip).toHaveBeenCalledTimes(isToldHow ? 1 : 0)
})

test('the address is joined from its parts, and empty where there is none', async () => {
  phone({ location: { ...here, address: { province: '四川省', city: '广元市', street: '苴国路' } as never } })
  expect(await getAddress()).toMatchObject({ ...here, district: '', addressAll: '四川省广元市苴国路' })
  phone({ location: here })
  expect(await getAddress()).toMatchObject({ ...here, addressAll: '' })
  phone({ location: 'refused' })
  expect(await getAddress()).toMatchObject({ latitude: '', addressAll: '' })
  expect(openPage).not.toHaveBeenCalled()
})

test('an officer who has refused for good is led to the settings, unless the page asks quietly', async () => {
  phone({ location: 'refusedForGood' })
  expect((await getAddressQuietly()).addressAll).toBe('')
  expect(openPage).not.toHaveBeenCalled()
  await getAddress('登录需要定位')
  expect(openPage.mock.lastCall?.[1]).toMatchObject({
    type: promptTypes.message,
    action: promptActions.openSettings,
    modalCont: '登录需要定位',
  })
})
