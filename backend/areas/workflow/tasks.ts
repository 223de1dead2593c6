import { mailMessageApi } from '@/api/mailMessage'
import {
  processApi,
  type BegunProcess,
  type DoneTask,
  type HistoricTask,
  type TodoTask,
} from '@/api/workflow'
import { answer, idsIn, page, refuse, suggestions, type Sent } from '../../server/answer'
import { isWithinDays } from '../../server/now'
import { accounts, activeUnitOfficers, hasRole, roles, type Account } from '../accounts'
import { addMessageSource, pushUnreadCounts } from '../messages'
import {
  addCoSigners,
  approveStep,
  requireFirstApprover,
  candidatesFor,
  earlierSteps,
  returnToStep,
  instances,
  isCoSigner,
  kindOfProcess,
  mayTakeBack,
  requireOwnTask,
  REFUSED,
  removeProcess,
  startProcess,
  stepsAfter,
  rejectProcess,
  takeBack,
  requireWaitingTask,
  tasks,
  urgeApprovers,
  waitingTasks,
  withdrawOwnProcess,
  type Instance,
  type Task,
} from './engine'
import { sealProcessOf } from './seals'
import { definitionId, findProcessKind, processKinds, shownButtons, START, stepOf } from './processes'

const instanceOf = (task: Task) => instances.get(task.instanceId)!
const stepName = (instance: Instance, key: string) => stepOf(kindOfProcess(instance), key)?.name ?? ''

const titleAndStarter = (instance: Instance) => ({
  title: instance.title,
  userName: accounts.get(instance.starterId)?.name ?? '',
})

const processFields = (instance: Instance) => ({
  processInstanceId: instance.id,
  processDefinitionId: definitionId(instance.key),
  processDefinitionName: kindOfProcess(instance).name,
  vars: titleAndStarter(instance),
})

function asTodo(task: Task): TodoTask {
  const instance = instanceOf(task)
  return {
    vars: titleAndStarter(instance),
    processDefinitionName: kindOfProcess(instance).name,
    // Only a step that was taken can be taken back.
    back: false,
    status: task.status,
    isRead: task.read,
    task: {
      id: task.id,
      name: stepName(instance, task.step),
      taskDefinitionKey: task.step,
      processInstanceId: instance.id,
      processDefinitionId: definitionId(instance.key),
      processDefKey: instance.key,
      createTime: task.createTime,
    },
  }
}

function asDone(task: Task): DoneTask {
  const instance = instanceOf(task)
  const [current] = waitingTasks(instance)
  return {
    ...processFields(instance),
    id: task.id,
    taskDefinitionKey: task.step,
    endTime: task.endTime,
    status: task.status,
    back: mayTakeBack(task),
    currentTask: current && { id: current.id, taskDefinitionKey: current.step },
  }
}

const stateNames = { running: '等待审核', passed: '审核通过', refused: '审核驳回', withdrawn: '流程撤回' }

function asBegun(instance: Instance): BegunProcess {
  const [current] = waitingTasks(instance)
  return {
    ...processFields(instance),
    startTime: instance.startTime,
    endTime: instance.endTime,
    taskName: current && stepName(instance, current.step),
    status: stateNames[instance.state],
    // Whether the process can be withdrawn.
    back: instance.state === 'running',
    task: current && { id: current.id, taskDefinitionKey: current.step },
  }
}

export type ListFilter = Sent<{ title?: string; beginDate?: string; endDate?: string }>

/** Tasks and processes are stored in the order in which they began. Sorting thousands of them would take too long. */
const newestFirst = <T>(rows: T[]) => rows.reverse()

/** An officer has thousands of finished tasks, so their processes are read only if a title is searched. */
const hasTitle = (task: Task, title = '') => !title || instanceOf(task).title.includes(title)

const todoOf = (user: Account, title = '') =>
  newestFirst(tasks.where('assigneeId', user.id).filter((task) => !task.endTime && hasTitle(task, title)))

export function tasksDoneBy(user: Account, filter: ListFilter) {
  const done = tasks.where('assigneeId', user.id).filter(
    (task) =>
      task.endTime &&
      task.step !== START &&
      // The process was taken off everybody's lists.
      !task.hidden &&
      isWithinDays(task.endTime, filter.beginDate, filter.endDate) &&
      hasTitle(task, filter.title),
  )
  return newestFirst(done)
}

