import { readFileSync } from 'node:fs'
import { create, type Font } from 'fontkit'
import { partsOf, type Sentence } from '@/rules/sentence'
import { fontFiles, type FontName } from './fonts'

/** Breaks texts into lines. A line is a list of pieces, each a letter, a sign or a word in one font. */

export interface Piece {
  text: string
  font: FontName
  width: number
  /** The piece stands in a gap of the sentence. */
  underlined?: boolean
  /** The gap or the choice to which the piece belongs, with its whole text. */
  gap?: { name: string; text: string }
}

const openedFonts = new Map<FontName, Font>()

/** Fonts are read once for all documents, and the large ones only when a sign needs them. */
export function fontNamed(name: FontName) {
  if (!openedFonts.has(name)) openedFonts.set(name, create(readFileSync(fontFiles[name])) as Font)
  return openedFonts.get(name)!
}

const fontNames = Object.keys(fontFiles) as FontName[]
const fontsBySign = new Map<string, FontName | undefined>()

/** The first font that has the sign; undefined if none has it. */
function fontOf(sign: string) {
  if (!fontsBySign.has(sign)) {
    const font = fontNames.find((name) => fontNamed(name).hasGlyphForCodePoint(sign.codePointAt(0)!))
    fontsBySign.set(sign, font)
  }
  return fontsBySign.get(sign)
}

/** The fonts have no boxes to tick and no tabs. */
const replacements: Record<string, string> = { '☑': '■', '☐': '□', '\t': '　' }
/** The fonts have no lowered digits either, as in P₂O₅. */
const usualDigit = (sign: string) => String('₀₁₂₃₄₅₆₇₈₉'.indexOf(sign))
/** Replaces signs that the fonts lack, makes all narrow blanks alike, and removes invisible signs. */
const toPrintable = (text: string) =>
  text
    .replace(/[☑☐\t]/g, (sign) => replacements[sign])
    .replace(/[₀-₉]/g, usualDigit)
    .replace(/(?!　)\p{Zs}/gu, ' ')
    .replace(/[\p{Cf}\p{Variation_Selector}]|(?!\n)\p{Cc}/gu, '')

export function unprintableSigns(text: string) {
  const missing = [...toPrintable(text)].filter((sign) => sign !== '\n' && !fontOf(sign))
  return [...new Set(missing)]
}

const widthsBySign = new Map<string, number>()

/** The width of a text at font size 1. Only single signs are remembered, since words are countless. */
function widthOf(text: string, font: FontName) {
  const remembered = widthsBySign.get(text)
  if (remembered !== undefined) return remembered
  const { unitsPerEm } = fontNamed(font)
  const width = fontNamed(font).layout(text).advanceWidth / unitsPerEm
  if ([...text].length === 1) widthsBySign.set(text, width)
  return width
}

export function pieceOf(text: string, size: number): Piece {
  const font = fontOf([...text][0] ?? ' ') ?? 'chinese'
  return { text, font, width: widthOf(text, font) * size }
}

/** Signs that begin a line only if there is no better place for a break. */
const closingSign = /^[，。、；：？！）》】〕」』”’％…,.;:?!)\]]/
/** Signs that end a line only if there is no better place for a break. */
const openingSign = /[（《【〔「『“‘([]$/

/** Latin words and numbers stay whole; every Chinese letter is a word of its own. */
const wordsIn = (text: string) => toPrintable(text).match(/[!-~¡-ÿ]+|./gu) ?? []

/** The width of the widest part that must stay in one line, such as a number in brackets. */
export function widestUnbroken(text: string, size: number) {
  let widest = 0
  let currentPart = 0
  let wordBefore = ''
  for (const word of wordsIn(text)) {
    const { width } = pieceOf(word, size)
    const staysWithLast = closingSign.test(word) || openingSign.test(wordBefore)
    currentPart = staysWithLast ? currentPart + width : width
    widest = Math.max(widest, currentPart)
    wordBefore = word
  }
  return widest
}

/** An empty gap is a line to write on. Its length in points: */
const GAP = { short: 75, usual: 160, wide: 240 }

/** Breaks a text into lines: between any two Chinese letters, inside a Latin word only where it must. */
export function breakIntoLines(text: Sentence, width: number, size: number): Piece[][] {
  const paragraphs: Piece[][] = [[]]
  for (const { text: part, underlined, name, empty, line: gapLength = 'usual' } of partsOf(text)) {
    const gap = name ? { name, text: empty ? '' : part } : undefined
    if (empty && underlined) {
      const room = Math.min(GAP[gapLength], width)
      paragraphs.at(-1)!.push({ text: '', font: 'latin', width: room, underlined, gap })
      continue
    }
    part.split('\n').forEach((line, i) => {
      // The first line goes on with the paragraph that the part before has begun.
      if (i) paragraphs.push([])
      const pieces = wordsIn(line).flatMap((word) => {
        const measured = pieceOf(word, size)
        return measured.width > width ? [...word].map((letter) => pieceOf(letter, size)) : [measured]
      })
      paragraphs.at(-1)!.push(...pieces.map((piece) => ({ ...piece, underlined, gap })))
    })
  }
  return paragraphs.flatMap((pieces) => breakParagraph(pieces, width))
}

function breakParagraph(pieces: Piece[], width: number): Piece[][] {
  const mayBreakBefore = (index: number) =>
    !closingSign.test(pieces[index].text) && !openingSign.test(pieces[index - 1].text)
  const lines: Piece[][] = []
  let from = 0
  while (from < pieces.length) {
    // A line has at least one piece, even if that is too wide.
    let fittingEnd = from + 1
    let usedWidth = pieces[from].width
    while (fittingEnd < pieces.length && usedWidth + pieces[fittingEnd].width <= width) {
      usedWidth += pieces[fittingEnd].width
      fittingEnd++
    }
    let end = fittingEnd
    while (end < pieces.length && end > from + 1 && !mayBreakBefore(end)) end--
    // There is no good place for a break, or only one behind the first piece, which would leave the line nearly empty.
    if (end === from + 1) end = fittingEnd
    lines.push(pieces.slice(from, end))
    from = end
    // A blank at the break is left out.
    if (pieces[from]?.text === ' ') from++
  }
  return lines.length ? lines : [[]]
}

export const widthOfLine = (line: Piece[]) => line.reduce((sum, piece) => sum + piece.width, 0)
