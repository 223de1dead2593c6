import { ask } from '@/components/dialog/prompts'
import { closeSplash, onBackKey, onLaunchLink, onLeave, onResume, leaveApp } from '@/platform/app'
import { deviceInfo, isPhone } from '@/platform/device'
import { layerHooks } from '@/platform/layer'
import { uploadFileName } from '@/platform/phoneFiles'
import { showKeyboardBar, turnScreen } from '@/platform/screen'
import { rememberScreen, returnFromCamera } from '@/services/backFromCamera'
import { refreshDeviceInfo, storeDeviceInfo } from '@/services/device'
import { followLink } from '@/services/links'
import { handleLoginEnd, LOGIN_PAGE } from '@/services/lostLogin'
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
    if (Date.now() - last < 2000) leaveApp()
    else tip('再次返回退出应用')
    last = Date.now()
  }
}

async function screenFailed(address: string) {
  if (!(await startAnewAt(address))) tip()
}

function openFirstPage() {
  const address = startAddress()
  if (isSignedIn()) {
    switchTab(HOME)
    // Android draws nothing while it stands, so that it can't wait for a drawing.
    setTimeout(closeSplash, 300)
  } else relaunch(LOGIN_PAGE)
  if (address.length > 1) followLink(address)
}

/** What was taken without a network isn't in such a hurry that the first screen should wait for its script. */
function keepSending(wait = 2000) {
  const later = () => keepSending(60_000)
  setTimeout(() => import('@/services/unsentChecks').then((one) => one.keepChecksSent(ask), later), wait)
}

/** What no screen waits for. */
function settleIn() {
  applyTheme(defaultThemeColor)
  // On a phone the officer himself agrees, and nothing about it is read before.
  if (!isPhone) data.set('isAgree', true)
  checkVersion()
  turnScreen('portrait')
  showKeyboardBar()
  refreshTheme()
  keepSending()
  if (isSignedIn()) refreshDeviceInfo()
  else if (data.get('isAgree')) storeDeviceInfo()
}

/** Rows that are no buttons answer to the keys as buttons do. */
function answerKeys() {
  addEventListener('keydown', ({ key, repeat, target }) => {
    if (
      key === 'Enter' &&
      !repeat &&
      target instanceof HTMLElement &&
      target.matches('[role=button]:not(button)')
    )
      target.click()
  })
}

export function start() {
  startOperations(async (...signatures) => {
    const { mayChangeSigned } = await import('@/components/case/mayChangeSigned')
    return mayChangeSigned(...signatures)
  })
  connectHttp({
    loginEnded: handleLoginEnd,
    sentName: uploadFileName,
    deviceId: async () => (await deviceInfo()).deviceId,
  })
  layerHooks.registerOverlay = openLayer
  connectStack({ screens, turnScreen, failed: screenFailed, atBottom: leaveOnSecondBack() })

  if (isPhone) returnFromCamera()
  openFirstPage()
  followBrowser(followLink)
  onBackKey(() => back(1, 'system'))
  afterDraw(settleIn)
  answerKeys()
  onLaunchLink((link) => followLink(link.replace('pellorant:/', '')))
  onLeave(rememberScreen)
  onResume(() => {
    refreshTheme()
    resume()
  })
}
