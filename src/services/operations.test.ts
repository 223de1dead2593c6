// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { ok, REQUEST_NUMBER } from '@/api/operation'

const tip = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tipTool', () => ({ tip, hideLoading() {} }))

test('answers are put in order by what their types promise; where nobody may rely on one, only a refusal counts', async () => {
  vi.resetModules()
  const { startOperations } = await import('./operations')
  const { processApi } = await import('@/api/workflow')
  const { redBlackListApi } = await import('@/api/redBlackList')
  const { get } = await import('@/api/operation')
  startOperations()
  const answer = (body: string, type = 'application/json') =>
    vi.stubGlobal('fetch', async () => new Response(body, { headers: { 'content-type': type } }))

  answer('{"code":"S0000","data":{"redSetting":null,"blackSetting":[{"settingType":"2","status":1}]}}')
  expect((await redBlackListApi.querySetting()).data).toEqual({
    redSetting: [],
    blackSetting: [{ settingType: 2, status: 1, ruleList: [] }],
  })
  answer('[{"id":7,"name":null}]')
  expect((await processApi.backNodes({ taskId: '1' })).data).toMatchObject([{ taskName: '', taskId: '' }])

  const { seedQueryApi } = await import('@/api/license/seed')
  answer('{"code":"A0500","msg":"操作失败","message":"未查询到相关数据"}')
  expect((await seedQueryApi.list({ searchKey: '' })).msg).toBe('未查询到相关数据')
  expect((await redBlackListApi.querySetting()).msg).toBe('操作失败')

  const anything = get<void, void>('/anything', { answer: 'any' })
  for (const [body, success] of [
    ['', true],
    ['办理完成', true],
    ['{"id":"7"}', true],
    ['{"code":"S0000"}', true],
    ['{"code":"A0500","msg":"流程已结束"}', false],
    ['<!doctype html><title>登录</title>', false],
  ] as const) {
    answer(body)
    expect(ok(await anything()), body).toBe(success)
  }
})

// Some end a process by GET.
test.each(['POST', 'GET'])(
  'a write by %s without an answer keeps its number until one comes, also when the app was ended',
  async (method) => {
    tip.mockClear()
    const numbers: (string | null)[] = []
    let answers = false
    vi.stubGlobal('fetch', async (_: string, { headers }: RequestInit) => {
      numbers.push(new Headers(headers).get(REQUEST_NUMBER))
      if (!answers) throw new TypeError('Failed to fetch')
      return new Response('{"code":"S0000"}')
    })
    /** As a newly started app sends it. */
    async function send(content: string) {
      vi.resetModules()
      const { startOperations } = await import('./operations')
      const { collectApi } = await import('@/api/collect')
      const { processApi } = await import('@/api/workflow')
      startOperations()
      if (method === 'GET') return processApi.processStop({ id: content, message: '', status: 7 })
      return collectApi.save({ collectType: 'workDynamic', infoId: content })
    }
    expect(await send('7')).toEqual({ failed: true, lost: true, told: true })
    expect(tip.mock.calls).toEqual([['未收到服务器答复，请检查网络后重试']])
    await send('8')
    answers = true
    expect(ok(await send('7'))).toBe(true)
    await send('7')
    const [first, other, again, anew] = numbers
    expect(again).toBe(first)
    expect(new Set([first, other, anew]).size).toBe(3)
  },
)
