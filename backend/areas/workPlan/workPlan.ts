import { workPlanApi, type PlannedTask, type TaskAssignment, type WorkPlanDraft } from '@/api/workPlan'
import type { ProcessStart } from '@/api/workflow'
import { nameInList, partyName } from '@/rules/checkObject'
import { urgencies } from '@/rules/urgency'
import { answer, num, page, refuse } from '../../server/answer'
import { now } from '../../server/now'
import { requireSameUnitOrSent, requireSameUnitToChange, unitsLookedAfter } from '../../server/rights'
import { accounts, type Account } from '../accounts'
import { lawPerson } from '../case/party'
import { PRODUCED, simpleCases } from '../case/simple/cases'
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
import { isWithin, type ListFilter } from '../workflow/tasks'
import { assignments, assignmentsOf, plans, type Assignment, type Plan } from './plans'

const joined = (ids: string[], nameOf: (id: string) => string) => ids.map(nameOf).join(',')
export const officerNames = (ids: string[]) => joined(ids, (id) => lawPerson(id).userName)
export const objectNames = ({ objectIds, area }: Assignment) =>
  area || joined(objectIds, (id) => nameInList(checkObjects.get(id)!))

/** The finished inspections of a task; each object has its own. */
const inspections = ({ taskAssignId }: Assignment) =>
  checklists.where('taskAssignId', taskAssignId).filter((one) => one.isInspComplete === '1')

/** The fines that were decided on the spot for a task. */
const decisions = ({ taskAssignId }: Assignment) =>
  simpleCases.where('taskAssignId', taskAssignId).filter((one) => one.page === PRODUCED)

/** When an inspection was last signed; when it was begun, if nobody has signed it. */
export const completionTime = (check: Checklist) =>
  Object.values(check.signings)
    .map((signing) => signing.signTime)
    .sort()
    .at(-1) || check.createTime

/** The results of a task: a row for each object, or a single one if the task names an area in place of objects. */
function outcomes(task: Assignment) {
  const visits = [
    ...inspections(task).map((one) => ({
      objectId: one.objectId,
      at: completionTime(one),
      found: violationText(one),
    })),
    ...decisions(task).map(({ simpleObjectVO, litigantTime, createTime, lawEhaviorName }) => ({
      objectId: simpleObjectVO.objectDirectoryId,
      at: litigantTime || createTime,
      found: lawEhaviorName,
    })),
  ].sort((a, b) => a.at.localeCompare(b.at))
  return (task.objectIds.length ? task.objectIds : ['']).map((objectId) => {
    const here = visits.filter((one) => !objectId || one.objectId === objectId)
    const acts = new Set(here.flatMap((one) => one.found || []))
    return { objectId, completeTime: here.length ? here[0].at : '', found: [...acts].join('；') }
  })
}

function progress(task: Assignment) {
  const { planEndTime } = plans.get(task.planId)!
  const rows = outcomes(task)
  const completed = rows.filter((one) => one.completeTime)
  return {
    completedCount: completed.length,
    uncompletedCount: rows.length - completed.length,
    overdueCompletionCount: completed.filter((one) => one.completeTime.slice(0, 10) > planEndTime).length,
    illegalActivityCount: rows.filter((one) => one.found).length,
  }
}

/** How many objects of a plan were inspected, in time or late, and how many broke the law. */
function figuresOf(planId: string) {
  const tasks = assignmentsOf(planId)
  const counts = tasks.map(progress)
  const sum = (field: keyof (typeof counts)[number]) => counts.reduce((total, one) => total + one[field], 0)
  const [completed, late] = [sum('completedCount'), sum('overdueCompletionCount')]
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
  const seen = unitsLookedAfter(user)
  return plans
    .filter((one) => seen.has(one.unitId) && isWithin(range, one.planBeginTime))
    .map((one) => figuresOf(one.id))
}

function asRow(plan: Plan) {
  const figures = figuresOf(plan.id)
  return {
    ...plan,
    ...figures,
    urgentDegreeDesc: urgencies[plan.urgentDegree] ?? '',
    status: plan.closed ? 3 : figures.uncompletedCount ? 1 : 2,
    procInsId: processOf(plan.id)?.id ?? '',
  }
}

/** Nothing when there is no such plan. */
export function planRow(id: string) {
  const plan = plans.get(id)
  return plan && asRow(plan)
}

/** The violation that an inspection found, in words; empty if it found none. */
const violationText = ({ inspResult }: Checklist) => (inspResult.startsWith('未发现') ? '' : inspResult)

const TABLE = 'process_work_plan'
const PROCESS = 'Process_1687660983001'
const officersOf = (planId: string) => [...new Set(assignmentsOf(planId).flatMap((one) => one.officerIds))]

addProcess({
  key: PROCESS,
  name: '手动指派',
  category: '工作计划',
  formUrl: '/taskTracking/index',
  table: TABLE,
  listed: true,
  steps: [
    {
      key: 'approve',
      name: '任务审批',
      role: 'approver',
      buttons: [agreeButton, ['_flow_back', '退回'], ...templateButtons],
    },
    { key: 'handle', name: '任务办理', officers: officersOf, buttons: [['complete', '办理完成']] },
  ],
})
const processOf = (planId: string) =>
  instances.where('businessId', planId).findLast((one) => one.businessTable === TABLE)

export const requirePlan = (id: string, user: Account) =>
  requireSameUnitOrSent(plans.get(id), officersOf(id), user, '工作计划不存在')

answer(workPlanApi.findList, ({ params, user }) => {
  const key = (params.searchKey ?? '').trim()
  const all = plans
    .where('unitId', user.unitId)
    .filter((one) => one.planName.includes(key))
    .sort((a, b) => b.createTime.localeCompare(a.createTime))
  return page(all, params, asRow)
})

