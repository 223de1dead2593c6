import { openDocument } from '@/platform/files'
import { tip } from '@/utils/tipTool'

/** Opens a document in another app. False if no app can show it; the officer is told. */
export async function showDocument(file: Blob, name: string) {
  const shown = await openDocument(file, name)
  if (!shown) tip('手机上没有可以打开该文件的应用')
  return shown
}
