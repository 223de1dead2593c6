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
import { answer, isTrue, num, page, refuse, type Sent } from '../server/answer'
import { collection } from '../server/collection'
import { latestFirst, now } from '../server/now'
import {
  requireLookedAfter,
  requireSameUnit,
  requireSameUnitToChange,
  unitsLookedAfter,
} from '../server/rights'
import { accounts, roles, type Account } from './accounts'
import { childrenOf, liesIn, regionOf, type Region } from './area'
import { checklists } from './checklist/inspections'
import { checkObjects, shownObject, supervisedObjects, type CheckObject } from './checkObject'
import { lawTypes } from './lawType'
import { listTypeOf } from './redBlackList'
import {
  requireValidAssignment,
  completionTime,
  requirePlan,
  planRow,
  savePlan,
  startPlanApproval,
  stopPlanApproval,
} from './workPlan/workPlan'

interface Drawn {
  objectIds: string[]
  userIds: string[]
}

interface Task extends DrawTask {
  id: string
  unitId: string
  createById: string
  createTime: string
  /** Group by group; empty until it is drawn. */
  drawn: Drawn[]
  workPlanId: string
}

const draws = collection<Task>('randomDraws', () => [])

const shares = ['redRatio', 'blackRatio', 'productRatio', 'businessRatio', 'otherRatio'] as const
type Share = (typeof shares)[number]
const kindShares: Record<string, Share> = { 1: 'productRatio', 2: 'businessRatio' }

/** What an object counts as, and the share of these that is drawn; nothing when it is not to be drawn. */
function countedAs({ checkObjectsDirectoryId, enterpriseTypeCode }: CheckObject, filter: DrawFilter) {
  const isDrawn = (share: Share) => Number(filter[share]) > 0
  const kinds = enterpriseTypeCode.split(',').map((code) => kindShares[code] ?? 'otherRatio')
  const drawnKind = kinds.find(isDrawn)
  const list = listTypeOf(checkObjectsDirectoryId)
  const listed = list && (`${list}Ratio` as const)
  const share = listed && filter[listed] ? isDrawn(listed) && listed : drawnKind
  return share ? { share, kind: drawnKind ?? kinds[0], listed } : undefined
}

/** What may be drawn, in some areas or everywhere: the counts beside the filters and the draw itself ask here. */
function pool(filter: DrawFilter, user: Account, areas?: string[]) {
  const types = filter.supervisesType.split(',')
  const days = intervalDays(filter.intervalType, filter.interval)
  const since = dayjs(now()).subtract(days, 'day').format('YYYY-MM-DD')
  const isRecent = (id: string) =>
    checklists.where('objectId', id).some((one) => one.isInspComplete === '1' && completionTime(one) > since)
  return supervisedObjects(user).flatMap((object) => {
    const { checkObjectsDirectoryId: id, area, supervisesTypeCode } = object
    const counted = countedAs(object, filter)
    const fits =
      supervisesTypeCode.split(',').some((code) => types.includes(code)) &&
      (!areas || areas.some((one) => liesIn(area, one)))
    return counted && fits && !isRecent(id) ? [{ id, area, ...counted }] : []
  })
}

function shuffled<T>(all: T[]) {
  const mixed = [...all]
  for (let i = mixed.length - 1; i > 0; i--) {
    const j = randomInt(i + 1)
    ;[mixed[i], mixed[j]] = [mixed[j], mixed[i]]
  }
  return mixed
}

function drawObjects(filter: DrawFilter, user: Account, areas?: string[]) {
  const found = pool(filter, user, areas)
  const drawn = shares.flatMap((share) => {
    const ids = found.filter((one) => one.share === share).map((one) => one.id)
    const percent = Math.round(Number(filter[share]) * 100)
    return shuffled(ids).slice(0, Math.ceil((ids.length * percent) / 100))
  })
  return shuffled(drawn)
}

const inspectors = (user: Account, isInclude: string) =>
  (isTrue(isInclude) ? [...unitsLookedAfter(user)] : [user.unitId])
    .flatMap((unitId) => accounts.where('unitId', unitId))
    .filter((one) => one.state === 'active' && one.roles.some((role) => role.enName === roles.officer.enName))
    .map((one) => one.id)

const MISSING = '抽选任务不存在'
const taskOf = (id: string, user: Account) => requireSameUnit(draws.get(id), user, MISSING)
const taskToChange = (id: string, user: Account) => requireSameUnitToChange(draws.get(id), user, MISSING)
function openTask(id: string, user: Account) {
  const task = taskToChange(id, user)
  return task.workPlanId ? refuse('任务已抽选') : task
}

