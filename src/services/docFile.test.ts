// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'

/**
 * The mock's factory puts `tip` into its object as soon as it runs, so the function has to exist
 * before that; `vi.hoisted` sees to it.
 */
const tip = vi.hoisted(() => vi.fn())
vi.mock('@/utils/tipTool', () => ({ tip, hideLoading() {} }))

const { docFile, fileApi } = await import('./docFile')
const { connectHttp } = await import('@/utils/http')
const { storageTool } = await import('@/utils/storageTool')

/** Called with each request that the server gets. */
const sent = vi.fn<(url: string, how: RequestInit) => void>()
/**
 * Called again within a test, it replaces the earlier answer. Each request gets a new `Response`,
 * since a body can be read only once.
 */
const serverAnswers = (text: string, status = 200) =>
  vi.stubGlobal('fetch', async (url: string, how: RequestInit) => {
    sent(url, how)
    return new Response(text, { status })
  })
const photo = new File(['x'], 'scene.jpg')

// This forgets the recorded calls only. The `fetch` stub and the stored token aren't reset here.
afterEach(() => vi.clearAllMocks())

test('a file goes to the file service with its fields and the login, and the caller gets its whole answer', async () => {
  storageTool.data.set('token', 'abc')
  serverAnswers('{"code":"E0001","msg":"文件过大"}')
  // A refusal in readable form is returned, not thrown, and `uploadFile` leaves it to the caller
  // to tell the officer.
  expect(await docFile.uploadFile(photo, { uploadPath: 'sign' })).toEqual({ code: 'E0001', msg: '文件过大' })
  const [url, { headers, body }] = sent.mock.lastCall!
  expect([url, headers]).toEqual([fileApi.uploadFile, expect.objectContaining({ token: 'abc' })])
  const form = body as FormData
  expect([form.get('uploadPath'), (form.get('file') as File).name]).toEqual(['sign', 'scene.jpg'])
  expect(tip).not.toHaveBeenCalled()
})

test('storing a file answers its path, or tells why there is none', async () => {
  serverAnswers('{"code":"S0000","data":"file-server/7.jpg"}')
  expect(await docFile.store(photo, 'sign')).toBe('file-server/7.jpg')
  expect(tip).not.toHaveBeenCalled()
  serverAnswers('{"code":"E0001","msg":"文件过大"}')
  expect(await docFile.store(photo, 'sign')).toBeUndefined()
  serverAnswers('', 500)
  expect(await docFile.store(photo, 'sign')).toBeUndefined()
  // The first message is the refusal's own, told by `store`. The second is the usual one from
  // `uploadFile`, after which `store` stays silent; a failure told twice would lengthen this list.
  expect(tip.mock.calls).toEqual([['文件过大'], ['上传失败']])
})

test('fields without a file can be sent to another address, but not to the file service', async () => {
  serverAnswers('{"code":"S0000"}')
  // 'file' is the name of the form's field for the file.
  await docFile.uploadFile(
    undefined,
    { text: '销售假种子' },
    'file',
    '识别失败',
    'https://farm.example/extract',
  )
  expect([...(sent.mock.lastCall![1].body as FormData).keys()]).toEqual(['text'])
  // The promise rejects before anything is sent, so the count below stays at the one request from
  // above.
  await expect(docFile.uploadFile(undefined)).rejects.toThrow()
  expect(sent).toHaveBeenCalledTimes(1)
})

// A success code doesn't count under status 500, nor does status 200 with a body that isn't JSON.
test.each([
  ['{"code":"S0000"}', 500],
  ['<html>', 200],
])('answer %s with status %i is told as a failure', async (text, status) => {
  serverAnswers(text, status)
  // The error must be defined, because `undefined` is kept for an expired login, about which
  // `uploadFile` shows no tip.
  await expect(docFile.uploadFile(photo, {}, 'card', '识别失败')).rejects.toBeDefined()
  expect(tip.mock.calls).toEqual([['识别失败']])
})

test('an officer whose login has expired is asked to sign in, and reads no second message', async () => {
  const loginEnded = vi.fn()
  connectHttp({ loginEnded })
  serverAnswers('登录已过期', 401)
  // `http` rejects with `undefined` here; `store` turns that into its usual result for a failure.
  expect(await docFile.store(photo, 'sign')).toBeUndefined()
  expect(loginEnded.mock.calls).toEqual([['expired', '登录已过期']])
  expect(tip).not.toHaveBeenCalled()
})
