import { readFileSync } from 'node:fs'
import PDFDocument from 'pdfkit'
import type { FormCell } from '@/rules/decisionForm'
import { partsOf, type Sentence } from '@/rules/sentence'
import { fontFiles } from './fonts'

type Align = 'left' | 'center' | 'right'

/** What a document is made of, from top to bottom. `P` is how its pictures are given. */
export type Block<P = Buffer> =
  /** Of a sentence with gaps, what fills them is underlined. */
  | {
      text: Sentence
      indent?: boolean
      align?: Align
      /** Of a heading: how high what it heads begins, so that they stay together. */
      above?: number
    }
  /** Labels with their values, framed, two pairs to a row where both fit. */
  | { fields: [label: string, value: string][] }
  /** The column titles stand on each page that the table reaches. */
  | { columns: { title: string; width: number }[]; rows: string[][] }
  /** Framed rows as a printed form has them; a cell may reach over several, which then stay on one page. */
  | { form: FormCell[][] }
  /** A line to sign on, with the signatures that there are and what was said with them; the date stands at its end. */
  | { label: string; says?: string; opinion?: [label: string, text: string]; signatures?: P[]; date?: string }
  /** Photos with what they show, two to a row. */
  | { photos: { picture: P; caption?: string }[] }
  /** The unit and the date at the end, with the seal over them. */
  | { closing: string[]; date?: string; seal?: P }
  | { gap: number }

export interface DocumentDescription<P = Buffer> {
  title: string
  /** Under the title, at the right. */
  number?: string
  blocks: Block<P>[]
  /** At the foot of every page. */
  foot?: string
}

interface Piece {
  text: string
  font: keyof typeof fontFiles
  width: number
  /** Stands in a gap of the sentence. */
  filled?: boolean
}

interface Cell {
  /** Paragraphs, or one. */
  text: string | Sentence[]
  width: number
  shaded?: boolean
}

const MARGIN = 60
const SIZE = 12
const LEADING = 1.7
const CELL = { size: 11, line: 18, side: 6, above: 5 }
const LABEL = 90

/** Of a framed row with so many lines. */
const height = (count: number) => count * CELL.line + 2 * CELL.above

/** Signs that neither font has, as people write them without. */
const written: Record<string, string> = { '℃': '°C', '☑': '■', '☐': '□', '✓': '√', '△': '▲' }
const plain = (text: string) =>
  text
    .replace(/[①-⑳]/g, (sign) => `(${sign.charCodeAt(0) - 0x245f})`)
    .replace(/[℃☑☐✓△]/g, (sign) => written[sign])

