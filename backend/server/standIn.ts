import type { FastifyInstance, FastifyReply } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import { escapeHtml } from '@/rules/escapeHtml'
import { Refusal } from './answer'
import { addRoutes } from './routes'

const style = `body{font:15px/1.6 'Noto Sans CJK SC',sans-serif;max-width:640px;margin:24px auto;padding:0 16px;color:#1b2432}
table{width:100%;border-collapse:collapse}td,th{padding:8px;border-bottom:1px solid #e5e8ee;text-align:left}
button{padding:8px 16px}textarea{font:inherit;width:100%;box-sizing:border-box}img,svg{max-width:220px}.codes{display:flex;flex-wrap:wrap;gap:32px}`

const isThisMachine = (host: string) => ['localhost', '127.0.0.1', '[::1]', '::1'].includes(host)

/**
 * Whether the back end plays the phone carrier, the text messages, the administrator and the desktop client. These
 * stand-ins check nobody's identity, so they exist only while no other machine can reach the server.
 */
export const hasStandIns = isThisMachine(process.env.HOST || 'localhost')

/** Whether a request names another site: as the page that sends it, or as the server that it wants. */
const namesOtherSite = ({ host = '', origin }: IncomingHttpHeaders) =>
  !isThisMachine(host.replace(/:\d+$/, '')) || (origin !== undefined && origin !== `http://${host}`)

/**
 * Adds routes of a stand-in, which show a refusal as a page. Requests that name another site are refused. But a browser
 * doesn't name the site on which a link or a picture stands, so a GET route must change no record.
 */
export function addStandInRoutes(add: (app: FastifyInstance) => void) {
  if (!hasStandIns) return
  addRoutes((app) =>
    app.register(async (scope) => {
      scope.addHook('onRequest', async ({ headers }, reply) => {
        if (namesOtherSite(headers)) return reply.code(403).send('仅限本机访问')
      })
      scope.setErrorHandler((error, _, reply) => {
        if (!(error instanceof Refusal)) throw error
        const back = '<a href="javascript:history.back()">返回修改</a>'
        return sendPage(reply, error.message, back)
      })
      add(scope)
    }),
  )
}

/** Sends a plain page, for something that is outside the app. `body` is HTML, in which texts are escaped already. */
export function sendPage(reply: FastifyReply, title: string, body: string) {
  const html = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title><style>${style}</style><h1>${escapeHtml(title)}</h1>${body}</html>`
  return reply.type('text/html; charset=utf-8').send(html)
}

export function sendTable(reply: FastifyReply, title: string, rows: string[][]) {
  const lines = rows.map((row) => `<tr>${row.map((cell) => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`)
  return sendPage(reply, title, `<table>${lines.join('')}</table>`)
}
