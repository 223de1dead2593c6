import { checklistApi, type CheckNumber } from '@/api/checklist'
import { inspectionNumber, inspectionNumberText } from '@/rules/caseNumber'
import { partyName } from '@/rules/checkObject'
import { answer, page, refuse, suggestions } from '../../server/answer'
import { latestFirst, now } from '../../server/now'
import { refuseUnlessMayDelete, showUpdateFor } from '../../server/rights'
import type { Account } from '../accounts'
import { caseOfficerOf, requireAllOfUnit } from '../case/party'
import { requireObject } from '../checkObject'
import { lawParam } from '../common'
import { reserveNumber, continueAfter, takeNumber } from '../numbers'
import {
  checklists,
  inspectedObject,
  noteStartOfInspection,
  firstValuesOfInspection,
  requireCheck,
  requireCheckToChange,
  type Checklist,
} from './inspections'
import { noticesOf } from './notices'
import { removePapersAndNotices } from './papers'
import { findingsOf, removePartsOfInspection, partyItems, itemsForProducts } from './records'

/** The series in which the numbers of a unit's inspections are counted. */
const seriesOf = (number: Omit<CheckNumber, 'checklistId' | 'caseno'>, { unitId }: Account) => ({
  unitId,
  kind: 'checklist',
  year: number.casenoFourth,
  mark: number.casenoFirst + number.casenoSecond,
})

/**
 * Proposes a number such as "青农检〔2026〕7", and reserves it for the officer for an hour. It begins with the abbreviations
 * of the region and of the office.
 */
answer(checklistApi.getCaseNo, ({ user }) => {
  // A unit that has set no abbreviations goes on with those of its last number.
  const last = checksOfUnit('', user).find(({ caseno }) => caseno)
  const number = {
    checklistId: '',
    casenoFirst: lawParam(user.unitId, 'district_abbr') || last?.casenoFirst || '',
    casenoSecond: lawParam(user.unitId, 'office_abbr') || last?.casenoSecond || '',
    casenoThird: '检',
    casenoFourth: now().slice(0, 4),
    casenoFifth: '',
    officeName: lawParam(user.unitId, 'office_name'),
  }
  number.casenoFifth = String(reserveNumber(seriesOf(number, user), user))
  return { ...number, caseno: inspectionNumber(number) }
})

answer(checklistApi.saveCheckNo, ({ params, user }) => {
  const { checklistId, casenoFirst, casenoSecond, casenoThird, casenoFourth, officeName } = params
  const counter = Number(params.casenoFifth)
  if (!Number.isInteger(counter) || counter < 1 || !/^\d{4}$/.test(casenoFourth))
    refuse('请输入正确的检查单号')
  if (!officeName.trim()) refuse('请输入农业行政执法机关全称')
  const parts = { casenoFirst, casenoSecond, casenoThird, casenoFourth, casenoFifth: String(counter) }
  const number = { ...parts, officeName, caseno: inspectionNumber(parts) }
  const stored = checklistId ? requireCheckToChange(checklistId, user) : undefined
  const saved = stored
    ? checklists.save({ ...number, checklistId: stored.checklistId })
    : checklists.save({
        ...firstValuesOfInspection,
        ...number,
        unitId: user.unitId,
        createById: user.id,
        createTime: now(),
      })
  const series = seriesOf(number, user)
  // Refuses a number that another inspection has, or that is reserved for a colleague. That also undoes the save above.
  takeNumber(series, counter, saved.checklistId, user)
  // The officer wants later numbers to go on from this one. Otherwise the next one fills the first gap.
  if (params.isSkipNumber === 1) continueAfter(series, counter)
  return { ...number, checklistId: saved.checklistId }
})

