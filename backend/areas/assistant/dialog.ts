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
import { grouped } from '../../server/grouped'
import type { Account } from '../accounts'
import type { CaseInfo } from '../case/caseInfo'
import { partyOfRecord } from '../case/party'
import { requireSimpleCase } from '../case/simple/cases'
import { siteRecords } from '../case/siteRecords'
import { questionsToAsk, flows, FLOW_VERSION, type FlowQuestion } from './flows'
import { contentOf, readableTurns, saveTurn, subjectOf, type StoredTurn } from './turns'

/**
 * In a dialog the assistant asks one question after the other, and makes an instruction to the language model
 * of the answers. All turns of a dialog have the same `aiGroup`. Whoever may read a case reads its dialogs, and whoever
 * may change it can continue them.
 */

type DialogQuery = Parameters<typeof readableTurns>[0] & { aiGroup?: string }

const turnsOfDialog = (query: DialogQuery, user: Account) =>
  readableTurns(query, user).filter((turn) => turn.aiGroup === query.aiGroup)

/** An answer may hold the record of a party, which is told by its name. */
function wordsOf({ text }: ReturnType<typeof contentOf>) {
  if (typeof text === 'string') return text
  // It may also be a form that was sent empty. That has no party's name, and so no words.
  return partyName(text as unknown as CaseParty)
}

/** The heading of a dialog in one line of HTML: the officer's answers, or else the first thing he said. */
function titleOf(officersTurns: StoredTurn[]) {
  const answers = officersTurns.filter((turn) => isAnswer(turn) && !turn.jump)
  const questions = flows[officersTurns[0].aiModule]?.questions
  const titleTurns = answers.length ? answers : officersTurns.slice(0, 1)
  const words = titleTurns.map((turn) => {
    const question = questions?.find((one) => one.id === turn.questionId)
    return answerText(question, turn)
  })
  return escapeHtml(words.filter(Boolean).join('，').replace(/\s+/g, ' ').slice(0, 60))
}

answer(aiDialogApi.save, ({ params, user }) => {
  saveTurn(params, user)
  return { aiGroup: params.aiGroup }
})

/** The chosen dialog, or else the last one. */
answer(aiDialogApi.open, ({ params, user }) => {
  const allTurns = readableTurns(params, user)
  const aiGroup = params.aiGroup || allTurns.at(-1)?.aiGroup
  const turns = allTurns.filter((turn) => turn.aiGroup === aiGroup)
  const flow = flows[params.aiModule as AiModule]
  if (!flow || !turns.length) return turns.map(recordOf)
  // Questions aren't stored: the greeting, and the question before each answer, are put in here.
  const [first] = turns
  const records: AiDialogRecord[] = [
    { ...greeting(first.aiGroup, flow.greeting), createTime: first.createTime },
  ]
  for (const turn of turns) {
    const question = isAnswer(turn) && flow.questions.find((one) => one.id === turn.questionId)
    if (question) records.push({ ...questionRecord(turn.aiGroup, question), createTime: turn.createTime })
    records.push(recordOf(turn))
  }
  return records
})

const recordOf = (turn: StoredTurn): AiDialogRecord => ({
  aiGroup: turn.aiGroup,
  flowableVersion: turn.flowableVersion ?? FLOW_VERSION,
  questionCode: turn.questionCode,
  questionId: turn.questionId ?? '',
  branch: turn.branch ?? 'master',
  aiRole: turn.aiRole,
  contentJSONObject: contentOf(turn),
  ...(turn.questionId === GENERATION && { questionVO: generation }),
  history: turn.history,
  createTime: turn.createTime,
})

/**
 * The earlier dialogs by day and minute, the latest first, without those in which no officer said anything.
 */
