import { workPlanApi, type PlannedTask, type TaskAssignment, type WorkPlanDraft } from '@/api/workPlan'
import type { ProcessStart } from '@/api/workflow'
import { nameInList, partyName } from '@/rules/checkObject'
import { planStatus } from '@/rules/planStatus'
import { urgencies } from '@/rules/urgency'
import { answer, idsIn, num, page, refuse } from '../../server/answer'
import { isWithinDays, latestFirst, now } from '../../server/now'
import { requireSameUnitOrSent, requireSameUnitToChange, unitsLookedAfter } from '../../server/rights'
import { accounts, roles, type Account } from '../accounts'
import { caseOfficerOf } from '../case/party'
import { isProduced, simpleCases } from '../case/simple/cases'
import { checkObjects, requireObject } from '../checkObject'
import { checklists, type Checklist } from '../checklist/inspections'
import { recordForms } from '../checklist/papers'
import {
  requireFirstApprover,
  instances,
  onApproval,
  withdrawProcess,
  startProcess,
} from '../workflow/engine'
import { addProcess, agreeButton, templateButtons } from '../workflow/processes'
import type { ListFilter } from '../workflow/tasks'
import { assignments, assignmentsOf, plans, type Assignment, type Plan } from './plans'

const joined = (ids: string[], nameOf: (id: string) => string) => ids.map(nameOf).join(',')
export const officerNames = (ids: string[]) => joined(ids, (id) => caseOfficerOf(id).userName)
export const objectNames = ({ objectIds, area }: Assignment) =>
  area || joined(objectIds, (id) => nameInList(checkObjects.get(id)!))

/** The finished inspections of a task. Each object has its own. */
const inspectionsOf = ({ taskAssignId }: Assignment) =>
  checklists.where('taskAssignId', taskAssignId).filter((one) => one.isInspComplete === '1')

/** The fines that were decided on the spot for a task. */
const finesOf = ({ taskAssignId }: Assignment) =>
  simpleCases.where('taskAssignId', taskAssignId).filter(isProduced)

/** When an inspection was last signed; when it was begun, if nobody has signed it. */
export const completionTime = (check: Checklist) =>
  Object.values(check.signings)
    .map((signing) => signing.signTime)
    .sort()
    .at(-1) || check.createTime

/**
 * The results of a task, one for each of its objects: when its first inspection or fine was completed, and which
 * violations were found there. A task that names an area in place of objects has a single result, without an id.
 */
function resultsOf(task: Assignment) {
  const visits = [
    ...inspectionsOf(task).map((one) => ({
      objectId: one.objectId,
      time: completionTime(one),
      violation: violationText(one),
    })),
    ...finesOf(task).map(({ simpleObjectVO, litigantTime, createTime, lawEhaviorName }) => ({
      objectId: simpleObjectVO.objectDirectoryId,
      time: litigantTime || createTime,
      violation: lawEhaviorName,
    })),
  ].sort((a, b) => a.time.localeCompare(b.time))
  const objectIds = task.objectIds.length ? task.objectIds : ['']
  return objectIds.map((objectId) => {
    const visitsOfObject = objectId ? visits.filter((one) => one.objectId === objectId) : visits
    const violations = new Set(visitsOfObject.map((one) => one.violation).filter(Boolean))
    return {
      objectId,
      completeTime: visitsOfObject[0]?.time ?? '',
      violations: [...violations].join('；'),
    }
  })
}

/** How many objects of a task were inspected or fined, how many of them too late, and how many broke the law. */
export function countResults(task: Assignment) {
  const { planEndTime } = plans.get(task.planId)!
  const results = resultsOf(task)
  const completed = results.filter((one) => one.completeTime)
  return {
    completedCount: completed.length,
    uncompletedCount: results.length - completed.length,
    overdueCompletionCount: completed.filter((one) => one.completeTime.slice(0, 10) > planEndTime).length,
    illegalActivityCount: results.filter((one) => one.violations).length,
  }
}

