import PDFDocument from 'pdfkit'
import type { Sentence } from '@/rules/sentence'
import type { FontName } from './fonts'
import { fontNamed, breakIntoLines, widthOfLine, type Piece } from './textLines'

export type Align = 'left' | 'center' | 'right'

export interface Cell {
  /** One text, or several paragraphs. */
  text: string | Sentence[]
  width: number
  /** For cells with labels and column titles. */
  shaded?: boolean
  /** Names the value in this cell: the printed form of the unit has its place under the same name. */
  name?: string
}

/** Sizes in points, but for `leading`. */
interface Look {
  margin: number
  /** The size of the letters. */
  size: number
  /** The height of a line, in sizes of its letters. */
  leading: number
  cell: { size: number; lineHeight: number; paddingX: number; paddingY: number }
}
export const looks = {
  usual: { margin: 60, size: 12, leading: 1.7, cell: { size: 11, lineHeight: 18, paddingX: 6, paddingY: 5 } },
  /** For long forms, so that a usual case still fits on one page. */
  close: {
    margin: 54,
    size: 11.5,
    leading: 1.6,
    cell: { size: 10.5, lineHeight: 16, paddingX: 6, paddingY: 4 },
  },
  dense: {
    margin: 50,
    size: 11,
    leading: 1.5,
    cell: { size: 9.5, lineHeight: 13.5, paddingX: 5, paddingY: 4 },
  },
} satisfies Record<string, Look>

/** How far the letters of a line stand below its top, in sizes of the letters. */
export const BASELINE = 1.2
/** The height of the room for a line, in sizes of the letters. */
const ROOM_HEIGHT = 1.6

export const roomOfLine = (baseline: number, size: number) => ({
  y: baseline - size * BASELINE,
  height: size * ROOM_HEIGHT,
  size,
})

/**
 * A value or a picture of the document, with the line or box in which it stands. By these places `printedForm.ts` fills
 * in the form that a unit has had printed.
 */
export interface Place {
  name: string
  content: string | Buffer
  page: number
  x: number
  y: number
  width: number
  height: number
  size: number
  /** Only for lines as wide as the page's text. */
  align?: Align
  /** The number of the framed row, counted through the document. Values of one row belong together. */
  row?: number
}

/** What no page break divides, such as a line of text, a short framed row, or a pair of photos. */
interface Step {
  page: number
  height: number
  /** Whether `findEarlierBreak` may let a page begin with this step. A page that is full ends before any step. */
  allowsEarlierBreak: boolean
  /** Whether this step is a line of signatures or the seal. */
  signing: boolean
}

/** Each page with signatures shows at least this much of the signed text, in points. */
const SIGNED_TEXT_HEIGHT = 110

/** Rows with more lines than this may be divided between two pages. */
const UNDIVIDED_LINES = 8

/** A page has room for at least this many lines of a divided row, or for all that remain. */
const LEAST_LINES = 3

/**
 * Lays a document out from top to bottom. `breaks` are the indexes of steps that begin a new page although the page
 * before still has room. `layOut` finds them by `findEarlierBreak`, and draws the document anew with them.
 */
