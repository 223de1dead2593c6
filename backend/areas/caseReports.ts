import { caseReportApi, type CaseReportForm } from '@/api/caseReport'
import { partyName } from '@/rules/checkObject'
import { BY_BANK, PAID_ON_THE_SPOT } from '@/rules/penaltyClauses'
import { paymentWords } from '@/rules/penaltySentence'
import { answer, num, page, refuse } from '../server/answer'
import { requireUnitLooksAfter } from '../server/rights'
import { accounts } from './accounts'
import { liesIn } from './area'
import {
  caseNoOf,
  findCases,
  newestFirst,
  requireCountedCase,
  sheetNumber,
  type CountedCase,
} from './case/counted'
import { isProduced, type SimpleCase } from './case/simple/cases'
import type { Investigation } from './case/investigations'
import { lawTypes } from './lawType'
import { units } from './units'
import { approvedSheet } from './workflow/sheets'

/**
 * The monthly reports hold a form for each case that was filed, or decided on the spot. The forms are not
 * stored, but written from the cases.
 */

/** The values of `punishProcedure`. */
const SIMPLE = 1
const GENERAL = 2
/**
 * The values of fields that answer a question. Two fields have 0 in place of `NO`: `isWarning` without a warning,
 * and `isComplete` while the case is open.
 */
const YES = 1
const NO = 2
/** The source of a case that began with an inspection. */
const INSPECTION = 5

/** What the forms ask for and the records of a case don't hold. Only `isOther` is filled in for some cases. */
const emptyFields = {
  illegalGains: '',
  illegalProperty: '',
  limitJob: '',
  isOther: '',
  infoPublicState: '',
  creditRepairState: '',
  remarks: '',
}

type CommonField = keyof ReturnType<typeof commonFields> | 'reportFormMonth'
/** The fields that each of the two procedures fills in from records of its own. */
type ProcedureFields = Omit<CaseReportForm, CommonField | keyof typeof emptyFields> &
  Partial<typeof emptyFields>

/**
 * Nothing until the decision has been produced, with its facts and its number. From then on the case is reported, even
 * while its penalty is decided anew because the officer has chosen another act.
 */
function fieldsOfSimple(one: SimpleCase, number: string): ProcedureFields | undefined {
  if (!isProduced(one)) return undefined
  const day = one.createTime.slice(0, 10)
  const payment = {
    [PAID_ON_THE_SPOT]: `${paymentWords.onTheSpot}罚款`,
    [BY_BANK]: paymentWords.byBankInReport,
  }[one.paymentType]
  return {
    clueSources: one.checklistId ? INSPECTION : '',
    punishObject: partyName(one.simpleObjectVO),
    reportTime: one.createTime,
    filingTime: day,
    filingDocuNum: number,
    illegalBehavior: one.lawEhaviorName,
    punishProcedure: SIMPLE,
    // "2026年03月05日" becomes "2026-03-05".
    punishDeciTime: one.makeTime.replace(/\D/g, '-').replace(/-$/, ''),
    punishDeciDocuNum: number,
    isWarning: one.isWarning,
    fineAmount: one.fineAmount,
    executeStateDesc: payment ?? '',
    closeCaseDate: one.litigantTime.slice(0, 10),
    isTransferSecurity: NO,
    isComplete: one.litigantSign ? YES : 0,
  }
}

