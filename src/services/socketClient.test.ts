import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const network = vi.hoisted(() => ({ change: (_online: boolean, _type: string) => {} }))
vi.mock('@/platform/network', () => ({
  networkType: async () => 'wifi',
  onNetworkChange: (run: typeof network.change) => (network.change = run),
}))

const { socketClient } = await import('./socketClient')

class FakeSocket {
  static all: FakeSocket[] = []
  onopen = () => {}
  onclose = () => {}
  onmessage = (_: { data: string }) => {}
  closed = false
  constructor() {
    FakeSocket.all.push(this)
  }
  close() {
    this.closed = true
    this.onclose()
  }
}

/** The client's own numbers for the state of its connection. */
const [CLOSED, OPEN] = [0, 10]
const seconds = (n: number) => vi.advanceTimersByTimeAsync(n * 1000)

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('WebSocket', FakeSocket)
  FakeSocket.all = []
})
afterEach(() => void vi.useRealTimers())

test('tries again after growing delays, gives up, and begins anew when the network changes', async () => {
  /** After so many attempts the client gives up. The last of them comes after 2182 seconds. */
  const MOST_ATTEMPTS = 51
  socketClient('ws://farm.example', () => {})
  const attemptTimes: number[] = []
  for (let second = 0; second <= 2300; second++) {
    // Each connection is lost at once.
    if (FakeSocket.all.length > attemptTimes.length) {
      FakeSocket.all[attemptTimes.length].onclose()
      attemptTimes.push(second)
    }
    await seconds(1)
  }
  expect(attemptTimes.slice(0, 11)).toEqual([3, 6, 9, 12, 22, 32, 42, 62, 82, 132, 182])
  expect(attemptTimes.length).toBe(MOST_ATTEMPTS)
  network.change(true, '4g')
  await seconds(3)
  expect(FakeSocket.all.length).toBe(MOST_ATTEMPTS + 1)
})

test('a new client closes the connection of the one before, even one that is still opening', async () => {
  const first = socketClient('ws://farm.example/1', () => {})
  await seconds(3)
  const second = socketClient('ws://farm.example/2', () => {})
  await seconds(3)
  FakeSocket.all[1].onopen()
  // This must not close the connection of the second client.
  first.close()
  expect([first.getStatus(), second.getStatus()]).toEqual([CLOSED, OPEN])
  expect(FakeSocket.all.map((socket) => socket.closed)).toEqual([true, false])
})

test('an address that the browser refuses is tried again like any other', async () => {
  let tries = 0
  vi.stubGlobal('WebSocket', function () {
    tries++
    throw new SyntaxError()
  })
  socketClient('farm.example', () => {})
  await seconds(7)
  expect(tries).toBe(2)
})

test('delivers messages, opens a dropped connection again, and stays closed once closed', async () => {
  const messages: unknown[] = []
  const client = socketClient('ws://farm.example', (message) => messages.push(message))
  await seconds(3)
  const [first] = FakeSocket.all
  first.onopen()
  first.onmessage({ data: '{"total":3}' })
  // What isn't JSON is no message.
  first.onmessage({ data: 'hello' })
  expect([messages, client.getStatus()]).toEqual([[{ total: 3 }], OPEN])
  first.close()
  // The client looks at an open connection every 30 seconds, so by then it has seen the loss.
  await seconds(31)
  expect(FakeSocket.all.length).toBe(2)
  client.close()
  network.change(true, 'wifi')
  await seconds(300)
  expect([FakeSocket.all.length, FakeSocket.all[1].closed]).toEqual([2, true])
})

test('a connection that is lost as soon as it opens is opened ever less often, and each return is reported', async () => {
  const onReturn = vi.fn()
  socketClient('ws://farm.example', () => {}, onReturn)
  for (let now = 0, seen = 0; now < 60; now++) {
    await seconds(1)
    if (FakeSocket.all.length === seen) continue
    FakeSocket.all[seen].onopen()
    FakeSocket.all[seen].onclose()
    seen++
  }
  // The connection opened after 3, 6, 9, 12, 22, 32 and 42 seconds. Only the first time wasn't a return.
  expect(FakeSocket.all.length).toBe(7)
  expect(onReturn).toHaveBeenCalledTimes(6)
})
