import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import {
  DIRECTIONAL,
  directionalDrawApi,
  NON_DIRECTIONAL,
  randomDrawApi,
  type DrawArea,
  type DrawFilter,
  type DrawTask,
  type DrawTaskRow,
} from '@/api/randomDraw'
import type { PageQuery } from '@/api/operation'
import { partyName } from '@/rules/checkObject'
import { intervalDays } from '@/rules/drawInterval'
import { planStatus } from '@/rules/planStatus'
import { answer, idsIn, isTrue, num, page, refuse, type Sent } from '../server/answer'
import { collection } from '../server/collection'
import { latestFirst, now, timeOfChange } from '../server/now'
import {
  requireUnitLooksAfter,
  requireSameUnit,
  requireSameUnitToChange,
  unitsLookedAfter,
} from '../server/rights'
import { refuseIfChanged } from '../server/unchanged'
import { accounts, hasRole, roles, type Account } from './accounts'
import { childrenOf, liesIn, regionOf, type Region } from './area'
import { checklists } from './checklist/inspections'
import { checkObjects, shownObject, objectsLookedAfter, type CheckObject } from './checkObject'
import { lawTypes } from './lawType'
import { listTypeOf } from './redBlackList'
import {
  requireValidAssignment,
  completionTime,
  requirePlan,
  savePlan,
  shownPlanById,
  startPlanApproval,
  stopPlanApproval,
} from './workPlan/workPlan'

/** What was drawn for one group: the objects to inspect, and their inspectors. */
interface DrawnGroup {
  objectIds: string[]
  userIds: string[]
}

interface Task extends DrawTask {
  id: string
  unitId: string
  createById: string
  createTime: string
  updateTime: string
  updateById: string
  /** In the order of `groups`; empty until it is drawn. */
  drawn: DrawnGroup[]
  /** The plan that was made of the result; empty until then. */
  workPlanId: string
}

const draws = collection<Task>('randomDraws', () => [])

/**
 * The fields of a filter that say which share of the objects is drawn, from 0 to 1. There is one for each list and one
 * for each type of enterprise.
 */
const ratioFields = ['redRatio', 'blackRatio', 'productRatio', 'businessRatio', 'otherRatio'] as const
type RatioField = (typeof ratioFields)[number]
/** The fields for types of enterprises, by the codes of these types. All other types have `otherRatio`. */
const fieldsByType: Record<string, RatioField> = { 1: 'productRatio', 2: 'businessRatio' }

/**
 * Finds the fields of the filter that concern an object; undefined if the filter doesn't draw such objects. The share
 * in `drawnBy` decides how many are drawn: it is that of the red or black list on which the object stands, if the
 * filter has one, or else that of its type. The object is counted both under its type and under its list.
 */
function ratioFieldsOf({ checkObjectsDirectoryId, enterpriseTypeCode }: CheckObject, filter: DrawFilter) {
  const isDrawn = (field: RatioField) => Number(filter[field]) > 0
  const typeFields = enterpriseTypeCode.split(',').map((code) => fieldsByType[code] ?? 'otherRatio')
  const drawnTypeField = typeFields.find(isDrawn)
  const listType = listTypeOf(checkObjectsDirectoryId)
  const listField = listType && (`${listType}Ratio` as const)
  // With "0" as the share of its list, an object isn't drawn at all. Without any, it is drawn like those on no list.
  const drawnBy = listField && filter[listField] ? listField : drawnTypeField
  if (!drawnBy || !isDrawn(drawnBy)) return undefined
  // If the filter draws none of its types, an object that is drawn for its list is counted under its first type.
  const typeField = drawnTypeField ?? typeFields[0]
  return { drawnBy, typeField, listField }
}

/**
 * All objects that may be drawn, in some areas or everywhere. The counts beside the filters and the draw
 * itself both ask here, so that they agree.
 */
function drawableObjects(filter: DrawFilter, user: Account, areas?: string[]) {
  const types = filter.supervisesType.split(',')
  const days = intervalDays(filter.intervalType, filter.interval)
  const since = dayjs(now()).subtract(days, 'day').format('YYYY-MM-DD')
  const wasInspectedLately = (id: string) =>
    checklists.where('objectId', id).some((one) => one.isInspComplete === '1' && completionTime(one) > since)
  return objectsLookedAfter(user).flatMap((object) => {
    const { checkObjectsDirectoryId: id, area, supervisesTypeCode } = object
    const fields = ratioFieldsOf(object, filter)
    const isOfTypes = supervisesTypeCode.split(',').some((code) => types.includes(code))
    const isInAreas = !areas || areas.some((one) => liesIn(area, one))
    if (!fields || !isOfTypes || !isInAreas || wasInspectedLately(id)) return []
    return [{ id, area, ...fields }]
  })
}

