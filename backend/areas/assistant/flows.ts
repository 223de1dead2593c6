import type { AiButton, AiFormItem, AiModule } from '@/api/assistant'

/** The questions that lead to a text, in their order; the app knows by its code how each is answered. */
export interface FlowQuestion {
  id: string
  code: string
  text: string
  /** How the answer is called in the instruction to the model, and where answers are changed. */
  name: string
  buttons?: AiButton[]
  form?: AiFormItem[]
}

export const skip: AiButton = { code: '_ai_jump', name: '跳过' }
const submit = (name = '确定'): AiButton => ({ code: '_ai_submit', name })
const line = (name: string, model: string): AiFormItem => ({
  type: 'input',
  name,
  model,
  options: { defaultValue: '' },
})

export const VERSION = '1'

export const flows: Partial<
  Record<AiModule, { greeting: string; order: string; questions: FlowQuestion[] }>
> = {
  gp_onsite: {
    greeting: '您好，我是您的智能助手Zavrin。请回答几个问题，我会为您写出违法事实。',
    order: '请写出违法事实',
    questions: [
      {
        id: 'behavior',
        code: 'behavior',
        name: '违法行为',
        text: '当事人有什么违法行为？',
        buttons: [submit('选择违法行为')],
      },
      {
        id: 'address',
        code: 'address',
        name: '处罚地点',
        text: '处罚地点在哪里？',
        buttons: [submit()],
        form: [line('处罚地点', 'punishLocation')],
      },
      {
        id: 'goods',
        code: 'goods',
        name: '涉案产品',
        text: '涉及什么产品？',
        buttons: [{ code: '_ai_goods', name: '选择产品' }, skip],
      },
      { id: 'supplement', code: 'supplement', name: '补充说明', text: '还有什么要补充？', buttons: [skip] },
    ],
  },
  gp_proof_siterecord: {
    greeting: '您好，我是您的智能助手Zavrin。请回答几个问题，我会为您写出现场情况。',
    order: '请写出现场情况',
    questions: [
      {
        id: 'currentTime',
        code: 'currentTime',
        name: '检查时间',
        text: '什么时候到达现场？',
        buttons: [submit(), skip],
        form: [
          { type: 'date', name: '检查时间', model: 'time', options: { type: 'date', defaultValue: '' } },
        ],
      },
      {
        id: 'illegalAddress',
        code: 'illegalAddress',
        name: '现场地点',
        text: '现场在哪里？',
        buttons: [submit()],
        form: [line('违法地点', 'address')],
      },
      {
        id: 'goodsPosition',
        code: 'goodsPosition',
        name: '物品位置',
        text: '涉案物品放在什么位置？',
        buttons: [skip],
      },
      { id: 'evidence', code: 'evidence', name: '现场所见', text: '在现场看到了什么？' },
      { id: 'supplement', code: 'supplement', name: '补充说明', text: '还有什么要补充？', buttons: [skip] },
    ],
  },
}
