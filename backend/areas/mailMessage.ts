import { mailMessageApi, SENT, type Mail, type MailQuery } from '@/api/mailMessage'
import { makePdf } from '../documents/pdf'
import { answer, num, page, refuse, type Sent } from '../server/answer'
import { collection } from '../server/collection'
import { areFileStoreAddresses, lazyFile } from '../server/files'
import { rememberSearch } from '../server/history'
import { latestFirst, now } from '../server/now'
import { requireOwn } from '../server/rights'
import { accounts, activeUnitOfficers, type Account } from './accounts'
import { addMessageSource, pushUnreadCounts } from './messages'
import { personRecord } from './user'

type Folder = 'box' | 'sent' | 'draft' | 'trash'

/** The sender and each receiver have a copy of their own, so that a mail which one deletes stays with the others. */
interface StoredMail {
  id: string
  ownerId: string
  folder: Folder
  fromId: string
  toIds: string[]
  title: string
  content: string
  files: string
  sendTime: string
  read: boolean
}

const attachment = lazyFile('mails/checkObjects.pdf', '检查对象名单.pdf', () =>
  makePdf({
    title: '检查对象名单',
    blocks: [
      {
        text: '青穗丰年种业有限公司、丰收农资经营部、东篱养殖专业合作社，请于本周内完成核对。',
        indent: true,
      },
    ],
  }),
)

const sampleMails: [title: string, text: string, from: string, to: string, folder?: Folder][] = [
  ['检查对象名单', '见附件，请核对。', '9', '1'],
  ['明日会议改期', '改至下午三点。', '10', '1'],
  ['门店整改复查', '周四上午复查两家门店。', '1', '2'],
  ['种子标签抽查情况', '本周抽查三十二份，标签不合格两份，已通知门店整改。', '2', '1'],
  ['执法记录仪领取', '新设备已到综合科，请带工作证领取。', '9', '1'],
  ['抽检结果说明', '待补充检测报告编号。', '1', '9', 'draft'],
  ['案卷评查意见', '请补充送达回证，其余无意见。', '10', '1'],
  ['兽药抽样计划', '下周二前报送抽样点位。', '5', '1'],
  ['值班表确认', '请确认元旦值班时间。', '9', '1'],
  ['培训报名', '农药管理培训名额两个，有意者回复。', '2', '1'],
  ['车辆使用登记', '外出检查请提前一天登记。', '9', '1'],
  ['线索移交', '东篱区转来假种子线索一条，请跟进。', '10', '1'],
  ['文书模板更新', '新版询问笔录模板已启用。', '9', '1'],
  ['月度工作小结', '请于月底前报送。', '10', '1'],
]

const mails = collection<StoredMail>('mails', () =>
  sampleMails
    .flatMap(([title, text, fromId, toId, folder = 'sent'], index) => {
      const isNewest = index === 0
      const mail = {
        fromId,
        toIds: [toId],
        title,
        content: `<p>${text}</p>`,
        files: isNewest ? attachment : '',
        sendTime: `2026-12-${String(20 - index).padStart(2, '0')} 08:30:00`,
      }
      const sendersCopy: Omit<StoredMail, 'id'> = { ...mail, ownerId: fromId, folder, read: true }
      const receiversCopy: typeof sendersCopy = { ...mail, ownerId: toId, folder: 'box', read: !isNewest }
      return folder === 'sent' ? [sendersCopy, receiversCopy] : [sendersCopy]
    })
    .map((mail, i) => ({ ...mail, id: String(i + 1) })),
)

addMessageSource('mail', (user) =>
  inFolder(user, 'box').map(({ id, title, sendTime, read }) => ({
    recordId: id,
    title,
    time: sendTime,
    read,
  })),
)

function inFolder(user: Account, folder: Folder, key = '') {
  return mails
    .filter((one) => one.ownerId === user.id && one.folder === folder && one.title.includes(key.trim()))
    .sort((a, b) => latestFirst(a.sendTime, b.sendTime) || Number(b.id) - Number(a.id))
}

function mailRecord(mail: StoredMail): Mail {
  const { id, ownerId, folder, fromId, toIds, title, content, files, sendTime, read } = mail
  const from = accounts.get(fromId)
  const receivers = toIds.flatMap((one) => accounts.get(one) ?? []).map(personRecord)
  return {
    id,
    mailDTO: { title, content, files, overview: '' },
    sender: {
      id: fromId,
      photo: from?.photo,
      // Outside the inbox, a mail of the officer's own is answered without his name, so that lists show its receivers.
      name: fromId === ownerId && folder !== 'box' ? undefined : from?.name,
    },
    receiverIds: receivers.map((one) => one.id).join(),
    receiverNames: receivers.map((one) => one.name).join(),
    receiverDTO: receivers.map(({ id, name, parentIds }) => ({ id, name, parentIds })),
    sendTime,
    readStatus: read ? '1' : '0',
  }
}

