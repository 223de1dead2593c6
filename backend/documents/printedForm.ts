import { breakIntoLines, widestUnbroken } from './letters'
import { Sheet, type Place } from './sheet'

/** Smaller letters nobody reads. */
const SMALLEST = 7.5
const LINE = 1.25

/** How sentences name the table below them, which no printed form has. */
export const TABLE_BELOW = '下表'

const TICKED = '☑'
const NOT_TICKED = '☐'

const inOneLine = (text: string) => text.replace(/(?<=[。；！？：，、])\n+/g, '').replace(/\n+/g, '，')

/** The text in the largest letters that its place has room for, if possible with no number broken in two. */
function fitted(text: string, { width, height, size }: Place) {
  const found = []
  for (let smaller = size; smaller >= SMALLEST; smaller -= 0.5) {
    const lines = breakIntoLines(text, width, smaller)
    if (lines.length * smaller * LINE <= height + 1) found.push({ lines, size: smaller })
  }
  return found.find((one) => widestUnbroken(text, one.size) <= width) ?? found[0]
}

function write(sheet: Sheet, text: string, at: Place) {
  const found = fitted(text, at)
  if (!found) return false
  const { lines, size } = found
  const step = size * LINE
  // In a cell from above, in a gap on its line.
  const first = at.height > 2 * at.size ? at.y + size * 1.2 : at.y + at.size * 1.2 - (lines.length - 1) * step
  lines.forEach((line, i) => {
    if (at.align) sheet.drawAligned(line, at.align, first + i * step, size)
    else sheet.drawLine(line, at.x, first + i * step, size)
  })
  return true
}

/** What tells a document from others of its title: its number, otherwise whom or what it is about. */
const subjects = ['number', 'party', '当事人', '被询问人', '被检查人', '受送达人', '证据名称', '拍摄时间']

export function subjectOf({ places }: Sheet) {
  const known = subjects.map((name) => places.find((one) => one.name === name)?.content)
  return known.find((what) => typeof what === 'string' && what.trim())?.toString() ?? ''
}

/**
 * What is to be printed into the unit's ready form: each value of a paper where the same paper of an empty
 * record has its gap. What has no room there follows on a page of its own.
 */
export function fillForm(title: string, paper: Sheet, form: Sheet): Sheet {
  const sheet = new Sheet(title, form.look)
  for (let i = 0; i < form.page; i++) sheet.pdf.addPage()
  const places = new Map(form.places.map((place) => [place.name, place]))
  const more: string[] = []
  let lastRow: number | undefined
  for (const { name, content: what, row } of paper.places) {
    const at = places.get(name)
    if (at) sheet.pdf.switchToPage(at.page)
    if (typeof what !== 'string') {
      if (at) sheet.drawImage(name, what, at)
      continue
    }
    const text = what === TABLE_BELOW ? '附页' : what.trim()
    if (!text || text.startsWith(NOT_TICKED)) continue
    if (at && write(sheet, text.startsWith(TICKED) ? '√' : text, at)) continue
    // A row that the form has no line for stands together, with the titles of its columns.
    const said = (!at && row ? `${name.replace(/\d+$/, '')}：` : '') + inOneLine(text)
    if (!at && row && row === lastRow) more[more.length - 1] += `，${said}`
    else more.push(`${more.length + 1}. ${said}`)
    lastRow = at ? undefined : row
    if (at) write(sheet, `附页${more.length}`, at)
  }
  if (more.length) {
    sheet.pdf.switchToPage(form.page)
    sheet.newPage()
    // A loose page says to which document it belongs.
    sheet.drawNamedLine('title', [`${title}附页`], 'center', 16)
    sheet.drawNamedLine('number', [subjectOf(paper)], 'right')
    for (const text of more) sheet.drawText([text])
  }
  return sheet
}
