// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { GIVEN_UP, ok, REQUEST_NUMBER, SENT_AGAIN, SIGNED_SINCE } from '@/api/operation'
import { signatureMark } from '@/rules/signatureMark'

const tip = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tipTool', () => ({
  tip,
  hideLoading() {},
}))

afterEach(() => void vi.unstubAllGlobals())

/** Starts the app anew. Whoever calls operations imports them after this. */
async function startApp() {
  vi.resetModules()
  const { startOperations } = await import('./operations')
  startOperations()
}

const answerWith = (body: string, type = 'application/json') =>
  vi.stubGlobal('fetch', async () => new Response(body, { headers: { 'content-type': type } }))

test('what an answer leaves out arrives as an empty text or list, if its type promises one', async () => {
  await startApp()
  const { processApi } = await import('@/api/workflow')
  const { redBlackListApi } = await import('@/api/redBlackList')
  answerWith('{"code":"S0000","data":{"redSetting":null,"blackSetting":[{"settingType":"2","status":1}]}}')
  expect((await redBlackListApi.querySetting()).data).toEqual({
    redSetting: [],
    blackSetting: [{ settingType: 2, status: 1, ruleList: [] }],
  })
  answerWith('[{"taskName":null}]')
  expect((await processApi.backNodes({ taskId: '1' })).data).toMatchObject([{ taskName: '', taskId: '' }])
})

test('the officer reads why an operation failed: registries say it in `message`, all others in `msg`', async () => {
  await startApp()
  const { seedQueryApi } = await import('@/api/license/seed')
  const { redBlackListApi } = await import('@/api/redBlackList')
  answerWith('{"code":"A0500","msg":"操作失败","message":"未查询到相关数据"}')
  expect((await seedQueryApi.list({ searchKey: '' })).msg).toBe('未查询到相关数据')
  expect((await redBlackListApi.querySetting()).msg).toBe('操作失败')
})

test('an operation that may answer in any form fails only if it is refused, or if a web page comes', async () => {
  await startApp()
  const { get } = await import('@/api/operation')
  const anything = get<void, void>('/anything', { answer: 'anyForm' })
  for (const [body, success] of [
    ['', true],
    ['办理完成', true],
    ['{"id":"7"}', true],
    ['{"code":"S0000"}', true],
    ['{"code":"A0500","msg":"流程已结束"}', false],
    ['<!doctype html><title>登录</title>', false],
  ] as const) {
    answerWith(body)
    expect(ok(await anything()), body).toBe(success)
  }
})

test('a web page that a gateway sends in place of the answer is a failure', async () => {
  await startApp()
  const { processApi } = await import('@/api/workflow')
  answerWith('<!doctype html><title>登录</title>', 'text/html')
  expect(await processApi.todo({ title: '' })).toEqual({ failed: true })
  // This operation answers without an envelope, so the page might be taken for its data.
  expect(ok(await processApi.callSave({} as never))).toBe(false)
})

/** The `status` with which an approver ends a process. */
const REFUSED = 7

