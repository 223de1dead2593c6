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
  /** A "note" stands between the two: a time, or where a new conversation begins. */
  by: 'officer' | 'assistant' | 'note'
  said: ChatAnswer
  /** A text that the officer can take. */
  draft?: boolean
  time: number
}

export const AGAIN = '重新生成'
/** After that long the time stands between two entries. */
const PAUSE = 5 * 60_000

/** A talk with the assistant as screens show it: who said what, each word kept on the back end. */
export function useChat(settings: {
  writer: Writer
  /** Stores what was said; `conversation` is what the model knows by then. */
  keep(by: 'officer' | 'assistant', text: string, conversation: ChatTurn[]): Promise<Envelope>
}) {
  const entries = shallowReactive<ChatEntry[]>([])
  /** The officer's words are on their way to the back end. */
  const keeping = shallowRef(false)
  let left = false
  let lastId = 0

  const session = new ChatSession({
    writer: settings.writer,
    ended: ({ text }) => void (text && keep('assistant', text)),
  })
  onScopeDispose(() => {
    left = true
    session.close()
  })

  async function keep(
    by: 'officer' | 'assistant',
    text: string,
    store = () => settings.keep(by, text, session.conversation),
  ) {
    const reply = await store()
    if (ok(reply)) return true
    tipFailure(reply, '保存对话失败')
    return false
  }

  /** Writes a time between two entries. */
  const mark = (text: string, time: number) =>
    void entries.push({ id: ++lastId, by: 'note', said: { text, state: 'done' }, time })

  function add(entry: Omit<ChatEntry, 'id'>) {
    const before = entries.at(-1)
    if (before && entry.time - before.time >= PAUSE) mark(dayjs(entry.time).format('HH:mm'), entry.time)
    const added = { ...entry, id: ++lastId }
    entries.push(added)
    return added
  }

  /** What needs no answer, or was said before. */
  const show = (by: ChatEntry['by'], text: string, { draft = false, time = Date.now() } = {}) =>
    add({ by, said: { text, state: 'done' }, draft, time })

  const busy = computed(() => keeping.value || session.busy)

  function isFree() {
    if (busy.value) tip('请等待AI回复完毕')
    return !busy.value
  }

  /**
   * The officer says something; false when it could not be kept, or the assistant is still talking. What is
   * more than a text is kept by `store`.
   */
  async function say(text: string, store?: () => Promise<Envelope>) {
    if (!isFree()) return false
    const entry = show('officer', text)
    keeping.value = true
    const kept = await keep('officer', text, store)
    keeping.value = false
    if (!kept) entries.splice(entries.indexOf(entry), 1)
    return kept
  }

  /** The model answers, to `question` if that is more than what the officer said. */
  function answer(question: string, more?: { anew?: boolean }) {
    if (left) return
    add({ by: 'assistant', said: session.ask(question, more), draft: true, time: Date.now() })
  }

  return {
    entries,
    session,
    busy,
    isFree,
    mark,
    show,
    say,
    answer,
    keep,
    async request(text: string, { question = text, anew = false } = {}) {
      const said = await say(text)
      if (said) answer(question, { anew })
      return said
    },
    /** Another answer to what was asked last. */
    async again(question = AGAIN) {
      if (await say(AGAIN)) answer(question)
    },
  }
}

export type Chat = ReturnType<typeof useChat>
