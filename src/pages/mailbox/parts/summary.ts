/** The beginning of a mail's text. */
export function summary(html: string) {
  return html
    .replace(/<.+?>/g, '')
    .slice(0, 50)
    .replace(/&nbsp;/gi, '')
}