/** How many objects of a plan were inspected or fined, in time or late, and how many broke the law. */
function figuresOf(planId: string) {
  const counts = assignmentsOf(planId).map(countResults)
  const sum = (field: keyof (typeof counts)[number]) => counts.reduce((total, one) => total + one[field], 0)
  const completed = sum('completedCount')
  const late = sum('overdueCompletionCount')
  return {
    checkObjectCount: completed + sum('uncompletedCount'),
    finishOnTimeCount: completed - late,
    overdueCompletionCount: late,
    uncompletedCount: sum('uncompletedCount'),
    illegalActivityCount: sum('illegalActivityCount'),
  }
}

/** The figures of each plan that begins between two days, in all units that the officer looks after. */
export function figuresOfPlans(range: ListFilter, user: Account) {
  const unitIds = unitsLookedAfter(user)
  return plans
    .filter(
      (one) => unitIds.has(one.unitId) && isWithinDays(one.planBeginTime, range.beginDate, range.endDate),
    )
    .map((one) => figuresOf(one.id))
}

function shownPlan(plan: Plan) {
  const figures = figuresOf(plan.id)
  const statusOfOpenPlan = figures.uncompletedCount ? planStatus.running : planStatus.complete
  return {
    ...plan,
    ...figures,
    urgentDegreeDesc: urgencies[plan.urgentDegree] ?? '',
    status: plan.closed ? planStatus.closed : statusOfOpenPlan,
    procInsId: processOf(plan.id)?.id ?? '',
  }
}

/** Answers nothing if there is no such plan. */
export function shownPlanById(id: string) {
  const plan = plans.get(id)
  return plan && shownPlan(plan)
}

/** Empty if the inspection found no violation. */
const violationText = ({ inspResult }: Checklist) => (inspResult.startsWith('未发现') ? '' : inspResult)

/** In approvals, plans are the records of this table, and the process that approves them has this key. */
const TABLE = 'process_work_plan'
const PROCESS = 'Process_1687660983001'

const officersOf = (planId: string) => [...new Set(assignmentsOf(planId).flatMap((one) => one.officerIds))]

addProcess({
  key: PROCESS,
  name: '手动指派',
  category: '工作计划',
  formUrl: '/taskTracking/index',
  table: TABLE,
  startsFromProcessList: true,
  steps: [
    {
      key: 'approve',
      name: '任务审批',
      role: roles.approver.enName,
      buttons: [agreeButton, ['_flow_back', '退回'], ...templateButtons],
    },
    { key: 'handle', name: '任务办理', officers: officersOf, buttons: [['complete', '办理完成']] },
  ],
})

/** The latest process that was started to approve the plan. */
const processOf = (planId: string) =>
  instances.where('businessId', planId).findLast((one) => one.businessTable === TABLE)

/** Ends the operation unless the officer is of the plan's unit, or has a task of it. */
export const requirePlan = (id: string, user: Account) =>
  requireSameUnitOrSent(plans.get(id) ?? refuse('工作计划不存在'), officersOf(id), user)

answer(workPlanApi.findList, ({ params, user }) => {
  const key = (params.searchKey ?? '').trim()
  const matches = plans
    .where('unitId', user.unitId)
    .filter((one) => one.planName.includes(key))
    .sort((a, b) => latestFirst(a.createTime, b.createTime))
  return page(matches, params, shownPlan)
})

function shownTask(task: Assignment): PlannedTask {
  const { completedCount, uncompletedCount } = countResults(task)
  return {
    taskAssignId: task.taskAssignId,
    checkObjectId: task.objectIds.join(','),
    checkObject: objectNames(task),
    checkPersonId: task.officerIds.join(','),
    checkPerson: officerNames(task.officerIds),
    completedCount,
    uncompletedCount,
  }
}

answer(workPlanApi.detail, ({ params, user }) => {
  const plan = requirePlan(params.id, user)
  return { ...shownPlan(plan), taskAssignList: assignmentsOf(plan.id).map(shownTask) }
})

/**
 * The officers of a task that the app sends, with their objects or their area. Refuses a task without officers or
 * without a place, and officers or objects that the user may not choose.
 */