/** Nothing for a case whose filing isn't approved yet. */
function fieldsOfGeneral(one: Investigation, number: string): ProcedureFields | undefined {
  const filing = approvedSheet(one.gpId, 'gp_filing')
  if (!filing) return undefined
  const decision = approvedSheet(one.gpId, 'gp_decision_approval')
  const closing = approvedSheet(one.gpId, 'gp_close_case')
  const closeCondition = closing?.sheet.closeCondition
  // Beside any other choice, these words are left over, and the sheet doesn't show them.
  const otherCondition = closeCondition === '其他' ? closing?.sheet.closeConditionContent : ''
  // The sheet for closing a case names the decision by a typed text, such as "行政处罚决定书（东农（种子）罚〔2026〕3号）".
  // The number in it contains neither 书 nor 》, and doesn't begin with a bracket.
  const decisionName = String(closing?.sheet.decisionWrit ?? '')
  const [decisionNumber] = /[^\s》书（][^\s》书]*〔\d+〕\d+号/.exec(decisionName) ?? []
  const penalty = String(closing?.sheet.decision ?? '')
  // Only a penalty that is nothing but a fine is reported as an amount; any other is reported in its words.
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
    // In the numbers of documents, 罚 stands for the decision of a penalty.
    punishDeciDocuNum: decisionNumber ?? sheetNumber(one, '罚', decision),
    // A warning stands among the words of the penalty, in `isOther`.
    isWarning: 0,
    fineAmount: fine ?? '',
    isOther: fine ? '' : penalty,
    executeStateDesc: [closeCondition, otherCondition].filter(Boolean).join('：'),
    closeCaseDate: closing?.approvedAt.slice(0, 10) ?? '',
    isTransferSecurity: approvedSheet(one.gpId, 'gp_transfer_crime_examine') ? YES : NO,
    isComplete: closing ? YES : 0,
  }
}

/** `informantName` holds the officers, in spite of that name. */
const officerNamesOf = ({ shown }: CountedCase) => shown.informantName

function commonFields(one: CountedCase) {
  const { shown, unitId, lawTypeCode, general, simple } = one
  const { createById } = (general ?? simple)!
  const officerNames = officerNamesOf(one)
  return {
    id: shown.id,
    companyName: units.get(unitId)?.name ?? '',
    reportPerson: accounts.get(createById)?.name ?? officerNames.split('、')[0],
    lawTypeCode,
    caseName: shown.caseName,
    casePersonNames: officerNames,
  }
}

function formOf(one: CountedCase): CaseReportForm | undefined {
  const number = caseNoOf(one)
  const fields = one.general ? fieldsOfGeneral(one.general, number) : fieldsOfSimple(one.simple!, number)
  if (!fields) return undefined
  const reportFormMonth = fields.filingTime.slice(0, 7)
  return { ...emptyFields, ...commonFields(one), ...fields, reportFormMonth }
}

/**
 * The time by which a form falls into its month; nothing for a case without a form. Lists ask this of
 * thousands of cases, for which whole forms would take too long.
 */
function filingTime({ general, simple }: CountedCase) {
  if (simple) return isProduced(simple) ? simple.createTime : undefined
  return approvedSheet(general!.gpId, 'gp_filing')?.approvedAt
}

answer(caseReportApi.list, ({ params, user }) => {
  const { filingDocuNum = '', beginMonth, endMonth, punishProcedure, casePersonNames = '' } = params
  const unit = units.get(params.companyId || user.unitId) ?? refuse('单位不存在')
  requireUnitLooksAfter({ unitId: unit.id, area: unit.area }, user)
  const isAskedUnit = (id: string) =>
    id === unit.id || (num(params.isIncludeSub) === YES && liesIn(units.get(id)!.area, unit.area))
  const number = filingDocuNum.trim()
  const person = casePersonNames.trim()
  const fitsQuery = (one: CountedCase) => {
    if (!isAskedUnit(one.unitId) || !officerNamesOf(one).includes(person)) return false
    const month = filingTime(one)?.slice(0, 7)
    if (!month) return false
    return (
      (!beginMonth || month >= beginMonth) &&
      (!endMonth || month <= endMonth) &&
      (!number || caseNoOf(one).includes(number))
    )
  }
  // `generalOrSimple` and `punishProcedure` are two names for one thing: 1 for fines on the spot, 2 for investigations.
  const matches = newestFirst(findCases({ generalOrSimple: punishProcedure }, user).filter(fitsQuery))
  return page(matches, params, (one) => formOf(one)!)
})

answer(
  caseReportApi.detail,
  ({ params, user }) => formOf(requireCountedCase(params.id, user)) ?? refuse('报表不存在'),
)
answer(caseReportApi.getLawTypeList, () => lawTypes)
