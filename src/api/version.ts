import { get } from './operation'
import { SYS_PATH } from './paths'
import type { DictEntry } from './user'

export interface AppVersion {
  versionCode: string
  /** "1": the update may be put off; anything else: it is required. */
  versionUpdateType: string
  downloadUrl: string
  updateContent: string
}

export const versionApi = {
  /** Nothing when the back end knows no version. */
  appVersion: get<{ appType: string; deviceType: string }, AppVersion | null>(
    SYS_PATH + '/sys/appVersion/getNewestAppVersion',
    { withoutLogin: true },
  ),
  /** In spite of its name, this answers the entries of any dictionary. */
  forumStatus: get<{ type: string }, DictEntry[]>(SYS_PATH + '/sys/dict/getDictValueByType', {
    answer: 'bare',
    withoutLogin: true,
  }),
}
