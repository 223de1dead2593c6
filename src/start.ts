import { closeSplash, onBackKey, onLaunchLink, onLeave, onResume, toBackground } from '@/platform/app'
import { onPhotoFound } from '@/platform/camera'
import { deviceInfo } from '@/platform/device'
import { hooks } from '@/platform/layer'
import { turnScreen } from '@/platform/screen'
import { refreshDeviceInfo, storeDeviceInfo } from '@/services/device'
import { followLink } from '@/services/links'
import { loginEnded, LOGIN_PAGE } from '@/services/lostLogin'
import { newerVersion } from '@/services/newVersion'
import { startOperations } from '@/services/operations'
import { isSignedIn } from '@/services/session'
import { applyTheme, refreshTheme } from '@/services/theme'
import { openLayer, relaunch, switchTab } from '@/stack'
import { followBrowser, startAddress, startAnewAt } from '@/stack/browser'
import { HOME } from '@/stack/pageTable'
import { back, connectStack, resume } from '@/stack/stack'
import { afterDraw } from '@/utils/afterDraw'
import { defaultThemeColor } from '@/utils/appConfig'
import { connectHttp } from '@/utils/http'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'
import { screens } from './screens'

const { data } = storageTool

/** Marks a version other than the installed one; login pages and workbench then offer the update. */
async function checkVersion() {
  if (await newerVersion()) data.set('updateApp', true)
}

/** A second press in a row leaves the app, which goes on in the background. */
function leaveOnSecondBack() {
  let last = 0
  return () => {
    if (Date.now() - last < 2000) toBackground()
    else tip('再次返回退出应用')
    last = Date.now()
  }
}

async function screenFailed(address: string) {
  if (!(await startAnewAt(address))) tip()
}

function openFirstPage() {
  const address = startAddress()
  if (isSignedIn()) switchTab(HOME)
  else relaunch(LOGIN_PAGE)
  if (address.length > 1) followLink(address)
}

/** Where the officer was when he left the app, perhaps for the camera. */
const LAST_SCREEN = 'lastScreen'

/** His form is open again, with its draft. */
function returnToForm() {
  followLink(data.get<string>(LAST_SCREEN) ?? '')
  tip('已找回刚才的照片，请再点一次“拍摄”')
}

/** What no screen waits for. */
function settleIn() {
  applyTheme(defaultThemeColor)
  data.set('isAgree', true)
  checkVersion()
  turnScreen('portrait')
  refreshTheme()
  if (isSignedIn()) {
    refreshDeviceInfo()
    setTimeout(closeSplash, 300)
  } else storeDeviceInfo()
}

export function start() {
  startOperations()
  connectHttp({ loginEnded, deviceId: async () => (await deviceInfo()).deviceId })
  hooks.overlay = openLayer
  connectStack({ screens, turnScreen, failed: screenFailed, atBottom: leaveOnSecondBack() })

  openFirstPage()
  followBrowser(followLink)
  onBackKey(() => back(1, 'system'))
  afterDraw(settleIn)
  onLaunchLink((link) => followLink(link.replace('pellorant:/', '')))
  onPhotoFound(returnToForm)
  onLeave(() => data.set(LAST_SCREEN, startAddress()))
  onResume(() => {
    refreshTheme()
    resume()
  })
}
