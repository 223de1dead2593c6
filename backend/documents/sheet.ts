import PDFDocument from 'pdfkit'
import type { Sentence } from '@/rules/sentence'
import type { FontName } from './fonts'
import { fontNamed, breakIntoLines, widthOfLine, type Piece } from './letters'

export type Align = 'left' | 'center' | 'right'

export interface Cell {
  /** Paragraphs, or one. */
  text: string | Sentence[]
  width: number
  /** Says what stands in the others. */
  shaded?: boolean
  /** Under what it is known; by that, its place on the unit's printed form is found. */
  name?: string
}

/** Sizes in points. */
interface Look {
  margin: number
  size: number
  leading: number
  cell: { size: number; line: number; side: number; above: number }
}
export const looks = {
  usual: { margin: 60, size: 12, leading: 1.7, cell: { size: 11, line: 18, side: 6, above: 5 } },
  /** For forms of many lines that a usual case fills to the last one of a page. */
  close: { margin: 54, size: 11.5, leading: 1.6, cell: { size: 10.5, line: 16, side: 6, above: 4 } },
  dense: { margin: 50, size: 11, leading: 1.5, cell: { size: 9.5, line: 13.5, side: 5, above: 4 } },
} satisfies Record<string, Look>

/** What was filled in, and where that is: a text in the line or the cell that it has, or a picture. */
export interface Place {
  name: string
  content: string | Buffer
  page: number
  x: number
  y: number
  width: number
  height: number
  size: number
  align?: Align
  /** Cells of one row belong together. */
  row?: number
}

/** A line or a row, in the order in which they are laid out. */
interface Step {
  page: number
  height: number
  /** A page may begin with it. */
  opens: boolean
  signing: boolean
}

/** So much of what was signed stands on each page with signatures, at least. */
const SIGNED = 110

/** Rows of so many lines stay on one page. */
const SHORT = 8

/**
 * Lays a document out from top to bottom. `breaks` are the steps that a page begins with although the one
 * before has room.
 */
export class Sheet {
  readonly pdf: PDFKit.PDFDocument
  readonly width: number
  readonly bottom: number
  y: number
  page = 0
  /** What a table repeats on the next page. */
  head?: Cell[]
  readonly places: Place[] = []
  private readonly noted = new Set<Piece['gap']>()
  private readonly named = new Map<string, number>()
  private readonly steps: Step[] = []
  private headed = false
  private rows = 0

  constructor(
    title: string,
    readonly look: Look,
    private readonly breaks: number[] = [],
  ) {
    this.pdf = new PDFDocument({ size: 'A4', margin: look.margin, bufferPages: true })
    this.width = this.pdf.page.width - 2 * look.margin
    this.bottom = this.pdf.page.height - look.margin
    this.y = look.margin
    this.pdf.info.Title = title
  }

  newPage() {
    this.pdf.addPage()
    this.page++
    this.y = this.look.margin
    if (this.head)
      this.frame(
        this.head,
        this.head.map((cell) => this.inCell(cell)),
      )
  }

  /** Begins a line or a row; what doesn't fit on the page begins the next one. */
  beginStep(height: number, { signing = false, opens = true } = {}) {
    if (this.breaks.includes(this.steps.length) || this.y + height > this.bottom) this.newPage()
    this.steps.push({ page: this.page, height, opens: opens && !this.headed, signing })
    this.headed = false
  }

  /** Goes on to the next page unless so much fits on this one, or this one is empty. */
  keepTogether(height: number) {
    if (this.y > this.look.margin && this.y + height > this.bottom) this.newPage()
  }

  /** What comes next stays with what was just drawn. */
  keepWithNext() {
    this.headed = true
  }

