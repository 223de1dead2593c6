import { commonApi } from '@/api/common'
import { ok } from '@/api/operation'
import { previewPlugIn } from '@/utils/appConfig'
import { tip } from '@/utils/tipTool'

/** Where the preview service shows a stored file; an empty text without such a service, or when it can't. */
export async function previewAddress(path: string) {
  if (!previewPlugIn) return ''
  // It answers an address that can stand in another one as it is.
  const reply = await commonApi.getPreviewFileUrl({ path })
  if (ok(reply)) return previewPlugIn + reply.data
  tip('获取预览地址失败')
  return ''
}