function requireMail(user: Account, id: string, folders: Folder[]) {
  const mail = requireOwn(mails.get(id) ?? refuse('该邮件不存在'), user, 'ownerId')
  return folders.includes(mail.folder) ? mail : refuse('该邮件不存在')
}

/** Where a mail that the officer wrote lies. */
const folderOf = (status: unknown) => (num(status) === SENT ? 'sent' : 'draft')

answer(mailMessageApi.getMailClassification, ({ user }) => {
  const inbox = inFolder(user, 'box')
  return {
    noReadCount: inbox.filter((one) => !one.read).length,
    mailBoxCount: inbox.length,
    mailComposeCount: inFolder(user, 'sent').length,
    mailDraftCount: inFolder(user, 'draft').length,
    mailTrashCount: inFolder(user, 'trash').length,
  }
})

/** The module codes under which the app asks for earlier searches in each folder. One ends with a blank. */
const searchModules: Record<Folder, string> = {
  box: 'mailbox',
  sent: 'mailcompose',
  draft: 'maildraft ',
  trash: 'mailtrash',
}

function search(user: Account, folder: Folder, params: Sent<MailQuery>) {
  rememberSearch(user.id, searchModules[folder], params)
  return page(inFolder(user, folder, params.searchKey), params, mailRecord)
}

const suggestedMails = (user: Account, folder: Folder, key: string) =>
  inFolder(user, folder, key)
    .slice(0, 10)
    .map(({ id, title }) => ({ id, label: title }))

answer(mailMessageApi.getMailList, ({ params, user }) => search(user, 'box', params))
answer(mailMessageApi.getSentMailList, ({ params, user }) => search(user, folderOf(params.status), params))
answer(mailMessageApi.getdeleteMailList, ({ params, user }) => search(user, 'trash', params))
answer(mailMessageApi.searchInboxMail, ({ params, user }) => suggestedMails(user, 'box', params.searchKey))
answer(mailMessageApi.searchSentMail, ({ params, user }) =>
  suggestedMails(user, folderOf(params.status), params.searchKey),
)
answer(mailMessageApi.searchDeleteMail, ({ params, user }) => suggestedMails(user, 'trash', params.searchKey))

answer(mailMessageApi.getMailinBoxdetails, ({ params, user }) => {
  const mail = requireMail(user, params.id, ['box'])
  if (!mail.read) {
    mails.save({ id: mail.id, read: true })
    pushUnreadCounts(user.id)
  }
  return mailRecord(mail)
})
answer(mailMessageApi.getMaildetails, ({ params, user }) =>
  mailRecord(requireMail(user, params.id, ['sent', 'draft'])),
)
answer(mailMessageApi.getMaildeletedetails, ({ params, user }) => {
  const { id } = requireMail(user, params.id, ['trash'])
  return mailRecord(mails.save({ id, read: true }))
})

// The operations below answer with a text that the officer reads.
answer(mailMessageApi.saveMail, ({ params, user }) => {
  const edited = params.id ? requireMail(user, params.id, ['draft', 'sent']) : undefined
  // The draft may have been sent without the app's hearing of it. If the officer has changed it since, his text becomes
  // a new mail, because the sent one can't be changed.
  const draftId = edited?.folder === 'draft' ? edited.id : undefined
  const { title, content, files } = params.mailDTO
  const toIds = [...new Set(params.receiverIds.split(',').filter(Boolean))]
  if (!toIds.length) refuse('请选择收件人')
  if (!title.trim()) refuse('请输入标题')
  if (!areFileStoreAddresses(files)) refuse('附件地址有误')
  const colleagueIds = activeUnitOfficers(user).map((one) => one.id)
  if (toIds.some((id) => !colleagueIds.includes(id))) refuse('收件人不属于您的单位')
  const mail = { fromId: user.id, toIds, title, content, files, sendTime: now() }
  const folder = folderOf(params.status)
  mails.save({ ...mail, id: draftId, ownerId: user.id, folder, read: true })
  if (folder === 'draft') return '保存成功'
  for (const ownerId of toIds) {
    mails.save({ ...mail, ownerId, folder: 'box', read: false })
    pushUnreadCounts(ownerId)
  }
  return '发送成功'
})

function moveToTrash(user: Account, ids: string, folders: Folder[]) {
  const deleted = ids.split(',').map((id) => requireMail(user, id, folders))
  for (const { id } of deleted) mails.save({ id, folder: 'trash' })
  pushUnreadCounts(user.id)
  return '删除成功'
}
answer(mailMessageApi.deleteMail, ({ params, user }) => moveToTrash(user, params.ids, ['box']))
answer(mailMessageApi.deleteSentMail, ({ params, user }) => moveToTrash(user, params.ids, ['sent', 'draft']))
answer(mailMessageApi.deleteisDeleteMail, ({ params, user }) => {
  mails.remove(params.ids.split(',').map((id) => requireMail(user, id, ['trash']).id))
  return '删除成功'
})
