import type { FormCell } from '@/rules/decisionForm'
import type { Sentence } from '@/rules/sentence'
import { breakIntoLines, pieceOf, widestUnbroken, widthOfLine } from './textLines'
import { fillForm, subjectOf } from './printedForm'
import { BASELINE, looks, roomOfLine, Sheet, type Align, type Cell } from './sheet'

/**
 * One part of a document. A document is a list of blocks, drawn from top to bottom. `P` is the type of its pictures:
 * the bytes, or the address of a file.
 *
 * Signed papers are stored as blocks, and a hash of them tells whether a stored file is still up to date. So the names
 * and the order of these fields must stay.
 */
export type Block<P = Buffer> =
  /** A paragraph. What fills the gaps of a sentence is underlined. */
  | {
      text: Sentence
      indent?: boolean
      align?: Align
      /** For headings: how much room there must be below the heading, in points. With less it goes to the next page. */
      above?: number
    }
  /** Framed labels and values. Two pairs stand in one row if both are short. `above` is the same as for texts. */
  | { fields: [label: string, value: string][]; above?: number }
  /**
   * A table, which repeats its column titles on each page. The widths say only how wide the columns are beside one
   * another, since the table always fills the page.
   */
  | { columns: { title: string; width: number }[]; rows: string[][] }
  /** Framed rows as on a printed form. Rows that share a cell stay on one page. */
  | { form: FormCell[][] }
  /**
   * A line to sign on, with the signatures and the date. `says` and `opinion` stand above it: what the signer
   * declared.
   */
  | {
      label: string
      says?: string
      opinion?: [label: string, text: string]
      signatures?: P[]
      date?: Sentence
    }
  /** Photos with their captions, two in a row. */
  | { photos: { picture: P; caption?: string }[] }
  /** The unit and the date at the end of the document, with the seal over them. */
  | { closing: Sentence[]; date?: Sentence; seal?: P }
  /** Empty space, in points. */
  | { gap: number }

export interface DocumentDescription<P = Buffer> {
  /** The authority, above the title. */
  organ?: string
  title: string
  /** Stands under the title, at the right. An empty number still has its line; without a number there is none. */
  number?: string
  blocks: Block<P>[]
  /**
   * Stands at the foot of every page, before the page's number. Without it, a document of several pages repeats its
   * title and subject there.
   */
  foot?: string
  /** How close the lines stand: a form should fit on one page. */
  look?: keyof typeof looks
}

/** Sizes of letters, in points. */
const HEADING = { organ: 16, title: 20 }

function drawForm(sheet: Sheet, form: FormCell[][]) {
  const rows = form.map((row) =>
    row.map(({ text, width, label, rows: height = 1 }, column) => ({
      text,
      // A cell's width comes in per cent of the form.
      width: (width / 100) * sheet.width,
      shaded: label,
      rows: height,
      // The place of a value on the printed form has the name of the label before it: the first paragraph of that cell.
      name: label ? undefined : String(row[column - 1].text[0]),
    })),
  )
  let index = 0
  while (index < rows.length) {
    const highest = Math.max(...rows[index].map((cell) => cell.rows))
    if (highest === 1) sheet.drawRow(rows[index])
    else sheet.drawJoinedRows(rows.slice(index, index + highest))
    index += highest
  }
}

function drawFields(sheet: Sheet, fields: [label: string, value: string][]) {
  const { size, paddingX } = sheet.look.cell
  const lettersInLabel = 8
  const labelWidth = lettersInLabel * size + 2 * paddingX
  const roomInHalfRow = sheet.width / 2 - labelWidth - 2 * paddingX
  const fitsHalfRow = (field?: [string, string]) =>
    !!field && breakIntoLines(field[1], roomInHalfRow, size).length === 1
  let index = 0
  while (index < fields.length) {
    const count = fitsHalfRow(fields[index]) && fitsHalfRow(fields[index + 1]) ? 2 : 1
    const cells = fields.slice(index, index + count).flatMap(([name, value]) => [
      { text: name, width: labelWidth, shaded: true },
      { text: value, width: sheet.width / count - labelWidth, name },
    ])
    sheet.drawRow(cells)
    index += count
  }
}

type Table = Extract<Block, { columns: unknown }>

/**
 * The columns are as wide as the table asks for. Only if a number, a code or a title of two letters would break in the
 * middle, its column becomes wider, and those with room to spare become narrower.
 */
function columnWidths(sheet: Sheet, { columns, rows }: Table) {
  const { size, paddingX } = sheet.look.cell
  const total = columns.reduce((sum, column) => sum + column.width, 0)
  const asked = columns.map((column) => (column.width / total) * sheet.width)
  const needed = columns.map(({ title }, column) => {
    // Titles of two letters stand in one line.
    const titleWidth = Math.min(title.length, 2) * size + 2 * paddingX + 1
    const valueWidths = rows.map((row) => widestUnbroken(row[column], size) + 2 * paddingX + 1)
    // Each column keeps at least 65 % of the width that was asked for it.
    return Math.max(titleWidth, 0.65 * asked[column], ...valueWidths)
  })
  const lacking = asked.reduce((sum, width, column) => sum + Math.max(0, needed[column] - width), 0)
  const spare = asked.reduce((sum, width, column) => sum + Math.max(0, width - needed[column]), 0)
  if (!lacking) return asked
  // Columns that lack width get this part of it, and the others give up this part of what they can spare.
  const partToGet = Math.min(1, spare / lacking)
  const partToGive = Math.min(1, lacking / spare)
  return asked.map((width, column) => {
    const difference = needed[column] - width
    return width + difference * (difference > 0 ? partToGet : partToGive)
  })
}