const isListed = ({ hidden, startTime, title }: Instance, filter: ListFilter) =>
  !hidden && isWithinDays(startTime, filter.beginDate, filter.endDate) && title.includes(filter.title ?? '')

export const processesBegunBy = (user: Account, filter: ListFilter) =>
  newestFirst(instances.where('starterId', user.id).filter((one) => isListed(one, filter)))

/** The processes of a whole unit, oldest first. */
export const processesBegunIn = (unitId: string, filter: ListFilter) =>
  instances.where('unitId', unitId).filter((one) => isListed(one, filter))

answer(processApi.todo, ({ params, user }) => page(todoOf(user, params.title), params, asTodo))
answer(processApi.historic, ({ params, user }) => page(tasksDoneBy(user, params), params, asDone))
answer(processApi.myApplyed, ({ params, user }) => page(processesBegunBy(user, params), params, asBegun))

answer(processApi.AllApplyed, ({ params, user }) => {
  if (!hasRole(user, roles.workQuery.enName)) refuse('没有权限')
  const { procDefKey, applyUser = '' } = params
  const matches = processesBegunIn(user.unitId, params).filter(
    (one) => (!procDefKey || one.key === procDefKey) && titleAndStarter(one).userName.includes(applyUser),
  )
  return page(newestFirst(matches), params, (instance) => {
    const row = asBegun(instance)
    // Only who started a process may withdraw it.
    return { ...row, back: instance.starterId === user.id && row.back }
  })
})
answer(processApi.listAll, () => processKinds.map(({ key, name }) => ({ label: name, value: key })))

answer(processApi.searchList, ({ params, user }) => {
  const filter = { ...params, title: params.searchKey }
  const firstRows = { current: 1, size: 3 }
  return {
    todoPage: page(todoOf(user, filter.title), firstRows, asTodo),
    historicPage: page(tasksDoneBy(user, filter), firstRows, asDone),
    myApplyedPage: page(processesBegunBy(user, filter), firstRows, asBegun),
  }
})
answer(processApi.link, ({ params, user }) => {
  const filter = { title: params.searchKey }
  const titlesByTab = [
    todoOf(user, filter.title).map((task) => instanceOf(task).title),
    tasksDoneBy(user, filter).map((task) => instanceOf(task).title),
    processesBegunBy(user, filter).map((instance) => instance.title),
  ]
  // The tabs count from 1; without a tab, all titles are suggested.
  const tab = Number(params.type)
  return suggestions(new Set(tab ? titlesByTab[tab - 1] : titlesByTab.flat()))
})

/** What stands before the title in the starter's message about a process that came back to him. */
function returnedPrefix(instanceId: string) {
  const isRefused = tasks.where('instanceId', instanceId).some((one) => one.status === REFUSED)
  return isRefused ? '已拒绝：' : '已退回：'
}

addMessageSource('work', (user) =>
  tasks
    .where('assigneeId', user.id)
    // The starter's own task makes a message only when the process has come back to him. `returned` is the time of
    // that.
    .filter((task) => !task.hidden && (task.step !== START || task.returned))
    .map((task) => ({
      recordId: task.id,
      title: (task.returned ? returnedPrefix(task.instanceId) : '') + instanceOf(task).title,
      time: task.returned ?? task.createTime,
      read: task.read,
    })),
)

/** The task that a message is about. `receiveId` is the `recordId` of the message, which is the task's id. */
answer(mailMessageApi.tobeDoneMessage, ({ params, user }) => {
  const task = requireOwnTask(params.receiveId, user)
  // `type` says whether the task is finished (1) or waits (0).
  return task.endTime ? { type: 1, hisTaskVo: asDone(task) } : { type: 0, processVo: asTodo(task) }
})

answer(processApi.list, () => {
  const records = processKinds.filter((kind) => kind.startsFromProcessList)
  return {
    records: records.map(({ key, name }) => ({ id: definitionId(key), key, name })),
    total: records.length,
  }
})

/** Answers nothing. It only refuses a process that nobody else could approve, before the officer begins it. */
answer(processApi.verifyProcessAuditor, ({ params, user }) => {
  requireFirstApprover(params.proDefKey ?? params.procDefId, user)
})

