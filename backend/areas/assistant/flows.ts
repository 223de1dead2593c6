import type { AiButton, AiFormItem, AiModule } from '@/api/assistant'
import { rowForms } from '../case/simple/forms'

/** A question that the assistant asks before it writes a text. */
export interface FlowQuestion {
  /** Each id needs an entry in the app's `answerKinds`, which says how the officer answers. */
  id: string
  text: string
  /** The heading of the answer in the instruction to the model, and in the list of answers to change. */
  name: string
  buttons?: AiButton[]
  form?: AiFormItem[]
  /** The app unlocks its text box for this question. Its entry in `answerKinds` has to be `typed`, too. */
  typed?: true
  /** Law types: only their cases are asked this question. Without any, all cases are. */
  types?: string[]
  /** The id of another question: this one is only asked if that one was answered and not skipped. */
  after?: string
}

const skip: AiButton = { code: '_ai_jump', name: '跳过' }
const answerButton = (name = '确定'): AiButton => ({ code: '_ai_submit', name })

// Codes of law types, for the `types` of the questions.
const MACHINERY = ['8']
const FISHING = ['9']
const PRODUCTS = ['1', '2', '3', '4', '5', '6', '7', '10', '11']

/** A field of a question's form. The answer carries its value under the name `model`. */
const item = (
  name: string,
  model: string,
  type: AiFormItem['type'] = 'input',
  options: AiFormItem['options'] = {},
): AiFormItem => ({ type, name, model, options: { defaultValue: '', ...options } })
const day = (name: string, model: string, type: 'date' | 'daterange' = 'date') =>
  item(name, model, 'date', { type })
const oneOf = (name: string, model: string, ...options: string[]) =>
  item(name, model, 'radio', { options: options.map((value) => ({ value })) })

/** The form for a licence has the same fields that text recognition reads from its photo. */
const licenceForm = (kind: '驾驶证' | '行驶证' | '捕捞证') =>
  rowForms[kind].map(({ key, name, type, options = [], range }) => {
    if (type === 'date') return day(name, key, range ? 'daterange' : 'date')
    const control = type === 'radio' || type === 'checkbox' || type === 'select' ? type : 'input'
    return item(name, key, control, options.length ? { options: options.map((value) => ({ value })) } : {})
  })

// Questions that both of the `flows` below ask.

const time: FlowQuestion = {
  id: 'currentTime',
  name: '检查时间',
  text: '什么时候到达现场？',
  buttons: [answerButton(), skip],
  form: [day('检查时间', 'time')],
}
const officers: FlowQuestion = {
  id: 'lawUser',
  name: '执法人员',
  text: '哪些执法人员参加了检查？',
  buttons: [answerButton('选择执法人员'), skip],
}
/** About products, machines and boats: a case is asked only those questions that belong to its law type. */
const questionsForLawTypes: FlowQuestion[] = [
  {
    id: 'goods',
    name: '涉案产品',
    text: '涉及什么产品？',
    buttons: [{ code: '_ai_goods', name: '选择产品' }, skip],
    types: PRODUCTS,
  },
  {
    id: 'buy',
    name: '进货情况',
    text: '产品是怎样购进的？',
    buttons: [answerButton(), skip],
    form: [
      day('进货日期', 'buyTime'),
      item('进货数量', 'buyNumber'),
      item('进货价格', 'buyPrice'),
      oneOf('进货凭证', 'buyProof', '有', '无'),
    ],
    after: 'goods',
  },
  {
    id: 'sale',
    name: '销售情况',
    text: '产品是怎样销售的？',
    buttons: [answerButton(), skip],
    form: [
      day('销售时间', 'saleTime', 'daterange'),
      item('销售数量', 'saleNumber'),
      item('销售价格', 'salePrice'),
      item('销售方式', 'saleWay', 'checkbox', {
        options: ['门店', '网络', '送货上门'].map((value) => ({ value })),
      }),
    ],
    after: 'goods',
  },
  {
    id: 'driverLicense',
    name: '驾驶证',
    text: '驾驶证上写着什么？',
    buttons: [answerButton(), skip],
    form: licenceForm('驾驶证'),
    types: MACHINERY,
  },
  {
    id: 'farmMachinery',
    name: '农业机械',
    text: '涉及什么农业机械？',
    buttons: [answerButton(), skip],
    form: licenceForm('行驶证'),
    types: MACHINERY,
  },
  {
    id: 'fishingBoat',
    name: '渔船',
    text: '涉及什么渔船？',
    buttons: [answerButton(), skip],
    form: licenceForm('捕捞证'),
    types: FISHING,
  },
  {
    id: 'fishingTool',
    name: '渔具',
    text: '使用了什么渔具？',
    buttons: [skip],
    typed: true,
    types: FISHING,
  },
  {
    id: 'fishingHarvest',
    name: '渔获物',
    text: '捕到了什么，有多少？',
    buttons: [skip],
    typed: true,
    types: FISHING,
  },
]
const supplement: FlowQuestion = {
  id: 'supplement',
  name: '补充说明',
  text: '还有什么要补充？',
  buttons: [skip],
  typed: true,
}