function drawTable(sheet: Sheet, table: Table) {
  const { columns, rows } = table
  const widths = columnWidths(sheet, table)
  const head: Cell[] = columns.map((column, i) => ({ text: column.title, width: widths[i], shaded: true }))
  // The titles need a row below them on the same page. Both are taken to have one or two lines.
  sheet.newPageUnlessFits(2 * sheet.rowHeight(1.5))
  sheet.drawRow(head)
  sheet.keepWithNext()
  sheet.head = head
  for (const row of rows)
    sheet.drawRow(row.map((text, i) => ({ text, width: widths[i], name: columns[i].title })))
  sheet.head = undefined
}

type SignatureBlock = Extract<Block, { label: string }>

function drawSignatures(sheet: Sheet, { label, says, opinion, signatures = [], date }: SignatureBlock) {
  const { size, leading, margin } = sheet.look
  // The size of one signature, and the space between two.
  const height = sheet.look === looks.dense ? 32 : 34
  const width = 90
  const between = 6
  if (opinion) drawFields(sheet, [opinion])
  if (says) sheet.drawText(says)
  const [day] = date ? breakIntoLines(date, sheet.width, size) : []
  // The label and the signatures end before the date.
  const free = sheet.width - (day ? widthOfLine(day) + 2 * between : 0)
  const labelLines = breakIntoLines(label, free, size)
  // The first of several lines would otherwise stand too close to the frame above.
  if (opinion && labelLines.length > 1) sheet.y += 4
  labelLines.slice(0, -1).forEach((line) => {
    // Begins a new page if this one has no room for the line.
    sheet.beginStep(size * leading, { signing: true })
    sheet.drawLine(line, margin, sheet.y + size * BASELINE)
    sheet.y += size * leading
  })
  const last = labelLines.at(-1)!
  let x = margin + widthOfLine(last) + between
  sheet.beginStep(height, { signing: true })
  // Only now is the page known, and with it the line on which the letters stand.
  const baseline = sheet.y + height * 0.7
  sheet.drawLine(last, margin, baseline)
  if (day) sheet.drawAligned(day, 'right', baseline)
  // The printed form has one place for the whole day, unless the day is a sentence with gaps of its own.
  if (typeof date !== 'object') {
    const room = { ...roomOfLine(baseline, size), x: margin, width: sheet.width }
    sheet.notePlace(`${label}日期`, date ?? '', { ...room, align: 'right' })
  }
  // Without a signature, its place on the printed form is noted all the same.
  const pictures = signatures.length ? signatures : [undefined]
  for (const signature of pictures) {
    if (signature && x + width > margin + free) {
      sheet.y += height
      sheet.beginStep(height, { signing: true })
      x = margin
    }
    sheet.drawImage(label, signature, { x, y: sheet.y, width, height })
    x += width + between
  }
  sheet.y += height
}

function drawPhotos(sheet: Sheet, photos: { picture: Buffer; caption?: string }[]) {
  const gap = 12
  const width = (sheet.width - gap) / 2
  const height = 180
  const captionSize = 10
  const captionLineHeight = 15
  for (let index = 0; index < photos.length; index += 2) {
    const pair = photos.slice(index, index + 2)
    const captions = pair.map(({ caption = '' }) => breakIntoLines(caption, width, captionSize))
    const captionHeight = Math.max(...captions.map((lines) => lines.length)) * captionLineHeight
    sheet.beginStep(height + captionHeight + gap)
    pair.forEach(({ picture }, column) => {
      const x = sheet.look.margin + column * (width + gap)
      sheet.drawImage('photo', picture, { x, y: sheet.y, width, height })
      const firstBaseline = sheet.y + height + 14
      captions[column].forEach((line, row) =>
        sheet.drawLine(line, x, firstBaseline + row * captionLineHeight, captionSize),
      )
    })
    sheet.y += height + captionHeight + gap
  }
}

function drawClosing(sheet: Sheet, { closing, date, seal }: Extract<Block, { closing: Sentence[] }>) {
  const sealSize = sheet.look === looks.dense ? 95 : 115
  const lines = [...closing, ...(date ? [date] : [])].flatMap((one) =>
    breakIntoLines(one, sheet.width, sheet.look.size),
  )
  const textHeight = lines.length * sheet.look.size * sheet.look.leading
  const height = Math.max(textHeight, sealSize)
  sheet.beginStep(height, { signing: true })
  const top = sheet.y
  const x = sheet.look.margin + sheet.width - sealSize - 20
  sheet.drawImage('seal', seal, { x, y: top, width: sealSize, height: sealSize })
  // The text stands in the middle of the seal's height.
  sheet.y = top + (height - textHeight) / 2
  for (const unit of closing) sheet.drawNamedLine('closing', unit, 'right')
  if (date) sheet.drawNamedLine('date', date, 'right')
  sheet.y = top + height
}

