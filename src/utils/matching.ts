import { escapeHtml } from '@/rules/escapeHtml'

/** Finds what an officer typed in texts that may be written a little differently. */

const latin = { lower: /[a-z-]/, upper: /[A-Z-]/ }

const twins: [typed: RegExp, written: RegExp, from: string[], to: string[]][] = [
  [/[()]/, /[（）]/, ['(', ')'], ['（', '）']],
  [/[（）]/, /[()]/, ['（', '）'], ['(', ')']],
  [/[[\]]/, /[【】]/, ['[', ']'], ['【', '】']],
  [/[【】]/, /[[\]]/, ['【', '】'], ['[', ']']],
  [/,/, /，/, [','], ['，']],
  [/，/, /,/, ['，'], [',']],
]

/** The key in the writing that the text uses. */
function adjust(key: string, text: string) {
  if (text.includes(key)) return key
  if (latin.lower.test(key) && latin.upper.test(text)) return key.toUpperCase()
  if (latin.upper.test(key) && latin.lower.test(text)) return key.toLowerCase()
  const twin = twins.find(([typed, written]) => typed.test(key) && written.test(text))
  return twin ? twin[2].reduce((adjusted, sign, i) => adjusted.replace(sign, twin[3][i]), key) : key
}

interface MatchPart {
  text: string
  hit: boolean
}

export function matchParts(key: string, text: string): MatchPart[] {
  const sought = adjust(key, text).toLowerCase()
  const low = text.toLowerCase()
  // A letter whose other case is longer would shift every place behind it.
  if (!sought || low.length !== text.length) return text ? [{ text, hit: false }] : []
  const parts: MatchPart[] = []
  let from = 0
  for (let at = low.indexOf(sought); at >= 0; at = low.indexOf(sought, from)) {
    if (at > from) parts.push({ text: text.slice(from, at), hit: false })
    parts.push({ text: text.slice(at, at + sought.length), hit: true })
    from = at + sought.length
  }
  if (from < text.length) parts.push({ text: text.slice(from), hit: false })
  return parts
}

/** The key as matched, and the text as HTML with its matches marked; everything else in it is escaped. */
export function getEqStr(key: string, text: string): [string, string] {
  const marked = matchParts(key, text).map((part) =>
    part.hit ? `<span style="color:#2F80D1">${escapeHtml(part.text)}</span>` : escapeHtml(part.text),
  )
  return [adjust(key, text), marked.join('')]
}
