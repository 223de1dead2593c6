/**
 * These functions put stars into the middle of a name or number. The forum hides the names of other officers like this.
 * Numbers stay hidden until the officer taps the eye beside them.
 */

export function nameSecret(name?: string | null) {
  // Split into whole characters: rare ones take two places in a text.
  const letters = [...(name ?? '')]
  if (letters.length < 2) return letters.join('')
  if (letters.length === 2) return letters[0] + '*'
  return letters[0] + '*'.repeat(letters.length - 2) + letters.at(-1)
}

export function phoneStar(text?: string | null) {
  if (!text) return ''
  // A number with an area code is one of the fixed network. Written without a "-" behind the code, it stays as it is.
  if (/0\d{2,3}-?[2-9]\d{6,7}(-?\d)?/.test(text))
    return text.replace(/(0\d{2,3}-)\d{3,4}(\d{3}(-?\d)?)/, '$1****$2')
  return text.replace(/(1[1-9]\d)\d{4}(\d{4})/, '$1****$2')
}

export function idCardStar(text?: string | null) {
  return text ? text.replace(/(\w{4})\w*(\w{3})/, '$1**********$2') : ''
}
