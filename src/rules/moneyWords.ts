const DIGITS = '零壹贰叁肆伍陆柒捌玖'
const PLACES = ['', '拾', '佰', '仟']
/** Digits are read in groups of four, and each group ends with its own word. */
const GROUPS = ['', '万', '亿', '万亿']

/** A whole number in words; empty for 0. */
function wholeWords(digits: string) {
  let words = ''
  let zeroBefore = false
  let groupHasWords = false
  for (const [index, digit] of [...digits].entries()) {
    const place = digits.length - 1 - index
    if (digit === '0') zeroBefore = true
    else {
      // Zeros between two digits are named once. Those at the end of a group aren't, unless the whole group is zeros:
      // 105000 is 壹拾万伍仟, but 100005000 is 壹亿零伍仟.
      if (zeroBefore && words) words += '零'
      words += DIGITS[Number(digit)] + PLACES[place % 4]
      zeroBefore = false
      groupHasWords = true
    }
    const endsGroup = place % 4 === 0
    if (endsGroup && groupHasWords) {
      words += GROUPS[place / 4]
      zeroBefore = false
      groupHasWords = false
    }
  }
  return words
}

/** An amount in yuan in words, as it is written against forgery: "1005.00" is 壹仟零伍元整. No 零 stands before the fen. */
export function moneyWords(amount: string) {
  const [, whole = '', tenth = '0', hundredth = '0'] = /^0*(\d*)\.?(\d?)(\d?)/.exec(amount.trim()) ?? []
  const yuan = wholeWords(whole)
  const coins = (digit: string, unit: string) => (Number(digit) ? DIGITS[Number(digit)] + unit : '')
  const decimals = coins(tenth, '角') + coins(hundredth, '分')
  if (!yuan) return decimals || '零元整'
  return `${yuan}元${decimals || '整'}`
}

/** A typed amount with at least two decimals: "200.00" for "200". An empty field stays empty. */
export function withTwoDecimals(amount: string) {
  if (!amount) return ''
  const [whole, decimals = ''] = amount.split('.')
  return `${whole || '0'}.${decimals.padEnd(2, '0')}`
}
