import { beforeAll, expect, it } from 'vitest'
import { checklistApi } from '@/api/checklist'
import { onsitePunishApi } from '@/api/onsitePunish'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { userApi } from '@/api/user'
import { checkObjectsApi } from '@/api/checkObject'
import { workPlanApi, type TaskAssignment, type WorkPlanDetail, type WorkPlanRow } from '@/api/workPlan'
import { processApi } from '@/api/workflow'
import { resetCollections } from '../../server/collection'
import { createServer } from '../../server/server'
import { signIn } from '../../server/testing'
import { accounts } from '../accounts'
import { PRODUCED, simpleCases } from '../case/simple/cases'
import { checkObjects } from '../checkObject'
import { checklists } from '../checklist/inspections'
import { instances } from '../workflow/engine'

type Ask = Awaited<ReturnType<typeof signIn>>
/** Calls operations as the officer who plans. */
let ask: Ask
/** Calls them as an officer of a unit below, who is sent out with him. */
let askAsLentOfficer: Ask
let askAsColleague: Ask
/** Calls them as a colleague who only tries the app out. */
let askAsTrialUser: Ask
beforeAll(async () => {
  const app = await createServer()
  resetCollections()
  ask = await signIn(app, 1)
  askAsLentOfficer = await signIn(app, 11)
  askAsColleague = await signIn(app, 2)
  askAsTrialUser = await signIn(app, 4)
})

/** A task of a plan: ids of objects and of officers. A task without objects names an area (`checkObject`). */
const task = (checkObjectId: string, checkPersonId: string, checkObject = ''): TaskAssignment => ({
  checkObjectId,
  checkObject,
  checkPersonId,
  checkPerson: '',
})
const draft = { id: '', planName: '联合检查', planBeginTime: '2026-01-01', planEndTime: '2099-12-31' }
/** Saves a plan with these tasks, a new one if `id` is empty. Answers its id. */
const savePlan = async (id: string, ...taskAssignList: TaskAssignment[]) =>
  (await ask(workPlanApi.save, { ...draft, id, taskAssignList })).businessId as string
const readPlan = async (id: string): Promise<WorkPlanDetail> => (await ask(workPlanApi.detail, { id })).data
/** The plan's row in the list, which counts what was done for it. */
const listedRow = async (id: string): Promise<WorkPlanRow | undefined> =>
  (await ask(workPlanApi.findList, { searchKey: '', current: 1, size: 100 })).data.records.find(
    (row: WorkPlanRow) => row.id === id,
  )

it('a plan that changes keeps what was done for it, also where two tasks name the same objects', async () => {
  const id = await savePlan('', task('2,5', '1'), task('2,5', '2'))
  const [first] = (await readPlan(id)).taskAssignList
  const objectToVisit = {
    checkPersonIds: '1',
    checkObjectId: '5',
    workPlanId: id,
    taskAssignId: first.taskAssignId,
  }
  const { checklistId } = (await ask(checklistApi.taskToDoGoLawEnforcement, objectToVisit)).data
  // A second tap goes on with the same inspection.
  expect((await ask(checklistApi.taskToDoGoLawEnforcement, objectToVisit)).data).toEqual({ checklistId })
  checklists.save({ checklistId, isInspComplete: '1', inspResult: '未建立进货台账' })
  expect(await listedRow(id)).toMatchObject({
    checkObjectCount: 4,
    finishOnTimeCount: 1,
    illegalActivityCount: 1,
  })

  await savePlan(id, task('2,5,26', '1'), task('2,5', '2'), task('', '3', '城关镇'))
  const changed = await readPlan(id)
  expect(changed.taskAssignList.map((one) => one.checkPersonId)).toEqual(['1', '2', '3'])
  // Five objects and an area, which counts as one.
  expect(await listedRow(id)).toMatchObject({
    checkObjectCount: 6,
    finishOnTimeCount: 1,
    illegalActivityCount: 1,
  })
})

it('an officer who takes over a colleague’s task gets an inspection that he may change', async () => {
  const inspect = async (askAs: Ask, planId: string) => {
    const [{ taskAssignId }] = (await readPlan(planId)).taskAssignList
    const objectToVisit = { checkPersonIds: '', checkObjectId: '5', workPlanId: planId, taskAssignId }
    const { checklistId } = (await askAs(checklistApi.taskToDoGoLawEnforcement, objectToVisit)).data
    return (await askAs(checklistApi.detail, { checklistId })).data
  }
  const id = await savePlan('', task('5', '1'))
  await inspect(ask, id)
  await savePlan(id, task('5', '2'))
  expect(await inspect(askAsColleague, id)).toMatchObject({ showUpdate: 1 })
})

it('names and ids stay paired when a name holds a comma', async () => {
  checkObjects.save({ checkObjectsDirectoryId: '5', unitName: 'Fenghe Seeds Co.,Ltd' })
  const [{ checkObject }] = (await readPlan(await savePlan('', task('5,2', '1')))).taskAssignList
  expect(checkObject.split(',')).toEqual(['Fenghe Seeds Co.，Ltd', expect.stringContaining('利民')])
})

