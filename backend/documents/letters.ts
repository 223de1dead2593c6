import { readFileSync } from 'node:fs'
import { create, type Font } from 'fontkit'
import { partsOf, type Sentence } from '@/rules/sentence'
import { fontFiles, type FontName } from './fonts'

/** Texts as pieces of a line: in which font each stands, how wide it is, and where lines may end. */

export interface Piece {
  text: string
  font: FontName
  width: number
  /** Stands in a gap of the sentence. */
  filled?: boolean
  /** The gap or the choice that it belongs to. */
  gap?: { name: string; text: string }
}

const opened = new Map<FontName, Font>()

/** Read once for all documents, the large ones only when a sign needs them. */
export function fontNamed(name: FontName) {
  if (!opened.has(name)) opened.set(name, create(readFileSync(fontFiles[name])) as Font)
  return opened.get(name)!
}

const fontNames = Object.keys(fontFiles) as FontName[]
const fonts = new Map<string, FontName | undefined>()

function fontOf(sign: string) {
  if (!fonts.has(sign))
    fonts.set(
      sign,
      fontNames.find((name) => fontNamed(name).hasGlyphForCodePoint(sign.codePointAt(0)!)),
    )
  return fonts.get(sign)
}

/** No font has boxes to tick. */
const boxes: Record<string, string> = { '☑': '■', '☐': '□', '\t': '　' }
/** Nor the lowered digits of formulas, as in P₂O₅. */
const lowered = (sign: string) => String('₀₁₂₃₄₅₆₇₈₉'.indexOf(sign))
/** Without signs that nobody sees, all blanks alike, and others in place of those that stand in no font. */
const plain = (text: string) =>
  text
    .replace(/[☑☐\t]/g, (sign) => boxes[sign])
    .replace(/[₀-₉]/g, lowered)
    .replace(/(?!　)\p{Zs}/gu, ' ')
    .replace(/[\p{Cf}\p{Variation_Selector}]|(?!\n)\p{Cc}/gu, '')

/** Signs that can't be printed. */
export const unprintableSigns = (text: string) => [
  ...new Set([...plain(text)].filter((sign) => sign !== '\n' && !fontOf(sign))),
]

const widths = new Map<string, number>()

/** For letters of size 1. */
function widthOf(text: string, font: FontName) {
  const known = widths.get(text)
  if (known !== undefined) return known
  const { unitsPerEm } = fontNamed(font)
  const width = fontNamed(font).layout(text).advanceWidth / unitsPerEm
  if ([...text].length === 1) widths.set(text, width)
  return width
}

export function pieceOf(text: string, size: number): Piece {
  const font = fontOf([...text][0] ?? ' ') ?? 'chinese'
  return { text, font, width: widthOf(text, font) * size }
}

/** Never at the beginning of a line, and never at its end. */
const closes = /^[，。、；：？！）》】〕」』”’％…,.;:?!)\]]/
const opens = /[（《【〔「『“‘([]$/

const wordsIn = (text: string) => plain(text).match(/[!-~¡-ÿ]+|./gu) ?? []

/** How wide what must stay in one line is at most, such as a number in brackets. */
export function widestUnbroken(text: string, size: number) {
  let [widest, run, before] = [0, 0, '']
  for (const word of wordsIn(text)) {
    const { width } = pieceOf(word, size)
    run = closes.test(word) || opens.test(before) ? run + width : width
    widest = Math.max(widest, run)
    before = word
  }
  return widest
}

/** An empty gap is a line to write on, so long in points. */
const GAP = { short: 75, usual: 160, wide: 240 }

/** Breaks a text into lines: between any two Chinese letters, inside a Latin word only where it must. */
export function breakIntoLines(text: Sentence, width: number, size: number): Piece[][] {
  const paragraphs: Piece[][] = [[]]
  for (const { text: part, filled, name, empty, line: length = 'usual' } of partsOf(text)) {
    const gap = name ? { name, text: empty ? '' : part } : undefined
    if (empty && filled) {
      const room = Math.min(GAP[length], width)
      paragraphs.at(-1)!.push({ text: '', font: 'latin', width: room, filled, gap })
      continue
    }
    part.split('\n').forEach((line, i) => {
      if (i) paragraphs.push([])
      const pieces = wordsIn(line).flatMap((word) => {
        const measured = pieceOf(word, size)
        return measured.width > width ? [...word].map((letter) => pieceOf(letter, size)) : [measured]
      })
      paragraphs.at(-1)!.push(...pieces.map((piece) => ({ ...piece, filled, gap })))
    })
  }
  return paragraphs.flatMap((pieces) => broken(pieces, width))
}

function broken(pieces: Piece[], width: number): Piece[][] {
  const lines: Piece[][] = []
  for (let from = 0; from < pieces.length;) {
    let [to, used] = [from, 0]
    while (to < pieces.length && (to === from || used + pieces[to].width <= width)) used += pieces[to++].width
    let end = to
    while (
      end < pieces.length &&
      end > from + 1 &&
      (closes.test(pieces[end].text) || opens.test(pieces[end - 1].text))
    )
      end--
    if (end === from + 1) end = to
    lines.push(pieces.slice(from, end))
    from = end
    if (pieces[from]?.text === ' ') from++
  }
  return lines.length ? lines : [[]]
}

export const widthOfLine = (line: Piece[]) => line.reduce((sum, piece) => sum + piece.width, 0)
