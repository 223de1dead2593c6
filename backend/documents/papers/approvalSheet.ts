import { approvalSheets, hasCaseNumber, type SheetCode } from '@/rules/approvalSheets'
import { approvalLayouts, labelsAsKeys, type Row } from './approvalLayouts'
import type { Paper } from './paper'
import { staysWithText } from './parts'

type Values = Record<string, unknown>

type Labels = (dictionary: string) => string[]

const BLANK_DAY = '　　年　　月　　日'

/** The field may be a path into the values, such as "lawUserDTOList.0.userName". */
function text(values: Values, field = '') {
  let value: unknown = values
  for (const key of field.split('.')) value = (value as Values | undefined)?.[key]
  return String(value ?? '')
}

const shownTime = (value: string, day?: true) => (day ? value.split(' ')[0] : value)

/**
 * All choices of a row, each with a box. Several ticked values are stored as one text, joined by "@". The words of the
 * field `more` stand behind a ticked "其他" or, with `always`, behind any ticked choice.
 */
function choice(row: Extract<Row, { among: unknown }>, values: Values, labels: Labels) {
  const { among } = row
  const entries = Object.entries('dictionary' in among ? labelsAsKeys(labels(among.dictionary)) : among)
  const chosen = text(values, row.field).split('@')
  return entries
    .map(([value, label]) => {
      const marked = chosen.includes(value)
      const more = marked && (row.always || /^其他:?$/.test(label)) ? text(values, row.more) : ''
      return `${marked ? '☑' : '☐'} ${label}${more && ' ' + more}`
    })
    .join('\n')
}

/** If the record holds a code, the row's `words` say what it means. */
function valueOf(
  row: Exclude<Row, { heading: string } | { opinion: string }>,
  values: Values,
  labels: Labels,
) {
  if ('among' in row) return choice(row, values, labels)
  if ('from' in row)
    return [row.from, row.to].map((field) => shownTime(text(values, field), row.day)).join('至')
  const value = shownTime(text(values, row.field), row.day)
  return (row.words ? row.words[value] : value) || row.none || ''
}

/** A sheet of any kind, with the opinions and signatures given so far. */
export function approvalPaper(code: SheetCode, values: Values, labels: Labels): Paper {
  const { showsUnit = true, rows } = approvalLayouts[code]
  const blocks: Paper['blocks'] = []
  for (const row of rows) {
    const last = blocks.at(-1)
    if ('heading' in row) {
      // An empty heading only ends the group above with some space.
      if (!last || !('gap' in last)) blocks.push({ gap: 6 })
      if (row.heading) blocks.push({ text: row.heading, ...staysWithText })
    } else if ('opinion' in row) {
      const { opinion, caption = '', names, sign, date } = row
      blocks.push({
        label: caption + text(values, names),
        opinion: [row.label, text(values, opinion)],
        signatures: text(values, sign).split(',').filter(Boolean),
        date: text(values, date) || BLANK_DAY,
      })
    } else {
      const field: [string, string] = [row.label, valueOf(row, values, labels)]
      if (last && 'fields' in last) last.fields.push(field)
      else blocks.push({ fields: [field] })
    }
  }
  const title = approvalSheets[code].name
  const number = hasCaseNumber(code) ? text(values, 'caseNo') : undefined
  return {
    ...(showsUnit && { organ: text(values, 'companyName') }),
    title,
    look: 'close',
    number,
    blocks,
    // A last page may hold no more than "同意" with its signatures, which would fit any other case.
    foot: [title, number || text(values, 'caseName')].filter(Boolean).join('　'),
  }
}
