import dayjs from 'dayjs'

/** 1 year, month and day; 2 year and month; 4 month and day. */
export type DateMode = 1 | 2 | 4

export interface DatePart {
  value: number | string
  unit: '年' | '月' | '日'
}

export const units: Record<DateMode, DatePart['unit'][]> = {
  1: ['年', '月', '日'],
  2: ['年', '月'],
  4: ['月', '日'],
}

export function today(mode: DateMode): DatePart[] {
  const now = dayjs()
  const values = { 年: now.year(), 月: now.month() + 1, 日: now.date() }
  return units[mode].map((unit) => ({ value: values[unit], unit }))
}

/** The parts keep their text, so that "05" stays "05". */
export function readDate(text: string, mode: DateMode): DatePart[] {
  const pieces = text.split(/[-/年月日\s]+/).filter(Boolean)
  return units[mode].flatMap((unit, i) => (pieces[i] ? [{ value: pieces[i], unit }] : []))
}

const separators: Partial<Record<number, string>> = { 2: '/', 3: '-' }

/** Writes a date with slashes (`separatorCode` 2), with hyphens (3), or else with a unit after each part: 2026年5月. */
export function writeDate(parts: DatePart[], separatorCode: number) {
  const separator = separators[separatorCode]
  if (separator) return parts.map((part) => part.value).join(separator)
  return parts.map((part) => `${part.value}${part.unit}`).join('')
}

/** How many days the date's month has. If the date has no year, the current year counts. */
export function daysIn(parts: DatePart[]) {
  const numberOf = (unit: DatePart['unit']) => Number(parts.find((part) => part.unit === unit)?.value)
  // Months count from 0 here, so this is day 0 of the next month: the last day of the date's own month.
  return new Date(numberOf('年') || new Date().getFullYear(), numberOf('月'), 0).getDate()
}

/** If the changed date has a shorter month, its last day is taken. */
export function changePart(parts: DatePart[], unit: DatePart['unit'], value: number): DatePart[] {
  const changed = parts.map((part) => (part.unit === unit ? { ...part, value } : part))
  const lastDay = daysIn(changed)
  return changed.map((part) =>
    part.unit === '日' && Number(part.value) > lastDay ? { ...part, value: lastDay } : part,
  )
}