export function requireValidAssignment(task: TaskAssignment, user: Account) {
  const officerIds = idsIn(task.checkPersonId)
  const objectIds = idsIn(task.checkObjectId)
  if (!officerIds.length || !(objectIds.length || task.checkObject.trim())) refuse('请将任务指派填写完整')
  const unitIds = unitsLookedAfter(user)
  if (officerIds.some((id) => !unitIds.has(accounts.get(id)?.unitId ?? ''))) refuse('执法人员不存在')
  objectIds.forEach((id) => requireObject(id, user))
  return { officerIds, objectIds, area: objectIds.length ? '' : task.checkObject.trim() }
}

/** What a task says: who inspects which objects, or which area. */
type TaskContent = Pick<Assignment, 'officerIds' | 'objectIds' | 'area'>

const haveSameObjects = (one: TaskContent, other: TaskContent) =>
  one.area === other.area && one.objectIds.join() === other.objectIds.join()

/** Comparisons that tell which task of a changed plan continues which stored one. The surest comes first. */
const comparisons: ((one: TaskContent, other: TaskContent) => boolean)[] = [
  (one, other) => haveSameObjects(one, other) && one.officerIds.join() === other.officerIds.join(),
  haveSameObjects,
  (one, other) => one.objectIds.some((id) => other.objectIds.includes(id)),
]

/**
 * Any officer of the unit may change its plans, so that none has to wait for an absent colleague. An account that only
 * tries the app out may change only its own.
 */
const requirePlanToChange = (id: string, user: Account) =>
  requireSameUnitToChange(plans.get(id) ?? refuse('工作计划不存在'), user)

onApproval(TABLE, {
  started({ instance, user }) {
    if (requirePlanToChange(instance.businessId, user).closed) refuse('任务已关闭')
  },
})

/**
 * Saves a plan with its tasks, or closes it if `status` says so. A running approval is withdrawn. The app starts the
 * next one with the answer.
 */
export function savePlan(params: Partial<WorkPlanDraft> & { status?: string | number }, user: Account) {
  const { id, taskAssignList, status, planName, planBeginTime = '', planEndTime = '' } = params
  const stored = id ? requirePlanToChange(id, user) : undefined
  const approval = { processKey: PROCESS, businessTable: TABLE }
  if (stored && num(status) === planStatus.closed) {
    plans.save({ id, closed: true })
    withdrawApproval(stored.id, user)
    return { ...approval, businessId: stored.id }
  }
  if (stored?.closed) refuse('任务已关闭')
  if (!planName?.trim()) refuse('请输入任务名称')
  if (!planBeginTime || planEndTime < planBeginTime) refuse('请选择任务时间')
  const tasks = (taskAssignList ?? []).map((task) => requireValidAssignment(task, user))
  if (!tasks.length) refuse('至少有一个任务指派')
  // Refuses when nobody could approve the changed plan, before its running approval is withdrawn below.
  requireFirstApprover(PROCESS, user)
  // An urgency of "1" is the usual one.
  const { planDesc = '', urgentDegree = '1' } = params
  const newPlan = { unitId: user.unitId, createById: user.id, createTime: now(), closed: false }
  const plan = plans.save({
    ...(stored ?? newPlan),
    planName: planName.trim(),
    planDesc,
    urgentDegree,
    planBeginTime,
    planEndTime,
  })
  if (stored) withdrawApproval(plan.id, user)
  saveTasks(plan.id, tasks, user)
  return { ...approval, businessId: plan.id }
}

/**
 * Saves these tasks in place of those that the plan had. A task that continues a stored one keeps that one's id, and
 * with it the inspections that were made for it.
 */
