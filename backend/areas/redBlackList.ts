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
import { day, times } from '../sample/tools'
import { answer, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { latestFirst, now } from '../server/now'
import { refuseUnlessMayActForUnit, mayActForUnit } from '../server/rights'
import { refuseIfChanged } from '../server/unchanged'
import type { Account } from './accounts'
import { checklists, inspectionTimeOf } from './checklist/inspections'
import { recordAddress } from './checklist/papers'
import { actOf, findingsOf } from './checklist/records'
import {
  addListEntryFinder,
  checkObjects,
  hasNameLike,
  requireObject,
  shownObject,
  supervisedObjects,
  type CheckObject,
} from './checkObject'

interface Listing {
  redBlackListId: string
  objectId: string
  listType: ListType
  listTime: string
  /** Taken off since. */
  gone: boolean
}

const listings = collection<Listing>(
  'redBlackList',
  () =>
    times(64, (i) => i)
      .filter((i) => i % 7 === 6 || i % 3 === 0)
      .map((i, n) => ({
        redBlackListId: String(n + 1),
        objectId: String(i + 1),
        listType: i % 7 === 6 ? 'black' : 'red',
        listTime: `${day(-1, n, '-')} 08:00:00`,
        gone: n % 9 === 8,
      })),
  'redBlackListId',
)

/** Those with a result, the newest first. */
const inspections = (objectId: string) =>
  checklists
    .where('objectId', objectId)
    .filter((one) => one.inspDesc)
    .sort((a, b) => latestFirst(a.createTime, b.createTime))

const currentOf = (objectId: string) => listings.where('objectId', objectId).find((one) => !one.gone)
export const listTypeOf = (objectId: string) => currentOf(objectId)?.listType

function list(objectId: string, listType: ListType) {
  const current = currentOf(objectId)
  if (current?.listType === listType) return
  // Nobody stands on both lists.
  if (current) listings.save({ redBlackListId: current.redBlackListId, gone: true })
  listings.save({ objectId, listType, listTime: now(), gone: false })
}

/** The newest first, of the objects that the officer's unit looks after. */
function find(user: Account, listType: string, searchKey = '') {
  const objects = new Map(supervisedObjects(user).map((one) => [one.checkObjectsDirectoryId, one]))
  return listings
    .filter((one) => {
      const object = objects.get(one.objectId)
      if (!object || !hasNameLike(object, searchKey)) return false
      return !listType || (one.listType === listType && !one.gone)
    })
    .sort((a, b) => latestFirst(a.listTime, b.listTime))
}

const shown = ({ objectId, gone: _, ...listing }: Listing): RedBlackEntry => ({
  ...shownObject(checkObjects.get(objectId)!),
  ...listing,
})

answer(redBlackListApi.redAndBlackList, ({ params, user }) =>
  page(find(user, params.listType, params.searchKey), params, shown),
)
answer(redBlackListApi.searchRedandBlacklist, ({ params, user }) => {
  const group = (type: string) => page(find(user, type, params.searchKey), { size: 3 }, shown)
  return { redList: group('red'), blackList: group('black'), recordList: group('') }
})
answer(redBlackListApi.thinkRedandBlacklist, ({ params, user }) =>
  suggestions(
    new Set(find(user, '', params.searchKey).map((one) => partyName(checkObjects.get(one.objectId)!))),
  ),
)
answer(redBlackListApi.clearRedAndBlackList, ({ params, user }) => {
  refuseUnlessMayActForUnit(user)
  const { id, type = '' } = params as { id?: string; type?: string }
  const own = find(user, type).filter((one) => !one.gone && (type || one.redBlackListId === id))
  if (!type && !own.length) refuse('此单位不在榜上')
  for (const { redBlackListId } of own) listings.save({ redBlackListId, gone: true })
})
/** `objectIds`: joined by ",". */
export function addToList(objectIds: string, type: string, user: Account) {
  refuseUnlessMayActForUnit(user)
  if (type !== 'red' && type !== 'black') refuse('请选择红榜或黑榜')
  const ids = objectIds.split(',').filter(Boolean)
  if (!ids.length) refuse('请选择要添加的检查对象')
  for (const id of ids) list(requireObject(id, user).checkObjectsDirectoryId, type)
}
answer(redBlackListApi.addRedAndBlackList, ({ params, user }) =>
  addToList(params.objectId, params.type, user),
)

answer(redBlackListApi.InspectList, ({ params, user }) => {
  const object = requireObject(params.checkObjectsDirectoryId, user)
  return inspections(object.checkObjectsDirectoryId).map((one) => ({
    planName: one.planName,
    lawEhaviorList: findingsOf(one.checklistId).map((item) => actOf(item).name),
    inspTime: inspectionTimeOf(one).slice(0, 16),
    files: [{ filename: '执法检查记录表.pdf', filepath: recordAddress(one) }],
  }))
})

/** Each list's four rules; the first one of each is enabled. */
function rules(level: number, count: number): RedBlackSettingRow[] {
  const [byLevel, byCount] = [{ threshold: level }, { threshold: count }]
  return [[[byLevel]], [[byCount]], [[byLevel], [byCount]], [[byLevel, byCount]]].map((ruleList, i) => ({
    settingType: i + 1,
    status: i ? 0 : 1,
    ruleList: ruleList.map((conditions) => ({ rule: JSON.stringify(conditions) })),
  }))
}
/** Each unit has its own. */
const settings = collection<RedBlackSetting & { id: string; updateTime: string; updateById: string }>(
  'redBlackSetting',
  () => [],
)
const usual: RedBlackSetting = {
  updateTime: '2026-01-01 00:00:00',
  redSetting: rules(5, 3),
  blackSetting: rules(2, 2),
}

/** Where numbers stand in a list's rules. */
const formOf = (rows: RedBlackSettingRow[]) =>
  JSON.stringify(
    rows.map(({ ruleList }) =>
      ruleList.map(({ rule }) =>
        (JSON.parse(rule) as { threshold: unknown }[]).map(({ threshold }) => Number(threshold) >= 0),
      ),
    ),
  )
/** Rules of another form would shut the settings to the whole unit. */
function areRules(rows: RedBlackSettingRow[]) {
  try {
    return formOf(rows) === formOf(usual.redSetting)
  } catch {
    return false
  }
}

function fits(rule: RedBlackSettingRow, type: ListType, object: CheckObject) {
  const { level, count } = thresholdsOf(rule)
  const black = type === 'black'
  const byLevel = black ? object.creditLevel <= level : object.creditLevel >= level
  const last = count > 0 ? inspections(object.checkObjectsDirectoryId).slice(0, count) : []
  const byCount =
    count > 0 &&
    last.length === count &&
    last.every((one) => findingsOf(one.checklistId).length > 0 === black)
  return [byLevel, byCount, byLevel || byCount, byLevel && byCount][rule.settingType - 1]
}

const enabledIn = (setting: RedBlackSetting, type: ListType) =>
  setting[`${type}Setting`].find((row) => row.status === 1)

/** The list for which a party qualifies and on which it doesn't stand yet, for who may put it there. */
export function listingOfferFor(object: CheckObject, user: Account): ListingOffer | undefined {
  if (!mayActForUnit(user)) return
  const setting = settings.get(user.unitId) ?? usual
  for (const type of ['black', 'red'] as const) {
    const rule = enabledIn(setting, type)
    if (!rule || !fits(rule, type, object) || currentOf(object.checkObjectsDirectoryId)?.listType === type)
      continue
    const name = type === 'red' ? '红榜' : '黑榜'
    const reason = `${partyName(object)}符合${name}上榜规则：${listingRuleText(rule, type)}。是否将其列入${name}？`
    return { reason, button: rule.settingType !== 2, type }
  }
}

answer(redBlackListApi.querySetting, ({ user }) => settings.get(user.unitId) ?? usual)
answer(redBlackListApi.ChangeSettings, ({ params, user }) => {
  refuseUnlessMayActForUnit(user)
  const { redSetting, blackSetting } = params
  if (!areRules(redSetting) || !areRules(blackSetting)) refuse('上榜规则有误')
  const before = settings.get(user.unitId) ?? usual
  refuseIfChanged(settings.get(user.unitId), params.updateTime, user)
  settings.save({ id: user.unitId, redSetting, blackSetting, updateTime: now(), updateById: user.id })
  for (const type of ['red', 'black'] as const) {
    const rule = enabledIn(params, type)
    const known = enabledIn(before, type)
    if (!rule || (known && listingRuleText(rule, type) === listingRuleText(known, type))) continue
    // Whoever was ever put on a list or taken off it stays as an officer wanted it.
    const fitting = supervisedObjects(user).filter(
      (object) =>
        !listings.where('objectId', object.checkObjectsDirectoryId).length && fits(rule, type, object),
    )
    for (const object of fitting) list(object.checkObjectsDirectoryId, type)
  }
})

addListEntryFinder((id) => {
  const { redBlackListId, listTime } = currentOf(id) ?? {}
  return { redBlackListId, listTime, isExistCheck: inspections(id).length > 0 }
})
