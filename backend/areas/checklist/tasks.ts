import { checklistApi, type WorkPlan } from '@/api/checklist'
import { partyName } from '@/rules/checkObject'
import { answer, page, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { ofUnit } from '../../server/rights'
import type { Account } from '../accounts'
import { lawPerson } from '../case/party'
import { checkObjects, objectOf, shownObject } from '../checkObject'
import { changeCheck, checklists, inspected, newChecklist, readCheck, touched } from './held'

interface Assignment {
  taskAssignId: string
  officerIds: string[]
  objectIds: string[]
}

interface Plan {
  id: string
  unitId: string
  planName: string
  planDesc: string
  assignments: Assignment[]
}

/** Which inspections a unit has planned, and whom it has sent where. */
const plans = collection<Plan>('workPlans', () => [
  {
    id: '1',
    unitId: '101',
    planName: '春季农资打假专项检查',
    planDesc: '种子、农药、肥料经营门店',
    assignments: [
      { taskAssignId: '11', officerIds: ['1', '2'], objectIds: ['2', '5'] },
      { taskAssignId: '12', officerIds: ['1', '5'], objectIds: ['8'] },
    ],
  },
  {
    id: '2',
    unitId: '101',
    planName: '秋季种子市场检查',
    planDesc: '种子门市部',
    assignments: [{ taskAssignId: '21', officerIds: ['1', '2'], objectIds: ['2'] }],
  },
])

/** Done once its inspection is signed. */
const isDone = ({ taskAssignId }: Assignment) =>
  checklists.where('taskAssignId', taskAssignId).some((one) => one.isInspComplete === '1')

const names = (ids: string[], nameOf: (id: string) => string) => ids.map(nameOf).join(',')

/** The officer's own tasks, by their plans. */
function tasksOf(user: Account, done: boolean): WorkPlan[] {
  return plans.where('unitId', user.unitId).flatMap(({ assignments, unitId: _, ...plan }) => {
    const own = assignments.filter((one) => one.officerIds.includes(user.id) && isDone(one) === done)
    const taskAssignList = own.map(({ taskAssignId, officerIds, objectIds }) => ({
      taskAssignId,
      checkPerson: names(officerIds, (id) => lawPerson(id).userName),
      checkObject: names(objectIds, (id) => partyName(checkObjects.get(id)!)),
    }))
    return own.length ? { ...plan, taskAssignList } : []
  })
}
answer(checklistApi.todoList, ({ params, user }) => page(tasksOf(user, false), params))
answer(checklistApi.didList, ({ params, user }) => page(tasksOf(user, true), params))

function taskOf(workPlanId: string, taskAssignId: string, user: Account) {
  const plan = ofUnit(plans.get(workPlanId), user, '工作计划不存在')
  const task = plan.assignments.find((one) => one.taskAssignId === taskAssignId)
  return { planName: plan.planName, task: task ?? refuse('任务指派不存在') }
}

answer(checklistApi.checkTask, ({ params, user }) => {
  const { checklistId } = changeCheck(params.checklistId, user)
  const { workPlanId, taskAssignId } = params
  const planName = workPlanId && taskOf(workPlanId, taskAssignId, user).planName
  touched(checklistId)
  checklists.save({ checklistId, workPlanId, taskAssignId: workPlanId && taskAssignId, planName })
})

answer(checklistApi.getTaskList, ({ params, user }) => {
  const { workPlanId, taskAssignId } = readCheck(params.checklistId, user)
  if (!workPlanId) return []
  return taskOf(workPlanId, taskAssignId, user).task.objectIds.map((id) => shownObject(checkObjects.get(id)!))
})

answer(checklistApi.taskToDoGoLawEnforcement, ({ params, user }) => {
  const { workPlanId, taskAssignId } = params
  const { planName, task } = taskOf(workPlanId, taskAssignId, user)
  const objectId = params.checkObjectId && objectOf(params.checkObjectId, user).checkObjectsDirectoryId
  const { checklistId } = checklists.save({
    ...newChecklist,
    unitId: user.unitId,
    createById: user.id,
    createTime: now(),
    officers: task.officerIds.map(lawPerson),
    ...(objectId && { objectId, inspObject: inspected(objectId) }),
    workPlanId,
    taskAssignId,
    planName,
  })
  return { checklistId }
})
