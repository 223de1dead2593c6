import { beforeAll, expect, it } from 'vitest'
import { randomDrawApi, type DrawnGroup } from '@/api/randomDraw'
import { resetCollections } from '../server/collection'
import { createServer } from '../server/server'
import { signIn } from '../server/testing'
import { assignments, plans } from './workPlan'
import { instances } from './workflow/engine'

let ask: Awaited<ReturnType<typeof signIn>>
beforeAll(async () => {
  const app = await createServer()
  resetCollections()
  ask = await signIn(app, 1)
})

const filter = { supervisesType: '1,2,3', businessRatio: '1.00', intervalType: '1' }
const draft = {
  ...filter,
  ...{ id: '', planName: '双随机', planDesc: '', urgentDegree: '1' },
  ...{ planBeginTime: '2027-01-01', planEndTime: '2027-01-31' },
  groups: [{ personsNumber: '1' }, { personsNumber: '1' }],
}
const drawnIds = (groups: DrawnGroup[]) =>
  groups.flatMap((group) => group.objectsList.map((one) => one.checkObjectsDirectoryId))
const officersIn = (groups: DrawnGroup[]) =>
  groups.flatMap((group) => group.personsList.map((one) => one.userId))

it('draws as many as the filter counts, and at half the rate half of them', async () => {
  const { data: count } = await ask(randomDrawApi.getObjectsNumber, filter)
  expect(count).toBeGreaterThan(3)
  for (const [businessRatio, wanted] of [
    ['1.00', count],
    ['0.50', Math.ceil(count / 2)],
  ]) {
    const { data: id } = await ask(randomDrawApi.saveInfo, { ...draft, businessRatio })
    await ask(randomDrawApi.getRandomList, { id })
    const ids = drawnIds((await ask(randomDrawApi.preview, { id })).data.groups)
    expect(new Set(ids).size).toBe(wanted)
    expect(ids).toHaveLength(wanted)
  }
  const noRed = await ask(randomDrawApi.getObjectsNumber, { ...filter, redRatio: '0.00' })
  expect(noRed.data).toBeLessThan(count)
})

it.each([
  ['more inspectors than there are', { groups: [{ personsNumber: '99' }] }, /超过/],
  ['a filter without objects', { supervisesType: '99' }, /不能为0/],
  ['an end before its beginning', { planEndTime: '2026-12-31' }, /任务时间/],
  ['half an inspector', { groups: [{ personsNumber: '0.5' }] }, /每组人数/],
])('refuses %s', async (_, change, msg) => {
  expect((await ask(randomDrawApi.saveInfo, { ...draft, ...change })).msg).toMatch(msg)
})

it('makes one plan of what it drew, with who replaced an avoided inspector, however often it is asked', async () => {
  const { data: id } = await ask(randomDrawApi.saveInfo, draft)
  expect(await ask(randomDrawApi.saveResult, { id })).toMatchObject({ msg: '请先抽选' })
  await ask(randomDrawApi.getRandomList, { id })
  const before = officersIn((await ask(randomDrawApi.preview, { id })).data.groups)
  const { data: groups } = await ask(randomDrawApi.avoid, { id, userIds: before[0] })
  const after = officersIn(groups)
  expect(after).not.toContain(before[0])
  expect(after[1]).toBe(before[1])

  const { workPlanId } = (await ask(randomDrawApi.saveResult, { id })).data
  expect((await ask(randomDrawApi.saveResult, { id })).data).toEqual({ workPlanId })
  expect(plans.filter((one) => one.planName === '双随机')).toHaveLength(1)
  expect(instances.where('businessId', workPlanId).filter((one) => one.title === '双随机')).toHaveLength(1)
  const tasks = assignments.where('planId', workPlanId)
  expect(tasks.flatMap((one) => one.officerIds)).toEqual(after)
  expect(tasks.flatMap((one) => one.objectIds)).toEqual(drawnIds(groups))
  expect(await ask(randomDrawApi.getRandomList, { id })).toMatchObject({ msg: '任务已抽选' })
})
