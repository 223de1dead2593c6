import dayjs from 'dayjs'

const DAY = 86_400_000

/** The years from the current one downwards; without a count, down to 1990. */
export function getYears(count?: number) {
  const year = new Date().getFullYear()
  return Array.from({ length: count ?? year - 1989 }, (_, i) => year - i)
}

export function getCurDate() {
  return dayjs().format('YYYY年M月D日')
}

/** Unpadded, as photo captions write the time. */
export function getCurDateFullTime(at?: Date) {
  return dayjs(at).format('YYYY-M-D H:m:s')
}

export function getCurTime(mode?: number) {
  return dayjs().format(mode === 1 ? 'H:m' : 'H时m分')
}

export function getCurHour() {
  return dayjs().format('MM-DD HH:mm')
}

/** The same calendar fields taken as UTC: dates without a time travel so. */
function asUtc(text: string) {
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

/** "2024年3月5日00:00:00" → the milliseconds of that date's midnight in UTC. */
export function formatDateToUnixTime(text: string) {
  return asUtc(text.replace('年', '/').replace('月', '/').replace('日', ' '))
}

/** Midnight UTC of today's date. */
export function getCurrentDate() {
  return formatDateToUnixTime(getCurDate() + '00:00:00')
}

/** Midnight of today where the phone is. */
export function formatCurDateToUnixTime() {
  return new Date().setHours(0, 0, 0, 0)
}

/** "2024-03" → midnight UTC of the month's first day. */
export function formatMonthToUnixTime(month: string) {
  return formatDateToUnixTime(`${month}-01 00:00:00`.replace('-', '/').replace('-', '/'))
}

/** A date without a time is stored as its midnight in UTC, which in the west is still the day before. */
function calendar(ms: number) {
  const time = dayjs(ms)
  return ms % DAY ? time : time.subtract(time.utcOffset(), 'minute')
}

/** What is no number is handed back as it is. */
function write(ms: unknown, pattern: string, read = calendar) {
  return typeof ms === 'number' && !Number.isNaN(ms) ? read(ms).format(pattern) : (ms as string)
}

export function formatUnixTimeToDate(ms: unknown, dashed?: boolean) {
  return write(ms, dashed ? 'YYYY-MM-DD' : 'YYYY年MM月DD日 ')
}

export function formatUnixTimeToDatetime(ms: unknown, dashed?: boolean) {
  return write(ms, dashed ? 'YYYY-MM-DD HH:mm' : 'YYYY年MM月DD日 HH时mm分', dayjs)
}

export function formatUnixTimeToMonth(ms: unknown) {
  return write(ms, 'YYYY-MM')
}
