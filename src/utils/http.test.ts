// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

vi.mock('./tipTool', () => ({}))
const { http, trustGeneratedFile } = await import('./http')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * A server that sends a piece every 40 seconds. After the last one it ends the answer, or is silent for ever.
 */
function slowServer(pieces: number, ends: boolean) {
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    let piecesLeft = pieces
    const body = new ReadableStream<Uint8Array>({
      start: (stream) => signal!.addEventListener('abort', () => stream.error(signal!.reason)),
      async pull(stream) {
        await new Promise((done) => setTimeout(done, 40_000))
        if (piecesLeft > 0) {
          piecesLeft--
          stream.enqueue(new Uint8Array(10))
        } else if (ends) stream.close()
        else await new Promise(() => {})
      },
    })
    return new Response(body, { headers: { 'content-length': String(pieces * 10) } })
  })
}

test('a slow file arrives whole, and the app gives up on a server that falls silent', async () => {
  slowServer(5, true)
  const shares: number[] = []
  const whole = http.fetchFile('/app.apk', (share) => shares.push(share))
  await vi.advanceTimersByTimeAsync(300_000)
  expect((await whole).size).toBe(50)
  expect(shares).toEqual([0, 0.2, 0.4, 0.6, 0.8, 1])

  slowServer(1, false)
  const broken = expect(http.fetchFile('/app.apk')).rejects.toThrow('Nothing more arrived')
  await vi.advanceTimersByTimeAsync(110_000)
  await broken
})

test('a film has the time that it needs on a slow network, a small photo a minute', async () => {
  // Fake timers don't reach the real `AbortSignal.timeout`.
  const timeout = vi.spyOn(AbortSignal, 'timeout').mockImplementation((time) => {
    const controller = new AbortController()
    setTimeout(() => controller.abort(new Error('Too late')), time)
    return controller.signal
  })
  // The answer comes after 80 seconds, which a film of 40 MB takes at 4 Mbit/s.
  vi.stubGlobal('fetch', async () => {
    await new Promise((done) => setTimeout(done, 80_000))
    return new Response('{"code":"S0000"}')
  })
  const upload = (size: number) => http.upload('/file/upload', { file: new Blob([new Uint8Array(size)]) })
  const film = upload(40_000_000)
  const photo = expect(upload(500_000)).rejects.toThrow('Too late')
  await vi.advanceTimersByTimeAsync(60_000)
  await photo
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await film).toEqual({ code: 'S0000' })
  timeout.mockRestore()
})

test('where answers are encrypted, all are decrypted but those of the operations that answer files', async () => {
  vi.stubEnv('APP_DECRYPT', 'true')
  vi.resetModules()
  const { http } = await import('./http')
  const { storageTool } = await import('./storageTool')
  const cipher = storageTool.crypto.AES.encrypt({ code: 'S0000', data: '种子' })
  const answer = (text: string) =>
    vi.stubGlobal(
      'fetch',
      async () => new Response(text, { headers: { 'content-type': 'application/json' } }),
    )
  // Some services put the encrypted text in quotation marks.
  for (const text of [cipher, `"${cipher}"`]) {
    answer(text)
    expect(await http.request({ url: '/law/list', method: 'GET' })).toEqual({ code: 'S0000', data: '种子' })
  }
  answer('{"code":"A0500"}')
  // The second address is only the beginning of such a path. By contract its answer isn't encrypted either.
  for (const url of ['/file-server/file/downloadFile', '/file-server/file'])
    expect(await http.request({ url, method: 'GET' })).toEqual({ code: 'A0500' })
  vi.unstubAllEnvs()
})

const generatedFile = '/agri-law-server/writ/7.docx'

test.each([
  [generatedFile, true],
  ['/agri-law-server/writ/8.docx', false],
  ['/file-server/file/download?uploadPath=a.png', true],
  ['/file-server/file/download/../deleteFile?path=a.png', false],
  ['/auth-server/user/allowLogin?uuid=7', false],
  ['https://elsewhere.example/api/file-server/file/download', false],
])('a file is fetched from %s with the login: %s', async (address, withLogin) => {
  const { storageTool } = await import('./storageTool')
  storageTool.data.set('token', 'secret')
  const fetchMock = vi.fn(async (_: string, _options: RequestInit) => new Response('x'))
  vi.stubGlobal('fetch', fetchMock)
  trustGeneratedFile(generatedFile)
  await http.fetchFile(address)
  expect(JSON.stringify(fetchMock.mock.calls[0]).includes('secret')).toBe(withLogin)
})
