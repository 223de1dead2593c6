import { authApi } from '@/api/auth'
import { ok } from '@/api/operation'
import { removeUsedFiles } from '@/platform/phoneFiles'
import { forgetDrafts } from '@/services/drafts'
import { tipFailure } from '@/services/operations'
import { endSession } from '@/services/session'
import { relaunch } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'

/**
 * Ends the login on the back end and on the phone. From the phone it removes the drafts of all officers, and the papers
 * and photos that were used on it. Findings on site and photos that are still to be sent stay there.
 */
export async function signOut() {
  const reply = await withLoading(authApi.logout())
  if (!ok(reply)) return tipFailure(reply, '退出失败')
  endSession()
  forgetDrafts()
  removeUsedFiles()
  tip('退出成功')
  relaunch('pages/login/oneclickLogin')
}
