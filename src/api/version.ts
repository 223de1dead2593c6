import { get } from './operation'
import { SYS_PATH } from './paths'
export const versionApi = {
  appVersion: get<{ appType: string; deviceType: string }, { versionCode: string } | null>(
    SYS_PATH + '/sys/appVersion/getNewestAppVersion',
    { open: true },
  ),
}
