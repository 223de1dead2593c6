/** Splits "2026年3月5日" into year, month and day, for which the printed form has a gap each. */
export function dateParts(text = '') {
  const [, year = '', month = '', day = ''] = /^(.*?)年(.*?)月(.*?)日?$/.exec(text) ?? []
  return { year, month, day }
}
