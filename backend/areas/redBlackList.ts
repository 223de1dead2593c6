import {
  redBlackListApi,
  type ListType,
  type RedBlackEntry,
  type RedBlackSetting,
  type RedBlackSettingRow,
} from '@/api/redBlackList'
import type { ListingOffer } from '@/api/checklist'
import { partyName } from '@/rules/checkObject'
import { thresholdsOf, listingRuleText } from '@/rules/listingRule'
import { scatteredDay, times } from '../sample/tools'
import { answer, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { latestFirst, now, timeOfChange } from '../server/now'
import { isTrialAccount, refuseTrialAccount } from '../server/rights'
import { refuseIfChanged } from '../server/unchanged'
import type { Account } from './accounts'
import { checklists, inspectionTimeOf } from './checklist/inspections'
import { recordAddress, recordForms } from './checklist/papers'
import { actOf, findingsOf } from './checklist/records'
import {
  setListEntryFinder,
  checkObjects,
  hasNameLike,
  requireObject,
  shownObject,
  objectsLookedAfter,
  type CheckObject,
} from './checkObject'

/** A check object's time on the red list of good parties or on the black one. */
interface Listing {
  redBlackListId: string
  objectId: string
  listType: ListType
  listTime: string
  /** The object was taken off the list since. */
  gone: boolean
}

/**
 * The samples follow the rules below: of the 64 sample objects, every seventh has a credit level for the black list,
 * and every third one for the red list.
 */
const listings = collection<Listing>(
  'redBlackList',
  () =>
    times(64, (i) => i)
      .filter((i) => i % 7 === 6 || i % 3 === 0)
      .map((i, n) => ({
        redBlackListId: String(n + 1),
        objectId: String(i + 1),
        listType: i % 7 === 6 ? 'black' : 'red',
        // A day of last year.
        listTime: `${scatteredDay(-1, n, '-')} 08:00:00`,
        gone: n % 9 === 8,
      })),
  'redBlackListId',
)

/** The object's inspections that are written up already (`inspDesc` says what was looked at), the newest first. */
const inspectionsOf = (objectId: string) =>
  checklists
    .where('objectId', objectId)
    .filter((one) => one.inspDesc)
    .sort((a, b) => latestFirst(a.createTime, b.createTime))

const currentListing = (objectId: string) => listings.where('objectId', objectId).find((one) => !one.gone)
export const listTypeOf = (objectId: string) => currentListing(objectId)?.listType

function putOnList(objectId: string, listType: ListType) {
  const current = currentListing(objectId)
  if (current?.listType === listType) return
  // Nobody stands on both lists.
  if (current) listings.save({ redBlackListId: current.redBlackListId, gone: true })
  listings.save({ objectId, listType, listTime: now(), gone: false })
}

/**
 * The listings of one list that still hold, for the objects that the officer's unit looks after. With an empty
 * `listType`, those of both lists, the ended ones too. The newest come first.
 */
function searchListings(user: Account, listType: string, searchKey = '') {
  const objects = new Map(objectsLookedAfter(user).map((one) => [one.checkObjectsDirectoryId, one]))
  return listings
    .filter((one) => {
      const object = objects.get(one.objectId)
      if (!object || !hasNameLike(object, searchKey)) return false
      return !listType || (one.listType === listType && !one.gone)
    })
    .sort((a, b) => latestFirst(a.listTime, b.listTime))
}

const entryOf = ({ objectId, gone: _, ...listing }: Listing): RedBlackEntry => ({
  ...shownObject(checkObjects.get(objectId)!),
  ...listing,
})

answer(redBlackListApi.redAndBlackList, ({ params, user }) =>
  page(searchListings(user, params.listType, params.searchKey), params, entryOf),
)
answer(redBlackListApi.searchRedandBlacklist, ({ params, user }) => {
  const firstFew = (type: string) => page(searchListings(user, type, params.searchKey), { size: 3 }, entryOf)
  return { redList: firstFew('red'), blackList: firstFew('black'), recordList: firstFew('') }
})
answer(redBlackListApi.thinkRedandBlacklist, ({ params, user }) => {
  const names = searchListings(user, '', params.searchKey).map((one) =>
    partyName(checkObjects.get(one.objectId)!),
  )
  return suggestions(new Set(names))
})
/** Ends the listing with this `id`, or all on the list of a `type` whose objects the officer's unit looks after. */
answer(redBlackListApi.clearRedAndBlackList, ({ params, user }) => {
  refuseTrialAccount(user)
  const { id, type = '' } = params as { id?: string; type?: string }
  const removed = searchListings(user, type).filter((one) => !one.gone && (type || one.redBlackListId === id))
  if (!type && !removed.length) refuse('此单位不在榜上')
  for (const { redBlackListId } of removed) listings.save({ redBlackListId, gone: true })
})
/** The ids are joined by ",". */
export function addToList(objectIds: string, type: string, user: Account) {
  refuseTrialAccount(user)
  if (type !== 'red' && type !== 'black') refuse('请选择红榜或黑榜')
  const ids = objectIds.split(',').filter(Boolean)
  if (!ids.length) refuse('请选择要添加的检查对象')
  for (const id of ids) putOnList(requireObject(id, user).checkObjectsDirectoryId, type)
}
answer(redBlackListApi.addRedAndBlackList, ({ params, user }) =>
  addToList(params.objectId, params.type, user),
)

answer(redBlackListApi.InspectList, ({ params, user }) => {
  const object = requireObject(params.checkObjectsDirectoryId, user)
  return inspectionsOf(object.checkObjectsDirectoryId).map((one) => ({
    planName: one.planName,
    lawEhaviorList: findingsOf(one.checklistId).map((item) => actOf(item).name),
    inspTime: inspectionTimeOf(one).slice(0, 16),
    files: recordForms(one).map(({ filename, documentType }) => ({
      filename: `${filename}.pdf`,
      filepath: recordAddress(one, documentType),
    })),
  }))
})

/**
 * The four rules for a list, of which the first is enabled: by the object's credit level, by the results of its last
 * inspections, by either of the two, or by both together. The `ruleList` of a rule holds its alternatives. Each is
 * a list of conditions as JSON, which must all be met.
 */
function usualRules(level: number, count: number): RedBlackSettingRow[] {
  const byLevel = { threshold: level }
  const byCount = { threshold: count }
  const either = [[byLevel], [byCount]]
  const both = [[byLevel, byCount]]
  return [[[byLevel]], [[byCount]], either, both].map((ruleList, index) => ({
    settingType: index + 1,
    status: index === 0 ? 1 : 0,
    ruleList: ruleList.map((conditions) => ({ rule: JSON.stringify(conditions) })),
  }))
}
/** The units' own rules; a unit that has never changed them follows the usual ones. */
const settings = collection<RedBlackSetting & { id: string; updateTime: string; updateById: string }>(
  'redBlackSetting',
  () => [],
)
const usualSetting: RedBlackSetting = {
  updateTime: '2026-01-01 00:00:00',
  redSetting: usualRules(5, 3),
  blackSetting: usualRules(2, 2),
}

/** How a list's rules are built, as a text to compare: `true` stands for a condition with a valid threshold. */
function formOf(rows: RedBlackSettingRow[]) {
  const formOfRule = ({ rule }: { rule: string }) => {
    const conditions = JSON.parse(rule) as { threshold: unknown }[]
    // An empty threshold counts as 0.
    return conditions.map(({ threshold }) => Number(threshold) >= 0)
  }
  return JSON.stringify(rows.map(({ ruleList }) => ruleList.map(formOfRule)))
}
/**
 * Whether the rules of a list differ from the usual ones in nothing but their thresholds. With any others, nobody in
 * the unit could open its settings any more.
 */
function haveUsualForm(rows: RedBlackSettingRow[]) {
  try {
    return formOf(rows) === formOf(usualSetting.redSetting)
  } catch {
    return false
  }
}

/**
 * Whether an object qualifies for a list by one of the four rules. The black list wants a low credit level, or last
 * inspections that all found something. The red list wants a high level, or last inspections that found nothing. The
 * rule says whether one of the two counts, either or both.
 */
function qualifies(rule: RedBlackSettingRow, type: ListType, object: CheckObject) {
  // A rule with one condition has one threshold, which `level` and `count` then both hold.
  const { level, count } = thresholdsOf(rule)
  const isBlack = type === 'black'
  // On the red list a threshold of 0 would let every object in.
  const byLevel = isBlack ? object.creditLevel <= level : level > 0 && object.creditLevel >= level
  const latest = count > 0 ? inspectionsOf(object.checkObjectsDirectoryId).slice(0, count) : []
  const hasFindings = (checklistId: string) => findingsOf(checklistId).length > 0
  const byCount =
    count > 0 && latest.length === count && latest.every((one) => hasFindings(one.checklistId) === isBlack)
  // In the order of `usualRules()`.
  return [byLevel, byCount, byLevel || byCount, byLevel && byCount][rule.settingType - 1]
}

const enabledRule = (setting: RedBlackSetting, type: ListType) =>
  setting[`${type}Setting`].find((row) => row.status === 1)

/**
 * Offers an officer to put an object on a list, if it qualifies for the list and doesn't stand on it yet.
 * Nothing is offered to officers who may not do so.
 */
export function listingOfferFor(object: CheckObject, user: Account): ListingOffer | undefined {
  if (isTrialAccount(user)) return
  const setting = settings.get(user.unitId) ?? usualSetting
  for (const type of ['black', 'red'] as const) {
    const rule = enabledRule(setting, type)
    if (!rule || !qualifies(rule, type, object)) continue
    // The black list comes first. An object that stands on it and still qualifies isn't offered for the red one.
    if (listTypeOf(object.checkObjectsDirectoryId) === type) return
    const name = type === 'red' ? '红榜' : '黑榜'
    const reason = `${partyName(object)}符合${name}上榜规则：${listingRuleText(rule, type)}。是否将其列入${name}？`
    // The second rule looks at inspections alone, so that another rating of the object would change nothing.
    const dependsOnRating = rule.settingType !== 2
    // `button` lets the officer rate the object anew.
    return { reason, button: dependsOnRating, type }
  }
}

answer(redBlackListApi.querySetting, ({ user }) => settings.get(user.unitId) ?? usualSetting)
answer(redBlackListApi.ChangeSettings, ({ params, user }) => {
  refuseTrialAccount(user)
  const { redSetting, blackSetting } = params
  if (!haveUsualForm(redSetting) || !haveUsualForm(blackSetting)) refuse('上榜规则有误')
  const storedSetting = settings.get(user.unitId)
  refuseIfChanged(storedSetting, params.updateTime, user)
  settings.save({
    id: user.unitId,
    redSetting,
    blackSetting,
    updateTime: timeOfChange(storedSetting?.updateTime),
    updateById: user.id,
  })
  // The black list comes first: it gets an object to which both rules apply.
  for (const type of ['black', 'red'] as const) {
    const rule = enabledRule(params, type)
    const formerRule = enabledRule(storedSetting ?? usualSetting, type)
    if (!rule || (formerRule && listingRuleText(rule, type) === listingRuleText(formerRule, type))) continue
    // A changed rule lists only objects that never stood on a list, so that it undoes no decision of an officer.
    const qualified = objectsLookedAfter(user).filter(
      (object) =>
        !listings.where('objectId', object.checkObjectsDirectoryId).length && qualifies(rule, type, object),
    )
    for (const object of qualified) putOnList(object.checkObjectsDirectoryId, type)
  }
})

setListEntryFinder((id) => {
  const { redBlackListId, listTime } = currentListing(id) ?? {}
  return { redBlackListId, listTime, isExistCheck: inspectionsOf(id).length > 0 }
})
