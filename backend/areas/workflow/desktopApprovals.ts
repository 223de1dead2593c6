import { approvalSheets, hasCaseNumber, isSheet, sheetTable, type SheetCode } from '@/rules/approvalSheets'
import { partyName } from '@/rules/checkObject'
import { escapeHtml } from '@/rules/escapeHtml'
import { approvalLayouts, type Row } from '../../documents/papers/approvalLayouts'
import { sendPage, addStandInRoutes } from '../../server/standIn'
import { transaction } from '../../server/transaction'
import { accounts } from '../accounts'
import { readCaseInfo } from '../case/caseInfo'
import { investigations } from '../case/investigations'
import { dictionaries } from '../lawType'
import { startProcess } from './engine'
import { sheetProcessKey } from './sheetProcesses'
import { beginSheet, fieldsFromCase, sheetsOfCase } from './sheets'

/** At the desktop, officers fill in the sheet of a case's next step and send it to be approved. */

type Options = Record<string, string>
const option = ([value, label]: [string, string], chosen = '') =>
  `<option value="${escapeHtml(value)}"${value === chosen ? ' selected' : ''}>${escapeHtml(label)}</option>`
const select = (name: string, options: [string, string][], chosen?: string) =>
  `<select name="${name}">${options.map((one) => option(one, chosen)).join('')}</select>`

interface Field {
  name: string
  label: string
  options?: Options
  several?: true
}

/** What is written by hand of a line: its fields with their choices. */
function fieldsOf(row: Row): Field[] {
  if ('heading' in row) return []
  const { label } = row
  if ('opinion' in row) return row.names ? [{ name: row.opinion, label }] : []
  if ('from' in row)
    return [
      { name: row.from, label: `${label}（起）` },
      { name: row.to, label: `${label}（止）` },
    ]
  if (!('among' in row))
    return row.field.includes('.') ? [] : [{ name: row.field, label, options: row.words }]
  const { among, several, field: name, more } = row
  const options =
    'dictionary' in among
      ? Object.fromEntries((dictionaries[among.dictionary] ?? []).map((one) => [one.label, one.label]))
      : (among as Options)
  return [{ name, label, options, several }, ...(more ? [{ name: more, label: `${label}（补充）` }] : [])]
}

const caseNumber: Row = { label: '案号', field: 'caseNo' }

/** The lines of a sheet with the fields that are written there; two lines may show the same one. */
function linesOf(code: SheetCode) {
  const known = new Set<string>()
  const lines = [...(hasCaseNumber(code) ? [caseNumber] : []), ...approvalLayouts[code].rows].map((row) => ({
    // One without words still ends what the last one heads.
    heading: 'heading' in row ? row.heading || '　' : '',
    fields: fieldsOf(row).filter(({ name }) => !known.has(name) && known.add(name)),
  }))
  const shown = lines.filter(({ heading, fields }) => heading || fields.length)
  return shown.filter(({ heading }, i) => !heading || !shown[i + 1]?.heading)
}

function input({ name, options, several }: Field, value: string) {
  if (!options) return `<textarea name="${name}">${escapeHtml(value)}</textarea>`
  if (!several) return select(name, [['', ''], ...Object.entries(options)], value)
  return Object.entries(options)
    .map(
      ([one, label], i) =>
        `<label><input type="checkbox" name="${name}[${i}]" value="${escapeHtml(one)}"> ${escapeHtml(label)}</label>`,
    )
    .join('<br>')
}

function form(code: SheetCode, gpId: string) {
  const caseNo = sheetsOfCase(gpId).findLast((one) => one.caseNo)?.caseNo
  const copied: Record<string, unknown> = { ...fieldsFromCase(caseOf(gpId)), caseNo }
  const lines = linesOf(code).flatMap(({ heading, fields }) => [
    heading && `<tr><th colspan="2">${escapeHtml(heading)}</th></tr>`,
    ...fields.map((field) => {
      const value = String(copied[field.name] ?? '')
      return `<tr><td>${escapeHtml(field.label)}</td><td>${input(field, value)}</td></tr>`
    }),
  ])
  return `<h2>${approvalSheets[code].name}</h2><form method="post"><input type="hidden" name="code" value="${code}"><input type="hidden" name="gpId"
value="${escapeHtml(gpId)}"><table>${lines.join('')}</table><p><button>发起审批</button></p></form>`
}

/** Of a choice of several each that was ticked. */
type Sent = Record<string, string | string[] | undefined>

/** Its officers are at the desktop; the stand-in acts for the one who began the case, if he has an account here. */
const officerOf = (gpId: string) => accounts.get(investigations.get(gpId)?.createById)
const caseOf = (gpId: string) => readCaseInfo({ gpId }, officerOf(gpId)!)

addStandInRoutes((app) => {
  app.get('/stand-in/approvals', (request, reply) => {
    const { code, gpId = '' } = request.query as { code?: string; gpId?: string }
    const kinds = Object.entries(approvalSheets).map(([key, { name }]): [string, string] => [key, name])
    const own = investigations.all().filter(({ gpId }) => officerOf(gpId))
    const cases = own.map((one): [string, string] => [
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
    const filled = Object.fromEntries(
      linesOf(code)
        .flatMap(({ fields }) => fields)
        .filter(({ name }) => name in sent)
        .map(({ name }) => [name, [sent[name]].flat().filter(Boolean).join('@')]),
    )
    // Officers are named as those who brought the case up only where they did.
    const others = code === 'gp_source_register_examine' && filled.sourceType !== 'check'
    transaction(() => {
      const { id, caseName } = beginSheet(code, caseInfo, {
        ...filled,
        ...(others && { lawUserDTOList: [] }),
      })
      const title = `${String(caseName)}${approvalSheets[code].name.replace(/表$/, '')}`
      startProcess(sheetProcessKey(code), { title, businessTable: sheetTable(code), businessId: id }, officer)
    })
    return sendPage(reply, '已发起审批', '<a href="/stand-in/approvals">继续</a>')
  })
})
