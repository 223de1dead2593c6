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
])('the login gets a code only if WeChat gives one: %s', async (weChat, expected) => {
  vi.stubGlobal('phoneAnswers', { weChat })
  expect(await wcAuth.getAuthCode()).toEqual(expected)
})

test.each<[answer: string, Envelope & { data?: unknown }, hasUser: boolean, messages: number]>([
  ['a WeChat identity', { code: 'S0000', data: { authOpenId: 'open-1' } }, true, 0],
  ['an empty identity', { code: 'S0000', data: { authOpenId: '' } }, false, 1],
  ['a refusal', { code: 'E0001', msg: '授权码已失效' }, false, 1],
  ['a failure that the officer was told of', { failed: true, officerKnows: true }, false, 0],
])(
  'a reply with %s: only an identity finds the user, and a failure is told once',
  async (_, reply, hasUser, messages) => {
    tip.mockClear()
    // `getUserInfo` first asks for a token, then for the profile. Both requests get the same reply.
    setOperationSender(async () => reply)
    expect(!!(await getUserInfo('code-1'))).toBe(hasUser)
    expect(tip).toHaveBeenCalledTimes(messages)
  },
)

test('a success without a token is told as a failure', async () => {
  tip.mockClear()
  setOperationSender(async () => ({ code: 'S0000', msg: '操作成功' }))
  expect(await getUserInfo('code-1')).toBeUndefined()
  expect(tip).toHaveBeenCalledWith('微信授权失败')
})
