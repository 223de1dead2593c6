import { Camera } from '@capacitor/camera'
import { registerPlugin } from '@capacitor/core'
import { Geolocation } from '@capacitor/geolocation'
import { answer } from './answers'
import { isPhone } from './device'

export type PermissionKind = 'camera' | 'microphone' | 'location'

/** 1 granted, 0 refused for this time, 2 refused for good. */
export type PermissionAnswer = 0 | 1 | 2

/** The app's own few calls that no plugin offers; they live in the phone projects. */
interface AppSettings {
  open(): Promise<void>
  openLocation(): Promise<void>
}
const settings = registerPlugin<AppSettings>('AppSettings')

const given = { refused: 0, refusedForGood: 2 } as const

async function askPhone(kind: PermissionKind): Promise<PermissionAnswer> {
  const asked =
    kind === 'location'
      ? (await Geolocation.requestPermissions({ permissions: ['location'] })).location
      : (await Camera.requestPermissions({ permissions: ['camera'] })).camera
  if (asked === 'granted' || asked === 'limited') return 1
  return asked === 'denied' ? 2 : 0
}

async function askBrowser(kind: PermissionKind): Promise<PermissionAnswer> {
  try {
    if (kind === 'location') {
      await new Promise((done, fail) =>
        navigator.geolocation.getCurrentPosition(done, fail, { timeout: 10_000 }),
      )
    } else {
      const stream = await navigator.mediaDevices.getUserMedia(
        kind === 'camera' ? { video: true } : { audio: true },
      )
      stream.getTracks().forEach((track) => track.stop())
    }
    return 1
  } catch (error) {
    // Only a refusal counts: a camera or position that is missing is told by whoever uses it.
    const refused =
      error instanceof DOMException
        ? error.name === 'NotAllowedError'
        : (error as GeolocationPositionError).code === 1
    return refused ? 2 : 1
  }
}

export async function askPermission(kind: PermissionKind): Promise<PermissionAnswer> {
  const set = answer(kind)
  if (set === 'refused' || set === 'refusedForGood') return given[set]
  if (set) return 1
  return isPhone && kind !== 'microphone' ? askPhone(kind) : askBrowser(kind)
}

/** False where there is no such page: the officer must look for it himself. */
export async function openAppSettings() {
  if (isPhone) await settings.open()
  return isPhone
}

export async function openLocationSettings() {
  if (isPhone) await settings.openLocation()
  return isPhone
}
