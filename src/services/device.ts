import { deviceInfo } from '@/platform/device'
import { currentVersionNumber } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** Stores the phone's description of itself under `deviceInfo`. */
export async function storeDeviceInfo() {
  storageTool.data.set('deviceInfo', await deviceInfo())
}

/** The storage key of the version whose notice was shown. */
const NOTICED_VERSION = 'upgradeTold'

/**
 * Stores the description, and whether a login page is still to show the notice of the installed version
 * (`showUpgrade`).
 */
export async function storeDeviceInfoAndVersionNotice() {
  await storeDeviceInfo()
  const wasNoticeShown = storageTool.data.get(NOTICED_VERSION) === currentVersionNumber
  if (wasNoticeShown) storageTool.data.remove('showUpgrade')
  else storageTool.data.set('showUpgrade', 1)
}

/** Called when a login page shows the notice of the installed version. */
export function noteUpgradeShown() {
  storageTool.data.set(NOTICED_VERSION, currentVersionNumber)
  storageTool.data.remove('showUpgrade')
}
