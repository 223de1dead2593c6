/** Of an item on an extraction sheet, by its number less one. */
export const evidenceKinds = ['身份证类型', '照片类型', '影印类型', '视频类型', '音频类型']

export const ID_CARD = 1
export const PHOTOS = 2
export const COPY = 3
export const VIDEO = 4
export const RECORDING = 5

interface Slot {
  typeName?: string
  type?: number
  images?: string
}

/**
 * What is wrong first with the items of a type. Those that hold something may share a name; one that is still
 * to be gathered is found by its own.
 */
export function slotsFault(slots: Slot[]): string | undefined {
  const nameOf = ({ typeName = '' }: Slot) => typeName.trim()
  if (slots.some((one) => !nameOf(one))) return '请输入文书名称'
  if (slots.some((one) => !one.type)) return '请选择文书类型'
  const taken = (one: Slot) => slots.some((other) => other !== one && nameOf(other) === nameOf(one))
  return slots.some((one) => !one.images && taken(one)) ? '文书名称重复' : undefined
}
