import type { AiDialogRecord, AiFormItem } from '@/api/assistant'
import { isUnit } from '@/rules/checkObject'

/** How answers to the assistant are shown, and how a dialog with it goes on after a pause. */

/** The `questionCode` of the text that the model writes, and of what the officer says about it. */
export const GENERATION = 'aiOutput'
/** The `branch` on which the officer changes an earlier answer. */
export const MODIFY = 'modify'

/** Until the model has written its text, the back end answers a sentence with these words in its place. */
const WAITING_WORDS = '正在生成'

/** The officer's answer to a question. */
export interface Answer {
  /** The words that he reads. For a form or a party it is the record, which `answerText` puts into words. */
  text: string | Record<string, unknown>
  /** What he chose or filled in. */
  data?: unknown
  /** He skipped the question. */
  jump?: boolean
}

/** Widens a label of two or three signs to the width of four, so that the lines below each other are aligned. */
function alignedLabel(name: string) {
  const gap = { 2: '\u3000\u3000', 3: '\u2002' }[name.length] ?? ''
  return name.split('').join(gap)
}

const labelledLines = (rows: [name: string, value: unknown][]) =>
  rows.map(([name, value]) => `${alignedLabel(name)}：${String(value ?? '')}`).join('\n')

const enterpriseTypesText = (codes: unknown) =>
  String(codes ?? '')
    .split(',')
    .map((code) => (code === '2' ? '经营' : '生产'))
    .join('、')

/** The form of a party requires a sex and a type of business, so neither is missing here. */
const partyText = (party: Record<string, unknown>) =>
  isUnit(party as { enterpriseNature: number })
    ? labelledLines([
        ['企业名称', party.unitName],
        ['监管类别', party.supervisesTypeNames],
        ['企业类型', enterpriseTypesText(party.enterpriseType)],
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

/** The answer as the officer reads it in the dialog. */
export function answerText(questionCode: string, { text, data }: Answer): string {
  if (typeof text !== 'string') {
    // The answer to a form holds the form's items beside their values. The answer that names a party has none.
    const items = text.item as AiFormItem[] | undefined
    if (!items) return partyText(text)
    const filledItems = items.filter(({ model }) => text[model])
    const shownItems = filledItems.length ? filledItems : items
    return labelledLines(shownItems.map(({ name, model }) => [name, text[model]]))
  }
  if (questionCode !== 'illegalPerson') return text
  // This question asks only for a party's name, which is the one value in `data`. `text` holds the words of the tapped
  // button.
  const [name] = Object.values(data ?? {})
  return String(name ?? text)
}

/**
 * What has to happen when the officer comes back to a dialog, told from its last turn:
 * - "start": nothing was said yet
 * - "next": the back end is to be asked for the next question
 * - "wait": a question or a finished text waits for the officer
 * - "generate": the text was never written
 * - "request": the model hasn't answered the officer's request
 * - "modify": he wants to change an answer, and is to choose which one, even if he had already chosen
 */
export function stepToResume(
  turns: Pick<AiDialogRecord, 'aiRole' | 'questionCode' | 'branch' | 'contentJSONObject'>[],
) {
  const last = turns.at(-1)
  if (!last) return 'start'
  const { aiRole, questionCode, branch, contentJSONObject } = last
  const isAboutText = questionCode === GENERATION
  if (aiRole !== 'user') {
    if (isAboutText && String(contentJSONObject.text).includes(WAITING_WORDS)) return 'generate'
    return questionCode === 'start' ? 'next' : 'wait'
  }
  if (branch === MODIFY) {
    // Below the finished text he has asked to change an answer.
    const hasAskedToChange = isAboutText
    // The turn in which he chose an answer holds only the words of its button, not the question. So he chooses again.
    const hasChosenAnswer = !questionCode
    if (hasAskedToChange || hasChosenAnswer) return 'modify'
    // Any other turn is taken for the changed answer itself, and the next question follows. If he asked for a change
    // while a question was open, that turn looks the same, so it is taken for an answer, too.
  }
  return isAboutText ? 'request' : 'next'
}
