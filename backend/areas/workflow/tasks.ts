import { mailMessageApi } from '@/api/mailMessage'
import {
  processApi,
  type BegunProcess,
  type DoneTask,
  type HistoricTask,
  type TodoTask,
} from '@/api/workflow'
import { answer, page, refuse, suggestions, type Sent } from '../../server/answer'
import { accounts, colleagues, hasRole, roles, type Account } from '../accounts'
import { addMessageSource, pushUnreadCounts } from '../messages'
import {
  addCoSigners,
  approveStep,
  requireFirstApprover,
  candidatesFor,
  earlierSteps,
  returnToStep,
  instances,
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
import { definitionId, findProcessKind, processKinds, shownButtons, START, stepOf } from './processes'

const of = (task: Task) => instances.get(task.instanceId)!
const stepName = (instance: Instance, key: string) => stepOf(kindOfProcess(instance), key)?.name ?? ''

const titled = (instance: Instance) => ({
  title: instance.title,
  userName: accounts.get(instance.starterId)?.name ?? '',
})

const named = (instance: Instance) => ({
  processInstanceId: instance.id,
  processDefinitionId: definitionId(instance.key),
  processDefinitionName: kindOfProcess(instance).name,
  vars: titled(instance),
})

function asTodo(task: Task): TodoTask {
  const instance = of(task)
  return {
    vars: titled(instance),
    processDefinitionName: kindOfProcess(instance).name,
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
  const instance = of(task)
  const [current] = waitingTasks(instance)
  return {
    ...named(instance),
    id: task.id,
    taskDefinitionKey: task.step,
    endTime: task.endTime,
    status: task.status,
    back: mayTakeBack(task),
    currentTask: current && { id: current.id, taskDefinitionKey: current.step },
  }
}

const outcomes = { running: '等待审核', passed: '审核通过', refused: '审核驳回', withdrawn: '流程撤回' }

function asBegun(instance: Instance): BegunProcess {
  const [current] = waitingTasks(instance)
  return {
    ...named(instance),
    startTime: instance.startTime,
    endTime: instance.endTime,
    taskName: current && stepName(instance, current.step),
    status: outcomes[instance.state],
    back: instance.state === 'running',
    task: current && { id: current.id, taskDefinitionKey: current.step },
  }
}

export type ListFilter = Sent<{ title?: string; beginDate?: string; endDate?: string }>

/** The whole last day counts. */
export const isWithin = ({ beginDate = '', endDate = '' }: ListFilter, time: string) =>
  (!beginDate || time.slice(0, 10) >= beginDate.slice(0, 10)) &&
  (!endDate || time.slice(0, 10) <= endDate.slice(0, 10))

/** They lie in the order in which they came, and there are thousands: sorting takes longer than all the rest. */
const newest = <T>(rows: T[]) => rows.reverse()

/** Officers have thousands of finished tasks: their processes are looked at only for a title. */
const isTitled = (task: Task, title = '') => !title || of(task).title.includes(title)

const todoOf = (user: Account, title = '') =>
  newest(tasks.where('assigneeId', user.id).filter((task) => !task.endTime && isTitled(task, title)))

export const tasksDoneBy = (user: Account, query: ListFilter) =>
  newest(
    tasks
      .where('assigneeId', user.id)
      .filter(
        (task) =>
          task.endTime &&
          task.step !== START &&
          !task.hidden &&
          isWithin(query, task.endTime) &&
          isTitled(task, query.title),
      ),
  )

const isListed =
  (query: ListFilter) =>
  ({ hidden, startTime, title }: Instance) =>
    !hidden && isWithin(query, startTime) && title.includes(query.title ?? '')

export const processesBegunBy = (user: Account, query: ListFilter) =>
  newest(instances.where('starterId', user.id).filter(isListed(query)))

export const processesBegunIn = (unitId: string, query: ListFilter) =>
  instances.where('unitId', unitId).filter(isListed(query))

answer(processApi.todo, ({ params, user }) => page(todoOf(user, params.title), params, asTodo))
answer(processApi.historic, ({ params, user }) => page(tasksDoneBy(user, params), params, asDone))
answer(processApi.myApplyed, ({ params, user }) => page(processesBegunBy(user, params), params, asBegun))

answer(processApi.AllApplyed, ({ params, user }) => {
  if (!hasRole(user, roles.workQuery.enName)) refuse('没有权限')
  const { procDefKey, applyUser = '' } = params
  const found = processesBegunIn(user.unitId, params).filter(
    (one) => (!procDefKey || one.key === procDefKey) && titled(one).userName.includes(applyUser),
  )
  return page(newest(found), params, (one) => ({
    ...asBegun(one),
    back: one.starterId === user.id && asBegun(one).back,
  }))
})
answer(processApi.listAll, () => processKinds.map(({ key, name }) => ({ label: name, value: key })))

answer(processApi.searchList, ({ params, user }) => {
  const asked = { ...params, title: params.searchKey }
  const first = { current: 1, size: 3 }
  return {
    todoPage: page(todoOf(user, asked.title), first, asTodo),
    historicPage: page(tasksDoneBy(user, asked), first, asDone),
    myApplyedPage: page(processesBegunBy(user, asked), first, asBegun),
  }
})
answer(processApi.link, ({ params, user }) => {
  const asked = { title: params.searchKey }
  const titles = [
    todoOf(user, asked.title).map((task) => of(task).title),
    tasksDoneBy(user, asked).map((task) => of(task).title),
    processesBegunBy(user, asked).map((instance) => instance.title),
  ]
  const wanted = Number(params.type) ? titles[Number(params.type) - 1] : titles.flat()
  return suggestions(new Set(wanted))
})

const isRefused = (instanceId: string) =>
  tasks.where('instanceId', instanceId).some((one) => one.status === REFUSED)

addMessageSource('work', (user) =>
  tasks
    .where('assigneeId', user.id)
    .filter((task) => !task.hidden && (task.step !== START || task.returned))
    .map(({ id, returned, createTime, read, ...task }) => ({
      recordId: id,
      title:
        (returned ? (isRefused(task.instanceId) ? '已拒绝：' : '已退回：') : '') +
        instances.get(task.instanceId)!.title,
      time: returned ?? createTime,
      read,
    })),
)

answer(mailMessageApi.tobeDoneMessage, ({ params, user }) => {
  const task = requireOwnTask(params.receiveId, user)
  return task.endTime ? { type: 1, hisTaskVo: asDone(task) } : { type: 0, processVo: asTodo(task) }
})

answer(processApi.list, () => {
  const records = processKinds.filter((kind) => kind.listed)
  return {
    records: records.map(({ key, name }) => ({ id: definitionId(key), key, name })),
    total: records.length,
  }
})

answer(processApi.verifyProcessAuditor, ({ params, user }) => {
  requireFirstApprover(params.proDefKey ?? params.procDefId, user)
})

/** Whoever has or had a task of it in hand, or began it, reads a process; so do all of its unit. */
function readable(id: string | undefined, user: Account) {
  const instance = id ? instances.get(id) : undefined
  if (!instance) refuse('流程不存在')
  const involved = tasks.where('instanceId', instance.id).some((task) => task.assigneeId === user.id)
  if (instance.unitId !== user.unitId && !involved) refuse('流程不存在')
  return instance
}

answer(processApi.getTaskDef, ({ params, user }) => {
  if (params.status === 'start') {
    const kind = findProcessKind(params.procDefId) ?? refuse('流程不存在')
    return { ...noTask, formUrl: kind.formUrl, procDefKey: kind.key, procDefId: params.procDefId }
  }
  const instance = readable(params.procInsId, user)
  const kind = kindOfProcess(instance)
  const all = tasks.where('instanceId', instance.id)
  const task =
    all.find((one) => one.id === params.taskId) ??
    all.findLast((one) => one.assigneeId === user.id && one.step === params.taskDefKey) ??
    all.findLast((one) => !one.endTime)
  // Nothing else tells that a task was opened.
  if (task?.assigneeId === user.id && !task.read) {
    tasks.save({ id: task.id, read: true })
    pushUnreadCounts(user.id)
  }
  const [next] = task ? nextOf(task) : []
  const able = next ? candidatesFor(next, instance) : []
  return {
    formType: '1',
    formUrl: kind.formUrl,
    procDefKey: kind.key,
    procInsId: instance.id,
    procDefId: definitionId(kind.key),
    businessId: instance.businessId,
    taskDefKey: task?.step ?? '',
    taskId: task?.id ?? '',
    category: kind.category,
    // Where the record names who goes on, nobody is asked.
    userId: able.length === 1 || next?.officers ? (able[0]?.id ?? '') : '',
    nextTaskDefKey: next?.key ?? '',
  }
})
/** Who signs beside another doesn't say who goes on. */
const nextOf = (task: Task) => (task.beside ? [] : stepsAfter(of(task), task.step))

const noTask = {
  formType: '1',
  procInsId: '',
  businessId: '',
  taskDefKey: '',
  taskId: '',
  category: '',
  userId: '',
  nextTaskDefKey: '',
}

function definedStep(processKey: string, stepKey: string) {
  const kind = findProcessKind(processKey)
  return kind && stepOf(kind, stepKey)
}

answer(processApi.queryByDefIdAndTaskId, ({ params }) => ({
  flowButtonList: shownButtons(definedStep(params.processDefId, params.taskDefId)),
}))
answer(processApi.canWrite, ({ params: { taskId, processId } }) => {
  const { writes = [] } = definedStep(processId, taskId) ?? {}
  return Object.fromEntries(writes.map((field) => [field, true]))
})

const units: [string, number][] = [
  ['天', 86_400],
  ['小时', 3600],
  ['分', 60],
  ['秒', 1],
]

function lasted({ createTime, endTime }: Pick<Task, 'createTime' | 'endTime'>) {
  let left = endTime ? Math.round((Date.parse(endTime) - Date.parse(createTime)) / 1000) : 0
  return units.reduce((text, [name, size]) => {
    const count = Math.floor(left / size)
    left %= size
    return count ? `${text}${count}${name}` : text
  }, '')
}

answer(processApi.historicTaskList, ({ params, user }) => {
  const found = params.writId
    ? newest(instances.filter((one) => sealedBy(one) === params.writId && one.unitId === user.unitId))[0]
    : readable(params.procInsId, user)
  if (!found) return []
  return tasks.where('instanceId', found.id).flatMap((task) => {
    const { step, createTime: startTime, beside } = task
    const entry = (userId: string, endTime: string, comment: HistoricTask['comment']) => ({
      histIns: { activityId: step, activityName: stepName(found, step), startTime, endTime },
      assigneeName: accounts.get(userId)?.name ?? '',
      comment,
      durationTime: lasted({ createTime: startTime, endTime }),
    })
    return [
      ...(beside?.message ? [entry(beside.by, startTime, { status: '加签', message: beside.message })] : []),
      entry(task.assigneeId, task.endTime, { status: task.status, message: task.message }),
    ]
  })
})

/** Which document a process is to seal; the area of seals says so. */
let sealedBy: (instance: Instance) => string | undefined = () => undefined
export const addSealFinder = (of: typeof sealedBy) => void (sealedBy = of)

answer(processApi.nextNodes, ({ params, user }) => {
  const { task } = requireWaitingTask(params.taskId, user)
  return nextOf(task).map(({ key, name }) => ({ id: key, name }))
})
answer(processApi.nextNodesInfo, ({ params, user }) => {
  const task = tasks.get(params.taskId)
  if (!task) return []
  const instance = readable(task.instanceId, user)
  return stepsAfter(instance, task.step).map((step) => ({
    name: step.name,
    candidateUsers: candidatesFor(step, instance).map(({ id, name }) => ({ id, name })),
  }))
})
answer(processApi.nextNodesUser, ({ params, user }) => {
  const { task, instance } = requireWaitingTask(params.taskId, user)
  const step = stepsAfter(instance, task.step).find((one) => one.key === params.taskDefKey)
  const able = step ? candidatesFor(step, instance) : []
  const found = able.filter((one) => one.name.includes(params.username))
  return page(found, params, ({ id, name }) => ({ id, name }))
})
answer(processApi.userList, ({ params, user }) => {
  const { name, 'officeDTO.id': officeId } = params
  const found = colleagues(user).filter(
    (one) => one.name.includes(name) && (!officeId || one.departmentId === officeId),
  )
  return page(found, params, ({ id, name }) => ({ id, name }))
})
answer(processApi.getTaskNodeStatus, ({ params, user }) => {
  const task = tasks.get(params.taskId)
  return task?.assigneeId === user.id && !task.endTime
})

answer(processApi.start, ({ params, user }) => {
  const { procDefKey, businessTable, businessId, title } = params
  if (findProcessKind(procDefKey)?.table !== businessTable) refuse('流程不存在')
  startProcess(procDefKey, { businessTable, businessId, title }, user)
})

const list = (ids: string | undefined) => (ids ?? '').split(',').filter(Boolean)

answer(processApi.audit, ({ params, user }) => {
  const { taskId, userId, comment } = params
  approveStep(taskId, comment, list(userId), user)
})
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
  addCoSigners(taskId, list(userIds), comment, user),
)
answer(processApi.processStop, ({ params, user }) => rejectProcess(params.id, params.message, user))
answer(processApi.urge, ({ params, user }) => urgeApprovers(params.processInsId, user))
answer(processApi.revokeProcIns, ({ params, user }) => withdrawOwnProcess(params.id, user))
answer(processApi.HaveDoneRevoked, ({ params, user }) => takeBack(params.preTaskId, user))

answer(processApi.deleteProcessInstance, ({ params, user }) => removeProcess(params.procInsId, user))
