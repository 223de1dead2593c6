import dayjs from 'dayjs'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import {
  aiDialogApi,
  type AiButton,
  type AiDialogRecord,
  type AiDialogTurn,
  type AiModule,
} from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { ok, type Reply } from '@/api/operation'
import { useChat } from '@/components/chat/useChat'
import { tipFailure } from '@/services/operations'
import { GENERATION, stepToResume, MODIFY, answerText, type Answer } from './dialog'

/**
 * A dialog that leads to a text by questions. The back end knows which comes next; this keeps what was said,
 * asks the model when all is answered, and goes on where the officer left.
 */
export function useGuidedDialog(subject: { aiModule: AiModule; dataId: string }) {
  let aiGroup = ''
  let flowableVersion = ''
  /** Whose words the next generated text follows: the questions' own, or the officer's request. */
  let branch = ''

  /** What waits for the officer. Without one, an answer is on its way, or `retry` tries again. */
  const question = shallowRef<AiDialogRecord>()
  /** Stand at the foot until another question brings its own. */
  const buttons = shallowRef<AiButton[]>([])
  const loading = ref(false)
  const retry = shallowRef<() => unknown>()
  /** Where the dialog stands; unlike the question it stays while the next one is fetched. */
  let current: AiDialogRecord | undefined

  function wait(record: AiDialogRecord) {
    current = record
    question.value = record
    buttons.value = record.questionVO?.bottomButton ?? []
  }

  const dialog = () => ({ ...subject, aiGroup })

  async function save(answer: Answer, turn: Partial<AiDialogTurn>, conversation: ChatTurn[]) {
    const { text, data = {}, jump = false } = answer
    const before = aiGroup
    const reply = await aiDialogApi.save({
      ...dialog(),
      aiRole: 'user',
      content: JSON.stringify({ text, data }),
      questionCode: current?.questionCode ?? '',
      questionId: current?.questionId ?? '',
      isInformation: current?.questionVO?.isInformation ?? 0,
      showOnFront: 1,
      flowableVersion,
      jump,
      history: JSON.stringify(conversation),
      ...turn,
    })
    // The back end says under which name the dialog goes on, unless another one has begun.
    if (ok(reply) && reply.data?.aiGroup && aiGroup === before) aiGroup = reply.data.aiGroup
    return reply
  }

  const chat = useChat({
    writer: 'chat',
    keep: (_, text, conversation) => save({ text }, { aiRole: 'sys', branch }, conversation),
  })

  const say = (answer: Answer, turn: Partial<AiDialogTurn>) =>
    chat.say(answerText(current?.questionCode ?? '', answer), () =>
      save(answer, turn, chat.session.conversation),
    )

  /** Only the latest answer counts, and none when the officer has left. */
  let asked = 0
  onScopeDispose(() => asked++)

  /** Asks the back end how it goes on; when it doesn't answer, the officer can try again. */
  async function ask<T>(request: () => Promise<Reply<T>>, failure: string, came: (data: T) => unknown) {
    question.value = undefined
    retry.value = undefined
    loading.value = true
    const mine = ++asked
    const reply = await request()
    if (mine !== asked) return
    loading.value = false
    if (ok(reply)) return came(reply.data)
    tipFailure(reply, failure)
    retry.value = () => ask(request, failure, came)
  }

  function generate(instruction: string) {
    branch = 'master'
    chat.answer(instruction, { anew: true })
  }

  function show(record: AiDialogRecord) {
    wait(record)
    const { text, instruction } = record.contentJSONObject
    if (record.questionCode === GENERATION) generate(instruction ?? '')
    else chat.show('assistant', String(text))
  }

  const next = () => ask(() => aiDialogApi.next(dialog()), '获取对话失败', show)
  const choices = () => ask(() => aiDialogApi.modify(dialog()), '获取修改信息失败', show)

  function clear() {
    chat.entries.length = 0
    chat.session.conversation = []
    current = undefined
  }

  const start = () =>
    ask(
      () => aiDialogApi.start(subject),
      '开始对话失败',
      (greeting) => {
        clear()
        ;({ aiGroup, flowableVersion } = greeting)
        chat.show('assistant', String(greeting.contentJSONObject.text))
        next()
      },
    )

  function resume(turns: AiDialogRecord[]) {
    const last = turns.at(-1)
    const way = stepToResume(turns)
    if (!last) return start()
    clear()
    ;({ aiGroup, flowableVersion } = last)
    const waits = way === 'generate' ? turns.slice(0, -1) : turns
    for (const { aiRole, questionCode, contentJSONObject, history, createTime } of waits) {
      const mine = aiRole === 'user'
      const text = mine ? answerText(questionCode, contentJSONObject) : String(contentJSONObject.text)
      const draft = !mine && questionCode === GENERATION
      chat.show(mine ? 'officer' : 'assistant', text, { draft, time: dayjs(createTime).valueOf() })
      if (history) chat.session.conversation = JSON.parse(history) as ChatTurn[]
    }
    current = last
    if (way === 'next') return next()
    if (way === 'modify') return choices()
    wait(last)
    if (way === 'generate') generate(last.contentJSONObject.instruction ?? '')
    if (way === 'request') answerRequest(String(last.contentJSONObject.text))
  }

  const open = (group = '') =>
    ask(() => aiDialogApi.open({ ...subject, aiGroup: group }), '获取历史对话失败', resume)

  function answerRequest(text: string) {
    branch = 'bigmodel'
    chat.answer(text)
  }

  async function request(text: string) {
    const said = await say({ text }, { branch: 'bigmodel' })
    if (said) answerRequest(text)
    return said
  }

  /** Leads to an answer that is changed, and tells nothing itself. */
  const modifying = { branch: MODIFY, isInformation: 0 }

  const bottom: Record<string, (button: AiButton) => unknown> = {
    _ai_bottom_new: start,
    _ai_bottom_again: ({ name }) => request(name),
    async _ai_bottom_modify({ name }) {
      if (await say({ text: name }, modifying)) choices()
    },
  }

  return {
    chat,
    question,
    buttons,
    loading,
    retry,
    open,
    request,
    /** The answers that can be changed wait for one to be chosen. */
    isChoosing: computed(() => question.value?.branch === MODIFY && !question.value.questionCode),
    async answer(answer: Answer) {
      const said = await say(answer, { branch: question.value?.branch ?? '' })
      if (said) next()
      return said
    },
    async change({ code, name }: AiButton) {
      if (!(await say({ text: name }, modifying))) return
      ask(() => aiDialogApi.modifyInformation({ ...dialog(), questionId: code }), '获取对话失败', show)
    },
    press(button: AiButton) {
      if (!loading.value && chat.isFree()) bottom[button.code]?.(button)
    },
  }
}
