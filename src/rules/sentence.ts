/** A place in a legal sentence that is filled in for each document. */
interface Gap {
  /** The name of the place. Mostly it is the record's field whose value stands there. */
  gap: string
  text: string
  /** Papers print the text without the line on which other gaps are filled in. */
  withoutLine?: true
  /** The former name of `withoutLine`. It still stands in papers that an older version stored when they were signed. */
  offered?: true
  /** How long the line to write on is: short for a number or a name, wide for an address. */
  line?: 'short' | 'wide'
}

/** A text, or the fixed words of a legal sentence with its gaps. */
export type Sentence = string | (string | Gap)[]

export const gap = (name: string, text: string | undefined | null): Gap => ({ gap: name, text: text ?? '' })

export const shortGap = (name: string, text: string | undefined | null): Gap => ({
  ...gap(name, text),
  line: 'short',
})

export const wideGap = (name: string, text: string | undefined | null): Gap => ({
  ...gap(name, text),
  line: 'wide',
})

export const plainGap = (name: string, text: string): Gap => ({ gap: name, text, withoutLine: true })

export const box = (name: string, ticked: boolean, text: string) =>
  plainGap(name, `${ticked ? '☑' : '☐'}${text}`)

/** An empty gap is a line to write on. */
const BLANK = '　　　　'

/** The fixed words and the gaps of a sentence, one after the other, as screens and papers draw them. */
export function partsOf(sentence: Sentence) {
  const parts = typeof sentence === 'string' ? [sentence] : sentence
  return parts.map((part) => {
    if (typeof part === 'string') return { text: part, underlined: false }
    return {
      text: part.text || BLANK,
      /** Drawn on a line, as fixed words and plain gaps are not. */
      underlined: !part.withoutLine && !part.offered,
      name: part.gap,
      empty: !part.text,
      line: part.line,
    }
  })
}
