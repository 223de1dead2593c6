/** "2026年3月5日" → year, month and day as the form has room for them. */
export function dateParts(text = '') {
  const [, year = '', month = '', day = ''] = /^(.*?)年(.*?)月(.*?)日?$/.exec(text) ?? []
  return { year, month, day }
}
