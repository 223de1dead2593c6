/** Groups of three, four and four digits, as a number is read aloud. Address books add the country's code. */
export function groupMobile(text: string) {
  const digits = text.replace(/\D/g, '').replace(/^86(?=1\d{10})/, '')
  return [digits.slice(0, 3), digits.slice(3, 7), digits.slice(7, 11)].filter(Boolean).join(' ')
}
