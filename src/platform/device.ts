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
  /** The version of the app's pages, which are always installed together with the app itself. */
  appWgtVersion: string
  statusBarHeight: number
  safeArea: { top: number; bottom: number }
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
}

/** Whether this is the installed app. In a browser it is false, also on a phone. */
export const isPhone = Capacitor.isNativePlatform()

/** In a browser nothing is installed. It always runs the version that was built last. */
const appInBrowser = { id: 'browser', version: currentVersionNumber, build: currentVersionNumber }

function readApp() {
  return isPhone ? App.getInfo() : Promise.resolve(appInBrowser)
}

export async function installedVersion() {
  const { version } = await readApp()
  return version
}

async function readDevice() {
  const [{ identifier }, device, app] = await Promise.all([Device.getId(), Device.getInfo(), readApp()])
  return { identifier, device, app }
}

/** May be called before the officer has agreed to the privacy terms, because it reads nothing from the phone. */
export function osName(): 'android' | 'ios' {
  const iPhone = isPhone ? Capacitor.getPlatform() === 'ios' : /iPhone|iPad/.test(navigator.userAgent)
  // A desktop browser stands for the more common phone.
  return testAnswer('osName') ?? (iPhone ? 'ios' : 'android')
}

/** The phone is asked once: these answers don't change while the app runs. */
let deviceReading: ReturnType<typeof readDevice> | undefined

/** The height in pixels that the phone's own bars take at an edge of the screen. */
function safeInset(side: 'top' | 'bottom') {
  const styles = getComputedStyle(document.documentElement)
  return parseFloat(styles.getPropertyValue(`--safe-${side}`)) || 0
}

export async function deviceInfo(): Promise<DeviceInfo> {
  const { identifier, device, app } = await (deviceReading ??= readDevice())
  return {
    deviceId: identifier,
    osName: osName(),
    brand: testAnswer('brand') ?? device.manufacturer,
    appId: app.id,
    appName: apkName,
    appVersion: app.version,
    appVersionCode: app.build,
    appWgtVersion: app.version,
    statusBarHeight: safeInset('top'),
    safeArea: { top: safeInset('top'), bottom: safeInset('bottom') },
    windowWidth: innerWidth,
    windowHeight: innerHeight,
    screenWidth: screen.width,
    screenHeight: screen.height,
  }
}
