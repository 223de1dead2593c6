import { networkType, onNetworkChange } from '@/platform/network'
import { TIMEOUT } from '@/utils/appConfig'

/** Seconds before each attempt to connect. The last delay is repeated for all further attempts. */
const DELAYS = [3, 3, 3, 3, 10, 10, 10, 20, 20, 50]
/** After so many attempts without a lasting connection, the client waits until the phone's network changes. */
const MOST_ATTEMPTS = 51
/** After so many seconds the client looks whether an open connection is still open. */
const CHECK_INTERVAL = 30

/**
 * `getStatus` answers these numbers. Those between 1 and 10 are steps of connecting that a WebSocket doesn't report.
 */
const CLOSED = 0
const CONNECTING = 1
const OPEN = 10
type Status = typeof CLOSED | typeof CONNECTING | typeof OPEN

/** Only one client is connected at a time: a new one stops the one before. */
let currentClient: { stop(): void; networkChanged(type: string): void } | undefined
let isFollowingNetwork = false

interface SocketClient {
  close(): void
  getStatus(): Status
}

/**
 * Keeps a connection to an address open until the client is closed. After a break, in which messages may have
 * been missed, `onReturn` is called.
 */
export function socketClient(
  address: string,
  onMessage: (message: unknown) => void,
  onReturn = () => {},
): SocketClient {
  currentClient?.stop()
  let socket: WebSocket | undefined
  let status: Status = CLOSED
  let network = 'none'
  let attempts = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopped = false
  let wasOpenBefore = false

  function connect() {
    if (network === 'none' || status !== CLOSED || !address) return
    let opened: WebSocket
    try {
      opened = socket = new WebSocket(address)
    } catch {
      // An address that the browser refuses is one more failed attempt.
      return
    }
    status = CONNECTING
    const tooSlow = setTimeout(() => opened.close(), TIMEOUT)
    opened.onopen = () => {
      clearTimeout(tooSlow)
      status = OPEN
      if (wasOpenBefore) onReturn()
      wasOpenBefore = true
    }
    opened.onclose = opened.onerror = () => {
      clearTimeout(tooSlow)
      // If the client has connected anew meanwhile, the end of the older connection changes nothing.
      if (opened === socket) status = CLOSED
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

  /** Plans the next attempt to connect, or the next look at an open connection. */
  function schedule() {
    clearTimeout(timer)
    if (stopped) return
    let delay = CHECK_INTERVAL
    // Only a connection that has lasted since the last look sets the count back. When the login has ended, the back end
    // still lets each connection open, but closes it at once.
    if (status === OPEN) attempts = 0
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
      status = CLOSED
    },
    networkChanged(type: string) {
      network = type
      attempts = 0
      schedule()
    },
  }
  currentClient = client
  if (!isFollowingNetwork)
    onNetworkChange((online, type) => currentClient?.networkChanged(online ? type : 'none'))
  isFollowingNetwork = true
  // This also plans the first attempt to connect.
  networkType().then((type) => client.networkChanged(type))
  return { close: client.stop, getStatus: () => status }
}
