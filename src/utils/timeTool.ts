import dayjs from 'dayjs'

/**
 * Writes a time that is given in milliseconds. For an empty value or a `Date` it writes the present time, and a text
 * such as "2026-05-03" is misread as 2026 milliseconds.
 */
export function formatTime(milliseconds?: unknown, pattern = 'YYYY-MM-DD') {
  const isReadable = typeof milliseconds === 'number' || typeof milliseconds === 'string'
  const time = isReadable ? parseInt(String(milliseconds), 10) : 0
  return dayjs(time || Date.now()).format(pattern)
}

/** Today's date, as "2026-05-03"; with `mode` 1 as "2026年05月03日". */
export function currentData(mode?: number) {
  return dayjs().format(mode === 1 ? 'YYYY年MM月DD日' : 'YYYY-MM-DD')
}

export function currentTime(seconds?: boolean) {
  return dayjs().format(seconds ? 'HH:mm:ss' : 'HH:mm')
}
