import { shallowReactive, shallowRef } from 'vue'
import type { Writer } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { tip } from '@/utils/tipTool'
import { askModel } from './modelRequest'

/** How long an answer gathers before it is written out, and then how long each letter takes. */
const BEGIN = 3000
const LETTER = 50

export interface ChatAnswer {
  /** As much as is shown; plain text. */
  text: string
  state: 'waiting' | 'writing' | 'done' | 'stopped' | 'failed'
}

interface Running {
  answer: ChatAnswer
  /** All that has come, of which `answer.text` shows the beginning. */
  received: string
  complete: boolean
  timer?: ReturnType<typeof setTimeout>
  request: { close(): void }
}

/**
 * A conversation with the language model, for every screen that has one. It answers one question at a time,
 * letter by letter, each into a record of its own, which the screen shows where it likes.
 */
export class ChatSession {
  /** What the model is told of what was said before. */
  conversation: ChatTurn[] = []
  private readonly running = shallowRef<Running>()

  constructor(
    private readonly settings: {
      writer: Writer
      /** The answer comes whole, when it is complete. */
      whole?: boolean
      /** It is complete, was stopped by the officer, or broke off. */
      ended?(answer: ChatAnswer): void
    },
  ) {}

  /** A question is being answered. */
  get busy() {
    return !!this.running.value
  }

  /** `anew`: the model hears nothing of what was said before. */
  ask(question: string, { anew = false } = {}): ChatAnswer {
    this.stop()
    this.conversation = [...(anew ? [] : this.conversation), { role: 'user', content: question }]
    const answer = shallowReactive<ChatAnswer>({ text: '', state: 'waiting' })
    const running: Running = {
      answer,
      received: '',
      complete: false,
      request: askModel(this.settings.writer, this.conversation, {
        piece: (text, ended) => this.hear(running, text, ended),
        failed: () => {
          // What has come of it is of use all the same.
          answer.text = running.received
          this.end('failed')
          tip('连接发生错误，请点击重新生成')
        },
      }),
    }
    this.running.value = running
    return answer
  }

  /** Ends the answer with what is shown of it. */
  stop() {
    this.end('stopped')
  }

  /** Ends it without a word, because nobody looks any more. */
  close() {
    const running = this.running.value
    this.running.value = undefined
    clearTimeout(running?.timer)
    running?.request.close()
  }

  private hear(running: Running, text: string, ended: boolean) {
    running.received += text
    running.complete = ended
    if (this.settings.whole) {
      if (!ended) return
      running.answer.text = running.received
      return this.end('done')
    }
    if (running.answer.state === 'writing') this.write(running)
    else running.timer ??= setTimeout(() => this.begin(running), BEGIN)
  }

  private begin(running: Running) {
    running.timer = undefined
    running.answer.state = 'writing'
    this.write(running)
  }

  /** Waits for the next piece when it has caught up. */
  private write(running: Running) {
    if (running.timer) return
    const { answer, received } = running
    if (answer.text.length === received.length) return running.complete ? this.end('done') : undefined
    running.timer = setTimeout(() => {
      running.timer = undefined
      // Some signs are two units long.
      answer.text += String.fromCodePoint(running.received.codePointAt(answer.text.length)!)
      this.write(running)
    }, LETTER)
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