  /**
   * The step with which a page should begin so that what was signed stands before its signatures: anybody
   * could put another page before one of signatures alone. Nor does a last remark stand alone on the page behind.
   */
  findEarlierBreak() {
    const { steps } = this
    const sum = (some: Step[]) => some.reduce((all, one) => all + (one.signing ? 0 : one.height), 0)
    for (let page = 1; page <= this.page; page++) {
      const own = steps.filter((one) => one.page === page)
      const before = steps.indexOf(own[0]) - 1
      let words = sum(own)
      const isSigned = own.some((one) => one.signing)
      if (isSigned ? words >= SIGNED && !own[0].signing : words >= SIGNED || !steps[before]?.signing) continue
      // The page before keeps what it begins with.
      for (let i = before; i > 0 && steps[i - 1].page === steps[i].page; i--) {
        words += sum([steps[i]])
        if (words >= SIGNED && steps[i].opens && !steps[i].signing) return i
      }
    }
    return undefined
  }

  /** Of several places with one name, each has its number. */
  notePlace(name: string, what: string | Buffer, at: Omit<Place, 'name' | 'content' | 'page'>) {
    const before = this.named.get(name) ?? 0
    this.named.set(name, before + 1)
    this.places.push({ name: name + (before || ''), content: what, page: this.page, ...at })
  }

  /** `y` is where the letters stand. */
  drawLine(line: Piece[], x: number, y: number, size = this.look.size) {
    for (const { text, font, width, filled, gap: of } of line) {
      if (of && !this.noted.has(of)) {
        this.noted.add(of)
        const room = widthOfLine(line.filter((piece) => piece.gap === of))
        this.notePlace(of.name, of.text, { x, y: y - size * 1.2, width: room, height: size * 1.6, size })
      }
      this.letters(text, font, x, y, size)
      if (filled)
        this.pdf
          .lineWidth(0.6)
          .moveTo(x, y + 3)
          .lineTo(x + width, y + 3)
          .stroke('#444')
      x += width
    }
  }

  private letters(text: string, font: FontName, x: number, y: number, size: number) {
    if (!text) return
    // What was read once is taken as well as a file.
    this.pdf
      .font(fontNamed(font) as unknown as string)
      .fontSize(size)
      .text(text, x, y, { lineBreak: false, baseline: 'alphabetic' })
  }

  drawAligned(line: Piece[], align: Align, y: number, size?: number) {
    const free = this.width - widthOfLine(line)
    this.drawLine(line, this.look.margin + { left: 0, center: free / 2, right: free }[align], y, size)
  }

  /** Such as the organ, the number or the date: the printed form has room for it at the same place. */
  drawNamedLine(name: string, text: Sentence, align: Align, size = this.look.size) {
    const height = size * this.look.leading
    if (typeof text === 'string')
      this.notePlace(name, text, { x: this.look.margin, y: this.y, width: this.width, height, size, align })
    for (const line of breakIntoLines(text, this.width, size)) {
      this.drawAligned(line, align, this.y + size * 1.2, size)
      this.y += height
    }
  }

  drawText(text: Sentence, { align = 'left' as Align, indent = false } = {}) {
    const { size, leading } = this.look
    // Each paragraph that its writer hasn't indented himself.
    const paragraphs = typeof text === 'string' ? text.replace(/^(?=\S)/gm, '　　') : ['　　', ...text]
    const lines = breakIntoLines(indent ? paragraphs : text, this.width, size)
    lines.forEach((line, i) => {
      // No last line alone on a page.
      this.beginStep(size * leading, { opens: !i || i < lines.length - 1 })
      this.drawAligned(line, align, this.y + size * 1.2)
      this.y += size * leading
    })
  }

  private inCell({ text, width }: Cell) {
    const { side, size } = this.look.cell
    const paragraphs = typeof text === 'string' ? [text] : text
    return paragraphs.flatMap((one) => breakIntoLines(one, width - 2 * side, size))
  }

  /** Of a framed row with so many lines. */
  rowHeight(count: number) {
    return count * this.look.cell.line + 2 * this.look.cell.above
  }

