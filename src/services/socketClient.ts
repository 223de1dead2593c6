import { networkType, onNetworkChange } from '@/platform/network'
import { TIMEOUT } from '@/utils/appConfig'

/** Seconds before each attempt to connect. The last delay is repeated for all further attempts. */
const DELAYS = [3, 3, 3, 3, 10, 10, 10, 20, 20, 50]
const MOST_ATTEMPTS = 51
/** Seconds between two looks whether an open connection is still open. */
const CHECK_INTERVAL = 30

/** 0 closed, 1 connecting, 10 open. */
type Status = 0 | 1 | 10

/** The whole app has one connection: a new client stops the one before. */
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
  let status: Status = 0
  let network = 'none'
  let attempts = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopped = false
  let wasOpenBefore = false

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
      if (wasOpenBefore) onReturn()
      wasOpenBefore = true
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

  /** Plans the next attempt to connect, or the next look at an open connection. */
  function schedule() {
    clearTimeout(timer)
    if (stopped) return
    let delay = CHECK_INTERVAL
    // Only a connection that has lasted sets the count back. If the login has ended elsewhere, each one opens,
    // too, but is closed at once.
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
  currentClient = client
  if (!isFollowingNetwork)
    onNetworkChange((online, type) => currentClient?.networkChanged(online ? type : 'none'))
  isFollowingNetwork = true
  networkType().then((type) => client.networkChanged(type))
  return { close: client.stop, getStatus: () => status }
}
