import { commonApi } from '@/api/common'
import { ok } from '@/api/operation'
import { previewPlugIn } from '@/utils/appConfig'
import { tip } from '@/utils/tipTool'

/**
 * The address at which the preview service shows a stored file. Empty if there is no such service, or it fails.
 */
export async function previewAddress(path: string) {
  if (!previewPlugIn) return ''
  // The answer is encoded already, so it can be joined to the service's address as it is.
  const reply = await commonApi.getPreviewFileUrl({ path })
  if (ok(reply)) return previewPlugIn + reply.data
  tip('获取预览地址失败')
  return ''
}
