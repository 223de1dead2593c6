import { approvalSheets, hasCaseNumber, isSheet, sheetTable, type SheetCode } from '@/rules/approvalSheets'
import { partyName } from '@/rules/checkObject'
import { escapeHtml } from '@/rules/escapeHtml'
import { approvalLayouts, labelsAsKeys, type Row } from '../../documents/papers/approvalLayouts'
import { sendPage, addStandInRoutes } from '../../server/standIn'
import { transaction } from '../../server/transaction'
import { accounts } from '../accounts'
import { requireCaseInfo } from '../case/caseInfo'
import { investigations } from '../case/investigations'
import { dictionaries } from '../dictionaries'
import { startProcess } from './engine'
import { sheetProcessKey } from './sheetProcesses'
import { beginSheet, fieldsFromCase, sheetsOfCase } from './sheets'

/**
 * Stands in for the desktop program, where officers fill in the sheet for the next step of a case and send it for
 * approval.
 */

type Options = Record<string, string>
const option = ([value, label]: [string, string], chosen = '') =>
  `<option value="${escapeHtml(value)}"${value === chosen ? ' selected' : ''}>${escapeHtml(label)}</option>`
const select = (name: string, options: [string, string][], chosen?: string) =>
  `<select name="${name}">${options.map((one) => option(one, chosen)).join('')}</select>`

interface Field {
  name: string
  label: string
  options?: Options
  /** Several of the options may be chosen. */
  several?: true
}

/** The fields that an officer fills in for one row of a sheet. */
function fieldsOf(row: Row): Field[] {
  if ('heading' in row) return []
  const { label } = row
  // The opinion of the officers who have the case in hand is filled in here. Only their row has `names`. Approvers
  // write their opinions later.
  if ('opinion' in row) return row.names ? [{ name: row.opinion, label }] : []
  // A period has a field for each of its ends.
  if ('from' in row)
    return [
      { name: row.from, label: `${label}（起）` },
      { name: row.to, label: `${label}（止）` },
    ]
  if (!('among' in row)) {
    // A path such as "lawUserDTOList.0.userName" leads into a list that the sheet copies from its case.
    const isCopied = row.field.includes('.')
    // `words` are the texts of a field that has only certain values, by these values.
    return isCopied ? [] : [{ name: row.field, label, options: row.words }]
  }
  // Choices to tick. `more` is the field for what is written after them.
  const { among, several, field: name, more } = row
  const options =
    'dictionary' in among
      ? labelsAsKeys((dictionaries[among.dictionary] ?? []).map((one) => one.label))
      : (among as Options)
  const fields: Field[] = [{ name, label, options, several }]
  if (more) fields.push({ name: more, label: `${label}（补充）` })
  return fields
}

const caseNumber: Row = { label: '案号', field: 'caseNo' }

/** One row of the form: a heading, or the fields for one row of the sheet. */
interface FormRow {
  /** Empty for a row with fields. */
  heading: string
  fields: Field[]
}

/** The rows of the form for a sheet. A field that stands in two rows of the sheet is asked for once. */
function formRowsOf(code: SheetCode): FormRow[] {
  const rowsOfSheet = [...(hasCaseNumber(code) ? [caseNumber] : []), ...approvalLayouts[code].rows]
  const names = new Set<string>()
  const formRows: FormRow[] = []
  for (const row of rowsOfSheet) {
    const fields = fieldsOf(row).filter(({ name }) => !names.has(name))
    fields.forEach(({ name }) => names.add(name))
    // A heading without words ends the group above it, so it is shown as an empty line.
    const heading = 'heading' in row ? row.heading || '　' : ''
    if (heading || fields.length) formRows.push({ heading, fields })
  }
  // Leaves out a heading that another one follows at once, because no field would stand below it.
  return formRows.filter(({ heading }, index) => !heading || !formRows[index + 1]?.heading)
}