// A process, for example, is ended by GET.
test.each(['POST', 'GET'])(
  'a write by %s without an answer keeps its number until one comes, also when the app was ended',
  async (method) => {
    tip.mockClear()
    const numbers: (string | null)[] = []
    let answer: string | undefined
    vi.stubGlobal('fetch', async (_: string, { headers }: RequestInit) => {
      numbers.push(new Headers(headers).get(REQUEST_NUMBER))
      if (!answer) throw new TypeError('Failed to fetch')
      return new Response(answer)
    })
    async function sendAfterRestart(content: string) {
      await startApp()
      const { collectApi } = await import('@/api/collect')
      const { processApi } = await import('@/api/workflow')
      if (method === 'GET') return processApi.processStop({ id: content, message: '', status: REFUSED })
      return collectApi.save({ collectType: 'workDynamic', infoId: content })
    }
    expect(await sendAfterRestart('7')).toEqual({ failed: true, lost: true, officerKnows: true })
    expect(tip.mock.calls).toEqual([['未收到服务器答复，请检查网络后重试']])
    await sendAfterRestart('8')
    // An empty code says that the login is gone. Nothing was done, so the write keeps its number.
    answer = '{"code":""}'
    expect(ok(await sendAfterRestart('7'))).toBe(false)
    answer = '{"code":"S0000"}'
    expect(ok(await sendAfterRestart('7'))).toBe(true)
    await sendAfterRestart('7')
    const [first, other, withoutLogin, again, anew] = numbers
    expect([withoutLogin, again]).toEqual([first, first])
    expect(new Set([first, other, anew]).size).toBe(3)

    // Something covers the app before the answer comes, and the phone ends it.
    numbers.length = 0
    vi.stubGlobal('fetch', (_: string, { headers }: RequestInit) => {
      numbers.push(new Headers(headers).get(REQUEST_NUMBER))
      return new Promise(() => {})
    })
    for (let start = 0; start < 2; start++) {
      sendAfterRestart('9')
      await vi.waitFor(() => expect(numbers).toHaveLength(start + 1))
      document.dispatchEvent(new Event('visibilitychange'))
    }
    expect(numbers[1]).toBe(numbers[0])
  },
)

const lost = () => Promise.reject(new TypeError('Failed to fetch'))
/** The answer of a back end that does a write only once. */
const done = () => new Response('{"code":"S0000"}', { headers: { [REQUEST_NUMBER]: 'known' } })

/** Starts the app, which then sends writes again without a pause. Each request gets the next of these answers. */
async function startWithAnswers(...answers: (() => Response | Promise<Response>)[]) {
  await startApp()
  const { collectApi } = await import('@/api/collect')
  vi.stubGlobal('setTimeout', queueMicrotask)
  const sent: Headers[] = []
  vi.stubGlobal('fetch', async (_: string, { headers }: RequestInit) => {
    sent.push(new Headers(headers))
    return answers.shift()!()
  })
  const save = (infoId = '7') => collectApi.save({ collectType: 'workDynamic', infoId })
  return { save, sent }
}

test('a write without an answer is sent again with its number, if the back end then does it only once', async () => {
  const doneByAnyOther = () => new Response('{"code":"S0000"}')
  const { save, sent } = await startWithAnswers(doneByAnyOther, lost, done, lost, done)
  const successes = []
  for (let i = 0; i < 4; i++) successes.push(ok(await save()))
  expect(successes).toEqual([true, false, true, true])
  expect(sent.map((headers) => headers.has(SENT_AGAIN))).toEqual([false, false, false, false, true])
  expect(sent[4].get(REQUEST_NUMBER)).toBe(sent[3].get(REQUEST_NUMBER))
})

test('a write is sent again until its answer comes, even if the network was gone for a moment meanwhile', async () => {
  const phone = { onLine: true }
  const lostWithNetwork = () => {
    phone.onLine = false
    return lost()
  }
  const { save } = await startWithAnswers(done, lost, lostWithNetwork, done)
  vi.stubGlobal('navigator', phone)
  await save('other')
  expect(ok(await save())).toBe(true)
})

test('without a network only the first write is sent again, so that a queue of them ends soon', async () => {
  const gatewayAlone = () => new Response('', { status: 502 })
  const { save, sent } = await startWithAnswers(done, lost, lost, lost, gatewayAlone, done, lost, lost, lost)
  const sentSoFar = []
  for (let i = 0; i < 5; i++) {
    await save()
    sentSoFar.push(sent.length)
  }
  expect(sentSoFar).toEqual([1, 4, 5, 6, 9])
})

