import { deviceInfo } from '@/platform/device'
import { currentVersionNumber } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** Keeps what the phone says of itself under `deviceInfo`. */
export async function storeDeviceInfo() {
  const info = await deviceInfo()
  storageTool.data.set('deviceInfo', info)
  return info
}

/**
 * Beside that, marks with `showUpgrade` that the installed app is the version whose notice the login
 * pages show.
 */
export async function refreshDeviceInfo() {
  const info = await storeDeviceInfo()
  if (info.appWgtVersion === currentVersionNumber) storageTool.data.set('showUpgrade', 1)
  else storageTool.data.remove('showUpgrade')
  return info
}
