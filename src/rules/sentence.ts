/** What was filled into a gap of a legal sentence. */
interface Gap {
  /** The field that it shows. */
  gap: string
  text: string
  /** One of several ways that the words offer: the paper says it without a line to write on. */
  offered?: true
  /** The line to write on is short for a number or a name, and wide for an address. */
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

export const choice = (name: string, text: string): Gap => ({ gap: name, text, offered: true })

export const box = (name: string, ticked: boolean, text: string) =>
  choice(name, `${ticked ? '☑' : '☐'}${text}`)

/** An empty gap is a line to write on. */
const BLANK = '　　　　'

export function partsOf(sentence: Sentence) {
  return (typeof sentence === 'string' ? [sentence] : sentence).map((part) =>
    typeof part === 'string'
      ? { text: part, filled: false }
      : {
          text: part.text || BLANK,
          filled: !part.offered,
          name: part.gap,
          empty: !part.text,
          line: part.line,
        },
  )
}
