import { modelApi, type Writer } from '@/api/assistant'
import { modelAddress } from '@/api/modelAddress'
import type { ChatTurn, ModelFrame, ModelRequest } from '@/api/modelWire'
import { ok } from '@/api/operation'
import { joinUrl, modelAccount, modelService, socketUrl, TIMEOUT } from '@/utils/appConfig'

const LAST = 2
/** The service closes the connection itself; this is for when it doesn't. */
const CLOSING = 1000

export interface Hears {
  /** The next piece of the answer; `ended` with the last one. */
  piece(text: string, ended: boolean): void
  /** There comes no more, although the answer isn't complete. Never after `ended`. */
  failed(): void
}

/** Signed by the app where its build has an account, else by the back end. */
async function addressOf(writer: Writer) {
  if (modelAccount.appId) return modelAddress(modelAccount, modelService, writer)
  const reply = await modelApi.address({ writer })
  return ok(reply) ? reply.data : undefined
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
    try {
      const reached = await addressOf(writer)
      if (over) return
      if (!reached) return fail()
      const { address, appId, uid, domain } = reached
      const request: ModelRequest = {
        header: { app_id: appId, uid },
        parameter: { chat: { domain, temperature: 0.5, max_tokens: 1024 } },
        payload: { message: { text: conversation } },
      }
      socket = new WebSocket(address.startsWith('/') ? joinUrl(socketUrl, address) : address)
      socket.onopen = () => socket!.send(JSON.stringify(request))
    } catch {
      return fail()
    }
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
