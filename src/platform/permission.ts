import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { testAnswer } from './answers'
import { isPhone } from './device'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'

export type PermissionKind = 'camera' | 'microphone' | 'location'

/** 1 granted, 0 refused for this time, 2 refused for good. */
export type PermissionAnswer = 0 | 1 | 2

/** Android lets the officer allow a rough place only, which lies up to some kilometres beside the true one. */
let roughOnly = false

async function askForPlace() {
  const { location, coarseLocation } = await Geolocation.requestPermissions({ permissions: ['location'] })
  roughOnly = location !== 'granted' && coarseLocation === 'granted'
  return location
}

async function askForCamera() {
  const { Camera } = await import('@capacitor/camera')
  return (await Camera.requestPermissions({ permissions: ['camera'] })).camera
}

async function askPhone(kind: 'camera' | 'location'): Promise<PermissionAnswer> {
  const asked = await (kind === 'location' ? askForPlace() : askForCamera())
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

const REFUSED_BEFORE = 'microphoneRefused'

/**
 * A phone's web view answers "prompt" whatever the officer said: his first refusal is for this time, the next
 * in a row for good.
 */
function refusedAgain() {
  const again = storageTool.data.get(REFUSED_BEFORE) === true
  storageTool.data.set(REFUSED_BEFORE, true)
  return again
}

/** Browsers keep camera, microphone and place from pages that don't come by HTTPS. */
const withheld = () => !isPhone && globalThis.isSecureContext === false

async function askBrowser(kind: PermissionKind): Promise<PermissionAnswer> {
  if (withheld()) return 0
  if ((await browserState(kind)) === 'granted') return 1
  try {
    await tryOut(kind)
    if (isPhone) storageTool.data.remove(REFUSED_BEFORE)
    return 1
  } catch (error) {
    const refused =
      error instanceof DOMException
        ? error.name === 'NotAllowedError'
        : (error as GeolocationPositionError).code === 1
    // A camera or a position that is missing is told by whoever uses it.
    if (!refused) return 1
    if (isPhone) return refusedAgain() ? 2 : 0
    return (await browserState(kind)) === 'prompt' ? 0 : 2
  }
}

export async function askPermission(kind: PermissionKind): Promise<PermissionAnswer> {
  const set = testAnswer(kind)
  if (set) return set === 'refused' || set === 'off' ? 0 : set === 'refusedForGood' ? 2 : 1
  if (!isPhone || kind === 'microphone') return askBrowser(kind)
  // The phone refuses the question itself when its location service is off.
  return askPhone(kind).catch(() => 0)
}

/** A refusal that the officer didn't choose: he reads its cause. */
export function explainRefusal(kind: PermissionKind) {
  if (withheld()) tip('浏览器仅允许HTTPS网址使用相机、麦克风和定位，请用HTTPS网址打开')
  else if (kind === 'location' && roughOnly) tip('请允许使用精确位置，以便记录准确的地点')
}

/** A browser's own chooser takes photos without a permission. */
export const photosNeedNoPermission = () => !isPhone && !testAnswer('camera')

/** Opens a page of the phone's settings; a browser's can't be opened from here. */
export async function openSettings(page: AndroidSettings) {
  if (isPhone) await NativeSettings.open({ optionAndroid: page, optionIOS: IOSSettings.App }).catch(() => {})
  else tip('请在浏览器的网站设置中允许后，刷新页面')
}

/** The app's own page, where a lasting refusal can be taken back. */
export function openAppSettings() {
  return openSettings(AndroidSettings.ApplicationDetails)
}
