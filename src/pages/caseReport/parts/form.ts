/*
 * Turns a case report into sections of labelled fields for display. `sectionsOf` builds the
 * sections on the report and the case, and appends the constant ones on penalty and follow-up once
 * the case is closed. A field either names a property of the form or computes its text from the
 * form, for instance the word for a stored code. Codes may be numbers or texts, so they go through
 * `Number` before use.
 */
import type { CaseReportForm } from '@/api/caseReport'
import type { LawType } from '@/api/lawType'
import type { Section } from '@/components/lookup/kinds'
import { isEmpty } from '@/utils/dataTool'

type Form = Partial<CaseReportForm>

/** Yes is stored as 1 or "1". */
const isYes = (value: unknown) => Number(value) === 1
/** The word that a code from 1 on stands for. */
const wordOfCode = (value: unknown, ...words: string[]) => (isEmpty(value) ? '' : words[Number(value) - 1])

/**
 * Puts the warning first and the others in the order of `amounts`. A warning with a fine of 200
 * gives ✓ 警告 and ✓ 罚款 200元; a form without penalties gives an empty list.
 */
export function penaltyLines(form: Form) {
  const amounts: [string, unknown, string?][] = [
    ['罚款', form.fineAmount, '元'],
    ['没收违法所得', form.illegalGains, '元'],
    ['没收非法财物', form.illegalProperty],
    ['限制从业', form.limitJob],
    // In spite of its name, `isOther` is a text.
    ['其他', form.isOther],
  ]
  return [
    ...(isYes(form.isWarning) ? ['✓ 警告'] : []),
    ...amounts
      // `isEmpty` takes the number 0 for empty, but not the text "0".
      .filter(([, value]) => !isEmpty(value) && value !== '0')
      .map(([name, value, unit = '']) => `✓ ${name} ${String(value)}${unit}`),
  ]
}

const sectionsOfClosedCases: Section<Form>[] = [
  {
    heading: '处罚信息',
    fields: [
      { label: '处罚程序', value: (one) => wordOfCode(one.punishProcedure, '简易', '一般') },
      { label: '处罚决定书下达时间', value: 'punishDeciTime' },
      { label: '处罚决定文书号', value: 'punishDeciDocuNum' },
      { label: '处罚情况', value: (one) => penaltyLines(one).join('\n') },
      { label: '执行情况', value: 'executeStateDesc' },
      { label: '结案日期', value: 'closeCaseDate' },
      { label: '办案人员', value: 'casePersonNames' },
    ],
  },
  {
    heading: '其他',
    fields: [
      { label: '是否移送公安机关', value: (one) => wordOfCode(one.isTransferSecurity, '是', '否') },
      { label: '信息公开情况', value: 'infoPublicState' },
      { label: '信用修复情况', value: 'creditRepairState' },
      { label: '备注', value: 'remarks' },
    ],
  },
]

/** Only a closed case has a penalty, and what followed from it. */
export function sectionsOf(form: Form, lawTypes: LawType[]): Section<Form>[] {
  // Decides both the text of 是否结案 and whether the closing sections follow, so the two can't
  // disagree.
  const isClosed = isYes(form.isComplete)
  return [
    {
      heading: '填报信息',
      fields: [
        { label: '填报单位', value: 'companyName', empty: '' },
        { label: '填报人', value: 'reportPerson', empty: '' },
        { label: '填报时间', value: 'reportTime', empty: '' },
      ],
    },
    {
      heading: '案件信息',
      fields: [
        {
          label: '案件类别',
          // `Number('')` is 0, so without the `isEmpty` check a missing code could match a law
          // type whose code is 0. An unknown code finds nothing and yields undefined.
          value: ({ lawTypeCode }) =>
            lawTypes.find(({ code }) => !isEmpty(lawTypeCode) && Number(code) === Number(lawTypeCode))
              ?.shortName,
        },
        {
          label: '线索来源',
          // The order of the words is the coding: 3 picks the third, 市长热线.
          value: (one) =>
            wordOfCode(one.clueSources, '群众举报', '线索移送', '市长热线', '上级交办', '执法检查'),
        },
        { label: '案件名称', value: 'caseName' },
        { label: '处罚对象', value: 'punishObject' },
        { label: '立案时间', value: 'filingTime' },
        { label: '立案文书号', value: 'filingDocuNum' },
        { label: '主要违法行为', value: 'illegalBehavior' },
        { label: '是否结案', value: () => (isClosed ? '是' : '否') },
      ],
    },
    ...(isClosed ? sectionsOfClosedCases : []),
  ]
}
