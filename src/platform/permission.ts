import { Camera } from '@capacitor/camera'
import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { answer } from './answers'
import { isPhone } from './device'

export type PermissionKind = 'camera' | 'microphone' | 'location'

/** 1 granted, 0 refused for this time, 2 refused for good. */
export type PermissionAnswer = 0 | 1 | 2

async function askPhone(kind: 'camera' | 'location'): Promise<PermissionAnswer> {
  const asked =
    kind === 'location'
      ? (await Geolocation.requestPermissions({ permissions: ['location'] })).location
      : (await Camera.requestPermissions({ permissions: ['camera'] })).camera
  if (asked === 'granted' || asked === 'limited') return 1
  return asked === 'denied' ? 2 : 0
}

async function browserState(kind: PermissionKind) {
  const name = (kind === 'location' ? 'geolocation' : kind) as PermissionName
  // Some web views know the question, but not every name.
  return (await navigator.permissions?.query({ name }).catch(() => undefined))?.state
}

/** A browser asks only when the thing itself is wanted. */
async function tryOut(kind: PermissionKind) {
  if (kind === 'location') {
    await new Promise((done, fail) =>
      navigator.geolocation.getCurrentPosition(done, fail, { timeout: 10_000, maximumAge: Infinity }),
    )
  } else {
    const stream = await navigator.mediaDevices.getUserMedia(
      kind === 'camera' ? { video: true } : { audio: true },
    )
    stream.getTracks().forEach((track) => track.stop())
  }
}

async function askBrowser(kind: PermissionKind): Promise<PermissionAnswer> {
  if ((await browserState(kind)) === 'granted') return 1
  try {
    await tryOut(kind)
    return 1
  } catch (error) {
    const refused =
      error instanceof DOMException
        ? error.name === 'NotAllowedError'
        : (error as GeolocationPositionError).code === 1
    // A camera or a position that is missing is told by whoever uses it.
    if (!refused) return 1
    return (await browserState(kind)) === 'prompt' ? 0 : 2
  }
}

export async function askPermission(kind: PermissionKind): Promise<PermissionAnswer> {
  const set = answer(kind)
  if (set) return set === 'refused' ? 0 : set === 'refusedForGood' ? 2 : 1
  if (!isPhone || kind === 'microphone') return askBrowser(kind)
  // The phone refuses the question itself when its location service is off.
  return askPhone(kind).catch(() => 0)
}

/** Opens a page of the phone's settings. False where there is none, as in a browser. */
export async function openSettings(page: AndroidSettings): Promise<boolean> {
  if (!isPhone) return false
  try {
    return (await NativeSettings.open({ optionAndroid: page, optionIOS: IOSSettings.App })).status
  } catch {
    return false
  }
}

/** The app's own page, where a lasting refusal can be taken back. */
export function openAppSettings() {
  return openSettings(AndroidSettings.ApplicationDetails)
}
