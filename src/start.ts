import { ask } from '@/components/dialog/prompts'
import { closeSplash, onBackKey, onLaunchLink, onLeave, onResume, leaveApp } from '@/platform/app'
import { deviceInfo, isPhone } from '@/platform/device'
import { layerHooks } from '@/platform/layer'
import { uploadFileName } from '@/platform/phoneFiles'
import { showKeyboardBar, turnScreen } from '@/platform/screen'
import { rememberScreen, prepareReturnFromCamera } from '@/services/backFromCamera'
import { storeDeviceInfoAndVersionNotice, storeDeviceInfo } from '@/services/device'
import { followLink } from '@/services/links'
import { handleLoginEnd, LOGIN_PAGE } from '@/services/lostLogin'
import { findOfferedVersion } from '@/services/newVersion'
import { startOperations } from '@/services/operations'
import { isSignedIn } from '@/services/session'
import { applyTheme, refreshTheme } from '@/services/theme'
import { registerLayer, relaunch, switchTab } from '@/stack'
import { followBrowser, startAddress, reloadAfterSecondFailure } from '@/stack/browser'
import { HOME } from '@/stack/pageTable'
import { back, connectStack, resume } from '@/stack/stack'
import { afterDraw } from '@/utils/afterDraw'
import { defaultThemeColor } from '@/utils/appConfig'
import { connectHttp } from '@/utils/http'
import { storageTool } from '@/utils/storageTool'
import { tip } from '@/utils/tipTool'
import { screens } from './screens'

const { data } = storageTool

/** Notes under `updateApp` if the back end offers another version. Login pages and workbench then tell the officer. */
async function checkVersion() {
  if (await findOfferedVersion()) data.set('updateApp', true)
}

/** The back key leaves the app only if it is pressed twice within two seconds. */
function leaveOnSecondBack() {
  let lastPress = 0
  return () => {
    if (Date.now() - lastPress < 2000) leaveApp()
    else tip('再次返回退出应用')
    lastPress = Date.now()
  }
}

/** Called when the script of a screen couldn't be loaded. Without a text, `tip` says that the network failed. */
async function screenFailed(address: string) {
  if (!(await reloadAfterSecondFailure(address))) tip()
}

/**
 * Called when the bottom page couldn't be loaded. It stays empty, and the officer can open nothing else from it. So he
 * is asked to try again, until the server can be reached and the app is reloaded. `reloadAfterSecondFailure` only notes
 * the first failure.
 */
async function bottomPageFailed(address: string) {
  while (!(await reloadAfterSecondFailure(address))) {
    await ask({ title: '页面加载失败', message: '请检查网络后重试', cancel: '', confirm: '重试' })
  }
}

function openFirstPage() {
  if (isSignedIn()) {
    switchTab(HOME)
    // Android draws nothing behind the splash screen, so the app can't wait until the first page is drawn.
    setTimeout(closeSplash, 300)
  } else {
    // Login pages close the splash screen themselves.
    relaunch(LOGIN_PAGE)
  }
  // The browser's address may name another screen, which opens over the first page.
  followLink(startAddress())
}

/**
 * Starts to send the answers and photos of inspections that wait on the phone. The script for this is loaded after the
 * first screen, which is more urgent. If it can't be loaded, the app tries again a minute later.
 */
function loadCheckSender(delay = 2000) {
  const tryAgain = () => loadCheckSender(60_000)
  setTimeout(() => {
    import('@/services/unsentChecks').then((unsentChecks) => unsentChecks.keepChecksSent(ask), tryAgain)
  }, delay)
}

/** The part of the start for which the first screen needn't wait. */
function startInBackground() {
  applyTheme(defaultThemeColor)
  // On a phone the officer is asked to agree. Until then the app reads nothing about the phone.
  if (!isPhone) data.set('isAgree', true)
  checkVersion()
  turnScreen('portrait')
  showKeyboardBar()
  refreshTheme()
  loadCheckSender()
  // This also notes whether the next login page still has to tell officers that the app was redesigned.
  if (isSignedIn()) storeDeviceInfoAndVersionNotice()
  else if (data.get('isAgree')) storeDeviceInfo()
}

/** Lets the Enter key press rows that act as buttons, as it does with real ones. */
function pressRowsByKey() {
  addEventListener('keydown', ({ key, repeat, target }) => {
    if (key !== 'Enter' || repeat || !(target instanceof HTMLElement)) return
    if (target.matches('[role=button]:not(button)')) target.click()
  })
}

export function start() {
  // Asks the officer when the back end refuses a change that would remove these signatures.
  startOperations(async (...signatures) => {
    const { mayChangeSigned } = await import('@/components/case/mayChangeSigned')
    return mayChangeSigned(...signatures)
  })
  connectHttp({
    loginEnded: handleLoginEnd,
    sentName: uploadFileName,
    postLargeForm: isPhone
      ? async (...args) => (await import('@/platform/largeForm')).postLargeForm(...args)
      : undefined,
    deviceId: async () => (await deviceInfo()).deviceId,
  })
  // Cameras, scanners and maps lie over the pages. The page stack has to know them, so that the back key closes them.
  layerHooks.registerLayer = registerLayer
  connectStack({
    screens,
    turnScreen,
    failed: screenFailed,
    bottomPageFailed,
    atBottom: leaveOnSecondBack(),
  })

  // If the phone has ended the app while the camera was open, the officer's form is opened again. This must come before
  // the first page, because the workbench forgets which case was open.
  if (isPhone) prepareReturnFromCamera()
  openFirstPage()
  // From now on, typed addresses open screens, and the browser's back key closes them.
  followBrowser(followLink)
  // "system" stands for the phone's own key. It first closes what lies over the page, and only then the page.
  onBackKey(() => back(1, 'system'))
  afterDraw(startInBackground)
  pressRowsByKey()
  // The phone opens this app for links such as "pellorant://pages/law/index".
  onLaunchLink((link) => followLink(link.replace('pellorant:/', '')))
  onLeave(rememberScreen)
  onResume(() => {
    refreshTheme()
    resume()
  })
}