function saveTasks(planId: string, tasks: TaskContent[], user: Account) {
  const unmatched = new Set(assignmentsOf(planId))
  /** The ids of the continued tasks, in the order of `tasks`. A new task has none. */
  const storedIds: (string | undefined)[] = []
  for (const isContinued of comparisons)
    tasks.forEach((task, index) => {
      if (storedIds[index]) return
      const storedTask = [...unmatched].find((one) => isContinued(one, task))
      if (!storedTask) return
      storedIds[index] = storedTask.taskAssignId
      unmatched.delete(storedTask)
    })
  assignments.remove([...unmatched].map((one) => one.taskAssignId))
  tasks.forEach((task, index) =>
    assignments.save({ ...task, taskAssignId: storedIds[index], planId, unitId: user.unitId }),
  )
}
answer(workPlanApi.save, ({ params, user }) => savePlan(params, user))

function withdrawApproval(planId: string, user: Account) {
  const process = processOf(planId)
  if (process?.state === 'running') withdrawProcess(process, user)
}

/**
 * Ends the approval whose process has this id, if it is still running. A later approval of the same plan, which a
 * colleague may have started since, goes on.
 */
export function stopPlanApproval(procInsId: string, user: Account) {
  const process = instances.get(procInsId)
  if (process?.businessTable !== TABLE) return
  requirePlanToChange(process.businessId, user)
  if (process.state === 'running') withdrawProcess(process, user)
}

/** The plan and its process are named as `savePlan()` has answered them. */
export function startPlanApproval(
  { procDefKey, businessTable, businessId, title }: ProcessStart,
  user: Account,
) {
  if (procDefKey !== PROCESS || businessTable !== TABLE) refuse('流程不存在')
  startProcess(procDefKey, { businessTable, businessId, title }, user)
}
// In spite of its name, `ids` holds one id.
answer(workPlanApi.deleteProcIns, ({ params, user }) => stopPlanApproval(params.ids, user))
answer(workPlanApi.processStop, ({ params, user }) =>
  withdrawApproval(requirePlanToChange(params.id, user).id, user),
)

answer(workPlanApi.delete, ({ params, user }) => {
  for (const id of idsIn(params.ids)) {
    const plan = requirePlanToChange(id, user)
    withdrawApproval(plan.id, user)
    assignments.remove(assignmentsOf(plan.id).map((one) => one.taskAssignId))
    plans.remove(plan.id)
  }
})

/** Ends the operation unless the officer is of the task's unit, or is sent to do it. */
function requireAssignment(id: string, user: Account) {
  const task = assignments.get(id) ?? refuse('任务指派不存在')
  return requireSameUnitOrSent(task, task.officerIds, user)
}

answer(workPlanApi.findCheckObjectDetail, ({ params, user }) => {
  const task = requireAssignment(params.taskAssignId, user)
  return {
    checkObjectInfoList: resultsOf(task).map(({ objectId, completeTime, violations }) => {
      const object = checkObjects.get(objectId)
      return {
        checkPersonIds: task.officerIds.join(','),
        checkPersonNames: officerNames(task.officerIds),
        workPlanId: task.planId,
        taskAssignId: task.taskAssignId,
        checkObjectId: objectId,
        checkObjectName: object ? partyName(object) : task.area,
        isComplete: completeTime ? '1' : '0',
        completeTime,
        lawEhaviorNames: violations,
      }
    }),
    lawPersonList: task.officerIds
      .map(caseOfficerOf)
      .filter((one) => !one.lawNumber)
      .map(({ userId, userName }) => ({ id: userId, name: userName, lawNumber: '' })),
  }
})

answer(workPlanApi.findInspChecklistDocumentList, ({ params, user }) =>
  inspectionsOf(requireAssignment(params.taskAssignId, user))
    .filter((one) => !params.checkObjectId || one.objectId === params.checkObjectId)
    .flatMap((one) =>
      recordForms(one).map((form) => ({
        ...form,
        checkObjectName: one.inspObject ? partyName(one.inspObject) : '',
        infoId: one.checklistId,
      })),
    ),
)
answer(workPlanApi.findGpOnsitePunishDocumentList, ({ params, user }) =>
  finesOf(requireAssignment(params.taskAssignId, user))
    .filter((one) => !params.checkObjectId || one.simpleObjectVO.objectDirectoryId === params.checkObjectId)
    .map((one) => ({ checkObjectName: partyName(one.simpleObjectVO), gpOnsitePunishId: one.id })),
)
