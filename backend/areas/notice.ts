import { DRAFT, noticeApi, PUBLISHED, type Notice, type NoticeDetail } from '@/api/notice'
import { orgPeopleApi } from '@/api/orgPeople'
import { makePdf } from '../documents/pdf'
import { answer, isTrue, forbid, num, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { areStoredFiles, lazyFile } from '../server/files'
import { rememberSearch } from '../server/history'
import { latestFirst, now } from '../server/now'
import { requireOwn } from '../server/rights'
import { accounts, colleagues, type Account } from './accounts'
import { dictionaries } from './lawType'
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
  /** Those who get it, by id. */
  recipients: string[]
  /** Those who have read it. */
  readers: string[]
}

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
  ].map(([type, title, text, authorId, status = PUBLISHED], i) => ({
    id: String(i + 1),
    type: String(type),
    title: String(title),
    content: `<p>${text}</p>`,
    files: i ? '' : plan,
    status: Number(status),
    updateTime: `2026-12-0${i + 1} 09:00:00`,
    authorId: String(authorId),
    recipients: authorId === CHIEF ? ['1', '2', '3', '9'] : ['5', '9'],
    readers: i ? ['1'] : [],
  })),
)

const reaches = (notice: StoredNotice, user: Account) =>
  notice.status === PUBLISHED && notice.recipients.includes(user.id)

addMessageSource('notify', (user) =>
  notices
    .filter((one) => reaches(one, user))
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

/** The newest first. */
function found(user: Account, received: boolean, searchKey = '', status = PUBLISHED) {
  const key = searchKey.trim()
  return notices
    .filter(
      (one) =>
        one.title.includes(key) &&
        (received ? reaches(one, user) : one.authorId === user.id && one.status === status),
    )
    .sort((a, b) => latestFirst(a.updateTime, b.updateTime) || Number(b.id) - Number(a.id))
    .map((one) => row(one, user))
}

answer(noticeApi.appList, ({ params, user }) => {
  const received = isTrue(params.isSelf)
  if (received) rememberSearch(user.id, 'notifyQuery', params)
  return page(found(user, received, params.searchKey, num(params.status)), params)
})
const written = (id: string, user: Account) => requireOwn(notices.get(id), user, '该通知已删除', 'authorId')

answer(noticeApi.queryById, ({ params, user }) => {
  const received = isTrue(params.isSelf)
  let notice = received ? (notices.get(params.id) ?? refuse('该通知已删除')) : written(params.id, user)
  if (received && !reaches(notice, user)) forbid()
  if (received && !notice.readers.includes(user.id)) {
    notice = notices.save({ id: notice.id, readers: [...notice.readers, user.id] })
    pushUnreadCounts(user.id)
  }
  return detail(notice, user)
})
answer(noticeApi.link, ({ params, user }) => {
  const titles =
    num(params.type) === 1
      ? found(user, true, params.searchKey)
      : [DRAFT, PUBLISHED].flatMap((status) => found(user, false, params.searchKey, status))
  return suggestions(titles.map(({ title }) => title))
})

const FIRST_FEW = { size: '3' }
answer(orgPeopleApi.appIssueList, ({ params, user }) => ({
  notifyDTOIssueIPage: page(found(user, false, params.searchKey, PUBLISHED), FIRST_FEW),
  notifyDTODraftIPage: page(found(user, false, params.searchKey, DRAFT), FIRST_FEW),
}))

answer(orgPeopleApi.save, ({ params, user }) => {
  const known = params.id ? written(params.id, user) : undefined
  if (known?.status === PUBLISHED) refuse('已发布的通知不能修改')
  const { type, title, content, files, status, notifyRecordIds } = params
  const recipients = notifyRecordIds?.split(',').filter(Boolean) ?? known?.recipients ?? []
  if (!(title ?? known?.title)?.trim()) refuse('标题不能为空')
  if (!areStoredFiles(files ?? '')) refuse('附件地址有误')
  if (status === PUBLISHED && !recipients.length) refuse('请选择收件人')
  const near = colleagues(user)
  if (recipients.some((id) => !near.some((one) => one.id === id))) refuse('收件人不属于您的单位')
  const saved = notices.save({
    id: known?.id,
    type,
    title,
    content: content ?? known?.content ?? '',
    files: files ?? known?.files ?? '',
    status,
    updateTime: now(),
    authorId: user.id,
    recipients,
    readers: [],
  })
  if (status === PUBLISHED) saved.recipients.forEach(pushUnreadCounts)
})
answer(orgPeopleApi.delete, ({ params, user }) => {
  const gone = params.ids.split(',').map((id) => written(id, user))
  notices.remove(gone.map((one) => one.id))
  gone.flatMap((one) => one.recipients).forEach(pushUnreadCounts)
})
