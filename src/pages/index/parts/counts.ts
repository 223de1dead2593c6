export function badgeText(count: number | undefined) {
  if (!count || count < 0) return undefined
  return count > 99 ? '99+' : String(count)
}

/** A figure of the workbench: "9999+" from 9999, "-" before it is known. */
export function capCount(count: number | undefined) {
  if (count === undefined) return '-'
  return count >= 9999 ? '9999+' : String(count)
}

/** In milliseconds. */
const WEEK = 604_800_000

/**
 * Whether an officer without a signature may be asked for it: not within a week of putting it off. In spite of its
 * name, `hideUntilNextWeek` is the time at which he did that.
 */
export function mayAskForSignature(hideUntilNextWeek: string | undefined, now = Date.now()) {
  if (!hideUntilNextWeek) return true
  return new Date(hideUntilNextWeek.replace(' ', 'T')).getTime() + WEEK < now
}