/** Each order is equally likely. */
function shuffled<T>(all: T[]) {
  const mixed = [...all]
  for (let i = mixed.length - 1; i > 0; i--) {
    const j = randomInt(i + 1)
    ;[mixed[i], mixed[j]] = [mixed[j], mixed[i]]
  }
  return mixed
}

/** Draws objects at random, as many of each kind as its share in the filter says. Answers their ids. */
function drawObjects(filter: DrawFilter, user: Account, areas?: string[]) {
  const objects = drawableObjects(filter, user, areas)
  const drawn = ratioFields.flatMap((field) => {
    const ids = objects.filter((one) => one.drawnBy === field).map((one) => one.id)
    // Counted in whole percent, because fractions such as 0.07 aren't exact and would round up one too many.
    const percent = Math.round(Number(filter[field]) * 100)
    return shuffled(ids).slice(0, Math.ceil((ids.length * percent) / 100))
  })
  return shuffled(drawn)
}

/** `isInclude` adds the officers of the units below. */
function inspectorIds(user: Account, isInclude: string) {
  const unitIds = isTrue(isInclude) ? [...unitsLookedAfter(user)] : [user.unitId]
  return unitIds
    .flatMap((unitId) => accounts.where('unitId', unitId))
    .filter((one) => one.state === 'active' && hasRole(one, roles.officer.enName))
    .map((one) => one.id)
}

const MISSING = '抽选任务不存在'
const requireTask = (id: string, user: Account) => requireSameUnit(draws.get(id) ?? refuse(MISSING), user)
const requireTaskToChange = (id: string, user: Account) =>
  requireSameUnitToChange(draws.get(id) ?? refuse(MISSING), user)
/** A task whose result hasn't become a plan yet: only such a task can still be drawn. */
function requireOpenTask(id: string, user: Account) {
  const task = requireTaskToChange(id, user)
  return task.workPlanId ? refuse('任务已抽选') : task
}

answer(randomDrawApi.getPersonNumber, ({ params, user }) => ({
  personsNumber: inspectorIds(user, params.isInclude).length,
  // Whether there are units below, whose officers can be included.
  include: unitsLookedAfter(user).size > 1,
}))
answer(randomDrawApi.getObjectsNumber, ({ params, user }) => drawableObjects(params, user).length)

/** Refuses an area that the officer's unit doesn't look after. */
const requireAreas = (joinedIds: string | undefined, user: Account) =>
  idsIn(joinedIds).map((id) => {
    const region = regionOf(id) ?? refuse('区域不存在')
    requireUnitLooksAfter({ area: id }, user)
    return region
  })

function withObjectCounts(areas: Region[], filter: DrawFilter, user: Account): DrawArea[] {
  const objects = drawableObjects(filter, user)
  return areas.map(({ id, code, name, parentId }) => ({
    id,
    code,
    name,
    parentId,
    checkObjectCount: objects.filter((one) => liesIn(one.area, id)).length,
  }))
}

answer(directionalDrawApi.getNumberByArea, ({ params, user }) => {
  const areas = requireAreas(params.parentId, user).flatMap((area) => childrenOf(area.id))
  return withObjectCounts(areas, params, user)
})
answer(directionalDrawApi.getObjectsNumber, ({ params, user }) => {
  const areas = params.groups.flatMap((group) => requireAreas(group.areas, user))
  return withObjectCounts(areas, params, user)
})
answer(directionalDrawApi.getObjectsNumberDetails, ({ params, user }) => {
  requireAreas(params.areas, user)
  const objects = drawableObjects(params, user, idsIn(params.areas))
  const count = (field: RatioField) =>
    objects.filter((one) => one.typeField === field || one.listField === field).length
  return {
    productCount: count('productRatio'),
    businessCount: count('businessRatio'),
    otherCount: count('otherRatio'),
    redCount: count('redRatio'),
    blackCount: count('blackRatio'),
  }
})

/** Refuses groups whose areas overlap, and a group with nothing to draw in its areas. */
function checkAreas(groups: DrawTask['groups'], filter: DrawFilter, user: Account) {
  const areas = groups.flatMap((group) => requireAreas(group.areas, user))
  const overlap = areas.some((one, i) => areas.some((other, n) => i !== n && liesIn(one.id, other.id)))
  if (overlap) refuse('检查区域不能重复')
  const emptyIndex = groups.findIndex((group) => !drawableObjects(filter, user, idsIn(group.areas)).length)
  if (emptyIndex >= 0) refuse(`第${emptyIndex + 1}组检查对象数不能为0`)
}

