const days = /(\d{4})[年/.-](\d{1,2})[月/.-](\d{1,2})/g

/** Whether a day is over, or the last day of a period; nobody can tell where the text names none. */
export function hasEnded(text: unknown, now = Date.now()) {
  const last = [...String(text ?? '').matchAll(days)].at(-1)
  return last && new Date(Number(last[1]), Number(last[2]) - 1, Number(last[3]) + 1).getTime() <= now
}
