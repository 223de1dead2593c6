import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { apkName, currentVersionNumber } from '@/utils/appConfig'
import { testAnswer } from './answers'

interface DeviceInfo {
  /** The same for as long as the app is installed. */
  deviceId: string
  osName: 'android' | 'ios'
  brand: string
  appId: string
  appName: string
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

export const isPhone = Capacitor.isNativePlatform()

/** A browser has installed nothing: it shows the app that was built last. */
const inBrowser = { id: 'browser', version: currentVersionNumber, build: currentVersionNumber }

function readApp() {
  return isPhone ? App.getInfo() : Promise.resolve(inBrowser)
}

export async function installedVersion() {
  return (await readApp()).version
}

async function readAll() {
  const [{ identifier }, device, app] = await Promise.all([Device.getId(), Device.getInfo(), readApp()])
  return { identifier, device, app }
}

/** Nothing is read from the phone for it, so that it may be known before the officer agrees. */
export function osName(): 'android' | 'ios' {
  const iPhone = isPhone ? Capacitor.getPlatform() === 'ios' : /iPhone|iPad/.test(navigator.userAgent)
  // A desktop browser stands for the more common phone.
  return testAnswer('osName') ?? (iPhone ? 'ios' : 'android')
}

let known: ReturnType<typeof readAll> | undefined

function inset(side: 'top' | 'bottom') {
  return parseFloat(getComputedStyle(document.documentElement).getPropertyValue(`--safe-${side}`)) || 0
}

export async function deviceInfo(): Promise<DeviceInfo> {
  const { identifier, device, app } = await (known ??= readAll())
  return {
    deviceId: identifier,
    osName: osName(),
    brand: testAnswer('brand') ?? device.manufacturer,
    appId: app.id,
    appName: apkName,
    appVersion: app.version,
    appVersionCode: app.build,
    appWgtVersion: app.version,
    statusBarHeight: inset('top'),
    safeArea: { top: inset('top'), bottom: inset('bottom') },
    windowWidth: innerWidth,
    windowHeight: innerHeight,
    screenWidth: screen.width,
    screenHeight: screen.height,
  }
}