/** Whether a share of the filter is a number from 0 to 1; a missing one counts as 0. */
function isShare(text: string | undefined) {
  const share = Number(text ?? 0)
  return share >= 0 && share <= 1
}

answer(randomDrawApi.saveInfo, ({ params, user }) => {
  const { id, planName, planDesc, urgentDegree, planBeginTime, planEndTime, isInclude } = params
  const stored = id ? requireOpenTask(id, user) : undefined
  // Tasks that were saved by an earlier version have no `updateTime`.
  if (stored?.updateTime) refuseIfChanged(stored, params.updateTime, user)
  if (!planName.trim()) refuse('请输入任务名称')
  if (!planBeginTime || planEndTime < planBeginTime) refuse('请选择任务时间')
  const { supervisesType, intervalType, interval = '' } = params
  if (!(intervalDays(intervalType, interval) > 0)) refuse('请输入间隔天数')
  if (!ratioFields.every((field) => isShare(params[field]))) refuse('数字必须在0～100之间')
  const typeOfNewTask = params.type === DIRECTIONAL ? DIRECTIONAL : NON_DIRECTIONAL
  const type = stored?.type ?? typeOfNewTask
  const groups = params.groups.map(({ personsNumber, areas }, index) => {
    if (type !== DIRECTIONAL) return { personsNumber }
    return { personsNumber, areas, id: String(index + 1), groupName: `第${index + 1}组` }
  })
  const sizes = groups.map((group) => Number(group.personsNumber))
  if (!sizes.length || sizes.some((size) => !Number.isInteger(size) || size < 1)) refuse('请输入每组人数')
  const inspectorCount = sizes.reduce((sum, size) => sum + size, 0)
  if (inspectorCount > inspectorIds(user, isInclude).length) refuse('超过最大执法人员数量')
  if (type === DIRECTIONAL) checkAreas(groups, params, user)
  else if (!drawableObjects(params, user).length) refuse('检查对象数量不能为0')
  const newTask = { unitId: user.unitId, createById: user.id, createTime: now(), workPlanId: '' }
  return draws.save({
    ...(stored ?? newTask),
    updateTime: timeOfChange(stored?.updateTime),
    updateById: user.id,
    type,
    planName: planName.trim(),
    planDesc,
    urgentDegree,
    planBeginTime,
    planEndTime,
    isInclude,
    groups,
    supervisesType,
    intervalType,
    interval,
    // Another filter or other groups need another draw.
    drawn: [],
    // The app doesn't send a share that the officer has taken back, so the stored one is emptied.
    redRatio: params.redRatio ?? '',
    blackRatio: params.blackRatio ?? '',
    productRatio: params.productRatio ?? '',
    businessRatio: params.businessRatio ?? '',
    otherRatio: params.otherRatio ?? '',
  }).id
})

/** `status` 1 says that the result has become a plan. */
const shownTask = ({ drawn: _, ...task }: Task) => ({ ...task, status: task.workPlanId ? 1 : 0 })

const shownGroups = ({ drawn }: Task) =>
  drawn.map(({ objectIds, userIds }) => ({
    objectsList: objectIds.flatMap((id) => checkObjects.get(id) ?? []).map(shownObject),
    personsList: userIds.map((userId) => ({ userId, name: accounts.get(userId)!.name })),
  }))

answer(randomDrawApi.getById, ({ params, user }) => {
  const task = shownTask(requireTask(params.id, user))
  const codes = task.supervisesType.split(',')
  return {
    ...task,
    groups: task.groups.map(({ areas, ...group }) => ({
      ...group,
      areaVOS: withObjectCounts(requireAreas(areas, user), task, user),
    })),
    lawTypeList: lawTypes.filter((type) => codes.includes(type.code)),
  }
})

/** Draws the objects for each group: from its own areas, or else from one draw that is dealt out in turn. */
function drawForGroups(task: Task, user: Account) {
  if (task.type === DIRECTIONAL)
    return task.groups.map((group) => drawObjects(task, user, idsIn(group.areas)))
  const objectIds = drawObjects(task, user)
  return task.groups.map((_, groupIndex) =>
    objectIds.filter((_, index) => index % task.groups.length === groupIndex),
  )
}