answer(checklistApi.detail, ({ params, user }) => {
  const check = requireCheck(params.checklistId, user)
  const { planName } = check
  return {
    ...check,
    companyId: check.unitId,
    // A part of the contract that the app doesn't read.
    status: '1',
    ...(planName && { processWorkPlanVO: { planName } }),
    inspChecklistPersonList: check.officers,
    isExistsSubjectInsp: partyItems(check.checklistId).length > 0,
    isExistsProductInsp: itemsForProducts(check.checklistId).length > 0,
    // The app only counts the notices here.
    inspCorrectionNoticeList: noticesOf(check.checklistId).map(() => ({})),
    showUpdate: showUpdateFor(check, user),
  }
})

const partyNameOf = ({ inspObject }: Checklist) => (inspObject ? partyName(inspObject) : '')

/**
 * The inspections of the officer's unit whose party or number contains the search key, the newest first. The number is
 * searched with "号" at its end, as officers read it.
 */
const checksOfUnit = (searchKey: string, user: Account) =>
  checklists
    .where('unitId', user.unitId)
    .filter((one) => `${inspectionNumberText(one.caseno)}\n${partyNameOf(one)}`.includes(searchKey.trim()))
    .sort((a, b) => latestFirst(a.createTime, b.createTime) || Number(b.checklistId) - Number(a.checklistId))

answer(checklistApi.list, ({ params, user }) =>
  page(checksOfUnit(params.searchKey ?? '', user), params, (one) => ({
    ...one,
    inspChecklistPersonList: one.officers,
  })),
)

answer(checklistApi.thinkList, ({ params, user }) => {
  const texts = checksOfUnit(params.searchKey, user).map((one) => {
    const number = inspectionNumberText(one.caseno)
    return number.includes(params.searchKey.trim()) ? number : partyNameOf(one)
  })
  // A party that was inspected several times is suggested once.
  return suggestions(new Set(texts))
})

answer(checklistApi.delCheckList, ({ params, user }) => {
  const check = requireCheck(params.checklistId, user)
  refuseUnlessMayDelete(user, check)
  // The inspection goes first. While it exists, removing what belongs to it would remove its signatures too, and be
  // refused if the officer hasn't agreed to lose them.
  checklists.remove(check.checklistId)
  removePartsOfInspection(check.checklistId)
  removePapersAndNotices(check.checklistId)
})

answer(checklistApi.updateCheckInfo, ({ params, user }) => {
  // Two fields aren't stored from here: the category follows from the items, and only a rating makes `hasCredit` true.
  const { inspCategory: _, hasCredit: __, ...change } = params
  const { checklistId } = requireCheckToChange(change.checklistId, user)
  // This has to run before the text is saved, because an inspection with a text counts as begun.
  if (change.inspDesc) noteStartOfInspection(checklistId)
  checklists.save({ ...change, checklistId })
})

answer(checklistApi.updateCheckPerson, ({ params, user }) => {
  const { checklistId, officers } = requireCheckToChange(params.checklistId, user)
  const ids = [...new Set(params.checkPersonIds.split(',').filter(Boolean))]
  if (ids.length < 2) refuse('至少选择两个检查人员')
  // A plan may have sent an officer of another unit along, who can stay. Only officers of the unit can be added.
  const formerIds = officers.map((one) => one.userId)
  const addedOfficers = ids.filter((id) => !formerIds.includes(id)).map(caseOfficerOf)
  requireAllOfUnit(addedOfficers, user)
  checklists.save({ checklistId, officers: ids.map(caseOfficerOf) })
})

answer(checklistApi.updateCheckObject, ({ params, user }) => {
  const check = requireCheckToChange(params.checklistId, user)
  const { checkObjectsDirectoryId: objectId } = requireObject(params.checkObjectsDirectoryId, user)
  // Another party hasn't been rated in this inspection yet.
  const hasCredit = objectId === check.objectId ? check.hasCredit : false
  const inspObject = inspectedObject(objectId)
  checklists.save({ checklistId: check.checklistId, objectId, inspObject, hasCredit })
})

answer(checklistApi.hasIllegalList, ({ params, user }) => {
  const { checklistId } = requireCheck(params.checklistId, user)
  return findingsOf(checklistId).length > 0
})