answer(randomDrawApi.getPersonNumber, ({ params, user }) => ({
  personsNumber: inspectors(user, params.isInclude).length,
  include: unitsLookedAfter(user).size > 1,
}))
answer(randomDrawApi.getObjectsNumber, ({ params, user }) => pool(params, user).length)

const ids = (text = '') => text.split(',').filter(Boolean)

/** Areas that the officer's unit looks after; ends the operation when one is not. */
const areasOf = (text: string | undefined, user: Account) =>
  ids(text).map((id) => {
    const region = regionOf(id)
    requireLookedAfter(region && { area: id }, user, '区域不存在')
    return region!
  })

function counted(areas: Region[], filter: DrawFilter, user: Account): DrawArea[] {
  const found = pool(filter, user)
  return areas.map(({ id, code, name, parentId }) => ({
    id,
    code,
    name,
    parentId,
    checkObjectCount: found.filter((one) => liesIn(one.area, id)).length,
  }))
}

answer(directionalDrawApi.getNumberByArea, ({ params, user }) =>
  counted(
    areasOf(params.parentId, user).flatMap((area) => childrenOf(area.id)),
    params,
    user,
  ),
)
answer(directionalDrawApi.getObjectsNumber, ({ params, user }) =>
  counted(
    params.groups.flatMap((group) => areasOf(group.areas, user)),
    params,
    user,
  ),
)
answer(directionalDrawApi.getObjectsNumberDetails, ({ params, user }) => {
  areasOf(params.areas, user)
  const found = pool(params, user, ids(params.areas))
  const count = (share: Share) => found.filter((one) => one.kind === share || one.listed === share).length
  return {
    productCount: count('productRatio'),
    businessCount: count('businessRatio'),
    otherCount: count('otherRatio'),
    redCount: count('redRatio'),
    blackCount: count('blackRatio'),
  }
})

/** Each group has areas of its own, and something to draw in them. */
function checkAreas(groups: DrawTask['groups'], filter: DrawFilter, user: Account) {
  const areas = groups.flatMap((group) => areasOf(group.areas, user))
  const overlaps = areas.some((one, i) => areas.some((other, n) => i !== n && liesIn(one.id, other.id)))
  if (overlaps) refuse('检查区域不能重复')
  const without = groups.findIndex((group) => !pool(filter, user, ids(group.areas)).length)
  if (without >= 0) refuse(`第${without + 1}组检查对象数不能为0`)
}

answer(randomDrawApi.saveInfo, ({ params, user }) => {
  const { id, planName, planDesc, urgentDegree, planBeginTime, planEndTime, isInclude } = params
  const known = id ? openTask(id, user) : undefined
  if (!planName.trim()) refuse('请输入任务名称')
  if (!planBeginTime || planEndTime < planBeginTime) refuse('请选择任务时间')
  const { supervisesType, intervalType, interval = '' } = params
  if (!(intervalDays(intervalType, interval) > 0)) refuse('请输入间隔天数')
  if (shares.some((share) => !(Number(params[share] ?? 0) >= 0 && Number(params[share] ?? 0) <= 1)))
    refuse('数字必须在0～100之间')
  const type = known?.type ?? (params.type === DIRECTIONAL ? DIRECTIONAL : NON_DIRECTIONAL)
  const groups = params.groups.map(({ personsNumber, areas }, i) => ({
    personsNumber,
    ...(type === DIRECTIONAL && { areas, id: String(i + 1), groupName: `第${i + 1}组` }),
  }))
  const sizes = groups.map((group) => Number(group.personsNumber))
  if (!sizes.length || sizes.some((size) => !Number.isInteger(size) || size < 1)) refuse('请输入每组人数')
  if (sizes.reduce((sum, size) => sum + size, 0) > inspectors(user, isInclude).length)
    refuse('超过最大执法人员数量')
  if (type === DIRECTIONAL) checkAreas(groups, params, user)
  else if (!pool(params, user).length) refuse('检查对象数量不能为0')
  const made = { unitId: user.unitId, createById: user.id, createTime: now(), workPlanId: '' }
  return draws.save({
    ...(known ?? made),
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
    drawn: [],
    // A share that was taken back is not sent.
    ...Object.fromEntries(shares.map((share) => [share, params[share] ?? ''])),
  }).id
})

const planned = ({ drawn, ...task }: Task) => ({
  task: { ...task, status: task.workPlanId ? 1 : 0 },
  groups: drawn.map(({ objectIds, userIds }) => ({
    objectsList: objectIds.flatMap((id) => checkObjects.get(id) ?? []).map(shownObject),
    personsList: userIds.map((userId) => ({ userId, name: accounts.get(userId)!.name })),
  })),
})

