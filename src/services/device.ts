import { deviceInfo } from '@/platform/device'
import { currentVersionNumber } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** Stores the phone's description of itself under `deviceInfo`. */
export async function storeDeviceInfo() {
  const info = await deviceInfo()
  storageTool.data.set('deviceInfo', info)
  return info
}

/** The storage key of the version whose notice the officer has read. */
const READ_VERSION = 'upgradeTold'

/**
 * Stores the description anew, and sets `showUpgrade` as long as the officer hasn't read the notice of the
 * installed version. Login pages then show it.
 */
export async function refreshDeviceInfo() {
  const info = await storeDeviceInfo()
  const isThisBuildInstalled = info.appWgtVersion === currentVersionNumber
  const hasReadNotice = storageTool.data.get(READ_VERSION) === currentVersionNumber
  if (isThisBuildInstalled && !hasReadNotice) storageTool.data.set('showUpgrade', 1)
  else storageTool.data.remove('showUpgrade')
  return info
}

/** Called when the officer has read the notice of the installed version. */
export function noteUpgradeRead() {
  storageTool.data.set(READ_VERSION, currentVersionNumber)
  storageTool.data.remove('showUpgrade')
}