  /** One framed row; a long one may go on on the next page. */
  drawRow(cells: Cell[]) {
    const laid = cells.map((cell) => this.inCell(cell))
    const count = Math.max(...laid.map((lines) => lines.length))
    this.rows++
    if (count <= SHORT) {
      this.beginStep(this.rowHeight(count))
      return this.frame(cells, laid)
    }
    for (let from = 0; from < count;) {
      this.beginStep(this.rowHeight(Math.min(3, count - from)))
      const part = this.fitting(count - from)
      // Each further line, where the next page could begin.
      for (let i = from + 1; i < from + part; i++)
        this.steps.push({
          page: this.page,
          height: this.look.cell.line,
          opens: i > 2 && count - i > 1,
          signing: false,
        })
      this.frame(
        cells,
        laid.map((lines) => lines.slice(from, from + part)),
        from > 0,
      )
      from += part
    }
  }

  /** How many of so many lines this page takes. */
  private fitting(count: number) {
    const { above, line } = this.look.cell
    const begun = this.steps.length
    const wanted = this.breaks.find((one) => one >= begun && one < begun + count - 1)
    const fit = Math.floor((this.bottom - this.y - 2 * above) / line)
    const part = Math.min(count, fit, wanted === undefined ? count : wanted - begun + 1)
    return part > 3 && count - part === 1 ? part - 1 : part
  }

  private frame(cells: Cell[], laid: Piece[][][], continued = false) {
    const height = this.rowHeight(Math.max(...laid.map((lines) => lines.length)))
    let x = this.look.margin
    cells.forEach((cell, i) => {
      if (cell.name && !continued) this.noteCell(cell, x, height)
      this.box(cell, laid[i], x, height)
      x += cell.width
    })
    this.y += height
  }

  private noteCell({ name = '', text, width }: Cell, x: number, height: number) {
    const { size, side, above } = this.look.cell
    const whole = typeof text === 'string' ? text : text.filter((one) => typeof one === 'string').join('\n')
    this.notePlace(name, whole, {
      x: x + side,
      y: this.y + above,
      width: width - 2 * side,
      height: height - 2 * above,
      size,
      row: this.rows,
    })
  }

  private box({ width, shaded }: Cell, lines: Piece[][], x: number, height: number) {
    const { size, side, above, line: step } = this.look.cell
    if (shaded) this.pdf.rect(x, this.y, width, height).fill('#f2f4f7')
    this.pdf.lineWidth(0.6).rect(x, this.y, width, height).stroke('#444').fillColor('#000')
    lines.forEach((line, n) => this.drawLine(line, x + side, this.y + above + n * step + size * 1.2, size))
  }

  /** Rows that some cells reach over; those stand at the left of what follows them. */
  drawJoinedRows(rows: (Cell & { rows: number })[][]) {
    const laid = rows.map((row) => row.map((cell) => this.inCell(cell)))
    const heights = rows.map((row, r) =>
      this.rowHeight(Math.max(...row.map((cell, c) => (cell.rows === 1 ? laid[r][c].length : 1)))),
    )
    const sum = (from: number, count: number) =>
      heights.slice(from, from + count).reduce((all, one) => all + one, 0)
    this.beginStep(sum(0, rows.length))
    rows.forEach((row, r) => {
      const reaching = rows.slice(0, r).flatMap((above, a) => above.filter((cell) => a + cell.rows > r))
      let x = this.look.margin + reaching.reduce((all, cell) => all + cell.width, 0)
      row.forEach((cell, c) => {
        if (cell.name) this.noteCell(cell, x, sum(r, cell.rows))
        this.box(cell, laid[r][c], x, sum(r, cell.rows))
        x += cell.width
      })
      this.y += heights[r]
    })
  }

  /** A picture in a box; what is missing leaves its place free. */
  drawImage(name: string, picture: Buffer | undefined, box: Pick<Place, 'x' | 'y' | 'width' | 'height'>) {
    this.notePlace(name, picture ?? '', { ...box, size: 0 })
    if (picture)
      this.pdf.image(picture, box.x, box.y, {
        fit: [box.width, box.height],
        align: 'center',
        valign: 'center',
      })
  }
}