/** Officers read the processes of their unit, and those in which they have or had a task. */
function requireReadable(id: string | undefined, user: Account) {
  const instance = id ? instances.get(id) : undefined
  if (!instance) refuse('流程不存在')
  const isInvolved = tasks.where('instanceId', instance.id).some((task) => task.assigneeId === user.id)
  if (instance.unitId !== user.unitId && !isInvolved) refuse('流程不存在')
  return instance
}

/** The app passes this on with the task, and never reads it. */
const FORM_TYPE = '1'

/** What `getTaskDef` answers for a process that isn't started yet. */
const noTask = {
  formType: FORM_TYPE,
  procInsId: '',
  businessId: '',
  taskDefKey: '',
  taskId: '',
  category: '',
  userId: '',
  nextTaskDefKey: '',
}

/**
 * The one next step, in a list. The list is empty after the last step, and for a co-signer, who doesn't choose the next
 * officer.
 */
const stepsToAssign = (task: Task) => (isCoSigner(task) ? [] : stepsAfter(instanceOf(task), task.step))

answer(processApi.getTaskDef, ({ params, user }) => {
  if (params.status === 'start') {
    const kind = findProcessKind(params.procDefId) ?? refuse('流程不存在')
    return { ...noTask, formUrl: kind.formUrl, procDefKey: kind.key, procDefId: params.procDefId }
  }
  // The app names a task only if it waited for the officer when his list was loaded. If it doesn't wait any more, there
  // is nothing left to decide, and he is told whether it was withdrawn or finished.
  if (params.taskId) requireWaitingTask(params.taskId, user)
  const instance = requireReadable(params.procInsId, user)
  const kind = kindOfProcess(instance)
  const tasksOfProcess = tasks.where('instanceId', instance.id)
  // The task that the app names, or the officer's latest one at that step, or else the one that waits.
  const task =
    tasksOfProcess.find((one) => one.id === params.taskId) ??
    tasksOfProcess.findLast((one) => one.assigneeId === user.id && one.step === params.taskDefKey) ??
    tasksOfProcess.findLast((one) => !one.endTime)
  // The app asks for this when an officer opens a task, so the task counts as read from now on.
  if (task?.assigneeId === user.id && !task.read) {
    tasks.save({ id: task.id, read: true })
    pushUnreadCounts(user.id)
  }
  const [nextStep] = task ? stepsToAssign(task) : []
  const candidates = nextStep ? candidatesFor(nextStep, instance) : []
  // If the answer has a `userId`, the app lets nobody choose who takes the next step. That is so if there is only one
  // candidate, or if the record itself names the officers of that step. Then the first of them is answered, and all of
  // them get the task.
  const isDecided = candidates.length === 1 || nextStep?.officers
  return {
    formType: FORM_TYPE,
    formUrl: kind.formUrl,
    procDefKey: kind.key,
    procInsId: instance.id,
    procDefId: definitionId(kind.key),
    businessId: instance.businessId,
    taskDefKey: task?.step ?? '',
    taskId: task?.id ?? '',
    category: kind.category,
    userId: isDecided ? (candidates[0]?.id ?? '') : '',
    nextTaskDefKey: nextStep?.key ?? '',
  }
})

/** `definition` is the id of a process's definition, which begins with the key of its kind. */
function definedStep(definition: string, stepKey: string) {
  const kind = findProcessKind(definition)
  return kind && stepOf(kind, stepKey)
}

answer(processApi.queryByDefIdAndTaskId, ({ params: { taskDefId: stepKey, processDefId } }) => ({
  flowButtonList: shownButtons(definedStep(processDefId, stepKey)),
}))
/** Answers which fields of a form may be filled in at a step. */
answer(processApi.canWrite, ({ params: { taskId: stepKey, processId } }) => {
  const { writes = [] } = definedStep(processId, stepKey) ?? {}
  return Object.fromEntries(writes.map((field) => [field, true]))
})

/** In seconds. */
const timeUnits: [name: string, size: number][] = [
  ['天', 86_400],
  ['小时', 3600],
  ['分', 60],
  ['秒', 1],
]

/** Such as "1天2小时"; empty while the task waits. */
function durationText(startTime: string, endTime: string) {
  if (!endTime) return ''
  let seconds = Math.round((Date.parse(endTime) - Date.parse(startTime)) / 1000)
  let text = ''
  for (const [name, size] of timeUnits) {
    const count = Math.floor(seconds / size)
    if (count) text += `${count}${name}`
    seconds %= size
  }
  return text
}

