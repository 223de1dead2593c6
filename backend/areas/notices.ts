import { orgPeopleApi, type Notice } from '@/api/orgPeople'
import { answer, flag, forbid, refuse } from '../server/answer'
import { collection } from '../server/collection'

export interface StoredNotice extends Notice {
  authorId: string
  /** Those who get it, by id. */
  recipients: string[]
  /** Those who have read it. */
  readers: string[]
}

export const notices = collection<StoredNotice>('notices', () =>
  [
    ['2', '关于开展秋季种子市场联合检查的通知', '请各大队于本周五前报送检查方案。'],
    ['4', '新修订的农药管理规定学习材料', '请组织学习，重点掌握标签管理与台账要求。'],
    ['1', '执法工作例会', '周一上午九点，三楼会议室。'],
  ].map(([type, title, text], i) => ({
    id: String(i + 1),
    type,
    title,
    content: `<p>${text}</p>`,
    files: '',
    status: 1,
    createDate: `2026-12-0${i + 1} 09:00`,
    authorId: '10',
    recipients: ['1', '2', '3', '9'],
    readers: i ? ['1'] : [],
  })),
)

/** Whoever counts messages is told of a new one. */
let noticeSent = (_userId: string) => {}
export function onNotice(told: typeof noticeSent) {
  noticeSent = told
}

answer(orgPeopleApi.save, ({ params, user }) => {
  const known = params.id ? notices.get(params.id) : undefined
  if (params.id && known?.authorId !== user.id) forbid()
  const notice = { ...known, ...params }
  if (!notice.title?.trim()) refuse('标题不能为空')
  const recipients = params.notifyRecordIds?.split(',').filter(Boolean) ?? known?.recipients ?? []
  if (params.status === 1 && !recipients.length) refuse('请选择接收人')
  const saved = notices.save({
    ...params,
    id: known?.id,
    authorId: user.id,
    recipients,
    readers: known?.readers ?? [],
    createDate: known?.createDate ?? new Date().toISOString().slice(0, 16).replace('T', ' '),
  })
  if (saved.status === 1) saved.recipients.forEach(noticeSent)
})
answer(orgPeopleApi.delete, ({ params, user }) => {
  const ids = params.ids.split(',')
  if (ids.some((id) => notices.get(id)?.authorId !== user.id)) forbid()
  notices.remove(ids)
})
answer(orgPeopleApi.appIssueList, ({ params, user }) =>
  notices.filter(
    (one) =>
      one.title.includes(params.searchKey) &&
      (flag(params.isSelf) ? one.authorId === user.id : one.status === 1 && one.recipients.includes(user.id)),
  ),
)