const latin = /^[\u0000-\u00ff\u0370-\u03ff\u2010-\u27bf]/
/** Never at the beginning of a line, and never at its end. */
const closes = /^[，。、；：？！）》】〕」』”’％…,.;:?!)\]]/
const opens = /^[（《【〔「『“‘([]$/

const fonts = new Map<string, Buffer>()

class Sheet {
  readonly pdf = new PDFDocument({ size: 'A4', margin: MARGIN, bufferPages: true })
  readonly width = this.pdf.page.width - 2 * MARGIN
  readonly bottom = this.pdf.page.height - MARGIN
  y = MARGIN
  /** What a table repeats on the next page. */
  head?: Cell[]

  /** `onForm`: the printed form has the frames and what never changes already. */
  constructor(
    title: string,
    readonly onForm = false,
  ) {
    this.pdf.info.Title = title
    for (const [name, file] of Object.entries(fontFiles)) {
      if (!fonts.has(name)) fonts.set(name, readFileSync(file))
      this.pdf.registerFont(name, fonts.get(name)!)
    }
  }

  private measure(text: string, size: number): Piece {
    const font = latin.test(text) ? 'latin' : 'chinese'
    return { text, font, width: this.pdf.font(font).fontSize(size).widthOfString(text) }
  }

  /** Breaks a text into lines: between any two Chinese letters, inside a Latin word only where it must. */
  lines(text: Sentence, width: number, size = SIZE): Piece[][] {
    const paragraphs: Piece[][] = [[]]
    for (const { text: part, filled } of partsOf(text)) {
      plain(part)
        .split('\n')
        .forEach((line, i) => {
          if (i) paragraphs.push([])
          for (const word of line.match(/[!-~¡-ÿ]+|./gu) ?? []) {
            const measured = this.measure(word, size)
            const pieces =
              measured.width > width ? [...word].map((letter) => this.measure(letter, size)) : [measured]
            paragraphs.at(-1)!.push(...pieces.map((piece) => ({ ...piece, filled })))
          }
        })
    }
    return paragraphs.flatMap((pieces) => this.broken(pieces, width))
  }

  private broken(pieces: Piece[], width: number): Piece[][] {
    const lines: Piece[][] = []
    for (let from = 0; from < pieces.length;) {
      let [to, used] = [from, 0]
      while (to < pieces.length && (to === from || used + pieces[to].width <= width))
        used += pieces[to++].width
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

  newPage() {
    this.pdf.addPage()
    this.y = MARGIN
    if (this.head) this.row(this.head)
  }

  /** Starts a new page when the height doesn't fit on this one. */
  room(height: number) {
    if (this.y + height > this.bottom) this.newPage()
  }

  /** `y` is where the letters stand. */
  drawLine(line: Piece[], x: number, y: number, { size = SIZE, fixed = false } = {}) {
    for (const { text, font, width, filled } of line) {
      if (!this.onForm || filled || !fixed)
        this.pdf.font(font).fontSize(size).text(text, x, y, { lineBreak: false, baseline: 'alphabetic' })
      if (filled && !this.onForm)
        this.pdf
          .lineWidth(0.6)
          .moveTo(x, y + 3)
          .lineTo(x + width, y + 3)
          .stroke('#444')
      x += width
    }
  }

  drawAligned(line: Piece[], align: Align, y: number, how?: { size?: number; fixed?: boolean }) {
    const free = this.width - line.reduce((sum, piece) => sum + piece.width, 0)
    this.drawLine(line, MARGIN + { left: 0, center: free / 2, right: free }[align], y, how)
  }

  text(
    text: Sentence,
    { align = 'left', indent = false, size = SIZE }: { align?: Align; indent?: boolean; size?: number } = {},
  ) {
    // Each paragraph that its writer hasn't indented himself.
    const paragraphs = typeof text === 'string' ? text.replace(/^(?=\S)/gm, '　　') : ['　　', ...text]
    const written = indent ? paragraphs : text
    // A sentence with gaps stands on the printed form; a plain text is what somebody wrote.
    const fixed = typeof text !== 'string'
    for (const line of this.lines(written, this.width, size)) {
      this.room(size * LEADING)
      this.drawAligned(line, align, this.y + size * 1.2, { size, fixed })
      this.y += size * LEADING
    }
  }

  private inCell({ text, width }: Cell) {
    const paragraphs = typeof text === 'string' ? [text] : text
    return paragraphs.flatMap((one) => this.lines(one, width - 2 * CELL.side, CELL.size))
  }

  /** One framed row; its height follows the fullest cell, and what no page holds goes on on the next. */
  row(cells: Cell[]) {
    const laid = cells.map((cell) => this.inCell(cell))
    const count = Math.max(...laid.map((lines) => lines.length))
    if (height(count) < (this.bottom - MARGIN) / 2) this.room(height(count))
    for (let from = 0; from < count;) {
      this.room(height(1))
      const fit = Math.floor((this.bottom - this.y - 2 * CELL.above) / CELL.line)
      const part = Math.min(count - from, fit)
      this.frame(
        cells,
        laid.map((lines) => lines.slice(from, from + part)),
        height(part),
      )
      from += part
    }
  }

  private frame(cells: Cell[], laid: Piece[][][], height: number) {
    let x = MARGIN
    cells.forEach((cell, i) => {
      this.box(cell, laid[i], x, this.y, height)
      x += cell.width
    })
    this.y += height
  }

  private box({ width, shaded, text }: Cell, lines: Piece[][], x: number, y: number, height: number) {
    if (!this.onForm) {
      if (shaded) this.pdf.rect(x, y, width, height).fill('#f2f4f7')
      this.pdf.lineWidth(0.6).rect(x, y, width, height).stroke('#444').fillColor('#000')
    }
    const fixed = shaded || (typeof text !== 'string' && text.some((one) => typeof one !== 'string'))
    lines.forEach((line, n) =>
      this.drawLine(line, x + CELL.side, y + CELL.above + n * CELL.line + CELL.size * 1.2, {
        size: CELL.size,
        fixed,
      }),
    )
  }

  /** Rows that some cells reach over; those stand at the left of what follows them. */
  joined(rows: (Cell & { rows: number })[][]) {
    const laid = rows.map((row) => row.map((cell) => this.inCell(cell)))
    const heights = rows.map((row, r) =>
      height(Math.max(...row.map((cell, c) => (cell.rows === 1 ? laid[r][c].length : 1)))),
    )
    const sum = (from: number, count: number) =>
      heights.slice(from, from + count).reduce((all, one) => all + one, 0)
    this.room(sum(0, rows.length))
    rows.forEach((row, r) => {
      const reaching = rows.slice(0, r).flatMap((above, a) => above.filter((cell) => a + cell.rows > r))
      let x = MARGIN + reaching.reduce((all, cell) => all + cell.width, 0)
      row.forEach((cell, c) => {
        this.box(cell, laid[r][c], x, this.y, sum(r, cell.rows))
        x += cell.width
      })
      this.y += heights[r]
    })
  }
}

function drawForm(sheet: Sheet, form: FormCell[][]) {
  const rows = form.map((row) =>
    row.map(({ text, width, label, rows = 1 }) => ({
      text,
      width: (width / 100) * sheet.width,
      shaded: label,
      rows,
    })),
  )
  for (let i = 0; i < rows.length;) {
    const reach = Math.max(...rows[i].map((cell) => cell.rows))
    if (reach === 1) sheet.row(rows[i])
    else sheet.joined(rows.slice(i, i + reach))
    i += reach
  }
}

function drawFields(sheet: Sheet, fields: [label: string, value: string][]) {
  const half = sheet.width / 2 - LABEL
  const fits = (field?: [string, string]) =>
    !!field && sheet.lines(field[1], half - 2 * CELL.side, CELL.size).length === 1
  for (let i = 0; i < fields.length; i++) {
    const pair = fits(fields[i]) && fits(fields[i + 1]) ? [fields[i], fields[++i]] : [fields[i]]
    sheet.row(
      pair.flatMap(([label, value]) => [
        { text: label, width: LABEL, shaded: true },
        { text: value, width: sheet.width / pair.length - LABEL },
      ]),
    )
  }
}

function drawTable(sheet: Sheet, { columns, rows }: Extract<Block, { columns: unknown }>) {
  const total = columns.reduce((sum, column) => sum + column.width, 0)
  const widths = columns.map((column) => (column.width / total) * sheet.width)
  const head = columns.map((column, i) => ({ text: column.title, width: widths[i], shaded: true }))
  sheet.room(3 * CELL.line + 4 * CELL.above)
  sheet.row(head)
  sheet.head = head
  for (const row of rows) sheet.row(row.map((text, i) => ({ text, width: widths[i] })))
  sheet.head = undefined
}

function drawSignatures(
  sheet: Sheet,
  { label, says, opinion, signatures = [], date }: Extract<Block, { label: string }>,
) {
  const [height, width] = [40, 90]
  if (opinion) drawFields(sheet, [opinion])
  if (says) sheet.text(says)
  const [line] = sheet.lines(label, sheet.width)
  let x = MARGIN + line.reduce((sum, piece) => sum + piece.width, 0) + 6
  sheet.room(height)
  const stand = sheet.y + height * 0.7
  sheet.drawLine(line, MARGIN, stand, { fixed: true })
  if (date) sheet.drawAligned(sheet.lines(date, sheet.width)[0], 'right', stand)
  for (const signature of signatures) {
    if (x + width > MARGIN + sheet.width) {
      sheet.y += height
      sheet.room(height)
      x = MARGIN
    }
    sheet.pdf.image(signature, x, sheet.y, { fit: [width, height], valign: 'center' })
    x += width + 6
  }
  sheet.y += height + 6
}

function drawPhotos(sheet: Sheet, photos: { picture: Buffer; caption?: string }[]) {
  const [width, height, gap] = [(sheet.width - 12) / 2, 180, 12]
  for (let i = 0; i < photos.length; i += 2) {
    const pair = photos.slice(i, i + 2)
    const captions = pair.map(({ caption = '' }) => sheet.lines(caption, width, 10))
    const below = Math.max(...captions.map((lines) => lines.length)) * 15
    sheet.room(height + below + gap)
    pair.forEach(({ picture }, n) => {
      const x = MARGIN + n * (width + gap)
      sheet.pdf.image(picture, x, sheet.y, { fit: [width, height], align: 'center', valign: 'center' })
      captions[n].forEach((line, at) =>
        sheet.drawLine(line, x, sheet.y + height + 14 + at * 15, { size: 10 }),
      )
    })
    sheet.y += height + below + gap
  }
}

function drawClosing(sheet: Sheet, lines: string[], seal?: Buffer) {
  const size = 115
  const height = Math.max(lines.length * SIZE * LEADING, seal ? size : 0)
  sheet.room(height)
  const first = sheet.y + (height - lines.length * SIZE * LEADING) / 2
  lines.forEach((line, i) =>
    sheet.drawAligned(sheet.lines(line, sheet.width)[0], 'right', first + i * SIZE * LEADING + SIZE * 1.2),
  )
  if (seal) sheet.pdf.image(seal, MARGIN + sheet.width - size - 20, sheet.y, { fit: [size, size] })
  sheet.y += height
}

function draw(sheet: Sheet, block: Block) {
  if ('gap' in block) sheet.y += block.gap
  else if ('text' in block) {
    if (block.above) sheet.room(SIZE * LEADING + block.above)
    sheet.text(block.text, block)
  } else if ('fields' in block) drawFields(sheet, block.fields)
  else if ('columns' in block) drawTable(sheet, block)
  else if ('form' in block) drawForm(sheet, block.form)
  else if ('photos' in block) drawPhotos(sheet, block.photos)
  else if ('closing' in block) drawClosing(sheet, [...block.closing, block.date ?? []].flat(), block.seal)
  else drawSignatures(sheet, block)
}

/** An A4 document as PDF; `onForm` leaves out what the unit's printed form already says. */
export function makePdf(
  { title, number, blocks, foot = '' }: DocumentDescription,
  { onForm = false } = {},
): Promise<Buffer> {
  const sheet = new Sheet(title, onForm)
  sheet.text([title], { align: 'center', size: 20 })
  sheet.y += 6
  if (number) sheet.text(number, { align: 'right' })
  blocks.forEach((block) => draw(sheet, block))

  const { pdf } = sheet
  const { count } = pdf.bufferedPageRange()
  for (let i = 0; i < count; i++) {
    pdf.switchToPage(i)
    pdf.page.margins.bottom = 0
    const [line] = sheet.lines(`${foot && foot + '　'}第 ${i + 1} 页　共 ${count} 页`, sheet.width, 9)
    sheet.drawAligned(line, 'center', sheet.bottom + 25, { size: 9, fixed: true })
  }
  return new Promise((done, fail) => {
    const parts: Buffer[] = []
    pdf.on('data', (part: Buffer) => parts.push(part))
    pdf.on('end', () => done(Buffer.concat(parts)))
    pdf.on('error', fail)
    pdf.end()
  })
}
