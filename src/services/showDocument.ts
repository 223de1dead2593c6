import { openDocument } from '@/platform/files'
import { tip } from '@/utils/tipTool'

/** Opens a document in another app. False if that fails; the officer is told. */
export async function showDocument(file: Blob, name: string) {
  const shown = await openDocument(file, name)
  if (!shown) tip('无法打开文件，请确认手机存储空间充足，并装有可打开该文件的应用')
  return shown
}