/** The officer may draw again until he saves the result. */
answer(randomDrawApi.getRandomList, ({ params, user }) => {
  const task = requireOpenTask(params.id, user)
  const objectIdsByGroup = drawForGroups(task, user)
  if (objectIdsByGroup.some((ids) => !ids.length)) refuse('检查对象少于分组数量')
  const officerIds = shuffled(inspectorIds(user, task.isInclude))
  const drawn = task.groups.map(({ personsNumber }, index) => ({
    objectIds: objectIdsByGroup[index],
    // Takes the officers off the list, so that none of them gets into two groups.
    userIds: officerIds.splice(0, Number(personsNumber)),
  }))
  // Officers may have left since the task was saved.
  if (drawn.some((group, index) => group.userIds.length < Number(task.groups[index].personsNumber)))
    refuse('超过最大执法人员数量')
  const groups = shownGroups(draws.save({ id: task.id, drawn }))
  return {
    objectsNameList: groups.flatMap((group) => group.objectsList.map(partyName)),
    personsNameList: groups.flatMap((group) => group.personsList.map((one) => one.name)),
  }
})

answer(randomDrawApi.preview, ({ params, user }) => {
  const task = requireTask(params.id, user)
  return { ...shownTask(task), groups: shownGroups(task) }
})

/** Draws inspectors in place of some who must not inspect these objects, and stores nothing yet. */
answer(randomDrawApi.avoid, ({ params, user }) => {
  const task = requireOpenTask(params.id, user)
  // The app sends the inspectors of all groups, so that none gets into two, and those whom it has replaced before.
  const excludedIds = idsIn(params.userIds)
  const freeIds = inspectorIds(user, task.isInclude).filter((id) => !excludedIds.includes(id))
  const replacements = shuffled(freeIds).slice(0, num(params.number))
  if (replacements.length < num(params.number)) refuse('没有可替换的执法人员')
  return replacements.map((userId) => ({ userId, name: accounts.get(userId)!.name }))
})

// The result of a draw becomes a work plan: the app saves the plan first, and then names it with the result.
answer(randomDrawApi.savePlan, ({ params, user }) => savePlan(params, user))

answer(randomDrawApi.saveResult, ({ params, user }) => {
  const { id, workPlanId, groups } = params
  const task = requireTaskToChange(id, user)
  if (task.workPlanId && task.workPlanId !== workPlanId) refuse('任务已抽选')
  requirePlan(workPlanId, user)
  const drawn = groups.map(({ objects, persons }) => {
    // A group is checked like a task of a work plan. Such a task may name an area in `checkObject` instead of its
    // objects, but a group may not.
    const assignment = { checkObjectId: objects, checkObject: '', checkPersonId: persons, checkPerson: '' }
    const { objectIds, officerIds: userIds } = requireValidAssignment(assignment, user)
    return { objectIds, userIds }
  })
  draws.save({ id, workPlanId, drawn })
})
answer(randomDrawApi.start, ({ params, user }) => startPlanApproval(params, user))
answer(randomDrawApi.deleteProcessInstance, ({ params, user }) => stopPlanApproval(params.procInsId, user))
// Here `id` is that of the approval's process.
answer(randomDrawApi.processStop, ({ params, user }) => stopPlanApproval(params.id, user))

function taskRow({ id, planName, urgentDegree, planBeginTime, planEndTime, workPlanId }: Task): DrawTaskRow {
  const planTime = `${planBeginTime}~${planEndTime}`
  const task = { id, planName, urgentDegree, planTime, status: workPlanId ? 1 : 0 }
  const plan = shownPlanById(workPlanId)
  return plan ? { ...task, planStatus: plan.status, workPlanId, procInsId: plan.procInsId } : task
}

function searchTasks(type: number, user: Account, query: Sent<PageQuery & { searchKey?: string }>) {
  const key = query.searchKey?.trim() ?? ''
  const matches = draws
    .where('unitId', user.unitId)
    .filter((one) => one.type === type && one.planName.includes(key))
    .sort((a, b) => latestFirst(a.createTime, b.createTime))
  return page(matches, query, taskRow)
}
answer(randomDrawApi.list, ({ params, user }) => searchTasks(Number(params.taskType), user, params))
answer(randomDrawApi.search, ({ params, user }) => searchTasks(NON_DIRECTIONAL, user, params))
answer(directionalDrawApi.search, ({ params, user }) => searchTasks(DIRECTIONAL, user, params))

/** Deletes a task, whose one id is sent as `ids`. The plan that was made of it stays. A running one is closed. */
answer(randomDrawApi.delete, ({ params, user }) => {
  const { id, workPlanId } = requireTaskToChange(params.ids, user)
  const isRunning = shownPlanById(workPlanId)?.status === planStatus.running
  if (isRunning) savePlan({ id: workPlanId, status: planStatus.closed }, user)
  draws.remove(id)
})
