import { checklistApi, type WorkPlan } from '@/api/checklist'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { answer, page, refuse } from '../../server/answer'
import { now } from '../../server/now'
import type { Account } from '../accounts'
import { caseOfficerOf, partyFromObject, officersOfUnit } from '../case/party'
import { changeSimpleCase } from '../case/simple/change'
import { checkObjects, requireObject, shownObject } from '../checkObject'
import { assignmentsOf, plans, type Assignment } from '../workPlan/plans'
import { countResults, objectNames, officerNames, requirePlan } from '../workPlan/workPlan'
import {
  checklists,
  inspectedObject,
  firstValuesOfInspection,
  requireCheck,
  requireCheckToChange,
  type Checklist,
} from './inspections'

/**
 * A task is done once each of its objects was inspected or fined on the spot. One visit is enough for a task that names
 * an area in place of objects.
 */
const isDone = (task: Assignment) => countResults(task).uncompletedCount === 0

/** The officer's own tasks, either those that are done or the others, under their plans. */
function tasksOf(user: Account, done: boolean): WorkPlan[] {
  return plans.all().flatMap(({ id, planName, planDesc, closed }) => {
    // Nobody has to do the open tasks of a closed plan any more.
    if (closed && !done) return []
    const ownTasks = assignmentsOf(id).filter(
      (task) => task.officerIds.includes(user.id) && isDone(task) === done,
    )
    const taskAssignList = ownTasks.map((task) => ({
      taskAssignId: task.taskAssignId,
      checkPerson: officerNames(task.officerIds),
      checkObject: objectNames(task),
    }))
    return ownTasks.length ? { id, planName, planDesc, taskAssignList } : []
  })
}
answer(checklistApi.todoList, ({ params, user }) => page(tasksOf(user, false), params))
answer(checklistApi.didList, ({ params, user }) => page(tasksOf(user, true), params))

/** Ends the operation if there is no such task, or if the officer has no right to the plan. */
export function requireTask(workPlanId: string, taskAssignId: string, user: Account) {
  const plan = requirePlan(workPlanId, user)
  const task = assignmentsOf(plan.id).find((one) => one.taskAssignId === taskAssignId)
  return { planName: plan.planName, task: task ?? refuse('任务指派不存在') }
}

/** Binds an inspection to a task, or to none if the ids are empty. */
answer(checklistApi.checkTask, ({ params, user }) => {
  const { checklistId } = requireCheckToChange(params.checklistId, user)
  const { workPlanId, taskAssignId } = params
  const planName = workPlanId && requireTask(workPlanId, taskAssignId, user).planName
  checklists.save({ checklistId, workPlanId, taskAssignId: workPlanId && taskAssignId, planName })
})

/** Binds a fine on the spot to a task in the same way. */
answer(summaryProcedureApi.chooseWorkPlan, ({ params, user }) => {
  const { id, workPlanId, taskAssignId } = params
  if (workPlanId) requireTask(workPlanId, taskAssignId, user)
  changeSimpleCase(id, user, { workPlanId, taskAssignId: workPlanId && taskAssignId })
})

/** Answers the parties of the task to which the inspection is bound. */
answer(checklistApi.getTaskList, ({ params, user }) => {
  const { workPlanId, taskAssignId } = requireCheck(params.checklistId, user)
  if (!workPlanId) return []
  return requireTask(workPlanId, taskAssignId, user).task.objectIds.map((id) =>
    shownObject(checkObjects.get(id)!),
  )
})

/**
 * Whether an officer of the task began the inspection or takes part in it. If none did, the inspection is that of
 * officers whom the plan sent earlier, and those whom it sends now have no right to change it.
 */
const isByOfficerOf = ({ officerIds }: Assignment, { createById, officers }: Checklist) =>
  [createById, ...officers.map((one) => one.userId)].some((id) => officerIds.includes(id))

/** Begins an inspection for a task. */
answer(checklistApi.taskToDoGoLawEnforcement, ({ params, user }) => {
  const { workPlanId, taskAssignId } = params
  const { planName, task } = requireTask(workPlanId, taskAssignId, user)
  const objectId = params.checkObjectId && requireObject(params.checkObjectId, user).checkObjectsDirectoryId
  // An officer who comes back to his task, or a colleague of his unit, goes on with the inspection that one of them
  // began. A task that names an area may lead to several parties. There `objectId` is empty, so he goes on only with an
  // inspection that has no party yet.
  const openInspection = checklists
    .where('taskAssignId', taskAssignId)
    .find(
      (one) =>
        one.unitId === user.unitId &&
        one.isInspComplete !== '1' &&
        one.objectId === objectId &&
        isByOfficerOf(task, one),
    )
  if (openInspection) return { checklistId: openInspection.checklistId }
  const { checklistId } = checklists.save({
    ...firstValuesOfInspection,
    unitId: user.unitId,
    createById: user.id,
    createTime: now(),
    officers: task.officerIds.map(caseOfficerOf),
    ...(objectId && { objectId, inspObject: inspectedObject(objectId) }),
    workPlanId,
    taskAssignId,
    planName,
  })
  return { checklistId }
})

/** Answers the fields with which a fine on the spot for a task begins. */
answer(summaryProcedureApi.taskAssignToGpOnsitePunish, ({ params, user }) => {
  const { workPlanId, taskAssignId } = params
  const { task } = requireTask(workPlanId, taskAssignId, user)
  return {
    workPlanId,
    taskAssignId,
    ...(params.checkObjectId && partyFromObject(requireObject(params.checkObjectId, user))),
    personVOList: officersOfUnit(task.officerIds.map(caseOfficerOf), user),
  }
})
