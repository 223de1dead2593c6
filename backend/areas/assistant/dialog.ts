import {
  aiDialogApi,
  type AiButton,
  type AiDialogRecord,
  type AiFormItem,
  type AiHistoryDay,
  type AiModule,
} from '@/api/assistant'
import type { CaseParty } from '@/api/case/investigation'
import { partyName } from '@/rules/checkObject'
import { escapeHtml } from '@/rules/escapeHtml'
import { dayText } from '@/rules/penaltySentence'
import { answer, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import type { CaseInfo } from '../case/caseInfo'
import { siteRecords } from '../case/siteRecords'
import { questionsToAsk, flows, FLOW_VERSION, type FlowQuestion } from './flows'
import { saveTurn, subjectOf, textOf, turnsAbout, type StoredTurn } from './turns'

type Asked = Parameters<typeof turnsAbout>[0] & { aiGroup?: string }

const dialog = (asked: Asked, user: Account) =>
  turnsAbout(asked, user).filter((turn) => turn.aiGroup === asked.aiGroup)

const wordsOf = ({ text }: ReturnType<typeof textOf>) =>
  typeof text === 'string' ? text : partyName(text as unknown as CaseParty)

/** What a dialog is about, in one line of HTML: its answers, or else the first thing that the officer said. */
function titleOf(said: StoredTurn[]) {
  const answers = said.filter((turn) => isAnswer(turn) && !turn.jump)
  const questions = flows[said[0].aiModule]?.questions
  const words = (answers.length ? answers : said.slice(0, 1)).map((turn) => {
    const question = questions?.find((one) => one.id === turn.questionId)
    return spoken(question, turn)
  })
  return escapeHtml(words.filter(Boolean).join('，').replace(/\s+/g, ' ').slice(0, 60))
}

answer(aiDialogApi.save, ({ params, user }) => ({ aiGroup: saveTurn(params, user).aiGroup }))

answer(aiDialogApi.open, ({ params, user }) => {
  const all = turnsAbout(params, user)
  const aiGroup = params.aiGroup || all.at(-1)?.aiGroup
  const turns = all.filter((turn) => turn.aiGroup === aiGroup)
  const flow = flows[params.aiModule as AiModule]
  if (!flow || !turns.length) return turns.map(shown)
  // Questions are not kept: each stands before its answer.
  const [{ createTime }] = turns
  return [
    { ...greet(turns[0].aiGroup, flow.greeting), createTime },
    ...turns.flatMap((turn) => {
      const question = isAnswer(turn) && flow.questions.find((one) => one.id === turn.questionId)
      return question
        ? [{ ...asking(turn.aiGroup, question), createTime: turn.createTime }, shown(turn)]
        : [shown(turn)]
    }),
  ]
})

const shown = (turn: StoredTurn): AiDialogRecord => ({
  aiGroup: turn.aiGroup,
  flowableVersion: turn.flowableVersion ?? FLOW_VERSION,
  questionCode: turn.questionCode,
  questionId: turn.questionId ?? '',
  branch: turn.branch ?? 'master',
  aiRole: turn.aiRole,
  contentJSONObject: textOf(turn),
  ...(turn.questionId === GENERATION && { questionVO: generation }),
  history: turn.history,
  createTime: turn.createTime,
})

/** By day and minute, the latest first. A dialog in which the officer said nothing is none. */
answer(aiDialogApi.getHistoryList, ({ params, user }) => {
  const dialogs = new Map<string, StoredTurn[]>()
  for (const turn of turnsAbout(params, user))
    if (turn.aiRole === 'user') dialogs.set(turn.aiGroup, [...(dialogs.get(turn.aiGroup) ?? []), turn])
  const days: AiHistoryDay[] = []
  for (const said of [...dialogs.values()].reverse()) {
    const [turn] = said
    const yearDate = dayText(turn.createTime)
    const timeDate = turn.createTime.slice(11, 16)
    if (days.at(-1)?.yearDate !== yearDate) days.push({ yearDate, timeList: [] })
    const { timeList } = days.at(-1)!
    if (timeList.at(-1)?.timeDate !== timeDate)
      timeList.push({ timeDate, pmOram: timeDate < '12' ? '上午' : '下午', dataList: [] })
    timeList.at(-1)!.dataList.push({ title: titleOf(said), aiGroup: turn.aiGroup })
  }
  return days
})

const GENERATION = 'aiOutput'
const bottom: AiButton[] = [
  { code: '_ai_bottom_new', name: '新建对话' },
  { code: '_ai_bottom_modify', name: '修改信息' },
]
const generation = {
  question: '正在生成，请稍后...',
  buttonList: [
    { code: '_ai_use', name: '使用' },
    { code: '_ai_again', name: '重新生成' },
  ],
  bottomButton: [...bottom, { code: '_ai_bottom_again', name: '重新生成' }],
}

/** Words that only lead to a question are no answer to it. */
const isAnswer = (turn: StoredTurn) => turn.aiRole === 'user' && turn.isInformation === 1

/** Where a dialog stands: what was answered last to each question, and which of them are asked. */
function stateOf(about: Asked, user: Account) {
  const { aiModule, caseInfo } = subjectOf(about, user)
  const flow = flows[aiModule] ?? refuse('该助手没有问答')
  const answers = new Map(
    dialog(about, user)
      .filter(isAnswer)
      .map((turn) => [turn.questionId!, turn]),
  )
  return {
    flow,
    answers,
    questions: questionsToAsk(flow.questions, caseInfo!.lawTypeCode, answers),
    caseInfo: caseInfo!,
  }
}

function record(aiGroup: string, question: Partial<AiDialogRecord>): AiDialogRecord {
  return {
    aiGroup,
    flowableVersion: FLOW_VERSION,
    questionCode: '',
    questionId: '',
    branch: 'master',
    aiRole: 'sys',
    contentJSONObject: { text: '' },
    ...question,
  }
}

const greet = (aiGroup: string, text: string) =>
  record(aiGroup, { questionCode: 'start', contentJSONObject: { text } })

/** `values` stand in its form already. */
function asking(aiGroup: string, question: FlowQuestion, values: Record<string, unknown> = {}) {
  const { id, text, buttons = [], form, typed } = question
  const list = form?.map((item) => {
    const defaultValue = (values[item.model] ?? item.options.defaultValue) as string
    return { ...item, options: { ...item.options, defaultValue } }
  })
  return record(aiGroup, {
    questionCode: id,
    questionId: id,
    contentJSONObject: { text },
    questionVO: {
      question: text,
      isInformation: 1,
      disableInput: typed ? '' : 'disable',
      buttonList: buttons,
      bottomButton: bottom,
      ...(list && { form: { list } }),
    },
  })
}

const fieldsOf = (value: unknown) =>
  value && typeof value === 'object' ? (value as Record<string, unknown>) : {}

/** What an officer wrote into a form, as its items hold it. */
function valuesIn(turn: StoredTurn) {
  const { item, ...values } = fieldsOf(textOf(turn).data)
  const items = Array.isArray(item) ? (item as AiFormItem[]) : []
  return { ...values, ...Object.fromEntries(items.map((one) => [one.model, one.options?.defaultValue])) }
}

/** An answer in the instruction. Of forms and parties the texts count, not the button that sent them. */
function spoken({ form = [] }: Pick<FlowQuestion, 'form'> = {}, turn: StoredTurn) {
  const said = textOf(turn)
  const given = fieldsOf(said.data)
  const filled = form
    .filter(({ model }) => given[model])
    .map(({ name, model }) => (form.length > 1 ? `${name}${String(given[model])}` : String(given[model])))
  return filled.join('，') || wordsOf(said)
}

answer(aiDialogApi.start, ({ params, user }) =>
  greet(String(Date.now()), stateOf(params, user).flow.greeting),
)

/** What the record says already, the officer only confirms. */
function known(about: Asked, caseInfo: CaseInfo, user: Account) {
  if (about.aiModule !== 'gp_proof_siterecord') return {}
  const { startTime, place } = siteRecords.read(about.dataId, user).record
  return { time: startTime, place, litigantName: partyName(caseInfo.party) }
}

function nextIn(params: Asked & { aiGroup: string }, user: Account) {
  const { flow, questions, answers, caseInfo } = stateOf(params, user)
  const open = questions.find((one) => !answers.has(one.id))
  if (open) return asking(params.aiGroup, open, known(params, caseInfo, user))
  // A form can be sent empty.
  const told = questions.flatMap((one) => {
    const turn = answers.get(one.id)!
    const words = turn.jump ? '' : spoken(one, turn)
    return words ? `${one.name}：${words}` : []
  })
  return record(params.aiGroup, {
    questionCode: GENERATION,
    questionId: GENERATION,
    contentJSONObject: { text: generation.question, instruction: `${told.join('\n')}\n${flow.order}` },
    questionVO: generation,
  })
}
answer(aiDialogApi.next, ({ params, user }) => nextIn(params, user))

/** Leads back to what the dialog was at. */
const unchanged: AiButton = { code: 'unchanged', name: '不修改' }

answer(aiDialogApi.modify, ({ params, user }) => {
  const { questions, answers } = stateOf(params, user)
  const changeable = questions.filter((one) => answers.has(one.id))
  return record(params.aiGroup, {
    branch: 'modify',
    contentJSONObject: { text: changeable.length ? '请选择要修改的信息' : '还没有可以修改的信息' },
    questionVO: {
      question: '请选择要修改的信息',
      disableInput: 'disable',
      buttonList: [...changeable.map((one) => ({ code: one.id, name: one.name })), unchanged],
      bottomButton: bottom,
    },
  })
})

answer(aiDialogApi.modifyInformation, ({ params, user }) => {
  if (params.questionId === unchanged.code) return nextIn(params, user)
  const { questions, answers } = stateOf(params, user)
  const question = questions.find((one) => one.id === params.questionId) ?? refuse('问题不存在')
  const before = answers.get(question.id)
  return { ...asking(params.aiGroup, question, before && valuesIn(before)), branch: 'modify' }
})

/** Finished texts, as patterns for later cases of the same act; each unit has its own. */
const patterns = collection<{
  id: string
  unitId: string
  createById: string
  aiModule: string
  behaviorId: string
  template: string
}>('aiPatterns', () => [])

answer(aiDialogApi.saveTemplate, ({ params: { aiModule, behaviorId, template }, user }) => {
  const known = patterns.where('behaviorId', behaviorId)
  if (known.some((one) => one.unitId === user.unitId && one.template === template)) return
  patterns.save({ unitId: user.unitId, createById: user.id, aiModule, behaviorId, template })
})