answer(processApi.historicTaskList, ({ params, user }) => {
  const instance = params.writId
    ? sealProcessOf(params.writId, user.unitId)
    : requireReadable(params.procInsId, user)
  if (!instance) return []
  return tasks.where('instanceId', instance.id).flatMap((task) => {
    const { step, createTime: startTime, beside: requestToCoSign } = task
    const entry = (userId: string, endTime: string, comment: HistoricTask['comment']) => ({
      histIns: { activityId: step, activityName: stepName(instance, step), startTime, endTime },
      assigneeName: accounts.get(userId)?.name ?? '',
      comment,
      durationTime: durationText(startTime, endTime),
    })
    const ownEntry = entry(task.assigneeId, task.endTime, { status: task.status, message: task.message })
    if (!requestToCoSign?.message) return [ownEntry]
    const { by, message } = requestToCoSign
    // What the co-signer was asked stands before his own opinion.
    return [entry(by, startTime, { status: '加签', message }), ownEntry]
  })
})

answer(processApi.nextNodes, ({ params, user }) => {
  const { task } = requireWaitingTask(params.taskId, user)
  return stepsToAssign(task).map(({ key, name }) => ({ id: key, name }))
})
answer(processApi.nextNodesInfo, ({ params, user }) => {
  const task = tasks.get(params.taskId)
  if (!task) return []
  const instance = requireReadable(task.instanceId, user)
  return stepsAfter(instance, task.step).map((step) => ({
    name: step.name,
    candidateUsers: candidatesFor(step, instance).map(({ id, name }) => ({ id, name })),
  }))
})
answer(processApi.nextNodesUser, ({ params, user }) => {
  const { task, instance } = requireWaitingTask(params.taskId, user)
  const step = stepsAfter(instance, task.step).find((one) => one.key === params.taskDefKey)
  const candidates = step ? candidatesFor(step, instance) : []
  const matches = candidates.filter((one) => one.name.includes(params.username))
  return page(matches, params, ({ id, name }) => ({ id, name }))
})
answer(processApi.userList, ({ params, user }) => {
  const { name, 'officeDTO.id': officeId } = params
  const matches = activeUnitOfficers(user).filter(
    (one) => one.name.includes(name) && (!officeId || one.departmentId === officeId),
  )
  return page(matches, params, ({ id, name }) => ({ id, name }))
})
/** Answers whether the task still waits for the officer. */
answer(processApi.getTaskNodeStatus, ({ params, user }) => {
  const task = tasks.get(params.taskId)
  return task?.assigneeId === user.id && !task.endTime
})

answer(processApi.start, ({ params, user }) => {
  const { procDefKey, businessTable, businessId, title } = params
  if (findProcessKind(procDefKey)?.table !== businessTable) refuse('流程不存在')
  startProcess(procDefKey, { businessTable, businessId, title }, user)
})

answer(processApi.audit, ({ params, user }) => {
  const { taskId, userId, comment } = params
  approveStep(taskId, comment, idsIn(userId), user)
})
/** An officer reports that his part of a work plan is done. No step follows, so nobody is chosen for one. */
answer(processApi.workPlanAudit, ({ params, user }) => approveStep(params.taskId, params.comment, [], user))
answer(processApi.backNodes, ({ params, user }) =>
  earlierSteps(requireWaitingTask(params.taskId, user).task).map(({ key, name, taken }) => ({
    taskName: name,
    taskDefKey: key,
    taskId: taken.at(-1)!.id,
  })),
)
answer(processApi.back, ({ params, user }) =>
  returnToStep(params.taskId, params.backTaskDefKey, params.message, user),
)
answer(processApi.addSignTask, ({ params: { taskId, userIds, comment }, user }) =>
  addCoSigners(taskId, idsIn(userIds), comment, user),
)
answer(processApi.processStop, ({ params: { id: processId, message }, user }) =>
  rejectProcess(processId, message, user),
)
answer(processApi.urge, ({ params, user }) => urgeApprovers(params.processInsId, user))
answer(processApi.revokeProcIns, ({ params, user }) => withdrawOwnProcess(params.id, user))
answer(processApi.HaveDoneRevoked, ({ params, user }) => takeBack(params.preTaskId, user))

answer(processApi.deleteProcessInstance, ({ params, user }) => removeProcess(params.procInsId, user))
