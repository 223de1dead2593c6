import { correctionApi, type CorrectionNotice, type Finding } from '@/api/inspection/notices'
import type { Provision } from '@/api/unlawfulAct'
import { timeText } from '../../documents/papers/parts'
import { provincialBasis } from '../../sample/laws'
import { answer, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { collection } from '../../server/collection'
import { now, timeOfChange } from '../../server/now'
import { NEVER_READ, refuseIfChanged } from '../../server/unchanged'
import type { Account } from '../accounts'
import { lawParam } from '../common'
import { requireCheck, requireCheckToChange } from './inspections'
import { actOf, findingsOf, headingOf, items, type StoredItem } from './records'

interface StoredNotice extends Omit<CorrectionNotice, 'noticeId' | 'updateTime'> {
  id: string
  updateTime: string
  updateById: string
}
export const notices = collection<StoredNotice>('correctionNotices', () => [])
export const noticesOf = (checklistId: string) => notices.where('checklistId', checklistId)

/** The id of the item in which the act was found: at the party itself (`recordId`) or in a product. */
const itemIdOf = ({ recordId = '', productRecordId }: Pick<Finding, 'recordId' | 'productRecordId'>) =>
  productRecordId || recordId

const shownNotice = ({ id, updateById: _, ...notice }: StoredNotice) => ({ ...notice, noticeId: id })

answer(correctionApi.getIllegalList, ({ params: { checklistId }, user }) => {
  requireCheck(checklistId, user)
  const itemsWithNotice = new Set(noticesOf(checklistId).map(itemIdOf))
  const inGroups = (items: StoredItem[]) =>
    grouped(items, headingOf).map(([lawTypeClassifyName, itemsOfGroup]) => ({
      lawTypeClassifyName,
      illegalList: itemsOfGroup.map((item) => ({
        recordId: item.productId ? '' : item.id,
        productRecordId: item.productId ? item.id : '',
        thirdCategoryName: actOf(item).name,
        isChoose: itemsWithNotice.has(item.id) ? 1 : 0,
      })),
    }))
  const findings = findingsOf(checklistId)
  return {
    inspRecordIllegalList: inGroups(findings.filter((item) => !item.productId)),
    inspProductRecordIllegalList: inGroups(findings.filter((item) => item.productId)),
  }
})

const citationText = (provisions: Provision[]) =>
  provisions.map((one) => one.lawName + one.articleNo).join('、')

/** How long the party usually has to put things right, in milliseconds. */
const DEADLINE = 15 * 86_400_000
/** The day so many milliseconds from now, as notices write it. */
const dayAfter = (ms: number) => timeText(now(ms).slice(0, 10))
/** The date of a notice: the day on which it was first saved, or today for one that isn't saved yet. */
export const noticeDay = (stored?: StoredNotice) => stored?.noticeDate ?? dayAfter(0)

export const noticeOfFinding = (
  finding: Pick<StoredNotice, 'checklistId' | 'recordId' | 'productRecordId'>,
) => noticesOf(finding.checklistId).find((one) => itemIdOf(one) === itemIdOf(finding))

/** The fields of a notice that name its finding. They never change. `inspType` is "2" for a finding in a product. */
const findingFields = ({ id, checklistId, productId }: StoredItem) => ({
  checklistId,
  recordId: productId ? '' : id,
  productRecordId: productId ? id : '',
  inspType: productId ? ('2' as const) : ('1' as const),
})

function proposeNotice(item: StoredItem, user: Account): CorrectionNotice {
  const act = actOf(item)
  const { affirmRegulationsList, punishRegulationsList } = provincialBasis(act)
  return {
    ...findingFields(item),
    lawEhaviorName: act.name,
    illegalRegulations: citationText(affirmRegulationsList),
    punishRegulationsOne: '',
    punishRegulations: citationText(punishRegulationsList),
    lawEhaviorNameDesc: affirmRegulationsList[0].splitContent.replace(/[。；]$/, ''),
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

/** Proposes a notice for each chosen finding. `saveNotificationList` stores those that the officer then saves. */
answer(correctionApi.createIllegalList, ({ params, user }) => {
  requireCheckToChange(params.checklistId, user)
  const findingsById = new Map(findingsOf(params.checklistId).map((item) => [item.id, item]))
  return [...params.inspRecordList, ...params.inspProductRecordList]
    .filter((one) => one.isChoose === 1)
    .map((one) => findingsById.get(itemIdOf(one)) ?? refuse('违法行为不存在'))
    .map((finding) => proposeNotice(finding, user))
})

answer(correctionApi.getNotificationList, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  return noticesOf(params.checklistId).map(shownNotice)
})

const findingOf = (notice: CorrectionNotice) => items.get(itemIdOf(notice)) ?? refuse('违法行为不存在')

function hasNoticeOfColleague(finding: StoredItem, user: Account) {
  const notice = noticeOfFinding(findingFields(finding))
  return !!notice && notice.updateById !== user.id
}

answer(correctionApi.saveNotificationList, ({ params, user }) => {
  const findingsOfNewNotices = params.inspCorrectionNoticeList
    .filter((notice) => !notice.noticeId)
    .map(findingOf)
  // Checked first, because a refusal below names these findings, and an officer without the right mustn't read them.
  for (const { checklistId } of findingsOfNewNotices) requireCheckToChange(checklistId, user)
  // The findings for which a colleague has written a notice meanwhile. For each of them `refuseIfChanged` below refuses
  // the save. The refusal names all of them at once, so that the officer has to go back only once.
  const namesToUntick = findingsOfNewNotices
    .filter((finding) => hasNoticeOfColleague(finding, user))
    .map((finding) => `“${actOf(finding).name}”`)
    .join('、')
  for (const { noticeId, ...notice } of params.inspCorrectionNoticeList) {
    const openedNotice = noticeId ? (notices.get(noticeId) ?? refuse('责令改正通知书不存在')) : undefined
    const fields = openedNotice ?? findingFields(findingOf(notice))
    const { checklistId, recordId, productRecordId, inspType } = fields
    requireCheckToChange(checklistId, user)
    if (!notice.isImmediately && !notice.correctionDate.trim()) refuse('请选择责令整改截止日期')
    // A finding has one notice only. If a new notice is sent twice, the second save changes the notice stored by the
    // first. If a colleague has written one for the same finding meanwhile, the save is refused.
    const stored = openedNotice ?? noticeOfFinding(fields)
    if (openedNotice) refuseIfChanged(openedNotice, notice.updateTime, user, '请核对后再保存')
    else refuseIfChanged(stored, NEVER_READ, user, `请返回后取消勾选${namesToUntick}`)
    notices.save({
      ...notice,
      id: stored?.id,
      checklistId,
      recordId,
      productRecordId,
      inspType,
      noticeDate: noticeDay(stored),
      updateById: user.id,
      updateTime: timeOfChange(stored?.updateTime),
    })
  }
})

answer(correctionApi.delNotification, ({ params, user }) => {
  const notice = notices.get(params.noticeId) ?? refuse('责令改正通知书不存在')
  requireCheckToChange(notice.checklistId, user)
  notices.remove(notice.id)
})
