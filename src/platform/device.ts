import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { answer } from './answers'

export interface DeviceInfo {
  /** The same for as long as the app is installed. */
  deviceId: string
  osName: 'android' | 'ios'
  brand: string
  appId: string
  appVersion: string
  appVersionCode: string
  appWgtVersion: string
  statusBarHeight: number
  safeArea: { top: number; bottom: number }
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
}

/** The version of the build, for a browser, which has installed nothing. */
const BUILT = '1.1.33'

export const isPhone = Capacitor.isNativePlatform()

export async function installedVersion() {
  return isPhone ? (await App.getInfo()).version : BUILT
}

function inset(name: string) {
  return parseFloat(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0
}

let known: Promise<Pick<DeviceInfo, 'deviceId' | 'osName' | 'brand' | 'appId' | 'appVersionCode'>> | undefined

async function ask() {
  const [{ identifier }, { manufacturer, operatingSystem }] = await Promise.all([
    Device.getId(),
    Device.getInfo(),
  ])
  const app = isPhone ? await App.getInfo() : { id: 'vantelo.browser', build: BUILT }
  return {
    deviceId: identifier,
    osName: answer('osName') ?? (operatingSystem === 'ios' ? ('ios' as const) : ('android' as const)),
    brand: answer('brand') ?? manufacturer,
    appId: app.id,
    appVersionCode: app.build,
  }
}

export async function deviceInfo(): Promise<DeviceInfo> {
  known ??= ask()
  const version = await installedVersion()
  return {
    ...(await known),
    appVersion: version,
    appWgtVersion: version,
    statusBarHeight: inset('--safe-top'),
    safeArea: { top: inset('--safe-top'), bottom: inset('--safe-bottom') },
    windowWidth: innerWidth,
    windowHeight: innerHeight,
    screenWidth: screen.width,
    screenHeight: screen.height,
  }
}