export class Sheet {
  readonly pdf: PDFKit.PDFDocument
  readonly width: number
  readonly bottom: number
  y: number
  page = 0
  /** The titles of the current table's columns, which each new page repeats. */
  head?: Cell[]
  readonly places: Place[] = []
  /** The gaps whose places are noted. A gap can consist of several pieces. */
  private readonly notedGaps = new Set<Piece['gap']>()
  private readonly nameCounts = new Map<string, number>()
  private readonly steps: Step[] = []
  private nextStaysWithLast = false
  private drawnRows = 0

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
    if (!this.head) return
    const titles = this.head.map((cell) => this.cellLines(cell))
    this.drawCells(this.head, titles)
  }

  /** Call it before a line or a row is drawn: it begins a new page if this one has no room for the height. */
  beginStep(height: number, { signing = false, allowsEarlierBreak = true } = {}) {
    if (this.breaks.includes(this.steps.length) || this.y + height > this.bottom) this.newPage()
    this.steps.push({
      page: this.page,
      height,
      allowsEarlierBreak: allowsEarlierBreak && !this.nextStaysWithLast,
      signing,
    })
    this.nextStaysWithLast = false
  }

  /** An empty page is never left. */
  newPageUnlessFits(height: number) {
    if (this.y > this.look.margin && this.y + height > this.bottom) this.newPage()
  }

  /**
   * Tells `findEarlierBreak` not to part the last step, a heading, from the next one. That they aren't parted by a full
   * page is up to `newPageUnlessFits`, which is called before the heading is drawn.
   */
  keepWithNext() {
    this.nextStaysWithLast = true
  }

  /**
   * Looks for a page that has signatures, but too little of the signed text: anybody could put another text before
   * it. A page behind the signatures with little text, such as a last remark, counts too. Answers the index of an
   * earlier step with which that page should begin, if there is one that helps.
   */
  findEarlierBreak() {
    const { steps } = this
    const textHeight = (some: Step[]) =>
      some.filter((one) => !one.signing).reduce((sum, one) => sum + one.height, 0)
    for (let page = 1; page <= this.page; page++) {
      const ownSteps = steps.filter((one) => one.page === page)
      const lastIndexBefore = steps.indexOf(ownSteps[0]) - 1
      let height = textHeight(ownSteps)
      const hasText = height >= SIGNED_TEXT_HEIGHT
      const hasSignatures = ownSteps.some((one) => one.signing)
      const beginsWithSignatures = ownSteps[0]?.signing
      const followsSignatures = steps[lastIndexBefore]?.signing
      // Signatures need text above them on their page. A page without signatures needs text only if the page before
      // ends with some.
      const isFine = hasSignatures ? hasText && !beginsWithSignatures : hasText || !followsSignatures
      if (isFine) continue
      // Steps move over from the page before, from its end, until there is enough text. Its first step stays.
      for (let index = lastIndexBefore; index > 0 && steps[index - 1].page === steps[index].page; index--) {
        const step = steps[index]
        height += textHeight([step])
        if (height >= SIGNED_TEXT_HEIGHT && step.allowsEarlierBreak && !step.signing) return index
      }
    }
    return undefined
  }

  /** The second place of a name is called `name1`, the third `name2`, and so on. */
  notePlace(name: string, content: string | Buffer, box: Omit<Place, 'name' | 'content' | 'page'>) {
    const earlierCount = this.nameCounts.get(name) ?? 0
    this.nameCounts.set(name, earlierCount + 1)
    this.places.push({ name: name + (earlierCount || ''), content, page: this.page, ...box })
  }

  /** `y` is the line on which the letters stand. */
  drawLine(line: Piece[], x: number, y: number, size = this.look.size) {
    for (const { text, font, width, underlined, gap } of line) {
      if (gap && !this.notedGaps.has(gap)) {
        this.notedGaps.add(gap)
        const gapWidth = widthOfLine(line.filter((piece) => piece.gap === gap))
        this.notePlace(gap.name, gap.text, { ...roomOfLine(y, size), x, width: gapWidth })
      }
      this.drawLetters(text, font, x, y, size)
      if (underlined)
        this.pdf
          .lineWidth(0.6)
          .moveTo(x, y + 3)
          .lineTo(x + width, y + 3)
          .stroke('#444')
      x += width
    }
  }

  private drawLetters(text: string, font: FontName, x: number, y: number, size: number) {
    if (!text) return
    this.pdf
      // The library takes an opened font too, but its types only name a file's path.
      .font(fontNamed(font) as unknown as string)
      .fontSize(size)
      .text(text, x, y, { lineBreak: false, baseline: 'alphabetic' })
  }

  drawAligned(line: Piece[], align: Align, y: number, size?: number) {
    const free = this.width - widthOfLine(line)
    this.drawLine(line, this.look.margin + { left: 0, center: free / 2, right: free }[align], y, size)
  }

  /**
   * Draws a line such as the authority, the number or the date. A plain text has a place of this name on the printed
   * form. Of a sentence only the gaps have places: its fixed words, such as the title, are printed there already.
   * The caller makes sure that the page has room for the line.
   */
  drawNamedLine(name: string, text: Sentence, align: Align, size = this.look.size) {
    const height = size * this.look.leading
    if (typeof text === 'string')
      this.notePlace(name, text, { x: this.look.margin, y: this.y, width: this.width, height, size, align })
    for (const line of breakIntoLines(text, this.width, size)) {
      this.drawAligned(line, align, this.y + size * BASELINE, size)
      this.y += height
    }
  }

  drawText(text: Sentence, { align = 'left' as Align, indent = false } = {}) {
    const { size, leading } = this.look
    // Paragraphs that their writer has indented himself stay as they are.
    const indented = typeof text === 'string' ? text.replace(/^(?=\S)/gm, '　　') : ['　　', ...text]
    const lines = breakIntoLines(indent ? indented : text, this.width, size)
    lines.forEach((line, index) => {
      // `findEarlierBreak` never lets a page begin with the last line of a longer text. A page that is full may do so.
      const allowsEarlierBreak = index === 0 || index < lines.length - 1
      this.beginStep(size * leading, { allowsEarlierBreak })
      this.drawAligned(line, align, this.y + size * BASELINE)
      this.y += size * leading
    })
  }

  private cellLines({ text, width }: Cell) {
    const { paddingX, size } = this.look.cell
    const paragraphs = typeof text === 'string' ? [text] : text
    return paragraphs.flatMap((one) => breakIntoLines(one, width - 2 * paddingX, size))
  }

  rowHeight(lineCount: number) {
    return lineCount * this.look.cell.lineHeight + 2 * this.look.cell.paddingY
  }

  /** A long row may continue on the next page. */
  drawRow(cells: Cell[]) {
    const linesOfCells = cells.map((cell) => this.cellLines(cell))
    const count = Math.max(...linesOfCells.map((lines) => lines.length))
    this.drawnRows++
    if (count <= UNDIVIDED_LINES) {
      this.beginStep(this.rowHeight(count))
      return this.drawCells(cells, linesOfCells)
    }
    let from = 0
    while (from < count) {
      this.beginStep(this.rowHeight(Math.min(LEAST_LINES, count - from)))
      const to = from + this.linesOnThisPage(count - from)
      // Each further line is a step of its own, because a page break may fall before it.
      for (let index = from + 1; index < to; index++)
        this.steps.push({
          page: this.page,
          // The height of the first `LEAST_LINES` lines is in the step that was begun above.
          height: index < from + LEAST_LINES ? 0 : this.look.cell.lineHeight,
          // An earlier break leaves at least `LEAST_LINES` lines of the row above it, and more than one below.
          allowsEarlierBreak: index >= LEAST_LINES && count - index > 1,
          signing: false,
        })
      const part = linesOfCells.map((lines) => lines.slice(from, to))
      this.drawCells(cells, part, from > 0)
      from = to
    }
  }

  /** How many of a long row's remaining lines stand on this page. A single line is not left for the next one. */
  private linesOnThisPage(remaining: number) {
    const { paddingY, lineHeight } = this.look.cell
    // The first line on this page has its step already. The second line gets the step with this index, and so on.
    const secondLineStep = this.steps.length
    const stepAfterRow = secondLineStep + remaining - 1
    const breakWithin = this.breaks.find((one) => one >= secondLineStep && one < stepAfterRow)
    const linesBeforeBreak = breakWithin === undefined ? remaining : breakWithin - secondLineStep + 1
    const fittingLines = Math.floor((this.bottom - this.y - 2 * paddingY) / lineHeight)
    const count = Math.min(remaining, fittingLines, linesBeforeBreak)
    const leavesSingleLine = remaining - count === 1
    return leavesSingleLine && count > LEAST_LINES ? count - 1 : count
  }

  private drawCells(cells: Cell[], linesOfCells: Piece[][][], isContinued = false) {
    const height = this.rowHeight(Math.max(...linesOfCells.map((lines) => lines.length)))
    let x = this.look.margin
    cells.forEach((cell, index) => {
      if (cell.name && !isContinued) this.noteCell(cell, x, height)
      this.drawCell(cell, linesOfCells[index], x, height)
      x += cell.width
    })
    this.y += height
  }

  private noteCell({ name = '', text, width }: Cell, x: number, height: number) {
    const { size, paddingX, paddingY } = this.look.cell
    // Sentences with gaps are left out: their gaps are noted one by one when they are drawn.
    const plainText =
      typeof text === 'string' ? text : text.filter((one) => typeof one === 'string').join('\n')
    this.notePlace(name, plainText, {
      x: x + paddingX,
      y: this.y + paddingY,
      width: width - 2 * paddingX,
      height: height - 2 * paddingY,
      size,
      row: this.drawnRows,
    })
  }

  private drawCell({ width, shaded }: Cell, lines: Piece[][], x: number, height: number) {
    const { size, paddingX, paddingY, lineHeight } = this.look.cell
    if (shaded) this.pdf.rect(x, this.y, width, height).fill('#f2f4f7')
    this.pdf.lineWidth(0.6).rect(x, this.y, width, height).stroke('#444').fillColor('#000')
    lines.forEach((line, index) => {
      const top = this.y + paddingY + index * lineHeight
      this.drawLine(line, x + paddingX, top + size * BASELINE, size)
    })
  }

  /**
   * Draws rows of which some cells are several `rows` high. A row into which such a cell reaches from above has its own
   * cells to the right of it. All rows stay on one page.
   */
  drawJoinedRows(rows: (Cell & { rows: number })[][]) {
    const lines = rows.map((row) => row.map((cell) => this.cellLines(cell)))
    // Only the cells that are one row high decide about its height.
    const heights = rows.map((row, rowIndex) => {
      const lineCounts = row.map((cell, column) => (cell.rows === 1 ? lines[rowIndex][column].length : 1))
      return this.rowHeight(Math.max(...lineCounts))
    })
    const heightOfRows = (from: number, count: number) =>
      heights.slice(from, from + count).reduce((sum, height) => sum + height, 0)
    this.beginStep(heightOfRows(0, rows.length))
    rows.forEach((row, rowIndex) => {
      this.drawnRows++
      const reachingIn = rows
        .slice(0, rowIndex)
        .flatMap((rowAbove, indexAbove) => rowAbove.filter((cell) => indexAbove + cell.rows > rowIndex))
      let x = this.look.margin + reachingIn.reduce((sum, cell) => sum + cell.width, 0)
      row.forEach((cell, column) => {
        const height = heightOfRows(rowIndex, cell.rows)
        if (cell.name) this.noteCell(cell, x, height)
        this.drawCell(cell, lines[rowIndex][column], x, height)
        x += cell.width
      })
      this.y += heights[rowIndex]
    })
  }

  /** Without a picture, only the place of the box is noted. */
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