/** The app sends this back with each answer. There is only one version of the questions. */
export const FLOW_VERSION = '1'

/** Tells the model how to write the text that it makes of the answers. */
const writingInstruction = (what: string) =>
  `输出要求：1.整理成一段语句通顺的${what}；2.内容不变；3.直接输出内容`

/** The questions for the facts of a fine on the spot (`gp_onsite`), and for the text of a record on site. */
export const flows: Partial<
  Record<AiModule, { greeting: string; writingInstruction: string; questions: FlowQuestion[] }>
> = {
  gp_onsite: {
    greeting: '您好，我是您的智能助手Zavrin。请回答几个问题，我会为您写出违法事实。',
    writingInstruction: writingInstruction('违法事实'),
    questions: [
      time,
      {
        id: 'address',
        name: '处罚地点',
        text: '处罚地点在哪里？',
        buttons: [answerButton()],
        form: [item('处罚地点', 'punishLocation')],
      },
      officers,
      {
        id: 'litigant',
        name: '当事人',
        text: '当事人是谁？',
        buttons: [{ code: '_ai_litigant', name: '录入当事人' }, skip],
      },
      {
        id: 'behavior',
        name: '违法行为',
        text: '当事人有什么违法行为？',
        buttons: [answerButton('选择违法行为')],
        typed: true,
      },
      {
        id: 'legalProvision',
        name: '违法条款',
        text: '违反了哪些条款？',
        buttons: [answerButton('选择违法条款')],
        typed: true,
      },
      ...questionsForLawTypes,
      supplement,
    ],
  },
  gp_proof_siterecord: {
    greeting: '您好，我是您的智能助手Zavrin。请回答几个问题，我会为您写出现场情况。',
    writingInstruction: writingInstruction('现场情况'),
    questions: [
      time,
      {
        id: 'illegalAddress',
        name: '现场地点',
        text: '现场在哪里？',
        buttons: [answerButton()],
        form: [item('违法地点', 'place')],
      },
      {
        id: 'place',
        name: '场所',
        text: '检查的是什么场所？',
        buttons: [skip],
        typed: true,
      },
      officers,
      {
        id: 'illegalPerson',
        name: '当事人',
        text: '当事人是谁？',
        buttons: [answerButton(), skip],
        form: [item('当事人', 'litigantName')],
      },
      {
        id: 'certificateInfo',
        name: '证照',
        text: '当事人出示了哪些证照？',
        buttons: [skip],
        typed: true,
      },
      ...questionsForLawTypes,
      {
        id: 'fullUnitName',
        name: '供货单位',
        text: '供货单位的全称是什么？',
        buttons: [skip],
        typed: true,
        after: 'goods',
      },
      {
        id: 'goodsPosition',
        name: '物品位置',
        text: '涉案物品放在什么位置？',
        buttons: [skip],
        typed: true,
        after: 'goods',
      },
      { id: 'evidence', name: '现场所见', text: '在现场看到了什么？', typed: true },
      supplement,
    ],
  },
}

/** Some questions depend on the answers given so far. */
export const questionsToAsk = (
  questions: FlowQuestion[],
  lawTypeCode: string,
  answers: Map<string, { jump?: boolean }>,
) =>
  questions.filter(({ types, after }) => {
    if (types && !types.includes(lawTypeCode)) return false
    if (!after) return true
    const earlierAnswer = answers.get(after)
    const wasSkipped = !!earlierAnswer?.jump
    return !!earlierAnswer && !wasSkipped
  })
