import { ok } from '@/api/operation'
import { versionApi, type AppVersion } from '@/api/version'
import { installedVersion, osName } from '@/platform/device'
import { appType } from '@/utils/appConfig'
import { storageTool } from '@/utils/storageTool'

/** The version that the back end offers in place of the installed one, if any. */
export async function newerVersion(): Promise<AppVersion | undefined> {
  const newest = await versionApi.appVersion({
    appType,
    deviceType: osName() === 'ios' ? 'iPhone' : 'android',
  })
  if (!ok(newest)) return undefined
  if (newest.data?.versionCode && newest.data.versionCode !== (await installedVersion())) return newest.data
  // Login pages and workbench have nothing to offer any more.
  storageTool.data.remove('updateApp')
  return undefined
}