it('an officer can enter the missing certificate number of an officer of another unit with whom he is sent out', async () => {
  const id = await savePlan('', task('5', '1,11'))
  const { taskAssignId } = (await readPlan(id)).taskAssignList[0]
  const { lawNumber } = accounts.get('1')!
  accounts.save({ id: '1', lawNumber: '' })
  const { data } = await askAsLentOfficer(workPlanApi.findCheckObjectDetail, {
    taskAssignId,
    isGetComplete: 0,
  })
  // The list names only the officers whose number is missing.
  expect(data.lawPersonList).toMatchObject([{ id: '1' }])
  await askAsLentOfficer(userApi.saveLawNumber, { userDTOList: [{ id: '1', lawNumber }] })
  expect(accounts.get('1')).toMatchObject({ lawNumber })
})

it('an officer lent by a unit below fines on the spot from his task, and the plan counts it', async () => {
  const id = await savePlan('', task('5,26', '1,11'))
  const { taskAssignId } = (await readPlan(id)).taskAssignList[0]
  const objectToVisit = { checkPersonIds: '1,11', checkObjectId: '5', workPlanId: id, taskAssignId }
  const newCase = (await askAsLentOfficer(summaryProcedureApi.taskAssignToGpOnsitePunish, objectToVisit)).data
  const { data: caseId } = await askAsLentOfficer(summaryProcedureApi.createSimpleProcedure, {
    ...newCase,
    checkObjectsDirectoryId: newCase.objectDirectoryId,
    lawTypeCode: '2',
  })
  expect(await listedRow(id)).toMatchObject({ uncompletedCount: 2 })
  // The decision is made, so the object counts as done.
  simpleCases.save({ id: caseId, page: PRODUCED, lawEhaviorName: '经营假农药' })

  expect(await listedRow(id)).toMatchObject({ uncompletedCount: 1, illegalActivityCount: 1 })
  // By `isGetComplete: 1` the planner only looks at the task. The answer has its unfinished objects too.
  const { data } = await ask(workPlanApi.findCheckObjectDetail, { taskAssignId, isGetComplete: 1 })
  expect(data.checkObjectInfoList).toMatchObject([
    { isComplete: '1', lawEhaviorNames: '经营假农药' },
    { isComplete: '0', lawEhaviorNames: '' },
  ])

  // The planner's unit may read the decision of a fine that its plan led to, but not the other unit's case.
  const visitedObject = { checkObjectId: '5', taskAssignId }
  expect((await ask(workPlanApi.findGpOnsitePunishDocumentList, visitedObject)).data).toMatchObject([
    { gpOnsitePunishId: caseId },
  ])
  expect((await ask(onsitePunishApi.preview, { id: caseId })).code).toBe('S0000')
  expect((await ask(onsitePunishApi.detail, { id: caseId })).status).toBe(403)
})

it('an officer lent by a unit below inspects together with an officer of the planner’s unit', async () => {
  const id = await savePlan('', task('26', '1,11'))
  const { taskAssignId } = (await readPlan(id)).taskAssignList[0]
  const objectToVisit = { checkPersonIds: '1,11', checkObjectId: '26', workPlanId: id, taskAssignId }
  const { checklistId } = (await askAsLentOfficer(checklistApi.taskToDoGoLawEnforcement, objectToVisit)).data
  expect((await ask(checklistApi.detail, { checklistId })).code).toBe('S0000')
  // He adds a colleague of his own unit (12). The officer of the planner's unit (1) may stay in the list.
  const officers = { checklistId, checkPersonIds: '1,11,12' }
  expect(await askAsLentOfficer(checklistApi.updateCheckPerson, officers)).toMatchObject({ code: 'S0000' })
  // Whoever is sent to an object may read its entry in the directory, wherever it lies.
  const object = { checkObjectsDirectoryId: '26' }
  expect((await askAsLentOfficer(checkObjectsApi.getById, object)).code).toBe('S0000')
  // Only the officer who began an inspection may delete it.
  expect(await ask(checklistApi.delCheckList, { checklistId })).toMatchObject({ code: 'A0420' })
})

it('ending an approval doesn’t end a later one of the same plan', async () => {
  const id = await savePlan('', task('2', '1'))
  // Saving the plan withdraws its running approval, so that the next one can start.
  const startApproval = async () => {
    const { processKey, businessTable } = await ask(workPlanApi.save, {
      ...draft,
      id,
      taskAssignList: [task('2', '1')],
    })
    await ask(processApi.start, { procDefKey: processKey, businessTable, businessId: id, title: '联合检查' })
    return (await readPlan(id)).procInsId!
  }
  const earlier = await startApproval()
  const later = await startApproval()
  const stateOf = (procInsId: string) => instances.get(procInsId)!.state
  await ask(workPlanApi.deleteProcIns, { ids: earlier })
  expect([earlier, later].map(stateOf)).toEqual(['withdrawn', 'running'])
  await ask(workPlanApi.deleteProcIns, { ids: later })
  expect(stateOf(later)).toBe('withdrawn')
})

it('an officer may change a colleague’s plan, but not if he only tries the app out', async () => {
  const id = await savePlan('', task('2', '1'))
  const renamePlan = async (askAs: Ask, planName: string) =>
    askAs(workPlanApi.save, { ...draft, id, planName, taskAssignList: [task('2', '1')] })
  await renamePlan(askAsTrialUser, '试用')
  expect((await readPlan(id)).planName).toBe('联合检查')
  await renamePlan(askAsColleague, '同事')
  expect((await readPlan(id)).planName).toBe('同事')
})
