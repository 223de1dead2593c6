/** The names of the kinds of items on an extraction sheet. The kind with the number 1 stands first. */
export const evidenceKinds = ['身份证类型', '照片类型', '影印类型', '视频类型', '音频类型']

export const ID_CARD = 1
export const PHOTOS = 2
export const COPY = 3
export const VIDEO = 4
export const RECORDING = 5

/** An item of an extraction sheet, which waits for its pictures or already has them. */
interface EvidenceItem {
  typeName?: string
  type?: number
  images?: string
}

/**
 * The message that tells the officer why a list of items can't be saved; undefined if it can. Items with pictures may
 * share a name. An item that still waits for its pictures needs a name of its own, by which officers know what it is
 * for.
 */
export function evidenceItemsFault(items: EvidenceItem[]): string | undefined {
  const nameOf = ({ typeName = '' }: EvidenceItem) => typeName.trim()
  if (items.some((one) => !nameOf(one))) return '请输入文书名称'
  if (items.some((one) => !one.type)) return '请选择文书类型'
  const sharesName = (item: EvidenceItem) =>
    items.some((other) => other !== item && nameOf(other) === nameOf(item))
  return items.some((one) => !one.images && sharesName(one)) ? '文书名称重复' : undefined
}
