import { escapeHtml } from '@/rules/escapeHtml'

const style = `body{font:15px/1.6 'Noto Sans CJK SC',sans-serif;max-width:640px;margin:24px auto;padding:0 16px;color:#1b2432}
table{width:100%;border-collapse:collapse}td,th{padding:8px;border-bottom:1px solid #e5e8ee;text-align:left}
button{padding:8px 16px}img,svg{max-width:220px}.codes{display:flex;flex-wrap:wrap;gap:32px}`

/** A plain page that stands in for something outside the app. */
export function standInHtml(title: string, body: string) {
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title><style>${style}</style><h1>${escapeHtml(title)}</h1>${body}</html>`
}

export function standInPage(title: string, rows: string[][]) {
  const lines = rows.map((row) => `<tr>${row.map((cell) => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`)
  return standInHtml(title, `<table>${lines.join('')}</table>`)
}
