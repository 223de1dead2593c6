import { aiDialogApi, type AiButton, type AiDialogRecord, type AiHistoryDay } from '@/api/assistant'
import { writtenDay } from '@/rules/penaltySentence'
import { answer, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import { flows, VERSION, type FlowQuestion } from './flows'
import { keepTurn, subjectOf, textOf, turnsAbout, type StoredTurn } from './turns'

type Asked = Parameters<typeof turnsAbout>[0] & { aiGroup?: string }

const dialog = (asked: Asked, user: Account) =>
  turnsAbout(asked, user).filter((turn) => turn.aiGroup === asked.aiGroup)

/** A written text as its reader sees it in one line. */
const titleOf = (turn: StoredTurn) => {
  const { text } = textOf(turn)
  return typeof text === 'string' ? text.replace(/\s+/g, ' ').slice(0, 60) : ''
}

answer(aiDialogApi.save, ({ params, user }) => ({ aiGroup: keepTurn(params, user).aiGroup }))

answer(aiDialogApi.open, ({ params, user }) => {
  const all = turnsAbout(params, user)
  const aiGroup = params.aiGroup || all.at(-1)?.aiGroup
  return all.filter((turn) => turn.aiGroup === aiGroup).map(shown)
})

function shown(turn: StoredTurn): AiDialogRecord {
  const question = flows[turn.aiModule]?.questions.find((one) => one.id === turn.questionId)
  return {
    aiGroup: turn.aiGroup,
    flowableVersion: turn.flowableVersion ?? VERSION,
    questionCode: turn.questionCode,
    questionId: turn.questionId ?? '',
    branch: turn.branch ?? 'master',
    aiRole: turn.aiRole,
    contentJSONObject: textOf(turn),
    ...(turn.questionCode === 'aiOutput' && turn.questionId && { questionVO: generation }),
    ...(question && { questionVO: { question: question.text } }),
    history: turn.history,
    createTime: turn.createTime,
  }
}

/** By day and minute, the latest first. A dialog in which the officer said nothing is none. */
answer(aiDialogApi.getHistoryList, ({ params, user }) => {
  const dialogs = new Map<string, StoredTurn>()
  for (const turn of turnsAbout(params, user))
    if (turn.aiRole === 'user' && !dialogs.has(turn.aiGroup)) dialogs.set(turn.aiGroup, turn)
  const days: AiHistoryDay[] = []
  for (const turn of [...dialogs.values()].reverse()) {
    const yearDate = writtenDay(turn.createTime)
    const timeDate = turn.createTime.slice(11, 16)
    if (days.at(-1)?.yearDate !== yearDate) days.push({ yearDate, timeList: [] })
    const { timeList } = days.at(-1)!
    if (timeList.at(-1)?.timeDate !== timeDate)
      timeList.push({ timeDate, pmOram: timeDate < '12' ? '上午' : '下午', dataList: [] })
    timeList.at(-1)!.dataList.push({ title: titleOf(turn), aiGroup: turn.aiGroup })
  }
  return days
})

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

const flowOf = (asked: Asked, user: Account) =>
  flows[subjectOf(asked, user).aiModule] ?? refuse('该助手没有问答')

/** What was answered last to each question; an answer in the branch "modify" counts like the first one. */
function answersIn(turns: StoredTurn[]) {
  return new Map(
    turns.filter((turn) => turn.aiRole === 'user' && turn.questionId).map((turn) => [turn.questionId!, turn]),
  )
}

function record(aiGroup: string, question: Partial<AiDialogRecord>): AiDialogRecord {
  return {
    aiGroup,
    flowableVersion: VERSION,
    questionCode: '',
    questionId: '',
    branch: 'master',
    aiRole: 'sys',
    contentJSONObject: { text: '' },
    ...question,
  }
}

const asking = (aiGroup: string, { id, code, text, buttons, form }: FlowQuestion) =>
  record(aiGroup, {
    questionCode: code,
    questionId: id,
    contentJSONObject: { text },
    questionVO: {
      question: text,
      isInformation: 1,
      buttonList: buttons ?? [],
      bottomButton: bottom,
      ...(form && { form: { list: form } }),
    },
  })

/** Forms and parties are answered by records, of which the texts count. */
const spoken = (text: string | Record<string, unknown>) =>
  typeof text === 'string'
    ? text
    : Object.values(text)
        .filter((value) => value && typeof value === 'string')
        .join('，')

answer(aiDialogApi.start, ({ params, user }) => {
  const { greeting } = flowOf(params, user)
  return record(String(Date.now()), { questionCode: 'start', contentJSONObject: { text: greeting } })
})

answer(aiDialogApi.next, ({ params, user }) => {
  const { questions, order } = flowOf(params, user)
  const answers = answersIn(dialog(params, user))
  const open = questions.find((one) => !answers.has(one.id))
  if (open) return asking(params.aiGroup, open)
  const told = questions
    .filter((one) => !answers.get(one.id)!.jump)
    .map((one) => `${one.name}：${spoken(textOf(answers.get(one.id)!).text)}`)
  return record(params.aiGroup, {
    questionCode: 'aiOutput',
    questionId: 'aiOutput',
    contentJSONObject: { text: generation.question, instruction: `${told.join('\n')}\n${order}` },
    questionVO: generation,
  })
})

answer(aiDialogApi.modify, ({ params, user }) => {
  const answers = answersIn(dialog(params, user))
  const changeable = flowOf(params, user).questions.filter((one) => answers.has(one.id))
  return record(params.aiGroup, {
    branch: 'modify',
    contentJSONObject: { text: changeable.length ? '请选择要修改的信息' : '还没有可以修改的信息' },
    questionVO: {
      question: '请选择要修改的信息',
      buttonList: changeable.map((one) => ({ code: one.id, name: one.name })),
      bottomButton: bottom,
    },
  })
})

answer(aiDialogApi.modifyInformation, ({ params, user }) => {
  const question = flowOf(params, user).questions.find((one) => one.id === params.questionId)
  return { ...asking(params.aiGroup, question ?? refuse('问题不存在')), branch: 'modify' }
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
