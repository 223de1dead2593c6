import dayjs from 'dayjs'

const DAY = 86_400_000

/** The years from the current one downwards; without a count, down to 1990. */
export function getYears(count?: number) {
  const year = new Date().getFullYear()
  return Array.from({ length: count ?? year - 1989 }, (_, i) => year - i)
}

/** Today as "2026年5月3日". */
export function getCurDate() {
  return dayjs().format('YYYY年M月D日')
}

/** A time, by default the present one, as "2026-5-3 9:5:0". */
export function getCurDateFullTime(time?: Date) {
  return dayjs(time).format('YYYY-M-D H:m:s')
}

/** The present time as "9时5分"; with `mode` 1 as "9:5". */
export function getCurTime(mode?: number) {
  return dayjs().format(mode === 1 ? 'H:m' : 'H时m分')
}

/** The present date and time without the year, as "05-03 09:05". */
export function getCurHour() {
  return dayjs().format('MM-DD HH:mm')
}

/** Reads the text as a date and time in UTC, whatever the phone's own time zone is. Answers milliseconds. */
function utcTimeOf(text: string) {
  const date = new Date(text)
  return Date.UTC(
    date.getFullYear(),
    date.getMonth(),
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
    date.getSeconds(),
  )
}

/** "2024年3月5日00:00:00" → that time in UTC, in milliseconds. */
export function formatDateToUnixTime(text: string) {
  return utcTimeOf(text.replace('年', '/').replace('月', '/').replace('日', ' '))
}

/** Today's date by the phone's clock, as midnight of that date in UTC, in milliseconds. */
export function getCurrentDate() {
  return formatDateToUnixTime(getCurDate() + '00:00:00')
}

/** The beginning of today where the phone is, in milliseconds. */
export function formatCurDateToUnixTime() {
  return new Date().setHours(0, 0, 0, 0)
}

/** "2024-03" → the beginning of that month in UTC, in milliseconds. */
export function formatMonthToUnixTime(month: string) {
  return formatDateToUnixTime(`${month.replace('-', '年')}月01日00:00:00`)
}

/**
 * The date that a number stands for. Midnight in UTC stands for a date without a time. In America it is still the day
 * before at that moment, so the phone's distance from UTC is taken off.
 */
function storedDate(ms: number) {
  const time = dayjs(ms)
  const isDateOnly = ms % DAY === 0
  return isDateOnly ? time.subtract(time.utcOffset(), 'minute') : time
}

/** Anything but a number is returned as it is. */
function timeText(ms: unknown, pattern: string, readTime = storedDate) {
  if (typeof ms !== 'number' || Number.isNaN(ms)) return ms as string
  return readTime(ms).format(pattern)
}

/** A date as "2026年05月03日 ", with a blank at its end; if `dashed`, as "2026-05-03". */
export function formatUnixTimeToDate(ms: unknown, dashed?: boolean) {
  return timeText(ms, dashed ? 'YYYY-MM-DD' : 'YYYY年MM月DD日 ')
}

/**
 * A date and time by the phone's clock, as "2026年05月03日 09时05分"; if `dashed`, as "2026-05-03 09:05". Here a midnight
 * in UTC is a time like any other.
 */
export function formatUnixTimeToDatetime(ms: unknown, dashed?: boolean) {
  return timeText(ms, dashed ? 'YYYY-MM-DD HH:mm' : 'YYYY年MM月DD日 HH时mm分', dayjs)
}

export function formatUnixTimeToMonth(ms: unknown) {
  return timeText(ms, 'YYYY-MM')
}
