/** Names, numbers and papers as a list may show them to everybody. */

export function nameSecret(name?: string | null) {
  // Rare characters in names take two places of a text.
  const letters = [...(name ?? '')]
  if (letters.length < 2) return letters.join('')
  if (letters.length === 2) return letters[0] + '*'
  return letters[0] + '*'.repeat(letters.length - 2) + letters.at(-1)
}

export function phoneStar(text?: string | null) {
  if (!text) return ''
  if (/0\d{2,3}-?[2-9]\d{6,7}(-?\d)?/.test(text))
    return text.replace(/(0\d{2,3}-)\d{3,4}(\d{3}(-?\d)?)/, '$1****$2')
  return text.replace(/(1[1-9]\d)\d{4}(\d{4})/, '$1****$2')
}

export function idCardStar(text?: string | null) {
  return text ? text.replace(/(\w{4})\w*(\w{3})/, '$1**********$2') : ''
}
