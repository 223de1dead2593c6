import { DRAFT, noticeApi, PUBLISHED, type Notice, type NoticeDetail } from '@/api/notice'
import { orgPeopleApi } from '@/api/orgPeople'
import { makePdf } from '../documents/pdf'
import { answer, isTrue, forbid, num, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { areFileStoreAddresses, lazyFile } from '../server/files'
import { rememberSearch } from '../server/history'
import { latestFirst, timeOfChange } from '../server/now'
import { requireOwn } from '../server/rights'
import { accounts, activeUnitOfficers, type Account } from './accounts'
import { dictionaries } from './dictionaries'
import { addMessageSource, pushUnreadCounts } from './messages'
import { departments } from './units'
import { personRecord } from './user'

interface StoredNotice {
  id: string
  type: string
  title: string
  content: string
  files: string
  status: number
  updateTime: string
  authorId: string
  /** The ids of the officers to whom it is sent. */
  recipients: string[]
  readers: string[]
}

/** The ids of the two officers who wrote the sample notices. */
const CHIEF = '10'
const OFFICER = '1'

const plan = lazyFile('notices/plan.pdf', '联合检查方案.pdf', () =>
  makePdf({
    title: '秋季种子市场联合检查方案',
    blocks: [
      { text: '各大队抽查本辖区种子门店不少于二十家，重点检查包装标签、经营档案和审定证书。', indent: true },
      { text: '发现违法线索的，当场固定证据，三日内上报综合科。', indent: true },
    ],
  }),
)

const notices = collection<StoredNotice>('notices', () =>
  [
    ['2', '关于开展秋季种子市场联合检查的通知', '请各大队于本周五前报送检查方案。', CHIEF],
    ['4', '新修订的农药管理规定学习材料', '请组织学习，重点掌握标签管理与台账要求。', CHIEF],
    ['1', '执法工作例会', '周一上午九点，三楼会议室。', CHIEF],
    ['2', '执法一大队值班安排', '元旦期间值班人员请保持电话畅通。', OFFICER],
    ['3', '抽样取证规范要点', '整理中。', OFFICER, DRAFT],
  ].map(([type, title, text, authorId, status = PUBLISHED], index) => ({
    id: String(index + 1),
    type: String(type),
    title: String(title),
    content: `<p>${text}</p>`,
    files: index === 0 ? plan : '',
    status: Number(status),
    updateTime: `2026-12-0${index + 1} 09:00:00`,
    authorId: String(authorId),
    recipients: authorId === CHIEF ? ['1', '2', '3', '9'] : ['5', '9'],
    // The officer has read all notices of his chief but the first.
    readers: index > 0 && authorId === CHIEF ? [OFFICER] : [],
  })),
)

const hasReceived = (user: Account, notice: StoredNotice) =>
  notice.status === PUBLISHED && notice.recipients.includes(user.id)

addMessageSource('notify', (user) =>
  notices
    .filter((one) => hasReceived(user, one))
    .map(({ id, title, updateTime, readers }) => ({
      recordId: id,
      title,
      time: updateTime,
      read: readers.includes(user.id),
    })),
)

function row(notice: StoredNotice, user: Account): Notice {
  const { id, type, title, updateTime, authorId, readers } = notice
  return {
    id,
    typeName: dictionaries.oa_notify_type.find((one) => one.value === type)?.label ?? '',
    title,
    updateTime,
    createBy: { name: accounts.get(authorId)?.name ?? '' },
    readFlag: readers.includes(user.id) ? 1 : 0,
  }
}

function detail(notice: StoredNotice, user: Account): NoticeDetail {
  const recipients = notice.recipients.flatMap((id) => accounts.get(id) ?? []).map(personRecord)
  return {
    ...row(notice, user),
    type: notice.type,
    officeName: departments.get(accounts.get(notice.authorId)?.departmentId)?.name ?? '',
    content: notice.content,
    files: notice.files,
    readNum: notice.readers.length,
    notifyRecordIds: recipients.map(({ id }) => id).join(),
    notifyRecordNames: recipients.map(({ name }) => name).join(),
    notifyRecordDTOList: recipients.map(({ id, name, parentIds }) => ({ userDTO: { id, name }, parentIds })),
  }
}

function search(searchKey: string | undefined, user: Account, isListed: (notice: StoredNotice) => boolean) {
  const key = (searchKey ?? '').trim()
  return notices
    .filter((one) => one.title.includes(key) && isListed(one))
    .sort((a, b) => latestFirst(a.updateTime, b.updateTime) || Number(b.id) - Number(a.id))
    .map((one) => row(one, user))
}
const searchReceived = (searchKey: string | undefined, user: Account) =>
  search(searchKey, user, (one) => hasReceived(user, one))
const searchWritten = (searchKey: string | undefined, status: number, user: Account) =>
  search(searchKey, user, (one) => one.authorId === user.id && one.status === status)

// If `isSelf` is true, the app asks for notices that the officer has received, and otherwise for those that he wrote.
answer(noticeApi.appList, ({ params, user }) => {
  if (!isTrue(params.isSelf)) return page(searchWritten(params.searchKey, num(params.status), user), params)
  rememberSearch(user.id, 'notifyQuery', params)
  return page(searchReceived(params.searchKey, user), params)
})

const requireWritten = (id: string, user: Account) =>
  requireOwn(notices.get(id) ?? refuse('该通知已删除'), user, 'authorId')

answer(noticeApi.queryById, ({ params, user }) => {
  if (!isTrue(params.isSelf)) return detail(requireWritten(params.id, user), user)
  const notice = notices.get(params.id) ?? refuse('该通知已删除')
  if (!hasReceived(user, notice)) forbid()
  if (notice.readers.includes(user.id)) return detail(notice, user)
  const readNotice = notices.save({ id: notice.id, readers: [...notice.readers, user.id] })
  pushUnreadCounts(user.id)
  return detail(readNotice, user)
})

/** The `type` with which the app asks for suggestions among received notices. With any other it means written ones. */
const RECEIVED = 1
answer(noticeApi.link, ({ params, user }) => {
  const matches =
    num(params.type) === RECEIVED
      ? searchReceived(params.searchKey, user)
      : [DRAFT, PUBLISHED].flatMap((status) => searchWritten(params.searchKey, status, user))
  return suggestions(matches.map(({ title }) => title))
})

const FIRST_FEW = { size: '3' }
// The next three operations on notices are declared in `orgPeopleApi`, beside those for choosing people.
answer(orgPeopleApi.appIssueList, ({ params, user }) => ({
  notifyDTOIssueIPage: page(searchWritten(params.searchKey, PUBLISHED, user), FIRST_FEW),
  notifyDTODraftIPage: page(searchWritten(params.searchKey, DRAFT, user), FIRST_FEW),
}))

answer(orgPeopleApi.save, ({ params, user }) => {
  const stored = params.id ? requireWritten(params.id, user) : undefined
  if (stored?.status === PUBLISHED) refuse('已发布的通知不能修改')
  // A draft that is published as it is comes with its id and status alone.
  const { type, title, content, files, status, notifyRecordIds } = params
  const recipients = notifyRecordIds?.split(',').filter(Boolean) ?? stored?.recipients ?? []
  if (!(title ?? stored?.title)?.trim()) refuse('标题不能为空')
  if (!areFileStoreAddresses(files ?? '')) refuse('附件地址有误')
  if (status === PUBLISHED && !recipients.length) refuse('请选择收件人')
  const colleagueIds = activeUnitOfficers(user).map((one) => one.id)
  if (recipients.some((id) => !colleagueIds.includes(id))) refuse('收件人不属于您的单位')
  const saved = notices.save({
    id: stored?.id,
    type: type ?? stored?.type,
    title: title ?? stored?.title,
    content: content ?? stored?.content ?? '',
    files: files ?? stored?.files ?? '',
    status,
    updateTime: timeOfChange(stored?.updateTime),
    authorId: user.id,
    recipients,
    readers: [],
  })
  if (status === PUBLISHED) saved.recipients.forEach(pushUnreadCounts)
})
answer(orgPeopleApi.delete, ({ params, user }) => {
  const deleted = params.ids.split(',').map((id) => requireWritten(id, user))
  notices.remove(deleted.map((one) => one.id))
  deleted.flatMap((one) => one.recipients).forEach(pushUnreadCounts)
})
