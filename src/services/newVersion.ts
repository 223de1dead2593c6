import { ok } from '@/api/operation'
import { versionApi, type AppVersion } from '@/api/version'
import { installedVersion, osName } from '@/platform/device'
import { appType } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** Forgets that an update is on offer, so that login pages and workbench don't offer it until the next start. */
export function removeUpdateOffer() {
  storageTool.data.remove('updateApp')
}

/**
 * The version that the back end offers in place of the installed one, if any. It may also be an older one. If the back
 * end names the installed version or none, an earlier offer to update is removed.
 */
export async function findOfferedVersion(): Promise<AppVersion | undefined> {
  const reply = await versionApi.appVersion({
    appType,
    deviceType: osName() === 'ios' ? 'iPhone' : 'android',
  })
  if (!ok(reply)) return undefined
  if (reply.data?.versionCode && reply.data.versionCode !== (await installedVersion())) return reply.data
  removeUpdateOffer()
  return undefined
}
