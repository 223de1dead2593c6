import type { FormCell } from '@/rules/decisionForm'
import type { Sentence } from '@/rules/sentence'
import { breakIntoLines, pieceOf, widestUnbroken, widthOfLine } from './letters'
import { fillForm, subjectOf } from './printedForm'
import { looks, Sheet, type Align, type Cell } from './sheet'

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
  /** Labels with their values, framed, two pairs to a row where both fit; `above` as for texts. */
  | { fields: [label: string, value: string][]; above?: number }
  /** The column titles stand on each page that the table reaches. */
  | { columns: { title: string; width: number }[]; rows: string[][] }
  /** Framed rows as a printed form has them; a cell may reach over several, which then stay on one page. */
  | { form: FormCell[][] }
  /** A line to sign on, with the signatures that there are and what was said with them; the date stands at its end. */
  | {
      label: string
      says?: string
      opinion?: [label: string, text: string]
      signatures?: P[]
      date?: Sentence
    }
  /** Photos with what they show, two to a row. */
  | { photos: { picture: P; caption?: string }[] }
  /** The unit and the date at the end, with the seal over them. */
  | { closing: Sentence[]; date?: Sentence; seal?: P }
  | { gap: number }

export interface DocumentDescription<P = Buffer> {
  /** The authority, above the title. */
  organ?: string
  title: string
  /** Under the title, at the right; an empty one keeps its line. */
  number?: string
  blocks: Block<P>[]
  /** At the foot of every page; of several, otherwise its title and what it is about. */
  foot?: string
  /** How close its lines stand: a form should fit on one page. */
  look?: keyof typeof looks
}

const HEADING = { organ: 16, title: 20 }

function drawForm(sheet: Sheet, form: FormCell[][]) {
  const rows = form.map((row) =>
    row.map(({ text, width, label, rows = 1 }, c) => ({
      text,
      width: (width / 100) * sheet.width,
      shaded: label,
      rows,
      name: label ? undefined : String(row[c - 1].text[0]),
    })),
  )
  for (let i = 0; i < rows.length;) {
    const reach = Math.max(...rows[i].map((cell) => cell.rows))
    if (reach === 1) sheet.drawRow(rows[i])
    else sheet.drawJoinedRows(rows.slice(i, i + reach))
    i += reach
  }
}

function drawFields(sheet: Sheet, fields: [label: string, value: string][]) {
  const { size, side } = sheet.look.cell
  const label = 8 * size + 2 * side
  const half = sheet.width / 2 - label
  const fits = (field?: [string, string]) =>
    !!field && breakIntoLines(field[1], half - 2 * side, size).length === 1
  for (let i = 0; i < fields.length; i++) {
    const pair = fits(fields[i]) && fits(fields[i + 1]) ? [fields[i], fields[++i]] : [fields[i]]
    sheet.drawRow(
      pair.flatMap(([name, value]) => [
        { text: name, width: label, shaded: true },
        { text: value, width: sheet.width / pair.length - label, name },
      ]),
    )
  }
}

type Table = Extract<Block, { columns: unknown }>

/** As wide as was asked for, unless numbers and codes would break in the middle while others have room. */
function columnWidths(sheet: Sheet, { columns, rows }: Table) {
  const { size, side } = sheet.look.cell
  const total = columns.reduce((sum, column) => sum + column.width, 0)
  const asked = columns.map((column) => (column.width / total) * sheet.width)
  const needed = columns.map(({ title }, i) => {
    // A short title stands in one line.
    const short = Math.min(title.length, 2) * size + 2 * side + 1
    return Math.max(short, 0.65 * asked[i], ...rows.map((row) => widestUnbroken(row[i], size) + 2 * side + 1))
  })
  const sum = (of: (width: number, i: number) => number) =>
    asked.reduce((all, width, i) => all + Math.max(0, of(width, i)), 0)
  const lacking = sum((width, i) => needed[i] - width)
  const spare = sum((width, i) => width - needed[i])
  if (!lacking) return asked
  const share = Math.min(1, spare / lacking)
  return asked.map((width, i) =>
    width < needed[i]
      ? width + (needed[i] - width) * share
      : width - ((width - needed[i]) * lacking * share) / spare,
  )
}

