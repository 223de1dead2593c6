import { authApi } from '@/api/auth'
import { ok } from '@/api/operation'
import { removeUsedFiles } from '@/platform/phoneFiles'
import { forgetDrafts } from '@/services/drafts'
import { tipFailure } from '@/services/operations'
import { endSession } from '@/services/session'
import { relaunch } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'

/** Ends the login here and on the back end. Only what he found on site and couldn't send stays on the phone. */
export async function signOut() {
  const reply = await withLoading(authApi.logout())
  if (!ok(reply)) return tipFailure(reply, '退出失败')
  endSession()
  forgetDrafts()
  removeUsedFiles()
  tip('退出成功')
  relaunch('pages/login/oneclickLogin')
}
