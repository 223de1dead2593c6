import { networkType, onNetworkChange } from '@/platform/network'
import { TIMEOUT } from '@/utils/appConfig'

/** Seconds until the next attempt; the last goes on repeating. */
const DELAYS = [3, 3, 3, 3, 10, 10, 10, 20, 20, 50]
const MOST_ATTEMPTS = 51
const CHECK = 30

/** 0 closed, 1 connecting, 10 open. */
type Status = 0 | 1 | 10

/** There is one connection for the whole app: a new client takes over from the one before. */
let current: { stop(): void; networkChanged(type: string): void } | undefined
let listening = false

interface SocketClient {
  close(): void
  getStatus(): Status
}

/**
 * Keeps a connection to that address open for as long as the client lives. `onReturn` hears that it is back after
 * a break, in which messages may have been missed.
 */
export function socketClient(
  address: string,
  onMessage: (message: unknown) => void,
  onReturn = () => {},
): SocketClient {
  current?.stop()
  let socket: WebSocket | undefined
  let status: Status = 0
  let network = 'none'
  let attempts = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopped = false
  let known = false

  function connect() {
    if (network === 'none' || status !== 0 || !address) return
    let opened: WebSocket
    try {
      opened = socket = new WebSocket(address)
    } catch {
      // An address that the browser refuses is one more failed attempt.
      return
    }
    status = 1
    const tooSlow = setTimeout(() => opened.close(), TIMEOUT)
    opened.onopen = () => {
      clearTimeout(tooSlow)
      status = 10
      if (known) onReturn()
      known = true
    }
    opened.onclose = opened.onerror = () => {
      clearTimeout(tooSlow)
      if (opened === socket) status = 0
    }
    opened.onmessage = ({ data }) => {
      let message: unknown
      try {
        message = JSON.parse(String(data))
      } catch {
        return
      }
      onMessage(message)
    }
  }

  function schedule() {
    clearTimeout(timer)
    if (stopped) return
    let delay = CHECK
    // A login that has ended elsewhere opens connections too, and loses each at once.
    if (status === 10) attempts = 0
    else {
      if (attempts >= MOST_ATTEMPTS) return
      delay = DELAYS[Math.min(attempts, DELAYS.length - 1)]
      attempts++
    }
    timer = setTimeout(() => {
      connect()
      schedule()
    }, delay * 1000)
  }

  const client = {
    stop() {
      stopped = true
      clearTimeout(timer)
      socket?.close()
      status = 0
    },
    networkChanged(type: string) {
      network = type
      attempts = 0
      schedule()
    },
  }
  current = client
  if (!listening) onNetworkChange((online, type) => current?.networkChanged(online ? type : 'none'))
  listening = true
  networkType().then((type) => client.networkChanged(type))
  return { close: client.stop, getStatus: () => status }
}