function drawTable(sheet: Sheet, table: Table) {
  const { columns, rows } = table
  const widths = columnWidths(sheet, table)
  const head: Cell[] = columns.map((column, i) => ({ text: column.title, width: widths[i], shaded: true }))
  sheet.keepTogether(2 * sheet.rowHeight(1.5))
  sheet.drawRow(head)
  sheet.keepWithNext()
  sheet.head = head
  for (const row of rows)
    sheet.drawRow(row.map((text, i) => ({ text, width: widths[i], name: columns[i].title })))
  sheet.head = undefined
}

type Signed = Extract<Block, { label: string }>

function drawSignatures(sheet: Sheet, { label, says, opinion, signatures = [], date }: Signed) {
  const { size, leading, margin } = sheet.look
  const [height, width, between] = [sheet.look === looks.dense ? 32 : 34, 90, 6]
  if (opinion) drawFields(sheet, [opinion])
  if (says) sheet.drawText(says)
  const [day] = date ? breakIntoLines(date, sheet.width, size) : []
  // Names and signatures end before the date.
  const free = sheet.width - (day ? widthOfLine(day) + 2 * between : 0)
  const names = breakIntoLines(label, free, size)
  if (opinion && names.length > 1) sheet.y += 4
  names.slice(0, -1).forEach((line) => {
    sheet.beginStep(size * leading, { signing: true })
    sheet.drawLine(line, margin, sheet.y + size * 1.2)
    sheet.y += size * leading
  })
  const last = names.at(-1)!
  const stand = () => sheet.y + height * 0.7
  let x = margin + widthOfLine(last) + between
  sheet.beginStep(height, { signing: true })
  sheet.drawLine(last, margin, stand())
  if (day) sheet.drawAligned(day, 'right', stand())
  // Forms have room for the day; a sentence has its gaps for that.
  if (typeof date !== 'object') {
    const line = { y: stand() - size * 1.2, height: size * 1.6, size }
    sheet.notePlace(`${label}日期`, date ?? '', { ...line, x: margin, width: sheet.width, align: 'right' })
  }
  const shown = signatures.length ? signatures : [undefined]
  for (const signature of shown) {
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
  const [width, height, gap] = [(sheet.width - 12) / 2, 180, 12]
  for (let i = 0; i < photos.length; i += 2) {
    const pair = photos.slice(i, i + 2)
    const captions = pair.map(({ caption = '' }) => breakIntoLines(caption, width, 10))
    const below = Math.max(...captions.map((lines) => lines.length)) * 15
    sheet.beginStep(height + below + gap)
    pair.forEach(({ picture }, n) => {
      const x = sheet.look.margin + n * (width + gap)
      sheet.drawImage('photo', picture, { x, y: sheet.y, width, height })
      captions[n].forEach((line, at) => sheet.drawLine(line, x, sheet.y + height + 14 + at * 15, 10))
    })
    sheet.y += height + below + gap
  }
}

function drawClosing(sheet: Sheet, { closing, date, seal }: Extract<Block, { closing: Sentence[] }>) {
  const size = sheet.look === looks.dense ? 95 : 115
  const lines = [...closing, ...(date ? [date] : [])].flatMap((one) =>
    breakIntoLines(one, sheet.width, sheet.look.size),
  )
  const text = lines.length * sheet.look.size * sheet.look.leading
  const height = Math.max(text, size)
  sheet.beginStep(height, { signing: true })
  const top = sheet.y
  const x = sheet.look.margin + sheet.width - size - 20
  sheet.drawImage('seal', seal, { x, y: top, width: size, height: size })
  sheet.y = top + (height - text) / 2
  for (const unit of closing) sheet.drawNamedLine('closing', unit, 'right')
  if (date) sheet.drawNamedLine('date', date, 'right')
  sheet.y = top + height
}

function draw(sheet: Sheet, block: Block) {
  if ('gap' in block) sheet.y += block.gap
  else if ('text' in block) {
    const { size, leading } = sheet.look
    if (block.above)
      sheet.keepTogether(breakIntoLines(block.text, sheet.width, size).length * size * leading + block.above)
    sheet.drawText(block.text, block)
    if (block.above) sheet.keepWithNext()
  } else if ('fields' in block) {
    if (block.above) sheet.keepTogether(sheet.rowHeight(2 * block.fields.length) + block.above)
    drawFields(sheet, block.fields)
    if (block.above) sheet.keepWithNext()
  } else if ('columns' in block) drawTable(sheet, block)
  else if ('form' in block) drawForm(sheet, block.form)
  else if ('photos' in block) drawPhotos(sheet, block.photos)
  else if ('closing' in block) drawClosing(sheet, block)
  else drawSignatures(sheet, block)
}

function laidOut(document: DocumentDescription, breaks: number[] = []): Sheet {
  const { organ, title, number, blocks } = document
  const sheet = new Sheet(title, looks[document.look ?? 'usual'], breaks)
  if (organ !== undefined) sheet.drawNamedLine('organ', organ, 'center', HEADING.organ)
  sheet.drawNamedLine('title', [title], 'center', HEADING.title)
  sheet.y += 6
  if (number !== undefined) sheet.drawNamedLine('number', number, 'right')
  blocks.forEach((block) => draw(sheet, block))
  const earlier = sheet.findEarlierBreak()
  if (earlier === undefined) return sheet
  return laidOut(document, [...breaks.filter((one) => one < earlier), earlier])
}

const FOOT = 9

/** `about` is shortened where both don't fit. */
function drawFoot(sheet: Sheet, page: number, text: string, about = '', align: Align = 'center') {
  sheet.pdf.switchToPage(page)
  sheet.pdf.page.margins.bottom = 0
  const [last] = breakIntoLines(about ? `　${text}` : text, sheet.width, FOOT)
  const more = pieceOf('…', FOOT)
  const [first, rest] = breakIntoLines(about, sheet.width - widthOfLine(last) - more.width, FOOT)
  sheet.drawAligned([...first, ...(rest ? [more] : []), ...last], align, sheet.bottom + 25, FOOT)
}

/** Answers how many pages there are from that one on. */
function numberPages(sheet: Sheet, from = 0, about?: string) {
  const count = sheet.pdf.bufferedPageRange().count - from
  for (let i = 0; i < count; i++) drawFoot(sheet, from + i, `第 ${i + 1} 页　共 ${count} 页`, about)
  return count
}

/** What is to be printed into the unit's ready form, which is the same document of an empty record. */
export function makeOverprintPdf(document: DocumentDescription, empty: DocumentDescription) {
  const form = laidOut(empty)
  const sheet = fillForm(document.title, laidOut(document), form)
  // Who signs the form must see that more belongs to it.
  const more = numberPages(sheet, form.page + 1, `${document.title}附页`)
  if (more) drawFoot(sheet, form.page, `另有附页 ${more} 页`, '', 'right')
  return written(sheet.pdf)
}

/** An A4 document as PDF. */
export function makePdf(document: DocumentDescription): Promise<Buffer> {
  const sheet = laidOut(document)
  // Of several pages each says where it belongs: nobody can put another before the one that was signed.
  const own = sheet.page ? `${document.title}　${subjectOf(sheet)}`.trim() : ''
  numberPages(sheet, 0, document.foot ?? own)
  return written(sheet.pdf)
}

function written(pdf: PDFKit.PDFDocument): Promise<Buffer> {
  return new Promise((done, fail) => {
    const parts: Buffer[] = []
    pdf.on('data', (part: Buffer) => parts.push(part))
    pdf.on('end', () => done(Buffer.concat(parts)))
    pdf.on('error', fail)
    pdf.end()
  })
}
