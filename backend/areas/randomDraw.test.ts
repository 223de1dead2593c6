import dayjs from 'dayjs'
import { beforeAll, expect, it } from 'vitest'
import { checklistApi } from '@/api/checklist'
import {
  DIRECTIONAL,
  directionalDrawApi,
  NON_DIRECTIONAL,
  randomDrawApi,
  type DrawArea,
  type DrawnGroup,
  type DrawPerson,
  type DrawPreview,
  type DrawTaskRow,
} from '@/api/randomDraw'
import { workPlanApi, type WorkPlanDetail } from '@/api/workPlan'
import { CUSTOM_INTERVAL } from '@/rules/drawInterval'
import { resetCollections } from '../server/collection'
import { now } from '../server/now'
import { createServer } from '../server/server'
import { signIn } from '../server/testing'
import { accounts } from './accounts'
import { checklists, firstValuesOfInspection } from './checklist/inspections'
import { checkObjects } from './checkObject'
import { plans } from './workPlan/plans'
import { instances } from './workflow/engine'

let ask: Awaited<ReturnType<typeof signIn>>
let app: Awaited<ReturnType<typeof createServer>>
beforeAll(async () => {
  app = await createServer()
  resetCollections()
  ask = await signIn(app, 1)
})

/** The unit of the officer who draws. */
const OWN_UNIT = '101'
/** Whose officers are drawn, as values of `isInclude`. */
const ONLY_OWN_UNIT = '0'
const WITH_UNITS_BELOW = '1'

/** Draws all enterprises that sell, but for those that were inspected in the last 30 days (`intervalType` 1). */
const filter = { supervisesType: '1,2,3', businessRatio: '1.00', intervalType: '1' }
const draft = {
  ...filter,
  id: '',
  type: NON_DIRECTIONAL,
  planName: '双随机',
  planDesc: '',
  urgentDegree: '1',
  isInclude: ONLY_OWN_UNIT,
  planBeginTime: '2027-01-01',
  planEndTime: '2027-01-31',
  groups: [{ personsNumber: '1' }, { personsNumber: '1' }],
}
const drawnIds = (groups: DrawnGroup[]) =>
  groups.flatMap((group) => group.objectsList.map((one) => one.checkObjectsDirectoryId))
const officersIn = (groups: DrawnGroup[]) =>
  groups.flatMap((group) => group.personsList.map((one) => one.userId))

/** Saves a task, `draft` unless `change` says otherwise, and draws for it. */
async function draw(change: object = {}) {
  const { data: id } = await ask(randomDrawApi.saveInfo, { ...draft, ...change })
  await ask(randomDrawApi.getRandomList, { id })
  const { groups }: DrawPreview = (await ask(randomDrawApi.preview, { id })).data
  return { id: id as string, groups }
}
const countObjects = async (change: object = {}) =>
  (await ask(randomDrawApi.getObjectsNumber, { ...filter, ...change })).data as number

it('draws as many as the filter counts, and at half the rate half of them', async () => {
  const all = await countObjects()
  expect(all).toBeGreaterThan(3)
  for (const [businessRatio, expectedCount] of [
    ['1.00', all],
    ['0.50', Math.ceil(all / 2)],
  ]) {
    const ids = drawnIds((await draw({ businessRatio })).groups)
    expect(new Set(ids).size).toBe(expectedCount)
    expect(ids).toHaveLength(expectedCount as number)
  }
})

it('draws objects on the black list at that list’s own rate', async () => {
  const all = await countObjects()
  // At a rate of 0 the objects on the black list aren't counted. So those missing from this count are on the list.
  const listed = all - (await countObjects({ blackRatio: '0.00' }))
  expect(listed).toBeGreaterThan(1)
  const { groups } = await draw({ blackRatio: '0.50' })
  expect(drawnIds(groups)).toHaveLength(all - listed + Math.ceil(listed / 2))
})

it('draws no object that was inspected within the interval', async () => {
  const all = await countObjects()
  const tenDays = { intervalType: CUSTOM_INTERVAL, interval: '10' }
  const allWithTenDays = await countObjects(tenDays)
  const [objectId] = drawnIds((await draw()).groups)
  // This inspection lies within the 30 days of `filter`, but not within the last ten.
  const createTime = dayjs(now()).subtract(20, 'day').format('YYYY-MM-DD HH:mm:ss')
  const { checklistId } = checklists.save({
    ...firstValuesOfInspection,
    unitId: OWN_UNIT,
    createById: '1',
    createTime,
    objectId,
    isInspComplete: '1',
  })
  expect(await countObjects()).toBe(all - 1)
  expect(drawnIds((await draw()).groups)).not.toContain(objectId)
  expect(await countObjects(tenDays)).toBe(allWithTenDays)
  checklists.remove(checklistId)
})

