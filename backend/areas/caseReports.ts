import { caseReportApi, type CaseReportForm } from '@/api/caseReport'
import { partyName } from '@/rules/checkObject'
import { paymentWords } from '@/rules/penaltySentence'
import { answer, num, page, refuse } from '../server/answer'
import { latestFirst } from '../server/now'
import { requireLookedAfter } from '../server/rights'
import { accounts } from './accounts'
import { liesIn } from './area'
import { caseGroups, caseNoOf, readCountedCase, sheetNumber, type CountedCase } from './case/counted'
import { PRODUCED, type SimpleCase } from './case/simple/cases'
import type { Investigation } from './case/investigations'
import { lawTypes } from './lawType'
import { units } from './units'
import { approvedSheet } from './workflow/sheets'

/** The monthly reports are written from the cases: one form for each that was filed or decided. */

const [SIMPLE, GENERAL] = [1, 2]
const [YES, NO] = [1, 2]
const INSPECTION = 5

const unknown = {
  illegalGains: '',
  illegalProperty: '',
  limitJob: '',
  isOther: '',
  infoPublicState: '',
  creditRepairState: '',
  remarks: '',
}

type Common = keyof ReturnType<typeof common> | 'reportFormMonth'
type Part = Omit<CaseReportForm, Common | keyof typeof unknown> & Partial<typeof unknown>

function ofSimple(one: SimpleCase, number: string): Part | undefined {
  if (one.page !== PRODUCED) return undefined
  const day = one.createTime.slice(0, 10)
  const paid = { 1: `${paymentWords.onTheSpot}罚款`, 2: paymentWords.reported }[one.paymentType]
  return {
    clueSources: one.checklistId ? INSPECTION : '',
    punishObject: partyName(one.simpleObjectVO),
    reportTime: one.createTime,
    filingTime: day,
    filingDocuNum: number,
    illegalBehavior: one.lawEhaviorName,
    punishProcedure: SIMPLE,
    punishDeciTime: one.makeTime.replace(/\D/g, '-').replace(/-$/, ''),
    punishDeciDocuNum: number,
    isWarning: one.isWarning,
    fineAmount: one.fineAmount,
    executeStateDesc: paid ?? '',
    closeCaseDate: one.litigantTime.slice(0, 10),
    isTransferSecurity: NO,
    isComplete: one.litigantSign ? YES : 0,
  }
}

function ofGeneral(one: Investigation, number: string): Part | undefined {
  const filing = approvedSheet(one.gpId, 'gp_filing')
  if (!filing) return undefined
  const decision = approvedSheet(one.gpId, 'gp_decision_approval')
  const closing = approvedSheet(one.gpId, 'gp_close_case')
  const [decisionNumber] = /[^\s》]+〔\d+〕\d+号/.exec(String(closing?.sheet.decisionWrit ?? '')) ?? []
  const penalty = String(closing?.sheet.decision ?? '')
  const [, fine] = /^罚款(?:人民币)?(\d+(?:\.\d+)?)元。?$/.exec(penalty) ?? []
  return {
    clueSources: one.checklistId ? INSPECTION : '',
    punishObject: partyName(one),
    reportTime: filing.approvedAt,
    filingTime: filing.approvedAt.slice(0, 10),
    filingDocuNum: number,
    illegalBehavior: one.ehaviorList.map((act) => act.lawEhaviorName).join('、'),
    punishProcedure: GENERAL,
    punishDeciTime: decision?.approvedAt.slice(0, 10) ?? '',
    punishDeciDocuNum: decisionNumber ?? sheetNumber(one, '罚', decision),
    isWarning: 0,
    fineAmount: fine ?? '',
    isOther: fine ? '' : penalty,
    executeStateDesc: String(closing?.sheet.closeCondition ?? ''),
    closeCaseDate: closing?.approvedAt.slice(0, 10) ?? '',
    isTransferSecurity: approvedSheet(one.gpId, 'gp_transfer_crime_examine') ? YES : NO,
    isComplete: closing ? YES : 0,
  }
}

function common({ shown, unitId, lawTypeCode, general, simple }: CountedCase) {
  const { createById } = (general ?? simple)!
  return {
    id: shown.id,
    companyName: units.get(unitId)?.name ?? '',
    reportPerson: accounts.get(createById)?.name ?? shown.informantName.split('、')[0],
    lawTypeCode,
    caseName: shown.caseName,
    casePersonNames: shown.informantName,
  }
}

function formOf(one: CountedCase): CaseReportForm | undefined {
  const number = caseNoOf(one)
  const part = one.general ? ofGeneral(one.general, number) : ofSimple(one.simple!, number)
  return part && { ...unknown, ...common(one), ...part, reportFormMonth: part.filingTime.slice(0, 7) }
}

/** By what a list is narrowed, for one case of thousands; nothing when there is no form of it. */
function filingDay({ general, simple }: CountedCase) {
  if (simple) return simple.page === PRODUCED ? simple.createTime : undefined
  return approvedSheet(general!.gpId, 'gp_filing')?.approvedAt
}

answer(caseReportApi.list, ({ params, user }) => {
  const { filingDocuNum = '', beginMonth, endMonth, punishProcedure, casePersonNames = '' } = params
  const unit = units.get(params.companyId || user.unitId)
  const { unitId, area } = requireLookedAfter(
    unit && { unitId: unit.id, area: unit.area },
    user,
    '单位不存在',
  )
  const isAsked = (id: string) =>
    id === unitId || (num(params.isIncludeSub) === YES && liesIn(units.get(id)!.area, area))
  const [number, person] = [filingDocuNum.trim(), casePersonNames.trim()]
  const isFound = (one: CountedCase) => {
    const day = isAsked(one.unitId) && one.shown.informantName.includes(person) && filingDay(one)
    if (!day) return false
    const month = day.slice(0, 7)
    return (
      (!beginMonth || month >= beginMonth) &&
      (!endMonth || month <= endMonth) &&
      (!number || caseNoOf(one).includes(number))
    )
  }
  // Few of many cases have a form: only these are put in order.
  const found = caseGroups({ generalOrSimple: punishProcedure }, user)
    .flatMap(({ cases }) => [...cases].filter(isFound))
    .sort((a, b) => latestFirst(a.createTime, b.createTime))
  return page(found, params, (one) => formOf(one)!)
})

answer(
  caseReportApi.detail,
  ({ params, user }) => formOf(readCountedCase(params.id, user)) ?? refuse('报表不存在'),
)
answer(caseReportApi.getLawTypeList, () => lawTypes)
