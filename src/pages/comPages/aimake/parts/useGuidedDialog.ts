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
 * A dialog in which the assistant asks for what a text needs, and then writes it. The back end chooses the
 * questions. This function shows them, saves the answers, lets the model write the text, and resumes a dialog
 * that the officer left.
 */
export function useGuidedDialog(subject: { aiModule: AiModule; dataId: string }) {
  let aiGroup = ''
  /** The version of the back end's question flow that this dialog follows. */
  let flowableVersion = ''
  /**
   * The `branch` under which the model's next text is stored: "master" if it is made of the officer's answers,
   * "bigmodel" if he has asked the model for something else.
   */
  let textBranch = ''

  /**
   * The question that waits for the officer. Once all are answered, it is a turn about the text that the model writes.
   * Undefined while the next question is fetched, or if that failed.
   */
  const question = shallowRef<AiDialogRecord>()
  /**
   * The buttons at the page's foot. They stay while the next question is fetched, which then brings its own or none.
   */
  const footButtons = shallowRef<AiButton[]>([])
  const loading = ref(false)
  const retry = shallowRef<() => unknown>()
  /** The question with which an answer is saved. Unlike `question` it stays while the next question is fetched. */
  let currentTurn: AiDialogRecord | undefined

  /**
   * Goes on from this turn, and shows its buttons. It is a question to the officer or, once all are answered, a turn
   * about the text.
   */
  function setCurrentTurn(record: AiDialogRecord) {
    currentTurn = record
    question.value = record
    footButtons.value = record.questionVO?.bottomButton ?? []
  }

  const dialogKey = () => ({ ...subject, aiGroup })

  /**
   * Stores a turn of the dialog. It counts as an answer of the officer, unless `turn` has other values for the fields
   * below, such as the `aiRole` "sys" for a text of the model.
   */
  async function save(answer: Answer, turn: Partial<AiDialogTurn>, conversation: ChatTurn[]) {
    const { text, data = {}, jump = false } = answer
    const savedGroup = aiGroup
    const reply = await aiDialogApi.save({
      ...dialogKey(),
      aiRole: 'user',
      content: JSON.stringify({ text, data }),
      questionCode: currentTurn?.questionCode ?? '',
      questionId: currentTurn?.questionId ?? '',
      isInformation: currentTurn?.questionVO?.isInformation ?? 0,
      showOnFront: 1,
      flowableVersion,
      jump,
      history: JSON.stringify(conversation),
      ...turn,
    })
    // The back end may answer a new id for the dialog. It doesn't count if the officer has opened another dialog.
    if (ok(reply) && reply.data?.aiGroup && aiGroup === savedGroup) aiGroup = reply.data.aiGroup
    return reply
  }

  const chat = useChat({
    writer: 'chat',
    // Only the model's texts are stored here. `say` stores the officer's answers itself.
    store: (_, text, conversation) => save({ text }, { aiRole: 'sys', branch: textBranch }, conversation),
  })

  /** Shows and saves an answer of the officer; false if that wasn't possible. */
  const say = (answer: Answer, turn: Partial<AiDialogTurn>) =>
    chat.say(answerText(currentTurn?.questionCode ?? '', answer), () =>
      save(answer, turn, chat.session.conversation),
    )

  /** Counts the calls of `ask`: only the latest one's reply is used, and none once the officer has left the page. */
  let latestCall = 0
  onScopeDispose(() => latestCall++)

  /** Asks the back end how the dialog goes on. If no answer comes, the officer can try again. */
  async function ask<T>(operation: () => Promise<Reply<T>>, failure: string, onAnswer: (data: T) => unknown) {
    question.value = undefined
    retry.value = undefined
    loading.value = true
    const thisCall = ++latestCall
    const reply = await operation()
    if (thisCall !== latestCall) return
    loading.value = false
    if (ok(reply)) return onAnswer(reply.data)
    tipFailure(reply, failure)
    retry.value = () => ask(operation, failure, onAnswer)
  }

  /** Lets the model write the text. The instruction holds all answers, so the model doesn't get the conversation. */
  function generate(instruction: string) {
    textBranch = 'master'
    chat.letModelAnswer(instruction, { withoutHistory: true })
  }

  /** After the last question the model writes the text instead. */
  function showQuestion(record: AiDialogRecord) {
    setCurrentTurn(record)
    const { text, instruction } = record.contentJSONObject
    if (record.questionCode === GENERATION) generate(instruction ?? '')
    else chat.show('assistant', String(text))
  }

  const askNextQuestion = () => ask(() => aiDialogApi.next(dialogKey()), '获取对话失败', showQuestion)
  const askAnswerToChange = () => ask(() => aiDialogApi.modify(dialogKey()), '获取修改信息失败', showQuestion)

  function clear() {
    // The model may have begun its text while the officer looked at the history. That text isn't for the next dialog.
    chat.session.close()
    chat.entries.length = 0
    chat.session.conversation = []
    currentTurn = undefined
  }

  const start = () =>
    ask(
      () => aiDialogApi.start(subject),
      '开始对话失败',
      (greeting) => {
        clear()
        aiGroup = greeting.aiGroup
        flowableVersion = greeting.flowableVersion
        chat.show('assistant', String(greeting.contentJSONObject.text))
        askNextQuestion()
      },
    )

  function resume(turns: AiDialogRecord[]) {
    const last = turns.at(-1)
    if (!last) return start()
    const step = stepToResume(turns)
    clear()
    aiGroup = last.aiGroup
    flowableVersion = last.flowableVersion
    // If the text was never written, the dialog's last turn only says "正在生成". The new text takes its place.
    const shownTurns = step === 'generate' ? turns.slice(0, -1) : turns
    for (const { aiRole, questionCode, contentJSONObject, history, createTime } of shownTurns) {
      const byOfficer = aiRole === 'user'
      const text = byOfficer ? answerText(questionCode, contentJSONObject) : String(contentJSONObject.text)
      const draft = !byOfficer && questionCode === GENERATION
      chat.show(byOfficer ? 'officer' : 'assistant', text, { draft, time: dayjs(createTime).valueOf() })
      if (history) chat.session.conversation = JSON.parse(history) as ChatTurn[]
    }
    currentTurn = last
    if (step === 'next') return askNextQuestion()
    if (step === 'modify') return askAnswerToChange()
    setCurrentTurn(last)
    if (step === 'generate') generate(last.contentJSONObject.instruction ?? '')
    if (step === 'request') answerRequest(String(last.contentJSONObject.text))
  }

  /** Opens a stored dialog; without its id the latest one, or a new one if there is none. */
  const open = (group = '') =>
    ask(() => aiDialogApi.open({ ...subject, aiGroup: group }), '获取历史对话失败', resume)

  /** Lets the model answer what the officer wants of the text. */
  function answerRequest(text: string) {
    textBranch = 'bigmodel'
    chat.letModelAnswer(text)
  }

  async function request(text: string) {
    const said = await say({ text }, { branch: 'bigmodel' })
    if (said) answerRequest(text)
    return said
  }

  /**
   * Saved with the officer's words when he asks to change an answer, and when he says which one. These words hold no
   * information for the text.
   */
  const changeTurn = { branch: MODIFY, isInformation: 0 }

  const footActions: Record<string, (button: AiButton) => unknown> = {
    _ai_bottom_new: start,
    _ai_bottom_again: ({ name }) => request(name),
    async _ai_bottom_modify({ name }) {
      if (await say({ text: name }, changeTurn)) askAnswerToChange()
    },
  }

  return {
    chat,
    question,
    footButtons,
    loading,
    retry,
    open,
    request,
    /**
     * The question is which answer the officer wants to change. It has a button for each answer, and perhaps one to
     * change none.
     */
    asksWhichToChange: computed(() => question.value?.branch === MODIFY && !question.value.questionCode),
    async answer(answer: Answer) {
      const said = await say(answer, { branch: question.value?.branch ?? '' })
      if (said) askNextQuestion()
      return said
    },
    /** The button's code is the question's id. */
    async changeAnswer({ code, name }: AiButton) {
      if (!(await say({ text: name }, changeTurn))) return
      const askOldQuestion = () => aiDialogApi.modifyInformation({ ...dialogKey(), questionId: code })
      ask(askOldQuestion, '获取对话失败', showQuestion)
    },
    pressFootButton(button: AiButton) {
      if (!loading.value && chat.isFreeOrTip()) footActions[button.code]?.(button)
    },
  }
}
