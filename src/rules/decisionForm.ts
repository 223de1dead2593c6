import { isUnit, type PartyHalves } from './checkObject'
import {
  penaltyLines,
  penaltySentence,
  remedySentence,
  dayText,
  type Penalty,
  type Remedies,
} from './penaltySentence'
import type { Sentence } from './sentence'

/** The decision of a fine on the spot, as screen and paper lay it out. */

export const DECISION_NAME = '当场行政处罚决定书'
/** The `fileType` by which the signature page knows the decision. Other documents have theirs in `documentKinds`. */
export const DECISION_FILE_TYPE = 12

export interface FormCell {
  /** The paragraphs of the cell. */
  text: Sentence[]
  /** In hundredths of the form's width. */
  width: number
  /** The cell names what stands beside it. The unit's printed forms bear this text already. */
  label?: true
  /** How many rows the cell reaches over; one if missing. */
  rows?: number
}

type Party = PartyHalves & { enterpriseNature: number }

export interface Decision extends Penalty, Remedies {
  simpleObjectVO: Party
  illegalDesc: string
}

/**
 * Whether the officer has decided the penalty. `clauseBasis` is empty until then, and again once he chooses another
 * act. It isn't `basisClause`, the clauses on which the penalty rests.
 */
export const isDecided = ({ clauseBasis }: { clauseBasis: string }) => !!clauseBasis

/**
 * What of a decision is looked at before it is signed. A clause may stand as a text or in a list: the older form
 * lets officers type it or choose it.
 */
interface Signable extends Pick<Penalty, 'violateClause' | 'basisClause' | 'isWarning' | 'fineAmount'> {
  illegalDesc: string
  /** Empty until the penalty is decided. */
  clauseBasis: string
  violateClauseList: unknown[]
  basisClauseList: unknown[]
  discretionList: unknown[]
  personList: { lawNumber?: string }[]
  punishLocation: string
}

/** What a decision lacks. Nobody may sign or seal it before. */
function missingIn(decision: Signable) {
  const isPenaltyDecided = isDecided(decision)
  const hasViolation = decision.violateClause || decision.violateClauseList.length
  // A standard of discretion can be the only basis.
  const hasBasis = decision.basisClause || decision.basisClauseList.length || decision.discretionList.length
  const hasPenalty = Number(decision.isWarning) === 1 || decision.fineAmount

  const missing: { name: string; message: string }[] = []
  if (!decision.illegalDesc.trim()) missing.push({ name: '违法事实', message: '请输入违法事实' })
  if (!isPenaltyDecided) missing.push({ name: '处罚内容', message: '请先完成处罚内容' })
  if (isPenaltyDecided && !hasViolation) missing.push({ name: '违反条款', message: '请填写违反条款' })
  if (isPenaltyDecided && !hasBasis) missing.push({ name: '处罚依据', message: '请填写处罚依据' })
  if (isPenaltyDecided && !hasPenalty) missing.push({ name: '处罚种类', message: '请选择警告或罚款' })
  if (decision.personList.length < 2)
    missing.push({ name: '第二名执法人员', message: '至少选择两个执法人员' })
  if (!decision.punishLocation.trim()) missing.push({ name: '处罚地点', message: '请输入处罚地点' })
  return missing
}

/** What a decision lacks before it can be signed, as the officer is told; undefined if it lacks nothing. */
export const signingFault = (decision: Signable) => missingIn(decision).at(0)?.message

/**
 * The names of what a decision still lacks: all that keeps it from being signed, the certificate numbers of its officers,
 * and the party's identity or credit number. A decision can be signed without these numbers.
 */
export function blankFieldNames(decision: Signable & Decision) {
  const names = missingIn(decision).map(({ name }) => name)
  // The paper names two officers.
  if (decision.personList.slice(0, 2).some((officer) => !officer.lawNumber)) names.push('执法证件号')
  const party = decision.simpleObjectVO
  if (isUnit(party)) {
    if (!party.unitCreditCode) names.push('当事人统一社会信用代码')
  } else if (!party.personIdcard) names.push('当事人身份证号')
  return names
}

const label = (text: string, width: number, rows?: number): FormCell => ({
  text: [text],
  width,
  label: true,
  ...(rows && { rows }),
})

/** The rows about the party: four for a person, three for a unit. Those of the other kind are filled with "/". */
function partyRows(party: Party): FormCell[][] {
  // A "/" says that the party has no such thing. Until there is a party, all cells stay open.
  const ifEmpty = party.enterpriseNature ? '/' : ''
  const value = (text: string, width: number): FormCell => ({ text: [text || ifEmpty], width })
  const ofPerson = (text: string) => (isUnit(party) ? '' : text)
  const ofUnit = (text: string) => (isUnit(party) ? text : '')
  const sex = { 1: '男', 2: '女' }[party.personSex] ?? ''
  return [
    [
      label('当事人', 6, 7),
      label('个人或个体工商户', 10, 4),
      label('姓名', 9),
      value(ofPerson(party.personUsername), 15),
      label('性别', 7),
      value(ofPerson(sex), 7),
      label('民族', 7),
      value(ofPerson(party.personNation), 9),
      label('出生日期', 10),
      value(ofPerson(dayText(party.personBirthday)), 20),
    ],
    [
      label('身份证（其他有效证件号码）', 18),
      value(ofPerson(party.personIdcard), 29),
      label('工作单位和职务', 14),
      value(ofPerson(party.personWork), 23),
    ],
    [
      label('住所', 18),
      value(ofPerson(party.personAddress), 29),
      label('联系电话', 14),
      value(ofPerson(party.personMobile), 23),
    ],
    [
      label('字号名称', 14),
      value(ofPerson(party.personName), 25),
      label('统一社会信用代码（注册码）', 18),
      value(ofPerson(party.personCreditCode), 27),
    ],
    [
      label('单位', 10, 3),
      label('名称', 14),
      value(ofUnit(party.unitName), 25),
      label('统一社会信用代码', 18),
      value(ofUnit(party.unitCreditCode), 27),
    ],
    [
      label('法定代表人（负责人）', 14),
      value(ofUnit(party.unitLegalPerson), 25),
      label('联系电话', 18),
      value(ofUnit(party.unitMobile), 27),
    ],
    [label('住所', 14), value(ofUnit(party.unitAddress), 70)],
  ]
}

/** `penaltyToTick` replaces the sentences about the penalty on the unit's printed forms, which offer all choices. */
export function decisionRows(decision: Decision, penaltyToTick?: Sentence[]): FormCell[][] {
  const nature = decision.simpleObjectVO.enterpriseNature
  const penalty = penaltyToTick ?? [penaltySentence(decision, nature), ...penaltyLines(decision)]
  const row = (name: string, text: Sentence[]): FormCell[] => [label(name, 16), { text, width: 84 }]
  return [
    ...partyRows(decision.simpleObjectVO),
    row('违法事实', [decision.illegalDesc]),
    row('处罚依据及种类等', penalty),
    row('告知事项', [remedySentence(decision, nature)]),
  ]
}