answer(aiDialogApi.getHistoryList, ({ params, user }) => {
  const officersTurns = readableTurns(params, user).filter((turn) => turn.aiRole === 'user')
  const dialogs = grouped(officersTurns, (turn) => turn.aiGroup)
  const days: AiHistoryDay[] = []
  for (const [aiGroup, turns] of dialogs.reverse()) {
    const { createTime } = turns[0]
    const yearDate = dayText(createTime)
    const timeDate = createTime.slice(11, 16)
    // The dialogs come in order of time, so the last day and its last minute are the only ones to look at.
    if (days.at(-1)?.yearDate !== yearDate) days.push({ yearDate, timeList: [] })
    const { timeList } = days.at(-1)!
    if (timeList.at(-1)?.timeDate !== timeDate)
      timeList.push({ timeDate, pmOram: timeDate < '12' ? '上午' : '下午', dataList: [] })
    timeList.at(-1)!.dataList.push({ title: titleOf(turns), aiGroup })
  }
  return days
})

/** The code of the last step, in which the model writes. */
const GENERATION = 'aiOutput'
const bottomButtons: AiButton[] = [
  { code: '_ai_bottom_new', name: '新建对话' },
  { code: '_ai_bottom_modify', name: '修改信息' },
]
const generation = {
  question: '正在生成，请稍后...',
  buttonList: [
    { code: '_ai_use', name: '使用' },
    { code: '_ai_again', name: '重新生成' },
  ],
  bottomButton: [...bottomButtons, { code: '_ai_bottom_again', name: '重新生成' }],
}

/** A skipped question counts as answered, with `jump` set. */
const isAnswer = (turn: StoredTurn) => turn.aiRole === 'user' && turn.isInformation === 1

/** Where a dialog stands: the last answer to each question, and the questions that this case is asked. */
function stateOf(query: DialogQuery, user: Account) {
  const { aiModule, caseInfo } = subjectOf(query, user)
  // Only dialogs about a case have questions, so `caseInfo` is there below.
  const flow = flows[aiModule] ?? refuse('该助手没有问答')
  const answers = new Map<string, StoredTurn>()
  // A later answer to the same question replaces the earlier one.
  for (const turn of turnsOfDialog(query, user).filter(isAnswer)) answers.set(turn.questionId!, turn)
  return {
    flow,
    answers,
    questions: questionsToAsk(flow.questions, caseInfo!.lawTypeCode, answers),
    caseInfo: caseInfo!,
  }
}

function assistantRecord(aiGroup: string, fields: Partial<AiDialogRecord>): AiDialogRecord {
  return {
    aiGroup,
    flowableVersion: FLOW_VERSION,
    questionCode: '',
    questionId: '',
    branch: 'master',
    aiRole: 'sys',
    contentJSONObject: { text: '' },
    ...fields,
  }
}

const greeting = (aiGroup: string, text: string) =>
  assistantRecord(aiGroup, { questionCode: 'start', contentJSONObject: { text } })

/** `values` fill in the question's form, by the names of the form's fields. */
function questionRecord(aiGroup: string, question: FlowQuestion, values: Record<string, unknown> = {}) {
  const { id, text, buttons = [], form, typed } = question
  const list = form?.map((item) => {
    const defaultValue = (values[item.model] ?? item.options.defaultValue) as string
    return { ...item, options: { ...item.options, defaultValue } }
  })
  return assistantRecord(aiGroup, {
    questionCode: id,
    questionId: id,
    contentJSONObject: { text },
    questionVO: {
      question: text,
      // The app sends this back with the officer's answer, by which `isAnswer` knows it.
      isInformation: 1,
      disableInput: typed ? '' : 'disable',
      buttonList: buttons,
      bottomButton: bottomButtons,
      ...(list && { form: { list } }),
    },
  })
}

const fieldsOf = (value: unknown) =>
  value && typeof value === 'object' ? (value as Record<string, unknown>) : {}

/** The values that an officer wrote into a form, by the names of its fields. */
function formValues(turn: StoredTurn) {
  // The app sends each value by the field's name. If the form has several fields, these values are in words, and `item`
  // lists the fields once more, with the values as they were chosen. Only those can fill in the form again.
  const { item, ...values } = fieldsOf(contentOf(turn).data)
  const items = Array.isArray(item) ? (item as AiFormItem[]) : []
  for (const one of items) values[one.model] = one.options?.defaultValue
  return values
}

/**
 * An officer's answer in words: the fields of a form that he filled in, or else his text. The form comes first, because
 * the text of an answer to the question about the party (`illegalPerson`) is only that of the tapped button.
 */
