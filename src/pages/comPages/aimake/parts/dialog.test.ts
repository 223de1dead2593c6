/*
 * Checks how a dialog with the assistant resumes, and how its answers are stored and shown. The
 * first table gives `stepToResume` a single last turn. The form test sends choices through
 * `readAssistantForm` and `assistantAnswer`, reads the result back, and words it with
 * `answerText`. The last table covers plain words, a name taken from `data`, and the records of a
 * unit and a person.
 */
import { expect, test } from 'vitest'
import type { AiFormItem } from '@/api/assistant'
import { assistantAnswer, readAssistantForm } from '@/components/form/server/assistantForm'
import { PERSON, UNIT } from '@/rules/checkObject'
import { stepToResume, answerText } from './dialog'

// The last turn of the dialog: who spoke, the code of the question, the text, and the branch if it isn't "master".
test.each([
  ['nothing was said', undefined, 'start'],
  ['the assistant only greeted', ['sys', 'start', '您好'], 'next'],
  ['a question waits', ['sys', 'goods', '涉及什么产品？'], 'wait'],
  ['a question was answered', ['user', 'goods', '跳过'], 'next'],
  ['an answer was changed', ['user', 'goods', '跳过', 'modify'], 'next'],
  ['the officer was looking for an answer to change', ['user', 'aiOutput', '修改信息', 'modify'], 'modify'],
  ['the officer had chosen the answer to change', ['user', '', '处罚地点', 'modify'], 'modify'],
  ['the text was never written', ['sys', 'aiOutput', '正在生成，请稍后...'], 'generate'],
  ['the text stands', ['sys', 'aiOutput', '经查'], 'wait'],
  ['a request got no answer', ['user', 'aiOutput', '精简', 'bigmodel'], 'request'],
])('a dialog goes on where it was left: %s', (_, turn, expected) => {
  const [aiRole, questionCode, text, branch = 'master'] = turn ?? []
  const last = { aiRole: aiRole!, questionCode: questionCode!, branch, contentJSONObject: { text: text! } }
  // An empty list is the only input that yields "start".
  expect(stepToResume(turn ? [last] : [])).toBe(expected)
})

/**
 * The label differs from `model` by 项, so an answer keyed by the label would fail the test.
 */
const item = (type: AiFormItem['type'], model: string, options: AiFormItem['options']): AiFormItem => ({
  type,
  name: `${model}项`,
  model,
  options,
})
const choices = ['甲', '乙', '丙'].map((value) => ({ value }))

test('the answers to a form are named by the `model` of each item, and the form opens again as it was', () => {
  const items = [
    item('input', '数量', { defaultValue: '20袋' }),
    item('checkbox', '方式', { defaultValue: ['true', 'false', 'true'], options: choices }),
    item('select', '类型', { options: choices }),
    item('select', '另一类型', { defaultValue: '', options: choices }),
    item('date', '期间', { type: 'daterange', defaultValue: ['2026-01-01', '2026-02-01'] }),
    item('date', '另一期间', { type: 'daterange', defaultValue: '' }),
  ]
  /** What the officer chooses, for 类型 the second choice. The other fields stay as they are. */
  const chosen: Record<string, unknown> = { 方式: ['丙'], 类型: 1 }
  const fields = readAssistantForm(items).map((field) => ({
    ...field,
    value: chosen[field.key] ?? field.value,
  }))
  const answer = assistantAnswer(items, fields)
  // 类型 was set to the index 1 and is answered by its word, 乙. The two days of a range are joined
  // by 至.
  expect(answer).toMatchObject({ 数量: '20袋', 方式: '丙', 类型: '乙', 期间: '2026-01-01至2026-02-01' })
  // The select with an empty default has no choice, so its answer is undefined and not an empty
  // text.
  expect(answer).toHaveProperty('另一类型', undefined)
  // `answer.item` carries the items with what was filled in, so reading them again must give the
  // same fields, down to the index 1 for 类型.
  expect(readAssistantForm(answer.item)).toEqual(fields)
  // Labels of three letters are widened to the width of four.
  expect(answerText('buy', { text: answer }).split('\n').slice(0, 2)).toEqual([
    '数\u2002量\u2002项：20袋',
    '方\u2002式\u2002项：丙',
  ])
})

test.each([
  ['goods', { text: '跳过', data: {} }, /^跳过$/],
  ['illegalPerson', { text: '确定', data: { litigantName: '陆耕原' } }, /^陆耕原$/],
  [
    'litigant',
    { text: { enterpriseNature: UNIT, unitName: '禾田', enterpriseType: '2' } },
    /^企业名称：禾田\n.*\n企业类型：经营\n/,
  ],
  [
    'litigant',
    { text: { enterpriseNature: PERSON, personUsername: '陆耕原', personSex: '2' } },
    /姓　　名：陆耕原\n性　　别：女\n/,
  ],
])('the answer to %s is shown as the officer gave it', (code, answer, expected) => {
  // The `.*` in the unit's pattern spans the row 监管类别, which is printed even without a value.
  expect(answerText(code, answer)).toMatch(expected)
})
