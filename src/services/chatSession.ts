import { shallowReactive, shallowRef } from 'vue'
import type { Writer } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { tip } from '@/utils/tipTool'
import { askModel } from './modelRequest'

/**
 * An answer is collected for so long before the screen begins to show it, letter by letter. In milliseconds.
 */
const COLLECTING_TIME = 3000
const TIME_PER_LETTER = 50

export interface ChatAnswer {
  /** The part that is shown already; plain text. */
  text: string
  state: 'waiting' | 'writing' | 'done' | 'stopped' | 'failed'
}

/** The answer that is being received and shown. */
interface Running {
  answer: ChatAnswer
  /** All that the model has sent so far. `answer.text` shows the beginning of it. */
  received: string
  complete: boolean
  /** Runs until the first letter, and then until the next one. */
  timer?: ReturnType<typeof setTimeout>
  request: { close(): void }
}

/**
 * A conversation with the language model, for every screen that has one. It takes one question at a time. For each,
 * `ask` returns a `ChatAnswer`, whose text then grows letter by letter.
 */
export class ChatSession {
  /** Questions and answers so far. The model gets them with each question. */
  conversation: ChatTurn[] = []
  private readonly running = shallowRef<Running>()

  constructor(
    private readonly settings: {
      writer: Writer
      /** Shows nothing until the answer is complete or has failed, and then all that has come. */
      whole?: boolean
      /** Called when an answer is complete, was stopped, or failed. */
      ended?(answer: ChatAnswer): void
    },
  ) {}

  get isAnswering() {
    return !!this.running.value
  }

  /** By `withoutHistory` the conversation begins anew: the model doesn't get the earlier one. */
  ask(question: string, { withoutHistory = false } = {}): ChatAnswer {
    this.stop()
    this.conversation = [...(withoutHistory ? [] : this.conversation), { role: 'user', content: question }]
    const answer = shallowReactive<ChatAnswer>({ text: '', state: 'waiting' })
    const running: Running = {
      answer,
      received: '',
      complete: false,
      request: askModel(this.settings.writer, this.conversation, {
        piece: (text, isLast) => this.receive(running, text, isLast),
        failed: () => {
          // The part that has arrived is of use all the same.
          answer.text = running.received
          this.end('failed')
          tip('连接发生错误，请点击重新生成')
        },
      }),
    }
    this.running.value = running
    return answer
  }

  /** The part that is shown stays. */
  stop() {
    this.end('stopped')
  }

  /** Ends the answer without calling `ended`. For a screen that closes. */
  close() {
    const running = this.running.value
    this.running.value = undefined
    clearTimeout(running?.timer)
    running?.request.close()
  }

  private receive(running: Running, text: string, isLast: boolean) {
    running.received += text
    running.complete = isLast
    if (this.settings.whole) {
      if (!isLast) return
      running.answer.text = running.received
      return this.end('done')
    }
    if (running.answer.state === 'writing') this.showNextLetter(running)
    else running.timer ??= setTimeout(() => this.beginToShow(running), COLLECTING_TIME)
  }

  private beginToShow(running: Running) {
    running.timer = undefined
    running.answer.state = 'writing'
    this.showNextLetter(running)
  }

  /** Goes on until all that has arrived is shown. */
  private showNextLetter(running: Running) {
    if (running.timer) return
    const { answer, received } = running
    if (answer.text.length === received.length) {
      if (running.complete) this.end('done')
      return
    }
    running.timer = setTimeout(() => {
      running.timer = undefined
      // Rare characters take two places of a text, and are shown as one letter.
      const letter = running.received.codePointAt(answer.text.length)!
      answer.text += String.fromCodePoint(letter)
      this.showNextLetter(running)
    }, TIME_PER_LETTER)
  }

  private end(state: 'done' | 'stopped' | 'failed') {
    const running = this.running.value
    if (!running) return
    this.close()
    const { answer } = running
    answer.state = state
    if (answer.text) this.conversation = [...this.conversation, { role: 'assistant', content: answer.text }]
    this.settings.ended?.(answer)
  }
}
