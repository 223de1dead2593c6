import { isUnit } from './checkObject'
import {
  penaltyLines,
  penaltySentence,
  remedySentence,
  writtenDay,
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

interface Party {
  enterpriseNature: number
  personUsername: string
  personName: string
  personSex: string
  personNation: string
  personBirthday: string
  personIdcard: string
  personWork: string
  personAddress: string
  personMobile: string
  personCreditCode: string
  unitName: string
  unitCreditCode: string
  unitLegalPerson: string
  unitMobile: string
  unitAddress: string
}

export interface Decision extends Penalty, Remedies {
  simpleObjectVO: Party
  illegalDesc: string
}

interface Signable {
  personList: unknown[]
  punishLocation: string
}

/** Without these nobody may sign or seal a decision. */
export const signingFault = ({ personList, punishLocation }: Signable): string | undefined => {
  if (personList.length < 2) return '至少选择两个执法人员'
  if (!punishLocation.trim()) return '请输入处罚地点'
}

/** What its paper would leave blank, by name. */
export function blanksOf({
  clauseBasis,
  violateClause,
  basisClause,
  discretion,
  isWarning,
  fineAmount,
  illegalDesc,
  personList,
  punishLocation,
  simpleObjectVO: party,
}: Signable & Decision & { clauseBasis: string }) {
  const identity = isUnit(party) ? party.unitCreditCode : party.personIdcard
  return [
    !illegalDesc.trim() && '违法事实',
    !clauseBasis && '处罚内容',
    !!clauseBasis && !violateClause && '违反条款',
    !!clauseBasis && !basisClause && !discretion && '处罚依据',
    !!clauseBasis && Number(isWarning) !== 1 && !fineAmount && '处罚种类',
    personList.length < 2 && '第二名执法人员',
    !punishLocation.trim() && '处罚地点',
    !identity && (isUnit(party) ? '当事人统一社会信用代码' : '当事人身份证号'),
  ].filter((one) => one !== false)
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
      value(ofPerson(writtenDay(party.personBirthday)), 20),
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