function asTask(task: Assignment): PlannedTask {
  const { completedCount, uncompletedCount } = progress(task)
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
  return { ...asRow(plan), taskAssignList: assignmentsOf(plan.id).map(asTask) }
})

const ids = (text: string) => text.split(',').filter(Boolean)

export function requireValidAssignment(task: TaskAssignment, user: Account) {
  const officerIds = ids(task.checkPersonId)
  const objectIds = ids(task.checkObjectId)
  if (!officerIds.length || !(objectIds.length || task.checkObject.trim())) refuse('请将任务指派填写完整')
  const unitIds = unitsLookedAfter(user)
  if (officerIds.some((id) => !unitIds.has(accounts.get(id)?.unitId ?? ''))) refuse('执法人员不存在')
  objectIds.forEach((id) => requireObject(id, user))
  return { officerIds, objectIds, area: objectIds.length ? '' : task.checkObject.trim() }
}

type Where = Pick<Assignment, 'officerIds' | 'objectIds' | 'area'>
const atSame = (one: Where, other: Where) =>
  one.area === other.area && one.objectIds.join() === other.objectIds.join()
/** Tell which new task of a changed plan continues which stored one. The surest comparison comes first. */
const likenesses: ((one: Where, other: Where) => boolean)[] = [
  (one, other) => atSame(one, other) && one.officerIds.join() === other.officerIds.join(),
  atSame,
  (one, other) => one.objectIds.some((id) => other.objectIds.includes(id)),
]

/** Any officer of the unit may change its plans, so that none has to wait for an absent colleague. */
const requirePlanToChange = (id: string, user: Account) =>
  requireSameUnitToChange(plans.get(id), user, '工作计划不存在')

onApproval(TABLE, {
  started({ instance, user }) {
    if (requirePlanToChange(instance.businessId, user).closed) refuse('任务已关闭')
  },
})

export function savePlan(params: Partial<WorkPlanDraft> & { status?: string | number }, user: Account) {
  const { id, taskAssignList, status, planName, planBeginTime = '', planEndTime = '' } = params
  const stored = id ? requirePlanToChange(id, user) : undefined
  /** With these the app starts the approval of the plan. */
  const approval = { processKey: PROCESS, businessTable: TABLE }
  if (stored && num(status) === 3) {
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

/** A task that was in the plan before keeps its id, and with it the inspections that were made for it. */
function saveTasks(planId: string, tasks: Where[], user: Account) {
  const unmatched = new Set(assignmentsOf(planId))
  const keptIds: (string | undefined)[] = []
  for (const isSame of likenesses)
    tasks.forEach((task, index) => {
      if (keptIds[index]) return
      const storedTask = [...unmatched].find((one) => isSame(one, task))
      if (!storedTask) return
      keptIds[index] = storedTask.taskAssignId
      unmatched.delete(storedTask)
    })
  assignments.remove([...unmatched].map((one) => one.taskAssignId))
  tasks.forEach((task, index) =>
    assignments.save({ ...task, taskAssignId: keptIds[index], planId, unitId: user.unitId }),
  )
}
answer(workPlanApi.save, ({ params, user }) => savePlan(params, user))

function withdrawApproval(planId: string, user: Account) {
  const process = processOf(planId)
  if (process?.state === 'running') withdrawProcess(process, user)
}

/** The same for a plan of which only the id of its process is known. */
export function stopPlanApproval(procInsId: string, user: Account) {
  const process = instances.get(procInsId)
  if (process?.businessTable === TABLE)
    withdrawApproval(requirePlanToChange(process.businessId, user).id, user)
}
export function startPlanApproval(
  { procDefKey, businessTable, businessId, title }: ProcessStart,
  user: Account,
) {
  if (procDefKey !== PROCESS || businessTable !== TABLE) refuse('流程不存在')
  startProcess(procDefKey, { businessTable, businessId, title }, user)
}
answer(workPlanApi.deleteProcIns, ({ params, user }) => stopPlanApproval(params.ids, user))
answer(workPlanApi.processStop, ({ params, user }) =>
  withdrawApproval(requirePlanToChange(params.id, user).id, user),
)

answer(workPlanApi.delete, ({ params, user }) => {
  for (const id of ids(params.ids)) {
    const plan = requirePlanToChange(id, user)
    withdrawApproval(plan.id, user)
    assignments.remove(assignmentsOf(plan.id).map((one) => one.taskAssignId))
    plans.remove(plan.id)
  }
})

function taskOf(id: string, user: Account) {
  const task = assignments.get(id)
  return requireSameUnitOrSent(task, task?.officerIds ?? [], user, '任务指派不存在')
}

answer(workPlanApi.findCheckObjectDetail, ({ params, user }) => {
  const task = taskOf(params.taskAssignId, user)
  return {
    checkObjectInfoList: outcomes(task).map(({ objectId, completeTime, found }) => {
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
        lawEhaviorNames: found,
      }
    }),
    lawPersonList: task.officerIds
      .map(lawPerson)
      .filter((one) => !one.lawNumber)
      .map(({ userId, userName }) => ({ id: userId, name: userName, lawNumber: '' })),
  }
})

answer(workPlanApi.findInspChecklistDocumentList, ({ params, user }) =>
  inspections(taskOf(params.taskAssignId, user))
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
  decisions(taskOf(params.taskAssignId, user))
    .filter((one) => !params.checkObjectId || one.simpleObjectVO.objectDirectoryId === params.checkObjectId)
    .map((one) => ({ checkObjectName: partyName(one.simpleObjectVO), gpOnsitePunishId: one.id })),
)
