import { afterEach, expect, it, vi } from 'vitest'
import { authApi } from '@/api/auth'
import { voiceRecordApi } from '@/api/desktop'
import { createServer } from '../server/server'
import { signIn } from '../server/testing'

afterEach(() => void vi.useRealTimers())

const app = await createServer()

/**
 * Opens the stand-in for the desktop, which shows two codes to scan: `uuid` stands for a login, `code` for a text field
 * into which an officer dictates. `readState()` answers what the desktop shows of both.
 */
async function openDesktop() {
  const { body } = await app.inject('/stand-in/desktop')
  const [stateAddress, uuid, code] = /\/stand-in\/desktop\/([\w-]+)\/([\w-]+)/.exec(body)!
  return { uuid, code, readState: async () => (await app.inject(stateAddress)).json() as object }
}

it('an officer can allow a login at the desktop again if the answer was lost, and cancel it afterwards', async () => {
  const [officer, colleague] = await Promise.all([1, 2].map((number) => signIn(app, number)))
  const { uuid, readState } = await openDesktop()
  await officer(authApi.scanQrcodeCallback, { uuid })
  for (let attempt = 1; attempt <= 2; attempt++)
    expect(await officer(authApi.allowLogin, { uuid })).toMatchObject({ code: 'S0000' })
  expect(await colleague(authApi.cancelLogin, { uuid })).toMatchObject({ msg: '请重新扫码' })
  expect(await readState()).toMatchObject({ login: '陈立农已登录' })
  expect(await officer(authApi.cancelLogin, { uuid })).toMatchObject({ code: 'S0000' })
  expect(await readState()).toMatchObject({ login: '已取消' })
})

it('a dictated text arrives however long it took, but a code that nobody scanned becomes too old', async () => {
  const officer = await signIn(app, 1)
  const { code, readState } = await openDesktop()
  const unscanned = await openDesktop()
  await officer(voiceRecordApi.scanQrcodeCallback, { code })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 20 * 60_000 })
  await officer(voiceRecordApi.sendContent, { code, content: '现场查获。' })
  expect(await readState()).toMatchObject({ input: '现场查获。' })
  expect(await officer(voiceRecordApi.scanQrcodeCallback, { code: unscanned.code })).toMatchObject({
    msg: '二维码已失效，请刷新后重试',
  })
})
