import type { Mail } from '@/api/mailMessage'
import { currentUser } from '@/services/session'
import { escapeHtml } from '@/rules/escapeHtml'

/** A mail as HTML, to stand under the officer's answer to it or under his words when he forwards it. */
export function quote({ mailDTO, sender, sendTime, receiverNames }: Mail) {
  // A sender without a name is the officer himself. Some mails have no sender at all.
  const senderName = sender ? sender.name || currentUser()?.name : ''
  const rows = [
    ['发件人:', senderName],
    ['发送时间:', sendTime],
    ['收件人:', receiverNames],
    ['标题:', mailDTO.title],
  ].map(([label, value = '']) => `<div>${label}${escapeHtml(value)}</div>`)
  return `<div style="color:#242935;font-size:14px"><div>---原始邮件---</div><div style="margin-top:10px;padding:10px;border-radius:10px;background:#F2F2F3">${rows.join('')}</div>${mailDTO.content}</div>`
}
