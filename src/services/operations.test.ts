// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { ok, REQUEST_NUMBER } from '@/api/operation'

const tip = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tipTool', () => ({ tip, hideLoading() {} }))

test('a write without an answer keeps its number until one comes, also when the app was ended', async () => {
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
    startOperations()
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
})
