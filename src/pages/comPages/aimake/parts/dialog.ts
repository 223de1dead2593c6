import type { AiDialogRecord, AiFormItem } from '@/api/assistant'
import { isUnit } from '@/rules/checkObject'

/** What a dialog with the assistant shows, and where it goes on. */

export const GENERATION = 'aiOutput'
export const MODIFY = 'modify'

export interface Answer {
  /** What the officer reads; of forms and parties the record. */
  text: string | Record<string, unknown>
  data?: unknown
  /** He went past the question. */
  jump?: boolean
}

/** Names of two and three signs take the room of four. */
function spread(name: string) {
  const gap = { 2: '\u3000\u3000', 3: '\u2002' }[name.length] ?? ''
  return name.split('').join(gap)
}

const labelledLines = (rows: [name: string, value: unknown][]) =>
  rows.map(([name, value]) => `${spread(name)}：${String(value ?? '')}`).join('\n')

const enterpriseTypes = (codes: unknown) =>
  String(codes ?? '')
    .split(',')
    .map((code) => (code === '2' ? '经营' : '生产'))
    .join('、')

const partyLines = (party: Record<string, unknown>) =>
  isUnit(party as { enterpriseNature: number })
    ? labelledLines([
        ['企业名称', party.unitName],
        ['监管类别', party.supervisesTypeNames],
        ['企业类型', enterpriseTypes(party.enterpriseType)],
        ['信用代码', party.unitCreditCode],
        ['法人', party.unitLegalPerson],
        ['联系电话', party.unitMobile],
        ['所在地区', party.areaDesc],
        ['详细地址', party.unitAddress],
      ])
    : labelledLines([
        ['字号名称', party.personName],
        ['信用代码', party.personCreditCode],
        ['姓名', party.personUsername],
        ['性别', Number(party.personSex) === 1 ? '男' : '女'],
        ['民族', party.personNation],
        ['出生日期', party.personBirthday],
        ['身份证号', party.personIdcard],
        ['工作单位', party.personWork],
        ['所在地区', party.areaDesc],
        ['详细地址', party.personAddress],
        ['联系电话', party.personMobile],
        ['监管类别', party.supervisesTypeNames],
      ])

export function answerText(questionCode: string, { text, data }: Answer): string {
  if (typeof text !== 'string') {
    const items = text.item as AiFormItem[] | undefined
    if (!items) return partyLines(text)
    const filled = items.filter(({ model }) => text[model])
    return labelledLines((filled.length ? filled : items).map(({ name, model }) => [name, text[model]]))
  }
  // Its text is that of the button; the name was in the form, which has gone.
  const [name] = questionCode === 'illegalPerson' ? Object.values(data ?? {}) : []
  return String(name ?? text)
}

/** How a dialog that was left goes on: with what its last turn is still waiting for. */
export function stepToResume(
  turns: Pick<AiDialogRecord, 'aiRole' | 'questionCode' | 'branch' | 'contentJSONObject'>[],
) {
  const last = turns.at(-1)
  if (!last) return 'start'
  const { aiRole, questionCode, branch, contentJSONObject } = last
  const generates = questionCode === GENERATION
  if (aiRole !== 'user') {
    if (generates && String(contentJSONObject.text).includes('正在生成')) return 'generate'
    return questionCode === 'start' ? 'next' : 'wait'
  }
  // He was looking for an answer to change.
  if (branch === MODIFY && (generates || !questionCode)) return 'modify'
  return generates ? 'request' : 'next'
}
