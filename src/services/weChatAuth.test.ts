// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { setOperationSender, type Envelope } from '@/api/operation'

const tip = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tipTool', () => ({ tip, hideLoading() {} }))

// With this answer the back end says that it plays WeChat (`hasStandIns`).
vi.stubGlobal('fetch', async () => new Response('stand-ins'))
const { getUserInfo, wcAuth } = await import('./weChatAuth')

test.each([
  ['refused', undefined],
  ['missing', undefined],
  ['code-1', { code: 'code-1' }],
])('WeChat answers %s', async (weChat, expected) => {
  vi.stubGlobal('phoneAnswers', { weChat })
  expect(await wcAuth.getAuthCode()).toEqual(expected)
})

test.each<[Envelope & { data?: unknown }, hasUser: boolean, messages: number]>([
  [{ code: 'S0000', data: { authOpenId: 'open-1' } }, true, 0],
  [{ code: 'S0000', data: { authOpenId: '' } }, false, 1],
  [{ code: 'E0001', msg: '授权码已失效' }, false, 1],
  [{ failed: true, officerKnows: true }, false, 0],
])('%o names a user only if it has his WeChat identity', async (reply, hasUser, messages) => {
  tip.mockClear()
  // `getUserInfo` first asks for a token, then for the profile. Both requests get the same reply.
  setOperationSender(async () => reply)
  expect(!!(await getUserInfo('code-1'))).toBe(hasUser)
  expect(tip).toHaveBeenCalledTimes(messages)
})

test('a success without a token is told as a failure', async () => {
  tip.mockClear()
  setOperationSender(async () => ({ code: 'S0000', msg: '操作成功' }))
  expect(await getUserInfo('code-1')).toBeUndefined()
  expect(tip).toHaveBeenCalledWith('微信授权失败')
})
