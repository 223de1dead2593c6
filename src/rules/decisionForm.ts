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

export interface FormCell {
  /** Paragraphs, or one. */
  text: Sentence[]
  /** In hundredths of the form. */
  width: number
  /** Printed on the form already. */
  label?: true
  /** How many rows it reaches over. */
  rows?: number
}

type Party = PartyHalves & { enterpriseNature: number }

export interface Decision extends Penalty, Remedies {
  simpleObjectVO: Party
  illegalDesc: string
}

/** The older form either types a clause or chooses it. */
interface Signable extends Pick<Penalty, 'violateClause' | 'basisClause' | 'isWarning' | 'fineAmount'> {
  illegalDesc: string
  /** Empty until the penalty was decided. */
  clauseBasis: string
  violateClauseList: unknown[]
  basisClauseList: unknown[]
  discretionList: unknown[]
  personList: unknown[]
  punishLocation: string
}

/** Nobody may sign or seal a decision that lacks one of these: its name, and what the officer is asked for. */
function lackedBy(one: Signable) {
  const isDecided = !!one.clauseBasis
  const isBased = one.basisClause || one.basisClauseList.length || one.discretionList.length
  return [
    !one.illegalDesc.trim() && ['违法事实', '请输入违法事实'],
    !isDecided && ['处罚内容', '请先完成处罚内容'],
    isDecided && !one.violateClause && !one.violateClauseList.length && ['违反条款', '请填写违反条款'],
    isDecided && !isBased && ['处罚依据', '请填写处罚依据'],
    isDecided && Number(one.isWarning) !== 1 && !one.fineAmount && ['处罚种类', '请选择警告或罚款'],
    one.personList.length < 2 && ['第二名执法人员', '至少选择两个执法人员'],
    !one.punishLocation.trim() && ['处罚地点', '请输入处罚地点'],
  ].filter((lack) => lack !== false)
}

export const signingFault = (decision: Signable) => lackedBy(decision).at(0)?.[1]

/** What its paper would leave blank, by name. */
export function blankFieldNames(decision: Signable & Decision) {
  const { simpleObjectVO: party } = decision
  const identity = isUnit(party) ? party.unitCreditCode : party.personIdcard
  return [
    ...lackedBy(decision).map(([name]) => name),
    ...(identity ? [] : [isUnit(party) ? '当事人统一社会信用代码' : '当事人身份证号']),
  ]
}

const label = (text: string, width: number, rows?: number): FormCell => ({
  text: [text],
  width,
  label: true,
  ...(rows && { rows }),
})

function partyRows(party: Party): FormCell[][] {
  // A line for what the party isn't, or hasn't, says so; without a party all are still open.
  const none = party.enterpriseNature ? '/' : ''
  const value = (text: string, width: number): FormCell => ({ text: [text || none], width })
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

/** `penalty`: what is decided, where the form offers it in other words. */
export function decisionRows(decision: Decision, penalty?: Sentence[]): FormCell[][] {
  const nature = decision.simpleObjectVO.enterpriseNature
  const told = (name: string, text: Sentence[]): FormCell[] => [label(name, 16), { text, width: 84 }]
  return [
    ...partyRows(decision.simpleObjectVO),
    told('违法事实', [decision.illegalDesc]),
    told('处罚依据及种类等', penalty ?? [penaltySentence(decision, nature), ...penaltyLines(decision)]),
    told('告知事项', [remedySentence(decision, nature)]),
  ]
}
