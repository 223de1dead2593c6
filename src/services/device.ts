import { deviceInfo } from '@/platform/device'
import { currentVersionNumber } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

export async function storeDeviceInfo() {
  const info = await deviceInfo()
  storageTool.data.set('deviceInfo', info)
  return info
}

/** The storage key of the version in which a login page has told of the app's great revision. */
const NOTICED_VERSION = 'upgradeTold'

/**
 * Stores the description, and whether a login page is still to tell of the app's great revision (`showUpgrade`). It
 * does so once for each installed version, also after a first installation.
 */
export async function storeDeviceInfoAndVersionNotice() {
  const info = await storeDeviceInfo()
  // `npm run phone` gives the phone's app the version of this build. An app that was built without it may have another
  // version. Then no notice is shown.
  const isThisVersionInstalled = info.appWgtVersion === currentVersionNumber
  const wasNoticeShown = storageTool.data.get(NOTICED_VERSION) === currentVersionNumber
  if (isThisVersionInstalled && !wasNoticeShown) storageTool.data.set('showUpgrade', 1)
  else storageTool.data.remove('showUpgrade')
}

/** Called when a login page tells of the app's great revision. */
export function noteUpgradeShown() {
  storageTool.data.set(NOTICED_VERSION, currentVersionNumber)
  storageTool.data.remove('showUpgrade')
}
