import { correctionApi, type CorrectionNotice, type Finding } from '@/api/inspection/notices'
import type { Provision } from '@/api/unlawfulAct'
import { dateText } from '../../documents/papers/parts'
import { answer, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseIfChanged } from '../../server/unchanged'
import type { Account } from '../accounts'
import { lawParam } from '../common'
import { readCheck, readCheckToChange } from './inspections'
import { actOf, findingsOf, headingOf, items, type StoredItem } from './records'

interface StoredNotice extends Omit<CorrectionNotice, 'noticeId' | 'updateTime'> {
  id: string
  updateTime: string
  updateById: string
}
export const notices = collection<StoredNotice>('correctionNotices', () => [])
export const noticesOf = (checklistId: string) => notices.where('checklistId', checklistId)

/** Of a subject's finding and of a product's alike. */
const itemIdOf = ({ recordId = '', productRecordId }: Pick<Finding, 'recordId' | 'productRecordId'>) =>
  productRecordId || recordId

const shown = ({ id, updateById: _, ...notice }: StoredNotice) => ({ ...notice, noticeId: id })

answer(correctionApi.getIllegalList, ({ params: { checklistId }, user }) => {
  readCheck(checklistId, user)
  const noted = new Set(noticesOf(checklistId).map(itemIdOf))
  const groups = (found: StoredItem[]) =>
    grouped(found, headingOf).map(([lawTypeClassifyName, own]) => ({
      lawTypeClassifyName,
      illegalList: own.map((item) => ({
        recordId: item.productId ? '' : item.id,
        productRecordId: item.productId ? item.id : '',
        thirdCategoryName: actOf(item).name,
        isChoose: noted.has(item.id) ? 1 : 0,
      })),
    }))
  const found = findingsOf(checklistId)
  return {
    inspRecordIllegalList: groups(found.filter((item) => !item.productId)),
    inspProductRecordIllegalList: groups(found.filter((item) => item.productId)),
  }
})

const cited = (provisions: Provision[]) => provisions.map((one) => one.lawName + one.articleNo).join('、')

/** How long the party usually has to put things right. */
const DEADLINE = 15 * 86_400_000
const dayAfter = (ms: number) => dateText(now(ms).slice(0, 10))
/** A notice has the day on which it is saved first, however long its form stood open. */
export const noticeDay = (stored?: StoredNotice) => stored?.noticeDate ?? dayAfter(0)

export const noticeAbout = (finding: Pick<StoredNotice, 'checklistId' | 'recordId' | 'productRecordId'>) =>
  noticesOf(finding.checklistId).find((one) => itemIdOf(one) === itemIdOf(finding))

/** What a notice is about; this never changes. */
const aboutOf = ({ id, checklistId, productId }: StoredItem) => ({
  checklistId,
  recordId: productId ? '' : id,
  productRecordId: productId ? id : '',
  inspType: productId ? ('2' as const) : ('1' as const),
})

function write(item: StoredItem, user: Account): CorrectionNotice {
  const act = actOf(item)
  const [basis] = act.basis[0].regulationsDataAreaVOList
  return {
    ...aboutOf(item),
    lawEhaviorName: act.name,
    illegalRegulations: cited(basis.affirmRegulationsList),
    punishRegulationsOne: '',
    punishRegulations: cited(basis.punishRegulationsList),
    lawEhaviorNameDesc: basis.affirmRegulationsList[0].splitContent.replace(/[。；]$/, ''),
    illegalOtherRegulation: '',
    punishRegulationsResult: '',
    refuseOrganizationReview: lawParam(user.unitId, 'reconsider_govt'),
    refuseOrganizationProceeding: lawParam(user.unitId, 'lawsuit_unit'),
    isImmediately: 0,
    correctionDate: dayAfter(DEADLINE),
    noticeDate: noticeDay(),
    linkPerson: '',
    linkMobile: '',
    linkAddress: lawParam(user.unitId, 'link_address'),
  }
}

answer(correctionApi.createIllegalList, ({ params, user }) => {
  readCheckToChange(params.checklistId, user)
  const found = new Map(findingsOf(params.checklistId).map((item) => [item.id, item]))
  return [...params.inspRecordList, ...params.inspProductRecordList]
    .filter((one) => one.isChoose === 1)
    .map((one) => write(found.get(itemIdOf(one)) ?? refuse('违法行为不存在'), user))
})

answer(correctionApi.getNotificationList, ({ params, user }) => {
  readCheck(params.checklistId, user)
  return noticesOf(params.checklistId).map(shown)
})

const findingOf = (notice: CorrectionNotice) => items.get(itemIdOf(notice)) ?? refuse('违法行为不存在')

function hasNoticeOfColleague(finding: StoredItem, user: Account) {
  const notice = noticeAbout(aboutOf(finding))
  return !!notice && notice.updateById !== user.id
}

answer(correctionApi.saveNotificationList, ({ params, user }) => {
  // Named together, or the officer would be sent back once for each of them.
  const namesToUntick = params.inspCorrectionNoticeList
    .filter((notice) => !notice.noticeId)
    .map(findingOf)
    .filter((finding) => hasNoticeOfColleague(finding, user))
    .map((finding) => `“${actOf(finding).name}”`)
    .join('、')
  for (const { noticeId, ...notice } of params.inspCorrectionNoticeList) {
    const known = noticeId ? (notices.get(noticeId) ?? refuse('责令改正通知书不存在')) : undefined
    const about = known ?? aboutOf(findingOf(notice))
    const { checklistId, recordId, productRecordId, inspType } = about
    readCheckToChange(checklistId, user)
    if (!notice.isImmediately && !notice.correctionDate.trim()) refuse('请选择责令整改截止日期')
    // One sent twice is the same notice; one that a colleague has made for the finding meanwhile stays his.
    const same = known ?? noticeAbout(about)
    if (known) refuseIfChanged(known, notice.updateTime, user, '请核对后再保存')
    else refuseIfChanged(same, '', user, `请返回后取消勾选${namesToUntick}`)
    notices.save({
      ...notice,
      id: same?.id,
      checklistId,
      recordId,
      productRecordId,
      inspType,
      noticeDate: noticeDay(same),
      updateById: user.id,
      updateTime: now(),
    })
  }
})

answer(correctionApi.delNotification, ({ params, user }) => {
  const notice = notices.get(params.noticeId) ?? refuse('责令改正通知书不存在')
  readCheckToChange(notice.checklistId, user)
  notices.remove(notice.id)
})