answer(randomDrawApi.getById, ({ params, user }) => {
  const { task } = planned(taskOf(params.id, user))
  const codes = task.supervisesType.split(',')
  return {
    ...task,
    groups: task.groups.map(({ areas, ...group }) => ({
      ...group,
      areaVOS: counted(areasOf(areas, user), task, user),
    })),
    lawTypeList: lawTypes.filter((type) => codes.includes(type.code)),
  }
})

/** What falls to each group. */
function drawForGroups(task: Task, user: Account) {
  if (task.type === DIRECTIONAL) return task.groups.map((group) => drawObjects(task, user, ids(group.areas)))
  const objects = drawObjects(task, user)
  return task.groups.map((_, i) => objects.filter((_, n) => n % task.groups.length === i))
}

answer(randomDrawApi.getRandomList, ({ params, user }) => {
  const task = openTask(params.id, user)
  const objects = drawForGroups(task, user)
  if (objects.some((group) => !group.length)) refuse('检查对象少于分组数量')
  const officers = shuffled(inspectors(user, task.isInclude))
  const drawn = task.groups.map(({ personsNumber }, i) => ({
    objectIds: objects[i],
    userIds: officers.splice(0, Number(personsNumber)),
  }))
  if (drawn.some((group, i) => group.userIds.length < Number(task.groups[i].personsNumber)))
    refuse('超过最大执法人员数量')
  const { groups } = planned(draws.save({ id: task.id, drawn }))
  return {
    objectsNameList: groups.flatMap((group) => group.objectsList.map(partyName)),
    personsNameList: groups.flatMap((group) => group.personsList.map((one) => one.name)),
  }
})

answer(randomDrawApi.preview, ({ params, user }) => {
  const { task, groups } = planned(taskOf(params.id, user))
  return { ...task, groups }
})

answer(randomDrawApi.avoid, ({ params, user }) => {
  const task = openTask(params.id, user)
  const drawn = ids(params.userIds)
  const free = inspectors(user, task.isInclude).filter((id) => !drawn.includes(id))
  const coming = shuffled(free).slice(0, num(params.number))
  if (coming.length < num(params.number)) refuse('没有可替换的执法人员')
  return coming.map((userId) => ({ userId, name: accounts.get(userId)!.name }))
})

answer(randomDrawApi.savePlan, ({ params, user }) => savePlan(params, user))

answer(randomDrawApi.saveResult, ({ params, user }) => {
  const { id, workPlanId, groups } = params
  const task = taskToChange(id, user)
  if (task.workPlanId && task.workPlanId !== workPlanId) refuse('任务已抽选')
  requirePlan(workPlanId, user)
  const drawn = groups.map(({ objects, persons }) => {
    const group = { checkObjectId: objects, checkObject: '', checkPersonId: persons, checkPerson: '' }
    const { objectIds, officerIds: userIds } = requireValidAssignment(group, user)
    return { objectIds, userIds }
  })
  draws.save({ id, workPlanId, drawn })
})
answer(randomDrawApi.start, ({ params, user }) => startPlanApproval(params, user))
answer(randomDrawApi.deleteProcessInstance, ({ params, user }) => stopPlanApproval(params.procInsId, user))
answer(randomDrawApi.processStop, ({ params, user }) => stopPlanApproval(params.id, user))

function row({ id, planName, urgentDegree, planBeginTime, planEndTime, workPlanId }: Task): DrawTaskRow {
  const planTime = `${planBeginTime}~${planEndTime}`
  const plan = planRow(workPlanId)
  const made = plan && { planStatus: plan.status, workPlanId, procInsId: plan.procInsId }
  return { id, planName, urgentDegree, planTime, status: workPlanId ? 1 : 0, ...made }
}

function find(type: number, user: Account, query: Sent<PageQuery & { searchKey?: string }>) {
  const key = query.searchKey?.trim() ?? ''
  const found = draws
    .where('unitId', user.unitId)
    .filter((one) => one.type === type && one.planName.includes(key))
    .sort((a, b) => latestFirst(a.createTime, b.createTime))
  return page(found, query, row)
}
answer(randomDrawApi.list, ({ params, user }) => find(Number(params.taskType), user, params))
answer(randomDrawApi.search, ({ params, user }) => find(NON_DIRECTIONAL, user, params))
answer(directionalDrawApi.search, ({ params, user }) => find(DIRECTIONAL, user, params))

answer(randomDrawApi.delete, ({ params, user }) => {
  const { id, workPlanId } = taskToChange(params.ids, user)
  if (planRow(workPlanId)) savePlan({ id: workPlanId, status: '3' }, user)
  draws.remove(id)
})
