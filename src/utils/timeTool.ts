import dayjs from 'dayjs'

/**
 * Writes a time that is given in milliseconds, as a number or a text. For a `Date` or an empty value it writes the present
 * time. A text such as "2026-05-03" is misread as 2026 milliseconds.
 */
export function formatTime(time?: unknown, pattern = 'YYYY-MM-DD') {
  const ms = typeof time === 'number' || typeof time === 'string' ? parseInt(String(time), 10) : 0
  return dayjs(ms || Date.now()).format(pattern)
}

/** Today's date, as "2026-05-03"; with `mode` 1 as "2026年05月03日". */
export function currentData(mode?: number) {
  return dayjs().format(mode === 1 ? 'YYYY年MM月DD日' : 'YYYY-MM-DD')
}

export function currentTime(seconds?: boolean) {
  return dayjs().format(seconds ? 'HH:mm:ss' : 'HH:mm')
}
