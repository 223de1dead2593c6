import { modelApi, type Writer } from '@/api/assistant'
import { modelAddress } from '@/api/modelAddress'
import type { ChatTurn, ModelFrame, ModelRequest } from '@/api/modelWire'
import { ok } from '@/api/operation'
import { joinUrl, modelAccount, modelService, socketUrl, TIMEOUT } from '@/utils/appConfig'

/** The code of each piece of an answer, as long as nothing fails. */
const ACCEPTED = 0
/** The status of the last piece of an answer. */
const LAST_PIECE = 2
/**
 * After the last piece the service closes the connection. If it hasn't after so many milliseconds, the app
 * does.
 */
const CLOSING_TIME = 1000

interface AnswerListener {
  piece(text: string, isLast: boolean): void
  /** Called if no answer comes, or if it breaks off before it is complete. */
  failed(): void
}

/**
 * The address of the model, with a signature. The app signs it if its build has an account there, else the back
 * end.
 */
async function addressOf(writer: Writer) {
  if (modelAccount.appId) return modelAddress(modelAccount, modelService, writer)
  const reply = await modelApi.address({ writer })
  return ok(reply) ? reply.data : undefined
}

/**
 * Each question has a connection of its own. `writer` says who answers: the model itself, or its assistant for mails or
 * notices.
 */
export function askModel(writer: Writer, conversation: ChatTurn[], listener: AnswerListener) {
  let socket: WebSocket | undefined
  let isOver = false
  let silenceTimer: ReturnType<typeof setTimeout> | undefined

  function end() {
    isOver = true
    clearTimeout(silenceTimer)
  }

  function fail() {
    if (isOver) return
    end()
    socket?.close()
    listener.failed()
  }

  function awaitNextPiece() {
    clearTimeout(silenceTimer)
    silenceTimer = setTimeout(fail, TIMEOUT)
  }

  function receive(frame: ModelFrame) {
    if (frame.header.code !== ACCEPTED) return fail()
    const text = (frame.payload?.choices?.text ?? []).map((piece) => piece.content ?? '').join('')
    const isLast = frame.header.status === LAST_PIECE
    if (isLast) {
      end()
      setTimeout(() => socket!.close(), CLOSING_TIME)
    } else awaitNextPiece()
    listener.piece(text, isLast)
  }

  async function connect() {
    awaitNextPiece()
    try {
      const signedAddress = await addressOf(writer)
      if (isOver) return
      if (!signedAddress) return fail()
      const { address, appId, uid, domain } = signedAddress
      const request: ModelRequest = {
        header: { app_id: appId, uid },
        parameter: { chat: { domain, temperature: 0.5, max_tokens: 1024 } },
        payload: { message: { text: conversation } },
      }
      // An address without a host leads to the back end itself.
      socket = new WebSocket(address.startsWith('/') ? joinUrl(socketUrl, address) : address)
      socket.onopen = () => socket!.send(JSON.stringify(request))
    } catch {
      return fail()
    }
    socket.onclose = socket.onerror = fail
    socket.onmessage = ({ data }) => {
      if (isOver) return
      try {
        receive(JSON.parse(String(data)) as ModelFrame)
      } catch {
        fail()
      }
    }
  }

  connect()
  return {
    /** The listener isn't called any more. */
    close() {
      if (isOver) return
      end()
      socket?.close()
    },
  }
}
