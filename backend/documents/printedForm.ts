import { breakIntoLines, widestUnbroken } from './textLines'
import { BASELINE, Sheet, type Place } from './sheet'

/** Nobody can read smaller letters. In points. */
const SMALLEST = 7.5
/** The height of a line, in sizes of its letters. */
const LINE = 1.25
/** By how much a text may be higher than its place, in points. */
const OVERHANG = 1

/** Papers refer by this word to the table below a sentence. A printed form has no such table, but a further page. */
export const TABLE_BELOW = '下表'

const TICKED = '☑'
const NOT_TICKED = '☐'

const inOneLine = (text: string) => text.replace(/(?<=[。；！？：，、])\n+/g, '').replace(/\n+/g, '，')

/**
 * Breaks the text into lines of the largest letters for which its place has room, if possible with no number or Latin
 * word divided. Undefined if there is no room even for the smallest letters.
 */
function fitText(text: string, { width, height, size }: Place) {
  const possible = []
  for (let smaller = size; smaller >= SMALLEST; smaller -= 0.5) {
    const lines = breakIntoLines(text, width, smaller)
    if (lines.length * smaller * LINE <= height + OVERHANG) possible.push({ lines, size: smaller })
  }
  return possible.find((one) => widestUnbroken(text, one.size) <= width) ?? possible[0]
}

/** Answers whether the place had room for the text. */
function writeInto(sheet: Sheet, text: string, place: Place) {
  const fitted = fitText(text, place)
  if (!fitted) return false
  const { lines, size } = fitted
  const lineHeight = size * LINE
  // A place of several lines is filled from its top. In a gap, or a cell of one line, the last line of the text stands
  // where the form's own line is.
  const hasSeveralLines = place.height > 2 * place.size
  const baseline = hasSeveralLines
    ? place.y + size * BASELINE
    : place.y + place.size * BASELINE - (lines.length - 1) * lineHeight
  lines.forEach((line, index) => {
    const y = baseline + index * lineHeight
    // A place with an `align` goes from margin to margin, so its `x` isn't needed.
    if (place.align) sheet.drawAligned(line, place.align, y, size)
    else sheet.drawLine(line, place.x, y, size)
  })
  return true
}

/** The names of values that tell a document from others with the same title. The first one that has a text counts. */
const subjects = ['number', 'party', '当事人', '被询问人', '被检查人', '受送达人', '证据名称', '拍摄时间']

export function subjectOf({ places }: Sheet) {
  const values = subjects.map((name) => places.find((one) => one.name === name)?.content)
  const subject = values.find((value) => typeof value === 'string' && value.trim())
  return subject?.toString() ?? ''
}

/**
 * Draws the values of a paper, and nothing else, where the unit's printed form has its gaps. `form` is the same paper
 * of an empty record. Values for which the form has no room follow on further pages.
 */
export function fillForm(title: string, paper: Sheet, form: Sheet): Sheet {
  const sheet = new Sheet(title, form.look)
  const lastFormPage = form.page
  // The new sheet has its first page, with the index 0, already.
  for (let page = 1; page <= lastFormPage; page++) sheet.pdf.addPage()
  const formPlaces = new Map(form.places.map((place) => [place.name, place]))
  const further: string[] = []
  /** The framed row (`Place.row`) of the last value in `further`. */
  let lastRow: number | undefined
  for (const { name, content, row } of paper.places) {
    const place = formPlaces.get(name)
    if (place) sheet.pdf.switchToPage(place.page)
    if (typeof content !== 'string') {
      if (place) sheet.drawImage(name, content, place)
      continue
    }
    const text = content === TABLE_BELOW ? '附页' : content.trim()
    // The form has all choices with their boxes already, so only the ticks are written.
    if (!text || text.startsWith(NOT_TICKED)) continue
    const isWritten = place && writeInto(sheet, text.startsWith(TICKED) ? '√' : text, place)
    if (isWritten) continue
    // The place is too small for the value. It gets the number that the value has on the further page.
    if (place) {
      further.push(`${further.length + 1}. ${inOneLine(text)}`)
      writeInto(sheet, `附页${further.length}`, place)
      lastRow = undefined
      continue
    }
    // The form has no place for this value. Values of one table row stand together, each with the title of its column.
    // If several places have the same name, `notePlace` adds a number to it.
    const nameWithoutNumber = name.replace(/\d+$/, '')
    const labelled = (row ? `${nameWithoutNumber}：` : '') + inOneLine(text)
    if (row && row === lastRow) further[further.length - 1] += `，${labelled}`
    else further.push(`${further.length + 1}. ${labelled}`)
    lastRow = row
  }
  if (further.length) {
    sheet.pdf.switchToPage(lastFormPage)
    sheet.newPage()
    // A loose page says to which document it belongs.
    sheet.drawNamedLine('title', [`${title}附页`], 'center', 16)
    sheet.drawNamedLine('number', [subjectOf(paper)], 'right')
    for (const text of further) sheet.drawText([text])
  }
  return sheet
}
