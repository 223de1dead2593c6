import { approvalSheets, isSheet, tableOf, type SheetCode } from '@/rules/approvalSheets'
import { escapeHtml } from '@/rules/escapeHtml'
import { approvalLayouts, type Row } from '../../documents/papers/approvalLayouts'
import { standInHtml, standInRoute } from '../../server/standIn'
import { transaction } from '../../server/transaction'
import { accounts } from '../accounts'
import { heldCase } from '../case/heldCase'
import { investigations } from '../case/investigations'
import { dictionaries } from '../lawType'
import { startProcess } from './engine'
import { sheetProcess } from './sheetProcesses'
import { beginSheet, copiedFrom } from './sheets'

/** At the desktop, officers fill in the sheet of a case's next step and send it to be approved. */

type Options = Record<string, string>
const option = ([value, label]: [string, string], chosen = '') =>
  `<option value="${escapeHtml(value)}"${value === chosen ? ' selected' : ''}>${escapeHtml(label)}</option>`
const select = (name: string, options: Options, chosen?: string) =>
  `<select name="${name}">${Object.entries(options)
    .map((one) => option(one, chosen))
    .join('')}</select>`

/** What is written by hand of a line: its fields with their choices. */
function fieldsOf(row: Row): { name: string; options?: Options }[] {
  if ('heading' in row) return []
  if ('opinion' in row) return row.names ? [{ name: row.opinion }] : []
  if ('from' in row) return [{ name: row.from }, { name: row.to }]
  if (!('among' in row)) return row.field.includes('.') ? [] : [{ name: row.field, options: row.words }]
  const { among } = row
  const options =
    'dictionary' in among
      ? Object.fromEntries((dictionaries[among.dictionary] ?? []).map(({ label }) => [label, label]))
      : among
  return [{ name: row.field, options: options as Options }, ...(row.more ? [{ name: row.more }] : [])]
}

function form(code: SheetCode, gpId: string) {
  const copied: Record<string, unknown> = copiedFrom(caseOf(gpId))
  const lines = approvalLayouts[code].rows.flatMap((row) =>
    fieldsOf(row).map(({ name, options }) => {
      const value = String(copied[name] ?? '')
      const input = options
        ? select(name, options, value)
        : `<textarea name="${name}" cols="50">${escapeHtml(value)}</textarea>`
      return `<tr><td>${escapeHtml('label' in row ? row.label : '')}</td><td>${input}</td></tr>`
    }),
  )
  return `<form method="post"><input type="hidden" name="code" value="${code}"><input type="hidden" name="gpId"
value="${escapeHtml(gpId)}"><table>${lines.join('')}</table><p><button>发起审批</button></p></form>`
}

/** Its officers are at the desktop; the stand-in acts for the one who began the case. */
const officerOf = (gpId: string) => accounts.get(investigations.get(gpId)?.createById ?? '')!
const caseOf = (gpId: string) => heldCase({ gpId }, officerOf(gpId))

standInRoute((app) => {
  app.get('/stand-in/approvals', (request, reply) => {
    const { code, gpId = '' } = request.query as { code?: string; gpId?: string }
    const kinds = Object.fromEntries(Object.entries(approvalSheets).map(([key, { name }]) => [key, name]))
    const cases = Object.fromEntries(investigations.all().map((one) => [`${one.gpId}`, one.caseName]))
    const choice = `<form><p>${select('gpId', cases)}</p><p>${select('code', kinds)}</p><button>填写审批表</button></form>`
    const body = isSheet(code) && investigations.get(gpId) ? form(code, gpId) : choice
    return reply.type('text/html; charset=utf-8').send(standInHtml('案件审批（模拟电脑端）', body))
  })
  app.post('/stand-in/approvals', (request, reply) => {
    const { code, gpId = '', ...sent } = request.body as Record<string, string | undefined>
    if (!isSheet(code) || !investigations.get(gpId)) return reply.redirect('/stand-in/approvals')
    const held = caseOf(gpId)
    const names = approvalLayouts[code].rows.flatMap((row) => fieldsOf(row).map((field) => field.name))
    const filled = Object.fromEntries(names.filter((name) => name in sent).map((name) => [name, sent[name]]))
    transaction(() => {
      const { id, caseName } = beginSheet(code, held, filled)
      const title = `${String(caseName)}${approvalSheets[code].name.replace(/表$/, '')}`
      startProcess(
        sheetProcess(code),
        { title, businessTable: tableOf(code), businessId: id },
        officerOf(gpId),
      )
    })
    return reply
      .type('text/html; charset=utf-8')
      .send(standInHtml('已发起审批', '<a href="/stand-in/approvals">继续</a>'))
  })
})
