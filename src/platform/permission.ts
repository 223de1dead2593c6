import { Geolocation } from '@capacitor/geolocation'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { testAnswer } from './answers'
import { isPhone } from './device'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'

export type PermissionKind = 'camera' | 'microphone' | 'location'

export const GRANTED = 1
/** Not granted, but not for good either: the officer refused this time, or couldn't be asked. */
export const REFUSED = 0
/** The officer refused for good: only in the phone's settings can he still allow it. */
export const REFUSED_FOR_GOOD = 2
export type PermissionAnswer = typeof GRANTED | typeof REFUSED | typeof REFUSED_FOR_GOOD

/**
 * Whether the officer allowed only a rough location, as Android lets him. This may be kilometres away from the true
 * one, and counts as a refusal.
 */
let isRoughOnly = false

async function askForLocation() {
  const { location, coarseLocation } = await Geolocation.requestPermissions({ permissions: ['location'] })
  isRoughOnly = location !== 'granted' && coarseLocation === 'granted'
  return location
}

async function askForCamera() {
  const { Camera } = await import('@capacitor/camera')
  const { camera } = await Camera.requestPermissions({ permissions: ['camera'] })
  return camera
}

async function askPhone(kind: 'camera' | 'location'): Promise<PermissionAnswer> {
  const state = kind === 'location' ? await askForLocation() : await askForCamera()
  if (state === 'granted' || state === 'limited') return GRANTED
  return state === 'denied' ? REFUSED_FOR_GOOD : REFUSED
}

async function browserState(kind: PermissionKind) {
  const name = (kind === 'location' ? 'geolocation' : kind) as PermissionName
  // Some web views reject the names of permissions that they don't know.
  const status = await navigator.permissions?.query({ name }).catch(() => undefined)
  return status?.state
}

/**
 * Uses camera, microphone or location for a moment, because a browser asks the officer only then. Rejects if he
 * refuses.
 */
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

/** The storage key that says whether the officer refused the microphone the last time. */
const REFUSED_BEFORE = 'microphoneRefused'

/**
 * Notes that the officer refused the microphone, and answers whether he had refused it the last time too. The web view
 * of a phone doesn't say whether a refusal is for good, so the second one in a row counts as such.
 */
function noteRefusal() {
  const hadRefused = storageTool.data.get(REFUSED_BEFORE) === true
  storageTool.data.set(REFUSED_BEFORE, true)
  return hadRefused
}

/** Browsers give camera, microphone and location only to pages that come by HTTPS. */
const needsHttps = () => !isPhone && globalThis.isSecureContext === false

/** The `code` of the browser's error when the officer refuses to give his location. */
const LOCATION_REFUSED = 1

/** Asks by the browser or, for the microphone, by the web view in which the phone app runs. */
async function askBrowser(kind: PermissionKind): Promise<PermissionAnswer> {
  if (needsHttps()) return REFUSED
  try {
    // A permission that was given already isn't tried out.
    if ((await browserState(kind)) !== 'granted') await tryOut(kind)
    if (isPhone) storageTool.data.remove(REFUSED_BEFORE)
    return GRANTED
  } catch (error) {
    const isRefused =
      error instanceof DOMException
        ? error.name === 'NotAllowedError'
        : (error as GeolocationPositionError).code === LOCATION_REFUSED
    // Something else went wrong, such as a missing camera. Whoever uses the camera tells the officer.
    if (!isRefused) return GRANTED
    if (isPhone) return noteRefusal() ? REFUSED_FOR_GOOD : REFUSED
    return (await browserState(kind)) === 'prompt' ? REFUSED : REFUSED_FOR_GOOD
  }
}

/**
 * Whether the officer gives this permission. If he hasn't given it yet, he is asked, unless the phone or the browser no
 * longer lets the app ask.
 */
export async function askPermission(kind: PermissionKind): Promise<PermissionAnswer> {
  const preset = testAnswer(kind)
  if (preset === 'refused' || preset === 'off') return REFUSED
  if (preset === 'refusedForGood') return REFUSED_FOR_GOOD
  if (preset) return GRANTED
  if (!isPhone || kind === 'microphone') return askBrowser(kind)
  // While its location service is off, the phone doesn't even ask the officer, and rejects.
  return askPhone(kind).catch(() => REFUSED)
}

/**
 * Tells the officer if a permission is missing because the address isn't HTTPS, or because he allowed only a rough
 * location. Of other reasons, such as his refusal, it says nothing.
 */
export function tellIfHttpsOrPrecisionIsMissing(kind: PermissionKind) {
  if (needsHttps()) tip('浏览器仅允许HTTPS网址使用相机、麦克风和定位，请用HTTPS网址打开')
  else if (kind === 'location' && isRoughOnly) tip('请允许使用精确位置，以便记录准确的地点')
}

/** In a browser photos need no permission, unless a test has set an answer. */
export const photosNeedPermission = () => isPhone || !!testAnswer('camera')

/**
 * Opens a page of Android's settings; an iPhone always opens the settings of this app. A page can't open the settings
 * of a browser, so that the officer is told where to look.
 */
export async function openSettings(page: AndroidSettings) {
  if (isPhone) await NativeSettings.open({ optionAndroid: page, optionIOS: IOSSettings.App }).catch(() => {})
  else tip('请在浏览器的网站设置中允许后，刷新页面')
}

/** Opens the settings of this app, where the officer can allow what he has refused for good. */
export function goPhoneSet() {
  return openSettings(AndroidSettings.ApplicationDetails)
}
