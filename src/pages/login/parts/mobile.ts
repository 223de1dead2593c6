/** Groups of three, four and four digits, as a number is read aloud. */
export function groupMobile(text: string) {
  const digits = text.replace(/\s/g, '')
  return [digits.slice(0, 3), digits.slice(3, 7), digits.slice(7, 11)].filter(Boolean).join(' ')
}
