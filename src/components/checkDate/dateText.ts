import dayjs from 'dayjs'

/** 1 year, month and day; 2 year and month; 4 month and day. */
export type DateMode = 1 | 2 | 4

export interface DatePart {
  /** The year, month or day itself. */
  name: number | string
  code: '年' | '月' | '日'
}

/** The parts that a date of each mode has. */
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

/** Reads the parts that the text has. They keep their text, so that "05" stays "05". */
export function readDate(text: string, mode: DateMode): DatePart[] {
  const pieces = text.split(/[-/年月日\s]+/).filter(Boolean)
  return units[mode].flatMap((code, i) => (pieces[i] ? [{ name: pieces[i], code }] : []))
}

const separators: Partial<Record<number, string>> = { 2: '/', 3: '-' }

/** Writes a date with slashes (`interval` 2), with hyphens (3), or else with a unit after each part: 2026年5月. */
export function writeDate(parts: DatePart[], interval: number) {
  const separator = separators[interval]
  if (separator) return parts.map((part) => part.name).join(separator)
  return parts.map((part) => `${part.name}${part.code}`).join('')
}

/** How many days the date's month has. If the date has no year, the current year counts. */
export function daysIn(parts: DatePart[]) {
  const value = (code: DatePart['code']) => Number(parts.find((part) => part.code === code)?.name)
  // Months count from 0 here, so this is day 0 of the next month: the last day of the date's own month.
  return new Date(value('年') || new Date().getFullYear(), value('月'), 0).getDate()
}

/** Replaces one part of a date. If the month then has fewer days, its last day is taken. */
export function changePart(parts: DatePart[], code: DatePart['code'], name: number): DatePart[] {
  const changed = parts.map((part) => (part.code === code ? { ...part, name } : part))
  const lastDay = daysIn(changed)
  return changed.map((part) =>
    part.code === '日' && Number(part.name) > lastDay ? { ...part, name: lastDay } : part,
  )
}
