import dayjs from 'dayjs'
import { computed, onScopeDispose, shallowReactive, shallowRef } from 'vue'
import type { Writer } from '@/api/assistant'
import type { ChatTurn } from '@/api/modelWire'
import { ok, type Envelope } from '@/api/operation'
import { ChatSession, type ChatAnswer } from '@/services/chatSession'
import { tipFailure } from '@/services/operations'
import { tip } from '@/utils/tipTool'

export interface ChatEntry {
  id: number
  /** A "note" is a line between messages: a time, or the beginning of a new conversation. */
  by: 'officer' | 'assistant' | 'note'
  message: ChatAnswer
  /** The message is a text that the officer can take over into his document. */
  draft?: boolean
  time: number
}

export const AGAIN = '重新生成'
/** After a pause of so many milliseconds the time is written between two messages. */
const PAUSE = 5 * 60_000

/** A talk with the assistant, as screens show it. The back end stores each message. */
export function useChat(settings: {
  writer: Writer
  /**
   * Stores a message. `conversation` is what the model was asked and has answered so far. An answer of the model is
   * already the last entry of `conversation`. A message of the officer is missing from it, because it is stored before
   * the model is asked. A page that wants it included adds it to `session.conversation` before it calls `say`.
   */
  store(by: 'officer' | 'assistant', text: string, conversation: ChatTurn[]): Promise<Envelope>
}) {
  const entries = shallowReactive<ChatEntry[]>([])
  /** A message of the officer is being stored. */
  const isStoring = shallowRef(false)
  let isClosed = false
  let lastId = 0

  const session = new ChatSession({
    writer: settings.writer,
    // Runs for stopped and failed answers too. What was shown of them is stored.
    ended({ text }) {
      if (text) storeMessage('assistant', text)
    },
  })
  onScopeDispose(() => {
    isClosed = true
    // Unlike `stop()`, this doesn't call `ended`: half an answer isn't stored.
    session.close()
  })

  /** If storing fails, tells the officer and answers false. */
  async function storeMessage(
    by: 'officer' | 'assistant',
    text: string,
    store = () => settings.store(by, text, session.conversation),
  ) {
    const reply = await store()
    if (ok(reply)) return true
    tipFailure(reply, '保存对话失败')
    return false
  }

  function addNote(text: string, time: number) {
    entries.push({ id: ++lastId, by: 'note', message: { text, state: 'done' }, time })
  }

  function add(entry: Omit<ChatEntry, 'id'>) {
    const before = entries.at(-1)
    if (before && entry.time - before.time >= PAUSE) addNote(dayjs(entry.time).format('HH:mm'), entry.time)
    const added = { ...entry, id: ++lastId }
    entries.push(added)
    return added
  }

  /** Neither stores the message nor lets the model answer. */
  const show = (by: ChatEntry['by'], text: string, { draft = false, time = Date.now() } = {}) =>
    add({ by, message: { text, state: 'done' }, draft, time })

  const busy = computed(() => isStoring.value || session.isAnswering)

  function isFreeOrTip() {
    if (busy.value) tip('请等待AI回复完毕')
    return !busy.value
  }

  /**
   * False if the message couldn't be stored, or if the assistant isn't free yet. A message that is more than a text is
   * stored by `store`.
   */
  async function say(text: string, store?: () => Promise<Envelope>) {
    if (!isFreeOrTip()) return false
    const entry = show('officer', text)
    isStoring.value = true
    const isStored = await storeMessage('officer', text, store)
    isStoring.value = false
    if (!isStored) entries.splice(entries.indexOf(entry), 1)
    return isStored
  }

  /**
   * `question` is what the model is asked, which may be more than the officer's message. By `withoutHistory` the
   * conversation begins anew: the model gets the earlier one neither now nor with later questions.
   */
  function letModelAnswer(question: string, options?: { withoutHistory?: boolean }) {
    if (isClosed) return
    add({ by: 'assistant', message: session.ask(question, options), draft: true, time: Date.now() })
  }

  return {
    entries,
    session,
    busy,
    isFreeOrTip,
    addNote,
    show,
    say,
    letModelAnswer,
    storeMessage,
    async request(text: string, { question = text, withoutHistory = false } = {}) {
      const said = await say(text)
      if (said) letModelAnswer(question, { withoutHistory })
      return said
    },
    /** Asks for another answer to the last question. */
    async again(question = AGAIN) {
      if (await say(AGAIN)) letModelAnswer(question)
    },
  }
}

export type Chat = ReturnType<typeof useChat>
