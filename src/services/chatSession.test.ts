/*
 * Runs a real `ChatSession` on fake timers against a fake socket, so that waits of seconds or
 * minutes pass at once. The operation sender in `beforeEach` answers the request for the model's
 * address; the session's request then opens a `ModelSocket`, and a test plays the service through
 * `say`, `close` or `onmessage`. Both steps are asynchronous, so a test lets some milliseconds
 * pass after `ask` before it uses `ModelSocket.last`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setOperationSender } from '@/api/operation'
import type { ModelRequest } from '@/api/modelWire'
import { ChatSession, type ChatAnswer } from './chatSession'

// Vitest moves this call above the imports. That works although `tips` is declared later, because
// the array is touched only when a tip is shown.
vi.mock('@/utils/tipTool', () => ({ tip: (text: string) => tips.push(text) }))
const tips: string[] = []

/** The socket of the language model, as the session sees it. */
class ModelSocket {
  static all: ModelSocket[] = []
  static get last() {
    return ModelSocket.all.at(-1)!
  }
  onopen = () => {}
  onclose = () => {}
  onerror = () => {}
  onmessage = (_: { data: string }) => {}
  request?: ModelRequest
  closed = false
  constructor(readonly address: string) {
    ModelSocket.all.push(this)
    // The delay gives the creator time to set its handlers. `onopen` is looked up when the timer
    // fires, so the handler set by then is called.
    setTimeout(() => this.onopen())
  }
  send(text: string) {
    this.request = JSON.parse(text) as ModelRequest
  }
  /**
   * `onclose` runs at once whoever closes, so a session that closes its own socket hears of it too
   * and mustn't take that for a failure.
   */
  close() {
    this.closed = true
    this.onclose()
  }
  /** Status 2 marks the last pieces. */
  say(status: number, ...pieces: string[]) {
    const payload = { choices: { text: pieces.map((content) => ({ content })) } }
    this.onmessage({ data: JSON.stringify({ header: { code: 0, status }, payload }) })
  }
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const ended: ChatAnswer[] = []
let session: ChatSession

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', ModelSocket)
  ModelSocket.all = []
  // Both arrays are emptied in place, because the mock and the `ended` callback hold on to these
  // same arrays.
  tips.length = ended.length = 0
  setOperationSender(async () => ({
    code: 'S0000',
    data: { address: '/model?date=now', appId: 'farm', uid: 'officer', domain: 'general' },
  }))
  session = new ChatSession({ writer: 'chat', ended: (answer) => ended.push(answer) })
})
afterEach(() => void vi.useRealTimers())

test('an answer appears letter by letter after three seconds, and is sent along with the next question', async () => {
  const answer = session.ask('写一份通知')
  await pass(10)
  expect(ModelSocket.last.request!.payload.message.text).toEqual([{ role: 'user', content: '写一份通知' }])
  // The second character takes two places of a text.
  ModelSocket.last.say(0, '各', '𠮷')
  // The 3000 ms count from the first piece, so this stops 10 ms short of them.
  await pass(2990)
  expect(answer).toEqual({ text: '', state: 'waiting' })
  // Each letter takes 50 milliseconds.
  await pass(110)
  // Of the 110 ms, 10 complete the collecting time; the letters follow at 50 and 100.
  expect(answer).toEqual({ text: '各𠮷', state: 'writing' })
  // The rest comes late.
  await pass(5000)
  ModelSocket.last.say(1)
  ModelSocket.last.say(2, '。')
  await pass(50)
  expect(answer).toEqual({ text: '各𠮷。', state: 'done' })
  // The service leaves the connection open, so the app closes it a second after the last piece.
  await pass(2000)
  expect([ended, ModelSocket.last.closed, session.isAnswering, tips]).toEqual([[answer], true, false, []])

  session.ask('再短一些')
  await pass(10)
  const sentTexts = ModelSocket.last.request!.payload.message.text.map((turn) => turn.content)
  expect(sentTexts).toEqual(['写一份通知', '各𠮷。', '再短一些'])
})

test('pieces that arrive late for one question are not added to the answer of the next', async () => {
  const first = session.ask('一')
  await pass(10)
  const firstSocket = ModelSocket.last
  firstSocket.say(0, '甲乙丙丁')
  await pass(3100)
  const second = session.ask('二')
  // The second `ask` has stopped the first answer at two letters: writing began after 3000 ms, and
  // 3100 had passed.
  firstSocket.say(1, '戊')
  await pass(10)
  ModelSocket.last.say(2, '子')
  await pass(4000)
  expect([first, second]).toEqual([
    { text: '甲乙', state: 'stopped' },
    { text: '子', state: 'done' },
  ])
  // Only the shown part of a stopped answer enters the conversation; '丙丁' had arrived but wasn't
  // shown.
  expect(session.conversation.map((turn) => turn.content)).toEqual(['一', '甲乙', '二', '子'])
})

test('a closed session neither writes on nor reports an answer', async () => {
  const answer = session.ask('一')
  session.close()
  await pass(10)
  // The session was closed before the address came, so no socket may be opened afterwards.
  expect(ModelSocket.all).toEqual([])
  session.ask('二')
  await pass(10)
  ModelSocket.last.say(0, '甲')
  session.close()
  // Longer than the session waits for anything.
  await pass(200_000)
  expect([answer.text, ended, ModelSocket.last.closed, tips]).toEqual(['', [], true, []])
})

test.each<[string, () => unknown, string]>([
  [
    'a connection lost in the middle',
    () => {
      // The loss comes within the collecting time, when nothing is shown yet. The failure must
      // therefore bring out the received text itself.
      ModelSocket.last.say(0, '已到的')
      ModelSocket.last.close()
    },
    '已到的',
  ],
  ['a refused request', () => ModelSocket.last.onmessage({ data: '{"header":{"code":7}}' }), ''],
  ['an answer that nobody understands', () => ModelSocket.last.onmessage({ data: '<html>' }), ''],
  ['a minute of silence', () => pass(61_000), ''],
])('%s ends the answer with what has come', async (_, happen, text) => {
  const answer = session.ask('一')
  await pass(10)
  await happen()
  expect(answer).toEqual({ text, state: 'failed' })
  expect([session.isAnswering, tips]).toEqual([false, ['连接发生错误，请点击重新生成']])
  // What was asked isn't lost for the next try.
  expect(session.conversation[0].content).toBe('一')
})

test('a back end that gives no address is a failure like any other', async () => {
  // Replaces the sender from `beforeEach`, which sets the usual one again for the next test.
  setOperationSender(async () => ({ failed: true }))
  const answer = session.ask('一')
  await pass(10)
  expect([answer.state, ModelSocket.all]).toEqual(['failed', []])
})
