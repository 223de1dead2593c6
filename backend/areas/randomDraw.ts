import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import { randomDrawApi, type DrawFilter, type DrawTask, type DrawTaskRow } from '@/api/randomDraw'
import { partyName } from '@/rules/checkObject'
import { intervalDays } from '@/rules/drawInterval'
import { answer, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { latestFirst, now } from '../server/now'
import { ofUnit, own } from '../server/rights'
import { accounts, roles, type Account } from './accounts'
import { checklists } from './checklist/held'
import { checkObjects, shownObject, supervised, type CheckObject } from './checkObject'
import { lawTypes } from './lawType'
import { listedAs } from './redBlackList'
import { doneAt, planStatus, savePlan } from './workPlan'
import { startProcess } from './workflow/engine'

interface Drawn {
  objectIds: string[]
  userIds: string[]
}

interface Task extends DrawTask {
  unitId: string
  createById: string
  createTime: string
  /** Group by group; empty until it is drawn. */
  drawn: Drawn[]
  /** Who was replaced. */
  avoided: string[]
  workPlanId: string
}

const draws = collection<Task>('randomDraws', () => [])

const shares = ['redRatio', 'blackRatio', 'productRatio', 'businessRatio', 'otherRatio'] as const
type Share = (typeof shares)[number]
const kindShares: Record<string, Share> = { 1: 'productRatio', 2: 'businessRatio' }

/** The share that counts for an object; none when it is not to be drawn. */
function shareOf({ checkObjectsDirectoryId, enterpriseTypeCode }: CheckObject, filter: DrawFilter) {
  const isDrawn = (share: Share) => Number(filter[share]) > 0
  const listed = listedAs(checkObjectsDirectoryId)
  const special = listed && (`${listed}Ratio` as const)
  if (special && filter[special]) return isDrawn(special) ? special : undefined
  return enterpriseTypeCode
    .split(',')
    .map((code) => kindShares[code] ?? 'otherRatio')
    .find(isDrawn)
}

/** What may be drawn: the counts beside the filters and the draw itself both ask here. */
function pool(filter: DrawFilter, user: Account) {
  const types = filter.supervisesType.split(',')
  const days = intervalDays(filter.intervalType, filter.interval)
  const since = dayjs(now()).subtract(days, 'day').format('YYYY-MM-DD')
  const isRecent = (id: string) =>
    checklists.where('objectId', id).some((one) => one.isInspComplete === '1' && doneAt(one) > since)
  return supervised(user).flatMap((object) => {
    const id = object.checkObjectsDirectoryId
    const share = shareOf(object, filter)
    const fits = object.supervisesTypeCode.split(',').some((code) => types.includes(code))
    return share && fits && !isRecent(id) ? [{ id, share }] : []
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

function drawObjects(filter: DrawFilter, user: Account) {
  const found = pool(filter, user)
  const drawn = shares.flatMap((share) => {
    const ids = found.filter((one) => one.share === share).map((one) => one.id)
    const percent = Math.round(Number(filter[share]) * 100)
    return shuffled(ids).slice(0, Math.ceil((ids.length * percent) / 100))
  })
  return shuffled(drawn)
}

const inspectors = (user: Account) =>
  accounts
    .where('unitId', user.unitId)
    .filter((one) => one.state === 'active' && one.roles.some((role) => role.enName === roles.officer.enName))
    .map((one) => one.id)

const MISSING = '抽选任务不存在'
const taskOf = (id: string, user: Account) => ofUnit(draws.get(id), user, MISSING)
const ownTask = (id: string, user: Account) => own(taskOf(id, user), user, MISSING, 'createById')
function openTask(id: string, user: Account) {
  const task = ownTask(id, user)
  return task.workPlanId ? refuse('任务已抽选') : task
}

answer(randomDrawApi.getPersonNumber, ({ user }) => ({ personsNumber: inspectors(user).length }))
answer(randomDrawApi.getObjectsNumber, ({ params, user }) => pool(params, user).length)

answer(randomDrawApi.saveInfo, ({ params, user }) => {
  const { id, planName, planDesc, urgentDegree, planBeginTime, planEndTime, groups } = params
  const known = id ? openTask(id, user) : undefined
  if (!planName.trim()) refuse('请输入任务名称')
  if (!planBeginTime || planEndTime < planBeginTime) refuse('请选择任务时间')
  const { supervisesType, intervalType, interval = '' } = params
  if (!(intervalDays(intervalType, interval) > 0)) refuse('请输入间隔天数')
  if (shares.some((share) => !(Number(params[share] ?? 0) >= 0 && Number(params[share] ?? 0) <= 1)))
    refuse('数字必须在0～100之间')
  const sizes = groups.map((group) => Number(group.personsNumber))
  if (!sizes.length || sizes.some((size) => !Number.isInteger(size) || size < 1)) refuse('请输入每组人数')
  if (sizes.reduce((sum, size) => sum + size, 0) > inspectors(user).length) refuse('超过最大执法人员数量')
  if (!pool(params, user).length) refuse('检查对象数量不能为0')
  const made = { unitId: user.unitId, createById: user.id, createTime: now(), workPlanId: '' }
  return draws.save({
    ...(known ?? made),
    ...{ planName: planName.trim(), planDesc, urgentDegree, planBeginTime, planEndTime, groups },
    ...{ supervisesType, intervalType, interval, drawn: [], avoided: [] },
    // A share that was taken back is not sent.
    ...Object.fromEntries(shares.map((share) => [share, params[share] ?? ''])),
  }).id
})

const planned = ({ unitId: _, createById: __, createTime: ___, drawn, avoided: ____, ...task }: Task) => ({
  task,
  groups: drawn.map(({ objectIds, userIds }) => ({
    objectsList: objectIds.flatMap((id) => checkObjects.get(id) ?? []).map(shownObject),
    personsList: userIds.map((userId) => ({ userId, name: accounts.get(userId)!.name })),
  })),
})

answer(randomDrawApi.getById, ({ params, user }) => {
  const { task } = planned(taskOf(params.id, user))
  const codes = task.supervisesType.split(',')
  return { ...task, lawTypeList: lawTypes.filter((type) => codes.includes(type.code)) }
})

answer(randomDrawApi.getRandomList, ({ params, user }) => {
  const task = openTask(params.id, user)
  const objects = drawObjects(task, user)
  if (objects.length < task.groups.length) refuse('检查对象少于分组数量')
  const officers = shuffled(inspectors(user))
  const drawn = task.groups.map(({ personsNumber }, i) => ({
    objectIds: objects.filter((_, n) => n % task.groups.length === i),
    userIds: officers.splice(0, Number(personsNumber)),
  }))
  if (drawn.some((group, i) => group.userIds.length < Number(task.groups[i].personsNumber)))
    refuse('超过最大执法人员数量')
  const { groups } = planned(draws.save({ id: task.id, drawn, avoided: [] }))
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
  const drawn = task.drawn.flatMap((group) => group.userIds)
  // Who was replaced already is not replaced again when the request is repeated.
  const leaving = params.userIds.split(',').filter((id) => drawn.includes(id))
  const avoided = [...task.avoided, ...leaving]
  const free = shuffled(inspectors(user).filter((id) => !drawn.includes(id) && !avoided.includes(id)))
  if (free.length < leaving.length) refuse('没有可替换的执法人员')
  const replaced = task.drawn.map((group) => ({
    ...group,
    userIds: group.userIds.map((id) => (leaving.includes(id) ? free.pop()! : id)),
  }))
  return planned(draws.save({ id: task.id, drawn: replaced, avoided })).groups
})

answer(randomDrawApi.saveResult, ({ params, user }) => {
  const task = ownTask(params.id, user)
  // The answer to the first call may have been lost.
  if (task.workPlanId) return { workPlanId: task.workPlanId }
  if (!task.drawn.length) refuse('请先抽选')
  const { planName, planDesc, urgentDegree, planBeginTime, planEndTime } = task
  const taskAssignList = task.drawn.map(({ objectIds, userIds }) => ({
    checkObjectId: objectIds.join(','),
    checkObject: '',
    checkPersonId: userIds.join(','),
    checkPerson: '',
  }))
  const { processKey, businessTable, businessId } = savePlan(
    { planName, planDesc, urgentDegree, planBeginTime, planEndTime, taskAssignList },
    user,
  )
  startProcess(processKey, { businessTable, businessId, title: planName }, user)
  draws.save({ id: task.id, workPlanId: businessId })
  return { workPlanId: businessId }
})

function row({ id, planName, urgentDegree, planBeginTime, planEndTime, workPlanId }: Task): DrawTaskRow {
  const planTime = `${planBeginTime}~${planEndTime}`
  const planStatusNow = planStatus(workPlanId)
  const plan = planStatusNow ? { planStatus: planStatusNow, workPlanId } : { workPlanId: '' }
  return { id, planName, urgentDegree, planTime, status: workPlanId ? 1 : 0, ...plan }
}

function find(user: Account, key = '') {
  return draws
    .where('unitId', user.unitId)
    .filter((one) => one.planName.includes(key.trim()))
    .sort((a, b) => latestFirst(a.createTime, b.createTime))
}
answer(randomDrawApi.list, ({ params, user }) => {
  const found = page(find(user), params)
  return { ...found, records: found.records.map(row) }
})
answer(randomDrawApi.search, ({ params, user }) => {
  const found = page(find(user, params.searchKey), params)
  return { ...found, records: found.records.map(row) }
})

answer(randomDrawApi.delete, ({ params, user }) => {
  const { id, workPlanId } = ownTask(params.ids, user)
  if (planStatus(workPlanId)) savePlan({ id: workPlanId, status: '3' }, user)
  draws.remove(id)
})
