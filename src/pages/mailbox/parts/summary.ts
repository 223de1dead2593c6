export function summary(html: string) {
  const { textContent } = new DOMParser().parseFromString(html, 'text/html').body
  return textContent.slice(0, 50).replaceAll('\u00a0', '').trim()
}