it('proposes others in place of inspectors, without changing the draw, and refuses if too few are left', async () => {
  const { data: officers } = await ask(randomDrawApi.getPersonNumber, { isInclude: ONLY_OWN_UNIT })
  const { id, groups } = await draw()
  const userIds = officersIn(groups)
  const avoid = (number: number) => ask(randomDrawApi.avoid, { id, userIds: userIds.join(','), number })
  // All who weren't drawn are asked for, and then one more.
  const others: DrawPerson[] = (await avoid(officers.personsNumber - userIds.length)).data
  const all = new Set([...userIds, ...others.map((one) => one.userId)])
  expect(all.size).toBe(officers.personsNumber)
  expect(await avoid(others.length + 1)).toMatchObject({ msg: '没有可替换的执法人员' })
  expect((await ask(randomDrawApi.preview, { id })).data.groups).toEqual(groups)
})

it.each([
  ['more inspectors than there are', { groups: [{ personsNumber: '99' }] }, /超过/],
  ['a filter without objects', { supervisesType: '99' }, /不能为0/],
  ['an end before its beginning', { planEndTime: '2026-12-31' }, /任务时间/],
  ['half an inspector', { groups: [{ personsNumber: '0.5' }] }, /每组人数/],
])('refuses %s', async (_, change, msg) => {
  expect((await ask(randomDrawApi.saveInfo, { ...draft, ...change })).msg).toMatch(msg)
})

it('refuses to save a task over what a colleague has changed since it was opened', async () => {
  const askAsColleague = await signIn(app, 2)
  const { data: id } = await ask(randomDrawApi.saveInfo, draft)
  const readUpdateTime = async (): Promise<string> =>
    (await askAsColleague(randomDrawApi.getById, { id })).data.updateTime
  const saveAsColleague = (updateTime: string) =>
    askAsColleague(randomDrawApi.saveInfo, { ...draft, id, planName: '新名称', updateTime })

  const timeWhenOpened = await readUpdateTime()
  // The task is changed within the same second in which it was created.
  await ask(randomDrawApi.saveInfo, { ...draft, id })
  expect(await saveAsColleague(timeWhenOpened)).toMatchObject({
    msg: expect.stringContaining('已修改此内容'),
  })
  expect(await saveAsColleague(await readUpdateTime())).toMatchObject({ data: id })
})

/** Makes a plan of what was drawn, by the same operations as the page that shows the result. Answers its id. */
async function confirm(id: string, groups: DrawnGroup[]) {
  // A plan has neither the groups, the id nor the status of the task that it is made of.
  const {
    groups: _groups,
    id: _id,
    status,
    ...record
  }: DrawPreview = (await ask(randomDrawApi.preview, { id })).data
  const assignmentOf = (group: DrawnGroup) => ({
    checkObjectId: drawnIds([group]).join(','),
    checkObject: '',
    checkPersonId: officersIn([group]).join(','),
    checkPerson: '',
  })
  // The app ends each id with a comma, the last one too.
  const withCommas = (ids: string[]) => ids.map((one) => `${one},`).join('')
  const plan = { ...record, taskAssignList: groups.map(assignmentOf) }
  const { processKey: procDefKey, businessTable, businessId } = await ask(randomDrawApi.savePlan, plan)
  await ask(randomDrawApi.saveResult, {
    ...record,
    id,
    status,
    workPlanId: businessId,
    groups: groups.map((group) => ({
      persons: withCommas(officersIn([group])),
      objects: withCommas(drawnIds([group])),
    })),
  })
  await ask(randomDrawApi.start, { procDefKey, businessTable, businessId, title: record.planName })
  return businessId as string
}

it('links a task to its plan, and closes the plan when the task is deleted', async () => {
  const { id, groups } = await draw()
  const workPlanId = await confirm(id, groups)
  const rows: DrawTaskRow[] = (
    await ask(randomDrawApi.list, { taskType: NON_DIRECTIONAL, current: 1, size: 99 })
  ).data.records
  const [{ id: procInsId }] = instances.where('businessId', workPlanId)
  expect(rows.find((row) => row.id === id)).toMatchObject({ status: 1, planStatus: 1, workPlanId, procInsId })
  expect(await ask(randomDrawApi.getRandomList, { id })).toMatchObject({ msg: '任务已抽选' })
  await ask(randomDrawApi.delete, { ids: id })
  expect(plans.get(workPlanId)).toMatchObject({ closed: true })
  expect(instances.get(procInsId)).toMatchObject({ state: 'withdrawn' })
})

