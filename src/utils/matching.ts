import { escapeHtml } from '@/rules/escapeHtml'

/**
 * Finds what an officer typed, even if a text has it in other letters (upper or lower case) or with other brackets or
 * commas. If both its letters and its signs differ, the text isn't found.
 */

/** Whether a text has lower or upper case letters. A "-" counts as both. */
const latin = { lower: /[a-z-]/, upper: /[A-Z-]/ }

/** Signs that an officer may have typed, and those that a text may have in their place. */
const signPairs = [
  { typed: ['(', ')'], written: ['（', '）'] },
  { typed: ['（', '）'], written: ['(', ')'] },
  { typed: ['[', ']'], written: ['【', '】'] },
  { typed: ['【', '】'], written: ['[', ']'] },
  { typed: [','], written: ['，'] },
  { typed: ['，'], written: [','] },
]

const hasOneOf = (text: string, signs: string[]) => signs.some((sign) => text.includes(sign))

/**
 * The typed key, adjusted to the text: all in upper or lower case, or with the text's own signs. `matchParts` ignores
 * the case anyway: it is adjusted for the key that `getEqStr` answers. Only the first difference that is found is
 * adjusted, and letters come first. So "a(1)" isn't found in "A（1）", nor "2-(1)" in "2-（1）", since "-" counts as a
 * letter here.
 */
function keyAsInText(key: string, text: string) {
  if (text.includes(key)) return key
  if (latin.lower.test(key) && latin.upper.test(text)) return key.toUpperCase()
  if (latin.upper.test(key) && latin.lower.test(text)) return key.toLowerCase()
  const pair = signPairs.find(({ typed, written }) => hasOneOf(key, typed) && hasOneOf(text, written))
  if (!pair) return key
  let adjustedKey = key
  // A sign that the key contains twice is replaced only once.
  pair.typed.forEach((sign, index) => {
    adjustedKey = adjustedKey.replace(sign, pair.written[index])
  })
  return adjustedKey
}

interface MatchPart {
  text: string
  hit: boolean
}

/** Cuts a text into the parts that match the key and those between them. */
export function matchParts(key: string, text: string): MatchPart[] {
  const lowerKey = keyAsInText(key, text).toLowerCase()
  const lowerText = text.toLowerCase()
  // A few letters grow longer in lower case. Then a place in `lowerText` isn't the same place in `text`.
  const placesDiffer = lowerText.length !== text.length
  if (!lowerKey || placesDiffer) return text ? [{ text, hit: false }] : []
  const parts: MatchPart[] = []
  let end = 0
  for (let start = lowerText.indexOf(lowerKey); start >= 0; start = lowerText.indexOf(lowerKey, end)) {
    if (start > end) parts.push({ text: text.slice(end, start), hit: false })
    end = start + lowerKey.length
    parts.push({ text: text.slice(start, end), hit: true })
  }
  if (end < text.length) parts.push({ text: text.slice(end), hit: false })
  return parts
}

/** The key as `keyAsInText` adjusts it, and the text as HTML with its matches coloured. */
export function getEqStr(key: string, text: string): [string, string] {
  const marked = matchParts(key, text).map((part) =>
    part.hit ? `<span style="color:#2F80D1">${escapeHtml(part.text)}</span>` : escapeHtml(part.text),
  )
  return [keyAsInText(key, text), marked.join('')]
}
