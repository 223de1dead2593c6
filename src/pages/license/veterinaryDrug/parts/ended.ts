const DAY = /^(\d{4})[年/.-](\d{1,2})[月/.-](\d{1,2})/

/** Whether a certificate's last day is over; "-" when nobody can tell. */
export function endedText(date: string | undefined, now = Date.now()) {
  const [, year, month, day] = DAY.exec(date?.trim() ?? '') ?? []
  if (!day) return '-'
  return new Date(Number(year), Number(month) - 1, Number(day) + 1).getTime() <= now ? '已到期' : '未到期'
}