it('leaves a plan complete whose task is deleted after all its inspections', async () => {
  const { id, groups } = await draw()
  const workPlanId = await confirm(id, groups)
  const { taskAssignList }: WorkPlanDetail = (await ask(workPlanApi.detail, { id: workPlanId })).data
  const inspection = { ...firstValuesOfInspection, unitId: OWN_UNIT, createById: '1', createTime: now() }
  const inspections = taskAssignList.flatMap(({ taskAssignId, checkObjectId }) =>
    checkObjectId
      .split(',')
      .map((objectId) => checklists.save({ ...inspection, taskAssignId, objectId, isInspComplete: '1' })),
  )
  await ask(randomDrawApi.delete, { ids: id })
  expect(plans.get(workPlanId)).toMatchObject({ closed: false })
  checklists.remove(inspections.map((one) => one.checklistId))
})

it('draws the objects of each group in its areas, and officers of the units below, who can then inspect them', async () => {
  const partsOf = async (parentId: string): Promise<DrawArea[]> =>
    (await ask(directionalDrawApi.getNumberByArea, { ...filter, parentId })).data
  const ownCity = '690100'
  const areas = await partsOf(ownCity)
  const [first, second] = areas.filter((area) => area.checkObjectCount)
  // An area has the objects of its towns.
  const towns = await partsOf(first.id)
  expect(towns.reduce((sum, town) => sum + town.checkObjectCount!, 0)).toBe(first.checkObjectCount)

  const { data: ownOfficers } = await ask(randomDrawApi.getPersonNumber, { isInclude: ONLY_OWN_UNIT })
  const group = (areas: string, personsNumber = '1') => ({ areas, personsNumber })
  const directional = { ...draft, type: DIRECTIONAL, isInclude: WITH_UNITS_BELOW }
  // Too many for the city's own officers, but not together with those of the units below.
  const groupsWithManyOfficers = [group(first.id, String(ownOfficers.personsNumber)), group(second.id)]
  const townWithinFirstArea = towns[0].id
  const refusedChanges: [object, RegExp][] = [
    [{ groups: [group(first.id), group(townWithinFirstArea)] }, /不能重复/],
    [{ groups: [group(first.id), group('')] }, /第2组检查对象数/],
    [{ groups: groupsWithManyOfficers, isInclude: ONLY_OWN_UNIT }, /超过/],
  ]
  for (const [change, msg] of refusedChanges)
    expect((await ask(randomDrawApi.saveInfo, { ...directional, ...change })).msg).toMatch(msg)
  const otherCity = '690200'
  const foreignTask = { ...directional, groups: [group(otherCity)] }
  expect(await ask(randomDrawApi.saveInfo, foreignTask)).toEqual({ status: 403 })

  // Each group gets all objects of its area, and no others.
  const { data: id } = await ask(randomDrawApi.saveInfo, { ...directional, groups: groupsWithManyOfficers })
  await ask(randomDrawApi.getRandomList, { id })
  const { groups }: DrawPreview = (await ask(randomDrawApi.preview, { id })).data
  expect(groups.map((one) => one.objectsList.length)).toEqual([
    first.checkObjectCount,
    second.checkObjectCount,
  ])
  for (const [index, area] of [first, second].entries()) {
    for (const objectId of drawnIds([groups[index]])) {
      expect(checkObjects.get(objectId)!.area.startsWith(area.id)).toBe(true)
    }
  }

  // An officer of a unit below was drawn too. He finds his task in the plan, and begins its first inspection.
  const lentOfficerId = officersIn(groups).find((userId) => accounts.get(userId)!.unitId !== OWN_UNIT)!
  const workPlanId = await confirm(id, groups)
  const askAsLentOfficer = await signIn(app, Number(lentOfficerId))
  const { taskAssignList }: WorkPlanDetail = (await askAsLentOfficer(workPlanApi.detail, { id: workPlanId }))
    .data
  const task = taskAssignList.find((one) => one.checkPersonId.split(',').includes(lentOfficerId))!
  const checkObjectId = task.checkObjectId.split(',')[0]
  const objectToVisit = { checkPersonIds: '', checkObjectId, workPlanId, taskAssignId: task.taskAssignId }
  const { data: check } = await askAsLentOfficer(checklistApi.taskToDoGoLawEnforcement, objectToVisit)
  expect((await askAsLentOfficer(checklistApi.detail, check)).data.inspObject).toMatchObject({
    checkObjectId,
  })
})
