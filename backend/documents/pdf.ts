import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import PDFDocument from 'pdfkit'

type Align = 'left' | 'center' | 'right'

/** What a document is made of, from top to bottom. */
export type Block =
  | { text: string; indent?: boolean; align?: Align }
  /** Labels with their values, framed, two pairs to a row where both fit. */
  | { fields: [label: string, value: string][] }
  | { columns: { title: string; width: number }[]; rows: string[][] }
  /** A signature, a photo or a seal; without bytes the line stays empty. */
  | { label: string; picture?: Buffer; height?: number }
  | { gap: number }

export interface DocumentDescription {
  title: string
  /** Under the title, at the right. */
  number?: string
  blocks: Block[]
  /** At the foot of every page. */
  foot?: string
}

// The Chinese font has no Latin letters and digits; they are set in a built-in one.
const fontFolder = dirname(createRequire(import.meta.url).resolve('@librescore/fonts/package.json'))
let chinese: Buffer | undefined

interface Run {
  text: string
  font: 'chinese' | 'Helvetica'
  width: number
}

const MARGIN = 60
const SIZE = 12
const LEADING = 1.7

class Sheet {
  readonly pdf = new PDFDocument({ size: 'A4', margin: MARGIN, bufferPages: true })
  readonly width = this.pdf.page.width - 2 * MARGIN
  y = MARGIN

  constructor(title: string) {
    this.pdf.info.Title = title
    chinese ??= readFileSync(join(fontFolder, 'SourceHanSansCN.min.woff2'))
    this.pdf.registerFont('chinese', chinese)
  }

  /** Breaks a text into lines: between any two Chinese letters, but never inside a Latin word. */
  lines(text: string, width: number, size = SIZE): Run[][] {
    const lines: Run[][] = []
    for (const paragraph of text.split('\n')) {
      let line: Run[] = []
      let used = 0
      for (const piece of paragraph.match(/[\u0021-\u00ff]+|\s|[^\u0000-\u00ff]/gu) ?? []) {
        const font = piece <= '\u0100' || '“”‘’…—'.includes(piece) ? 'Helvetica' : 'chinese'
        const pieceWidth = this.pdf.font(font).fontSize(size).widthOfString(piece)
        if (used + pieceWidth > width && line.length) {
          lines.push(line)
          line = []
          used = 0
          if (piece === ' ') continue
        }
        const last = line.at(-1)
        if (last?.font === font) {
          last.text += piece
          last.width += pieceWidth
        } else line.push({ text: piece, font, width: pieceWidth })
        used += pieceWidth
      }
      lines.push(line)
    }
    return lines
  }

  /** Starts a new page when the height doesn't fit on this one. */
  room(height: number) {
    if (this.y + height <= this.pdf.page.height - MARGIN) return
    this.pdf.addPage()
    this.y = MARGIN
  }

  drawLine(line: Run[], x: number, y: number, size = SIZE) {
    for (const run of line) {
      // Both fonts stand on one line.
      const drop = run.font === 'Helvetica' ? size * 0.42 : 0
      this.pdf
        .font(run.font)
        .fontSize(size)
        .text(run.text, x, y + drop, { lineBreak: false })
      x += run.width
    }
  }

  text(
    text: string,
    { align = 'left', indent = false, size = SIZE }: { align?: Align; indent?: boolean; size?: number } = {},
  ) {
    const lines = this.lines(indent ? '　　' + text : text, this.width, size)
    for (const line of lines) {
      this.room(size * LEADING)
      const free = this.width - line.reduce((sum, run) => sum + run.width, 0)
      this.drawLine(line, MARGIN + { left: 0, center: free / 2, right: free }[align], this.y, size)
      this.y += size * LEADING
    }
  }

  /** One framed row; its height follows the fullest cell. */
  row(cells: { text: string; width: number; shaded?: boolean }[]) {
    const laid = cells.map((cell) => this.lines(cell.text, cell.width - 12, 11))
    const height = Math.max(...laid.map((lines) => lines.length)) * 18 + 10
    this.room(height)
    let x = MARGIN
    cells.forEach((cell, i) => {
      if (cell.shaded) this.pdf.rect(x, this.y, cell.width, height).fill('#f2f4f7')
      this.pdf.lineWidth(0.6).rect(x, this.y, cell.width, height).stroke('#444').fillColor('#000')
      laid[i].forEach((line, n) => this.drawLine(line, x + 6, this.y + 4 + n * 18, 11))
      x += cell.width
    })
    this.y += height
  }
}

const LABEL = 90

function drawFields(sheet: Sheet, fields: [label: string, value: string][]) {
  const half = sheet.width / 2 - LABEL
  const fits = (field?: [string, string]) => !!field && sheet.lines(field[1], half - 12, 11).length === 1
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

function draw(sheet: Sheet, block: Block) {
  if ('gap' in block) sheet.y += block.gap
  else if ('text' in block) sheet.text(block.text, block)
  else if ('fields' in block) drawFields(sheet, block.fields)
  else if ('columns' in block) {
    const total = block.columns.reduce((sum, column) => sum + column.width, 0)
    const widths = block.columns.map((column) => (column.width / total) * sheet.width)
    sheet.row(block.columns.map((column, i) => ({ text: column.title, width: widths[i], shaded: true })))
    for (const row of block.rows) sheet.row(row.map((text, i) => ({ text, width: widths[i] })))
  } else {
    const height = block.height ?? 46
    sheet.room(height)
    sheet.drawLine(sheet.lines(block.label, sheet.width)[0], MARGIN, sheet.y + height / 2 - 8)
    if (block.picture)
      sheet.pdf.image(block.picture, MARGIN + 110, sheet.y, { fit: [sheet.width - 110, height] })
    sheet.y += height + 6
  }
}

/** An A4 document as PDF. */
export function makePdf({ title, number, blocks, foot = '' }: DocumentDescription): Promise<Buffer> {
  const sheet = new Sheet(title)
  sheet.text(title, { align: 'center', size: 20 })
  sheet.y += 6
  if (number) sheet.text(number, { align: 'right' })
  blocks.forEach((block) => draw(sheet, block))

  const { pdf } = sheet
  const { count } = pdf.bufferedPageRange()
  for (let i = 0; i < count; i++) {
    pdf.switchToPage(i)
    pdf.page.margins.bottom = 0
    const line = sheet.lines(`${foot && foot + '　'}第 ${i + 1} 页　共 ${count} 页`, sheet.width, 9)[0]
    const free = sheet.width - line.reduce((sum, run) => sum + run.width, 0)
    sheet.drawLine(line, MARGIN + free / 2, pdf.page.height - MARGIN + 14, 9)
  }
  return new Promise((done, fail) => {
    const parts: Buffer[] = []
    pdf.on('data', (part: Buffer) => parts.push(part))
    pdf.on('end', () => done(Buffer.concat(parts)))
    pdf.on('error', fail)
    pdf.end()
  })
}
