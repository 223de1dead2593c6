const DIGITS = '零壹贰叁肆伍陆柒捌玖'
const PLACES = ['', '拾', '佰', '仟']
/** Of each group of four digits. */
const GROUPS = ['', '万', '亿', '万亿']

function wholeWords(digits: string) {
  let words = ''
  /** A zero is named only between two other digits. */
  let skipped = false
  let named = false
  for (const [i, digit] of [...digits].entries()) {
    const place = digits.length - 1 - i
    if (digit === '0') skipped = true
    else {
      words += (skipped && words ? '零' : '') + DIGITS[Number(digit)] + PLACES[place % 4]
      skipped = false
      named = true
    }
    if (place % 4 || !named) continue
    words += GROUPS[place / 4]
    skipped = false
    named = false
  }
  return words
}

/** An amount in yuan as papers write it against forgery: "1005.00" is 壹仟零伍元整. */
export function moneyWords(amount: string) {
  const [, whole = '', tenth = '0', hundredth = '0'] = /^0*(\d*)\.?(\d?)(\d?)/.exec(amount.trim()) ?? []
  const yuan = wholeWords(whole)
  const part = (digit: string, unit: string) => (Number(digit) ? DIGITS[Number(digit)] + unit : '')
  const rest = part(tenth, '角') + part(hundredth, '分')
  return (yuan && `${yuan}元`) + (rest || (yuan ? '整' : '零元整'))
}

/** With two decimals, as it is typed on the older forms. */
export const withTwoDecimals = (amount: string) => {
  if (!amount) return ''
  const [whole, decimals = ''] = amount.split('.')
  return `${whole || '0'}.${decimals.padEnd(2, '0')}`
}
