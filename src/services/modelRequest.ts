import { modelApi, type Writer } from '@/api/assistant'
import type { ChatTurn, ModelFrame, ModelRequest } from '@/api/modelWire'
import { ok } from '@/api/operation'
import { joinUrl, socketUrl, TIMEOUT } from '@/utils/appConfig'

const LAST = 2
/** The service closes the connection itself; this is for when it doesn't. */
const CLOSING = 1000

export interface Hears {
  /** The next piece of the answer; `ended` with the last one. */
  piece(text: string, ended: boolean): void
  /** There comes no more, although the answer isn't complete. Never after `ended`. */
  failed(): void
}

/** Sends the model one question with what was said before. Each question has a connection of its own. */
export function askModel(writer: Writer, conversation: ChatTurn[], hears: Hears) {
  let socket: WebSocket | undefined
  let over = false
  let silence: ReturnType<typeof setTimeout> | undefined

  function end() {
    over = true
    clearTimeout(silence)
  }

  function fail() {
    if (over) return
    end()
    socket?.close()
    hears.failed()
  }

  function listen() {
    clearTimeout(silence)
    silence = setTimeout(fail, TIMEOUT)
  }

  function hear(frame: ModelFrame) {
    if (frame.header.code !== 0) return fail()
    const text = (frame.payload?.choices?.text ?? []).map((piece) => piece.content ?? '').join('')
    const ended = frame.header.status === LAST
    if (ended) {
      end()
      setTimeout(() => socket!.close(), CLOSING)
    } else listen()
    hears.piece(text, ended)
  }

  async function connect() {
    listen()
    const reply = await modelApi.address({ writer })
    if (over) return
    if (!ok(reply)) return fail()
    const { address, appId, uid, domain } = reply.data
    const request: ModelRequest = {
      header: { app_id: appId, uid },
      parameter: { chat: { domain, temperature: 0.5, max_tokens: 1024 } },
      payload: { message: { text: conversation } },
    }
    try {
      socket = new WebSocket(address.startsWith('/') ? joinUrl(socketUrl, address) : address)
    } catch {
      return fail()
    }
    socket.onopen = () => socket!.send(JSON.stringify(request))
    socket.onclose = socket.onerror = fail
    socket.onmessage = ({ data }) => {
      if (over) return
      try {
        hear(JSON.parse(String(data)) as ModelFrame)
      } catch {
        fail()
      }
    }
  }

  connect()
  return {
    /** Nothing is heard after that. */
    close() {
      if (over) return
      end()
      socket?.close()
    },
  }
}