function draw(sheet: Sheet, block: Block) {
  if ('gap' in block) sheet.y += block.gap
  else if ('text' in block) {
    const { size, leading } = sheet.look
    if (block.above)
      sheet.newPageUnlessFits(
        breakIntoLines(block.text, sheet.width, size).length * size * leading + block.above,
      )
    sheet.drawText(block.text, block)
    if (block.above) sheet.keepWithNext()
  } else if ('fields' in block) {
    // The height isn't known yet: each field is taken to have two lines.
    if (block.above) sheet.newPageUnlessFits(sheet.rowHeight(2 * block.fields.length) + block.above)
    drawFields(sheet, block.fields)
    if (block.above) sheet.keepWithNext()
  } else if ('columns' in block) drawTable(sheet, block)
  else if ('form' in block) drawForm(sheet, block.form)
  else if ('photos' in block) drawPhotos(sheet, block.photos)
  else if ('closing' in block) drawClosing(sheet, block)
  else drawSignatures(sheet, block)
}

/**
 * Draws the document. If a page has signatures but too little of the signed text, draws it anew with an earlier page
 * break. `breaks` are the indexes of the steps, such as lines and rows, before which such breaks stand.
 */
function layOut(document: DocumentDescription, breaks: number[] = []): Sheet {
  const { organ, title, number, blocks } = document
  const sheet = new Sheet(title, looks[document.look ?? 'usual'], breaks)
  if (organ !== undefined) sheet.drawNamedLine('organ', organ, 'center', HEADING.organ)
  sheet.drawNamedLine('title', [title], 'center', HEADING.title)
  sheet.y += 6
  if (number !== undefined) sheet.drawNamedLine('number', number, 'right')
  blocks.forEach((block) => draw(sheet, block))
  const earlier = sheet.findEarlierBreak()
  if (earlier === undefined) return sheet
  // The pages behind the new break change, so that their breaks are looked for again.
  return layOut(document, [...breaks.filter((one) => one < earlier), earlier])
}

/** The size of the letters at the foot of a page. */
const FOOT = 9

/** Writes `subject` and `text` in one line. The subject is shortened if there is no room for both. */
function drawFoot(sheet: Sheet, page: number, text: string, subject = '', align: Align = 'center') {
  sheet.pdf.switchToPage(page)
  const [textLine] = breakIntoLines(subject ? `　${text}` : text, sheet.width, FOOT)
  const ellipsis = pieceOf('…', FOOT)
  const room = sheet.width - widthOfLine(textLine) - ellipsis.width
  const [subjectLine, rest] = breakIntoLines(subject, room, FOOT)
  const line = [...subjectLine, ...(rest ? [ellipsis] : []), ...textLine]
  sheet.drawAligned(line, align, sheet.bottom + 25, FOOT)
}

/** Answers the number of pages. */
function numberPages(sheet: Sheet, firstPage = 0, subject?: string) {
  const count = sheet.pdf.bufferedPageRange().count - firstPage
  for (let index = 0; index < count; index++)
    drawFoot(sheet, firstPage + index, `第 ${index + 1} 页　共 ${count} 页`, subject)
  return count
}

/**
 * The values alone, to be printed into the unit's ready form. `empty` is the same document of an empty record: it
 * shows where the form has its gaps.
 */
export function makeOverprintPdf(document: DocumentDescription, empty: DocumentDescription) {
  const form = layOut(empty)
  const sheet = fillForm(document.title, layOut(document), form)
  // Whoever signs the form must see that further pages belong to it.
  const lastFormPage = form.page
  const furtherPages = numberPages(sheet, lastFormPage + 1, `${document.title}附页`)
  if (furtherPages) drawFoot(sheet, lastFormPage, `另有附页 ${furtherPages} 页`, '', 'right')
  return writePdf(sheet.pdf)
}

export function makePdf(document: DocumentDescription): Promise<Buffer> {
  const sheet = layOut(document)
  // Each of several pages says to which document it belongs, so that nobody can exchange one after the signing.
  const hasSeveralPages = sheet.page > 0
  const subject = hasSeveralPages ? `${document.title}　${subjectOf(sheet)}`.trim() : ''
  numberPages(sheet, 0, document.foot ?? subject)
  return writePdf(sheet.pdf)
}

function writePdf(pdf: PDFKit.PDFDocument): Promise<Buffer> {
  return new Promise((done, fail) => {
    const parts: Buffer[] = []
    pdf.on('data', (part: Buffer) => parts.push(part))
    pdf.on('end', () => done(Buffer.concat(parts)))
    pdf.on('error', fail)
    pdf.end()
  })
}
