import { randomUUID } from 'node:crypto'
import QRCode from 'qrcode'
import { authApi } from '@/api/auth'
import { scanCodeApi, voiceRecordApi } from '@/api/desktop'
import { answer, refuse } from '../server/answer'
import { sendPage, addStandInRoutes } from '../server/standIn'
import { resolveCode } from '../server/traceCodes'
import { accounts } from './accounts'

/** What the code on a product stands for. The app reads it with the same scanner as the codes of the desktop. */
answer(scanCodeApi.scanningCode, ({ params }) => resolveCode(params.qrLink))

/** A login at the desktop, which an officer allows on his phone. */
interface DesktopLogin {
  state: 'waiting' | 'scanned' | 'allowed' | 'cancelled'
  userId?: string
  since: number
}
/** A text field at the desktop, into which an officer dictates on his phone. */
interface DesktopInput {
  userId?: string
  text: string
  since: number
}

const CODE_LASTS = 5 * 60_000
const logins = new Map<string, DesktopLogin>()
const inputs = new Map<string, DesktopInput>()

/** The desktop's request behind a scanned code; refuses a code that is unknown or too old. */
function requireFresh<T extends { since: number }>(requests: Map<string, T>, id: string): T {
  const request = requests.get(id)
  if (!request || Date.now() - request.since > CODE_LASTS) refuse('二维码已失效，请刷新后重试')
  return request
}

answer(authApi.scanQrcodeCallback, ({ params, user }) => {
  const login = requireFresh(logins, params.uuid)
  // An officer who left the question whether to sign in there may scan the same code again.
  const scansAgain = login.state === 'scanned' && login.userId === user.id
  if (login.state !== 'waiting' && !scansAgain) refuse('二维码已被使用')
  Object.assign(login, { state: 'scanned', userId: user.id })
})

/**
 * Only the officer who scanned a code may allow or cancel the login. He may decide again, because the answer to his
 * first decision may have been lost.
 */
function requireScannedLogin(uuid: string, userId: string) {
  const login = requireFresh(logins, uuid)
  if (login.userId !== userId) refuse('请重新扫码')
  return login
}
answer(authApi.allowLogin, ({ params, user }) => {
  requireScannedLogin(params.uuid, user.id).state = 'allowed'
})
answer(authApi.cancelLogin, ({ params, user }) => {
  requireScannedLogin(params.uuid, user.id).state = 'cancelled'
})

answer(voiceRecordApi.scanQrcodeCallback, ({ params, user }) => {
  const input = requireFresh(inputs, params.code)
  if (input.userId && input.userId !== user.id) refuse('二维码已被使用')
  input.userId = user.id
})

/**
 * Only the officer who scanned a code may dictate into its field. The age of the code doesn't matter any more, because
 * a long text takes its time.
 */
function requireScannedInput(code: string, userId: string) {
  const input = inputs.get(code)
  if (input?.userId !== userId) refuse('请重新扫码')
  return input
}
answer(voiceRecordApi.voiceSave, ({ params, user }) => {
  // Nothing is kept here: the text itself comes by `sendContent`.
  requireScannedInput(params.code, user.id)
})
answer(voiceRecordApi.sendContent, ({ params, user }) => {
  requireScannedInput(params.code, user.id).text = params.content
})

/** Shows on the stand-in's page, each second anew, what the phone has sent. */
const refreshScript = (uuid: string, code: string) => `<script>
setInterval(async () => {
  const now = await (await fetch('/stand-in/desktop/${uuid}/${code}')).json()
  document.getElementById('login').textContent = now.login
  document.getElementById('input').value = now.input
}, 1000)</script>`

/**
 * Stands in for the desktop client: it shows a code to sign in and one to dictate, and what the phone sends.
 */
addStandInRoutes((app) => {
  app.get('/stand-in/desktop', async (_, reply) => {
    const uuid = randomUUID()
    const code = randomUUID()
    logins.set(uuid, { state: 'waiting', since: Date.now() })
    inputs.set(code, { text: '', since: Date.now() })
    const codeTexts = [JSON.stringify({ name: 'login', uuid }), JSON.stringify({ name: 'voice', code })]
    const [login, input] = await Promise.all(codeTexts.map((text) => QRCode.toString(text, { type: 'svg' })))
    const body = `<div class="codes"><div><h2>扫码登录</h2>${login}<p id="login"></p></div>
<div><h2>语音录入</h2>${input}<p><textarea id="input" rows="5"></textarea></p></div></div>
<form action="/stand-in/approvals"><button>发起案件审批</button></form>
<details><summary>二维码内容</summary>${codeTexts.map((text) => `<pre>${text}</pre>`).join('')}</details>${refreshScript(uuid, code)}`
    return sendPage(reply, '电脑端（模拟）', body)
  })
  app.get('/stand-in/desktop/:uuid/:code', (request) => {
    const { uuid, code } = request.params as { uuid: string; code: string }
    const login = logins.get(uuid)
    const name = accounts.get(login?.userId)?.name ?? ''
    const loginTexts = {
      waiting: '等待扫码',
      scanned: `${name}已扫码，请在手机上确认`,
      allowed: `${name}已登录`,
      cancelled: '已取消',
    }
    return { login: login ? loginTexts[login.state] : '', input: inputs.get(code)?.text ?? '' }
  })
})