function answerText({ form = [] }: Pick<FlowQuestion, 'form'> = {}, turn: StoredTurn) {
  const content = contentOf(turn)
  const values = fieldsOf(content.data)
  const filledIn = form
    .filter(({ model }) => values[model])
    .map(({ name, model }) => (form.length > 1 ? `${name}${String(values[model])}` : String(values[model])))
  return filledIn.join('，') || wordsOf(content)
}

answer(aiDialogApi.start, ({ params, user }) => {
  const { flow } = stateOf(params, user)
  const newGroup = String(Date.now())
  return greeting(newGroup, flow.greeting)
})

/**
 * Values that the case or its record on site holds already: they fill in the forms, and the officer only confirms them.
 * They are named like the fields of the forms in `flows.ts`.
 */
function storedValues(query: DialogQuery, caseInfo: CaseInfo, user: Account) {
  if (query.aiModule === 'gp_onsite') {
    const { punishLocation } = requireSimpleCase(query.dataId, user).simpleCase
    return { punishLocation }
  }
  const { startTime, place, litigantName } = siteRecords.read(query.dataId, user).record
  return { time: startTime, place, litigantName: partyOfRecord(litigantName, caseInfo.party) }
}

/** The next question without an answer; after the last one, the instruction by which the model writes. */
function nextStep(params: DialogQuery & { aiGroup: string }, user: Account) {
  const { flow, questions, answers, caseInfo } = stateOf(params, user)
  const unanswered = questions.find((one) => !answers.has(one.id))
  if (unanswered) return questionRecord(params.aiGroup, unanswered, storedValues(params, caseInfo, user))
  const lines: string[] = []
  for (const question of questions) {
    const turn = answers.get(question.id)!
    const text = turn.jump ? '' : answerText(question, turn)
    // A form may have been sent empty.
    if (text) lines.push(`${question.name}：${text}`)
  }
  return assistantRecord(params.aiGroup, {
    questionCode: GENERATION,
    questionId: GENERATION,
    contentJSONObject: {
      text: generation.question,
      instruction: `${lines.join('\n')}\n${flow.writingInstruction}`,
    },
    questionVO: generation,
  })
}
answer(aiDialogApi.next, ({ params, user }) => nextStep(params, user))

/** The choice that changes no answer, and goes on where the dialog stood. */
const unchanged: AiButton = { code: 'unchanged', name: '不修改' }

answer(aiDialogApi.modify, ({ params, user }) => {
  const { questions, answers } = stateOf(params, user)
  const answered = questions.filter((one) => answers.has(one.id))
  return assistantRecord(params.aiGroup, {
    branch: 'modify',
    contentJSONObject: { text: answered.length ? '请选择要修改的信息' : '还没有可以修改的信息' },
    questionVO: {
      question: '请选择要修改的信息',
      disableInput: 'disable',
      buttonList: [...answered.map((one) => ({ code: one.id, name: one.name })), unchanged],
      bottomButton: bottomButtons,
    },
  })
})

answer(aiDialogApi.modifyInformation, ({ params, user }) => {
  if (params.questionId === unchanged.code) return nextStep(params, user)
  const { questions, answers } = stateOf(params, user)
  const question = questions.find((one) => one.id === params.questionId) ?? refuse('问题不存在')
  const lastAnswer = answers.get(question.id)
  const values = lastAnswer && formValues(lastAnswer)
  return { ...questionRecord(params.aiGroup, question, values), branch: 'modify' }
})

/**
 * Texts that officers finished, from which a language model could learn for later cases of the same unlawful act. This
 * back end only stores them.
 */
const patterns = collection<{
  id: string
  unitId: string
  createById: string
  aiModule: string
  behaviorId: string
  template: string
}>('aiPatterns', () => [])

answer(aiDialogApi.saveTemplate, ({ params: { aiModule, behaviorId, template }, user }) => {
  const sameAct = patterns.where('behaviorId', behaviorId)
  if (sameAct.some((one) => one.unitId === user.unitId && one.template === template)) return
  patterns.save({ unitId: user.unitId, createById: user.id, aiModule, behaviorId, template })
})
