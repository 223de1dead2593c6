import dayjs from 'dayjs'

/** 1 year, month and day; 2 year and month; 4 month and day. */
export type DateMode = 1 | 2 | 4

export interface DatePart {
  name: number | string
  code: '年' | '月' | '日'
}

export const units: Record<DateMode, DatePart['code'][]> = {
  1: ['年', '月', '日'],
  2: ['年', '月'],
  4: ['月', '日'],
}

export function today(mode: DateMode): DatePart[] {
  const now = dayjs()
  const values = { 年: now.year(), 月: now.month() + 1, 日: now.date() }
  return units[mode].map((code) => ({ name: values[code], code }))
}

/** Parts keep their text, so that "05" stays "05". */
export function readDate(text: string, mode: DateMode): DatePart[] {
  const pieces = text.split(/[-/年月日\s]+/).filter(Boolean)
  return units[mode].flatMap((code, i) => (pieces[i] ? [{ name: pieces[i], code }] : []))
}

/** 2: slashes, 3: hyphens, else the units themselves. */
export function writeDate(parts: DatePart[], interval: number) {
  const sign = interval === 2 ? '/' : interval === 3 ? '-' : ''
  return sign
    ? parts.map((part) => part.name).join(sign)
    : parts.map((part) => `${part.name}${part.code}`).join('')
}

/** Without a year it is the current one's month. */
export function daysIn(parts: DatePart[]) {
  const value = (code: DatePart['code']) => Number(parts.find((part) => part.code === code)?.name)
  return new Date(value('年') || new Date().getFullYear(), value('月'), 0).getDate()
}

/** Another value at one place; a day that the month lacks becomes its last. */
export function changePart(parts: DatePart[], code: DatePart['code'], name: number): DatePart[] {
  const changed = parts.map((part) => (part.code === code ? { ...part, name } : part))
  const last = daysIn(changed)
  return changed.map((part) =>
    part.code === '日' && Number(part.name) > last ? { ...part, name: last } : part,
  )
}