test('a write whose answer was lost isn’t sent again after a newer one, which it might undo', async () => {
  // The newer one loses its answer, too, but is sent again.
  const lostAfterOlder = (): Promise<Response> => older.then(lost)
  const { save, sent } = await startWithAnswers(done, lost, lostAfterOlder, done)
  await save()
  const older = save('older')
  expect(ok(await save('newer'))).toBe(true)
  expect(ok(await older)).toBe(false)
  expect(sent).toHaveLength(4)
})

test('the officer’s next try isn’t repeated, because that would only bring the answer of his first one', async () => {
  const { save, sent } = await startWithAnswers(done, lost, lost, lost, done, lost, done)
  await save('other')
  await save()
  await save('other')
  expect(await save()).toMatchObject({ lost: true })
  expect(ok(await save())).toBe(true)
  expect(sent).toHaveLength(7)
})

test.each([
  ['an error', () => new Response('', { status: 500 })],
  ['the end of the login', () => new Response('', { status: 401 })],
  ['the end of the login within a success', () => new Response('{"code":""}')],
  ['nothing for a minute', () => Promise.reject(new DOMException('', 'TimeoutError'))],
])('a write whose answer was lost keeps its number if the next try gets %s', async (_, refusal) => {
  const { save, sent } = await startWithAnswers(done, lost, refusal, done)
  await save()
  expect(await save()).toMatchObject({ lost: true })
  expect(ok(await save())).toBe(true)
  expect(sent[3].get(REQUEST_NUMBER)).toBe(sent[1].get(REQUEST_NUMBER))
})

test('a change that takes signatures off is sent again once the officer agrees; a queue that sends by itself doesn’t ask him', async () => {
  vi.resetModules()
  localStorage.clear()
  const { startOperations } = await import('./operations')
  const { giveUpSignatures } = await import('./givenUp')
  const { collectApi } = await import('@/api/collect')
  /**
   * Signatures on two records. Like the back end, the server names only the first that the officer didn't give
   * up.
   */
  const signed = ['/sign/1.png', '/sign/2.png']
  const sent: Headers[] = []
  const answers = { arrive: true }
  vi.stubGlobal('fetch', async (_: string, { headers }: RequestInit) => {
    sent.push(new Headers(headers))
    if (!answers.arrive) throw new TypeError('Failed to fetch')
    const marks = sent.at(-1)!.get(GIVEN_UP)!.split(',')
    const lost = signed.find((one) => !marks.includes(signatureMark(one)))
    return Response.json(lost ? { code: SIGNED_SINCE, signatures: [lost] } : { code: 'S0000' })
  })
  const asked = vi.fn(async (...signatures: string[]) => {
    giveUpSignatures(signatures)
    return true
  })
  startOperations(asked)
  const save = (batch?: { mayAsk: boolean }) =>
    collectApi.save({ collectType: 'workDynamic', infoId: '7' }, batch)

  // A queue that sends by itself asks nothing, and decides itself what the officer is told.
  expect(await save({ mayAsk: false })).toMatchObject({ code: SIGNED_SINCE })
  expect((await save({ mayAsk: false })).officerKnows).toBeUndefined()
  expect(asked).not.toHaveBeenCalled()

  // The officer sends a queue of two changes, and declines at the first: he isn't asked about the second.
  asked.mockResolvedValueOnce(false)
  const queue = { mayAsk: true }
  await save(queue)
  await save(queue)
  expect(asked.mock.calls).toEqual([[signed[0]]])

  // He declines a change that he makes on a screen.
  asked.mockResolvedValueOnce(false)
  expect(await save()).toMatchObject({ code: SIGNED_SINCE, officerKnows: true })

  // A write whose answer was lost keeps its number, even if the officer has given up a signature since.
  answers.arrive = false
  await save()
  answers.arrive = true
  asked.mockClear()
  giveUpSignatures([signed[0]])
  expect(ok(await save())).toBe(true)
  expect(asked.mock.calls).toEqual([[signed[1]]])
  const [lost, again] = sent.slice(-3).map((one) => one.get(REQUEST_NUMBER))
  expect(again).toBe(lost)
})
