import { deviceInfo } from '@/platform/device'
import { currentVersionNumber } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** Keeps what the phone says of itself under `deviceInfo`. */
export async function storeDeviceInfo() {
  const info = await deviceInfo()
  storageTool.data.set('deviceInfo', info)
  return info
}

/** The version whose notice has been read. */
const TOLD = 'upgradeTold'

/**
 * Beside that, marks with `showUpgrade` that the installed app is the version whose notice the login
 * pages show, once.
 */
export async function refreshDeviceInfo() {
  const info = await storeDeviceInfo()
  const told = storageTool.data.get(TOLD) === currentVersionNumber
  if (info.appWgtVersion === currentVersionNumber && !told) storageTool.data.set('showUpgrade', 1)
  else storageTool.data.remove('showUpgrade')
  return info
}

export function noteUpgradeRead() {
  storageTool.data.set(TOLD, currentVersionNumber)
  storageTool.data.remove('showUpgrade')
}