/** One field as HTML: a text to write, one choice, or boxes to tick. */
function input({ name, options, several }: Field, value: string) {
  if (!options) return `<textarea name="${name}">${escapeHtml(value)}</textarea>`
  if (!several) return select(name, [['', ''], ...Object.entries(options)], value)
  // Of several boxes with the same name only the last one would arrive, so each has a number in its name.
  const boxes = Object.entries(options).map(
    ([stored, label], index) =>
      `<label><input type="checkbox" name="${name}[${index}]" value="${escapeHtml(stored)}"> ${escapeHtml(label)}</label>`,
  )
  return boxes.join('<br>')
}

/** The form for a new sheet as HTML, filled in with what the case says already. */
function form(code: SheetCode, gpId: string) {
  const caseNo = sheetsOfCase(gpId).findLast((one) => one.caseNo)?.caseNo
  const values: Record<string, unknown> = { ...fieldsFromCase(caseOf(gpId)), caseNo }
  const rows = formRowsOf(code).flatMap(({ heading, fields }) => [
    heading && `<tr><th colspan="2">${escapeHtml(heading)}</th></tr>`,
    ...fields.map((field) => {
      const value = String(values[field.name] ?? '')
      return `<tr><td>${escapeHtml(field.label)}</td><td>${input(field, value)}</td></tr>`
    }),
  ])
  return `<h2>${approvalSheets[code].name}</h2><form method="post"><input type="hidden" name="code" value="${code}"><input type="hidden" name="gpId"
value="${escapeHtml(gpId)}"><table>${rows.join('')}</table><p><button>发起审批</button></p></form>`
}

/** A field of several boxes is sent as the list of those that were ticked. */
type Sent = Record<string, string | string[] | undefined>

/** The stand-in has no login: it acts for the officer who began the case, if he has an account here. */
const officerOf = (gpId: string) => accounts.get(investigations.get(gpId)?.createById)
const caseOf = (gpId: string) => requireCaseInfo({ gpId }, officerOf(gpId)!)

addStandInRoutes((app) => {
  app.get('/stand-in/approvals', (request, reply) => {
    const { code, gpId = '' } = request.query as { code?: string; gpId?: string }
    const kinds = Object.entries(approvalSheets).map(([key, { name }]): [string, string] => [key, name])
    const casesWithOfficer = investigations.all().filter((one) => officerOf(one.gpId))
    const cases = casesWithOfficer.map((one): [string, string] => [
      one.gpId,
      one.caseName || partyName(one) || one.createTime,
    ])
    const choice = `<form><p>${select('gpId', cases)}</p><p>${select('code', kinds)}</p><button>填写审批表</button></form>`
    const body = isSheet(code) && officerOf(gpId) ? form(code, gpId) : choice
    return sendPage(reply, '案件审批（模拟电脑端）', body)
  })
  app.post('/stand-in/approvals', (request, reply) => {
    const { code, gpId = '', ...sent } = request.body as { code?: string; gpId?: string } & Sent
    const officer = officerOf(gpId)
    if (!isSheet(code) || !officer) return reply.redirect('/stand-in/approvals')
    const caseInfo = caseOf(gpId)
    const filled: Record<string, unknown> = {}
    for (const { name } of formRowsOf(code).flatMap(({ fields }) => fields)) {
      // A sheet stores several choices in one text, joined by "@".
      const choices = [sent[name]].flat().filter(Boolean)
      if (name in sent) filled[name] = choices.join('@')
    }
    // The register of a case's source names the officers only if their inspection was the source.
    if (code === 'gp_source_register_examine' && filled.sourceType !== 'check') filled.lawUserDTOList = []
    transaction(() => {
      const { id, caseName } = beginSheet(code, caseInfo, filled)
      const title = `${String(caseName)}${approvalSheets[code].name.replace(/表$/, '')}`
      startProcess(sheetProcessKey(code), { title, businessTable: sheetTable(code), businessId: id }, officer)
    })
    return sendPage(reply, '已发起审批', '<a href="/stand-in/approvals">继续</a>')
  })
})
