import { openDocument } from '@/platform/files'
import { tip } from '@/utils/tipTool'

const office = 'application/vnd.openxmlformats-officedocument'
const types: Record<string, string> = {
  docx: `${office}.wordprocessingml.document`,
  xlsx: `${office}.spreadsheetml.sheet`,
  pptx: `${office}.presentationml.presentation`,
  doc: 'application/msword',
  xls: 'application/vnd.ms-excel',
  ppt: 'application/vnd.ms-powerpoint',
}

/** Phones find an app by the type, which many servers don't tell; then the name does. */
function typed(file: Blob, name: string) {
  const type = types[name.split('.').at(-1)!.toLowerCase()]
  return type && /^$|octet-stream/.test(file.type) ? new Blob([file], { type }) : file
}

/** Opens a document in another app. False when none can show it, which the officer is told. */
export async function showDocument(file: Blob, name: string) {
  const shown = await openDocument(typed(file, name), name)
  if (!shown) tip('手机上没有可以打开该文件的应用')
  return shown
}
