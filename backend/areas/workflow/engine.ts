import { sampleProcesses, sampleTasks } from '../../sample/approvals'
import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { forgetRequestsAbout } from '../../server/repeated'
import { keepFirstAnswer } from '../../server/transaction'
import { accounts, activeUnitOfficers, hasRole, roles, type Account } from '../accounts'
import { pushUnreadCounts } from '../messages'
import { findProcessKind, START, stepOf, type ProcessKind, type Step } from './processes'

/** One run of an approval, from the officer who starts it to its end. */
export interface Instance {
  id: string
  /** The key of the kind of process. */
  key: string
  title: string
  /** The table and the id of the record that is to be approved. */
  businessTable: string
  businessId: string
  starterId: string
  unitId: string
  startTime: string
  /** Empty while the process runs. */
  endTime: string
  state: 'running' | 'passed' | 'refused' | 'withdrawn'
  /** The process stands on no list any more. The record that it approved stays approved. */
  hidden?: boolean
}

/** One step of a process in one officer's hands. */
export interface Task {
  id: string
  instanceId: string
  /** The key of the step. */
  step: string
  assigneeId: string
  createTime: string
  /** Empty while the task waits for the officer. */
  endTime: string
  /** "等待审核" while the task waits, then how it ended, such as "同意" or "指定回退". */
  status: string
  message: string
  read: boolean
  /** Only in tasks of co-signers: who asked this officer to sign the step too, and what he wrote to him. */
  beside?: { by: string; message: string }
  /** The officers whom this one chose for the next step. */
  next?: string[]
  /** Only in the starter's task: when the process was returned to him or refused. */
  returned?: string
  /** When the starter last urged this officer, in milliseconds. */
  urged?: number
  /** Set together with the `hidden` of the process. */
  hidden?: boolean
}

export const instances = collection('processes', sampleProcesses)
export const tasks = collection('tasks', sampleTasks)

interface ApprovalEvent {
  instance: Instance
  /** Who caused the event. */
  user: Account
  /** The officer's opinion, or what he wrote to the colleagues whom he asks to sign. */
  message?: string
}

interface Listener {
  /** The process has just started. If the listener refuses the record, the start is undone. */
  started?(event: ApprovalEvent): void
  /** The officer has approved his step, or asked colleagues to sign it too. */
  approvedOrAskedToSign?(event: ApprovalEvent): void
  /**
   * The officer returns the process to an earlier `step`. If that is `START`, and the starter has no form to correct,
   * the process ends as refused, and `ended` follows.
   */
  returned?(event: ApprovalEvent & { step: string }): void
  /**
   * The officer has taken his approval back, and his step waits for him again. `undone` has the task in which he had
   * approved, and those of the next step, which nobody had finished. Opinions given in these tasks are void.
   */
  takenBack?(event: ApprovalEvent & { undone: Task[] }): void
  withdrawn?(event: ApprovalEvent): void
  /** The record is approved if `passed`, otherwise refused. */
  ended?(event: ApprovalEvent & { passed: boolean }): void
}

const listeners = new Map<string, Listener>()

/** An area follows the approvals of its own records, which lie in `table`. */
export function onApproval(table: string, listener: Listener) {
  listeners.set(table, listener)
}

function tellListener<E extends keyof Listener>(name: E, event: Parameters<NonNullable<Listener[E]>>[0]) {
  const listener = listeners.get(event.instance.businessTable)
  // TypeScript can't tell that `event` is the one that belongs to `name`.
  const handle = listener?.[name] as ((event: unknown) => void) | undefined
  handle?.(event)
}

export const kindOfProcess = (instance: Instance): ProcessKind =>
  findProcessKind(instance.key) ?? refuse('流程不存在')

export const waitingTasks = (instance: Instance) =>
  tasks.where('instanceId', instance.id).filter((task) => !task.endTime)

const activeOfficers = (test: (account: Account) => boolean) =>
  accounts.filter((one) => one.state === 'active' && test(one))

const officersWithRole = ({ role }: Step, unitId: string) =>
  activeOfficers((one) => one.unitId === unitId && !!role && hasRole(one, role))

/**
 * The officers who may take a step. If the step has `officers`, these are the ones whom the record names, and nobody
 * else. Otherwise they are those of the unit who have the step's role. Of these, the starter of the process is left out
 * unless he is the only one.
 */
export function candidatesFor(step: Step, { unitId, businessId, starterId }: Instance) {
  const namedByRecord = step.officers?.(businessId)
  if (namedByRecord) return activeOfficers((one) => namedByRecord.includes(one.id))
  const ofUnit = officersWithRole(step, unitId)
  const others = ofUnit.filter((one) => one.id !== starterId)
  return others.length ? others : ofUnit
}

/** The one step that comes next, as the list in which phones get it. After the last step the list is empty. */
export function stepsAfter(instance: Instance, step: string): Step[] {
  const { steps } = kindOfProcess(instance)
  // `steps` doesn't hold `START`. Its index is therefore -1, and the first step follows.
  const index = steps.findIndex((one) => one.key === step)
  const next = steps[index + 1]
  return next ? [next] : []
}

function createTasks(instance: Instance, step: string, assigneeIds: string[], more: Partial<Task> = {}) {
  for (const assigneeId of assigneeIds) {
    tasks.save({
      instanceId: instance.id,
      step,
      assigneeId,
      createTime: now(),
      endTime: '',
      status: '等待审核',
      message: '',
      read: false,
      ...more,
    })
    pushUnreadCounts(assigneeId)
  }
}

function finishTask(task: Task, status: string, message: string, next?: string[]) {
  // If the answer to this request is lost, the request comes again. It then gets its first answer, even if a colleague
  // has changed the task meanwhile: done again, it would be refused, because the task is finished.
  keepFirstAnswer()
  tasks.save({ id: task.id, endTime: now(), status, message, next, read: true })
  pushUnreadCounts(task.assigneeId)
}

/** Also tells the officers' phones, so that the tasks leave their lists at once. */
function removeTasks(removed: Task[]) {
  tasks.remove(removed.map((task) => task.id))
  removed.forEach((task) => pushUnreadCounts(task.assigneeId))
}

function endProcess(instance: Instance, state: Instance['state']) {
  removeTasks(waitingTasks(instance))
  // Who starts an approval again after a refusal or a withdrawal wants a new one. But if the answer to his first start
  // was lost, his phone sends the new start under the old number. `repeated.ts` would then answer as it did to the
  // first one, and no approval would begin.
  if (state !== 'passed') forgetRequestsAbout('processes', instance.id)
  return instances.save({ id: instance.id, state, endTime: now() })
}

/** Refuses if nobody but the officer himself could approve. */
export function requireFirstApprover(key: string | undefined, user: Account) {
  const kind = findProcessKind(key) ?? refuse('流程不存在')
  // The first step always has a role: no record names its officers.
  const [first] = kind.steps
  const approver = officersWithRole(first, user.unitId).find((one) => one.id !== user.id)
  return { first, approver: approver ?? refuse('未设置审批人，请联系管理员') }
}

export function startProcess(
  key: string,
  record: Pick<Instance, 'title' | 'businessTable' | 'businessId'>,
  user: Account,
) {
  const { first, approver } = requireFirstApprover(key, user)
  if (runningProcess(record.businessTable, record.businessId)) refuse('审批正在进行，请勿重复发起')
  const instance = instances.save({
    ...record,
    key,
    starterId: user.id,
    unitId: user.unitId,
    startTime: now(),
    endTime: '',
    state: 'running',
  })
  // The history of the process begins with a finished task of the starter.
  createTasks(instance, START, [user.id])
  finishTask(waitingTasks(instance)[0], '开始', '')
  createTasks(instance, first.key, [approver.id])
  tellListener('started', { instance, user })
  return instance
}

const processesOf = (table: string, businessId: string) =>
  instances.where('businessId', businessId).filter((one) => one.businessTable === table)

const runningProcess = (table: string, businessId: string) =>
  processesOf(table, businessId).find((one) => one.state === 'running')

/** A task of this officer, waiting or finished. */
export function requireOwnTask(taskId: string, user: Account) {
  const task = tasks.get(taskId) ?? refuse('当前待办工作已撤回')
  return task.assigneeId === user.id ? task : refuse('任务不存在')
}

export function requireWaitingTask(taskId: string, user: Account) {
  const task = requireOwnTask(taskId, user)
  if (task.endTime) refuse('当前工作已办理')
  return { task, instance: instances.get(task.instanceId)! }
}

/** Whether the record was sent for approval. A process that ended without success and was deleted doesn't count. */
export const hasProcess = (table: string, businessId: string) => processesOf(table, businessId).length > 0

/** When the record was last approved; undefined if it never was. */
export const approvedAt = (table: string, businessId: string) =>
  processesOf(table, businessId).findLast((one) => one.state === 'passed')?.endTime

/**
 * The step at which the record waits for this officer, with its process and his task. If the process was returned to
 * its starter, that is the step `START`, whose `writes` are the fields that he corrects.
 */
export function requireWaitingStep(table: string, businessId: string, user: Account) {
  const instance = runningProcess(table, businessId)
  const task = instance && waitingTasks(instance).find((one) => one.assigneeId === user.id)
  const step = task && stepOf(kindOfProcess(instance), task.step)
  return step ? { step, instance, taskId: task.id } : refuse('当前待办工作已撤回')
}

export const REFUSED = '拒绝'
const RETURNED = '指定回退'
const TAKEN_BACK = '撤销流程'

interface Opinion {
  message: string
  /** The label of the button that the officer pressed. */
  status: string
}

function endAsPassed(instance: Instance, user: Account, message: string) {
  const ended = endProcess(instance, 'passed')
  tellListener('ended', { instance: ended, user, message, passed: true })
}

function endAsRefused(instance: Instance, user: Account, message: string) {
  const ended = endProcess(instance, 'refused')
  tellListener('ended', { instance: ended, user, message, passed: false })
  tellStarter(instance)
}

/** Whether it is the task of a co-signer: a colleague has asked him to sign the step, too. */
export const isCoSigner = (task: Task) => !!task.beside

/**
 * Finishes the officer's task, and with the last task of its step the step itself. `userIds` are the officers whom he
 * chose for the next step. A co-signer chooses nobody.
 */
export function approveStep(taskId: string, { message, status }: Opinion, userIds: string[], user: Account) {
  const { task, instance } = requireWaitingTask(taskId, user)
  const [nextStep] = stepsAfter(instance, task.step)
  const candidateIds = nextStep ? candidatesFor(nextStep, instance).map((one) => one.id) : []
  /** If the record names who takes the next step, what this officer has chosen doesn't count. */
  const recordNamesNext = !!nextStep?.officers
  const chosenIds = isCoSigner(task) ? [] : userIds
  if (nextStep) {
    const isChoiceValid = recordNamesNext || chosenIds.every((one) => candidateIds.includes(one))
    if (!candidateIds.length || !isChoiceValid) refuse('未设置下一步审批人')
  }
  finishTask(task, status || '同意', message, chosenIds)
  tellListener('approvedOrAskedToSign', { instance, user, message })
  const isStepOpen = waitingTasks(instance).some((one) => one.step === task.step)
  if (isStepOpen) return
  if (!nextStep) return endAsPassed(instance, user, message)
  // Several officers may have taken this step, each with his own choice.
  const chosenByAnyone = lastTasksOf(instance, task.step).flatMap((one) => one.next ?? [])
  const assigneeIds = recordNamesNext
    ? candidateIds
    : candidateIds.filter((one) => chosenByAnyone.includes(one))
  // If nobody was chosen, the first candidate takes the step.
  createTasks(instance, nextStep.key, assigneeIds.length ? assigneeIds : candidateIds.slice(0, 1))
}

/**
 * The tasks in which a step was last taken, without those of co-signers and those that were taken back. A step may have
 * been taken several times, because the process was returned. Tasks are stored in the order in which they were created,
 * so the last time that a step was taken is the last unbroken series of its tasks.
 */
function lastTasksOf(instance: Instance, step: string) {
  const all = tasks.where('instanceId', instance.id).filter((one) => one.status !== TAKEN_BACK)
  const lastIndex = all.findLastIndex((one) => one.step === step)
  const upToLast = all.slice(0, lastIndex + 1)
  const lastOfOtherStep = upToLast.findLastIndex((one) => one.step !== step)
  const takenTogether = upToLast.slice(lastOfOtherStep + 1)
  return takenTogether.filter((one) => !isCoSigner(one))
}

/** The steps to which a task can be returned, each with the tasks in which it was last taken. */
export function earlierSteps(task: Task) {
  const instance = instances.get(task.instanceId)!
  const { steps } = kindOfProcess(instance)
  const index = steps.findIndex((one) => one.key === task.step)
  // `START` isn't among the steps. For the starter's own task the index is therefore -1, and only `START` is answered.
  const before = steps.slice(0, Math.max(index, 0))
  return [{ key: START, name: '发起申请' }, ...before].flatMap(({ key, name }) => {
    const taken = lastTasksOf(instance, key)
    return taken.length ? [{ key, name, taken }] : []
  })
}

/** Gives a process back to those who took an earlier step, or to its starter. */
export function returnToStep(taskId: string, stepKey: string, message: string, user: Account) {
  const { task, instance } = requireWaitingTask(taskId, user)
  const earlier = earlierSteps(task).find((one) => one.key === stepKey) ?? refuse('请选择回退节点')
  finishTask(task, RETURNED, message)
  removeTasks(waitingTasks(instance))
  tellListener('returned', { instance, user, message, step: stepKey })
  if (stepKey !== START) {
    const assigneeIds = earlier.taken.map((one) => one.assigneeId)
    return createTasks(instance, stepKey, assigneeIds)
  }
  // Where the starter has filled in the form himself, he corrects it and the process goes on. Any other process ends.
  if (kindOfProcess(instance).startFields)
    return createTasks(instance, START, [instance.starterId], { returned: now() })
  endAsRefused(instance, user, message)
}

/** Shows the starter's own task as unread: his message that the process was refused is made from it. */
function tellStarter(instance: Instance) {
  const [startTask] = lastTasksOf(instance, START)
  if (startTask) tasks.save({ id: startTask.id, read: false, returned: now() })
  pushUnreadCounts(instance.starterId)
}

/** Asks colleagues to sign the officer's step too. The step then ends when he and all of them have signed. */
export function addCoSigners(taskId: string, userIds: string[], message: string, user: Account) {
  const { task, instance } = requireWaitingTask(taskId, user)
  const colleagueIds = activeUnitOfficers(user).map((one) => one.id)
  const alreadyAsked = waitingTasks(instance).map((one) => one.assigneeId)
  const coSignerIds = userIds.filter((one) => colleagueIds.includes(one) && !alreadyAsked.includes(one))
  if (!coSignerIds.length) refuse('请选择加签人员')
  createTasks(instance, task.step, coSignerIds, { beside: { by: user.id, message } })
  tellListener('approvedOrAskedToSign', { instance, user, message })
}

/** Ends a process that waits for this officer: its record is refused. */
export function rejectProcess(instanceId: string, message: string, user: Account) {
  const instance = instances.get(instanceId) ?? refuse('当前待办工作已撤回')
  const task = waitingTasks(instance).find((one) => one.assigneeId === user.id)
  if (!task) refuse('当前待办工作已撤回')
  finishTask(task, REFUSED, message)
  endAsRefused(instance, user, message)
}

export function withdrawOwnProcess(instanceId: string, user: Account) {
  const instance = instances.get(instanceId)
  if (instance?.starterId !== user.id) refuse('流程不存在')
  if (instance.state !== 'running') refuse('流程已结束')
  withdrawProcess(instance, user)
}

/** Withdraws a process whoever started it. The caller has checked that the officer may do so. */
export function withdrawProcess(instance: Instance, user: Account) {
  const ended = endProcess(instance, 'withdrawn')
  tellListener('withdrawn', { instance: ended, user })
}

/** The code of a refusal because the approvers were urged a short time ago. */
const URGED_RECENTLY = 'A0503'
/** In milliseconds. */
const URGE_INTERVAL = 60 * 60_000

/** Shows all waiting tasks as unread again. Refuses if each of them was urged within the last hour. */
export function urgeApprovers(instanceId: string, user: Account) {
  const instance = instances.get(instanceId)
  if (instance?.starterId !== user.id) refuse('流程不存在')
  const waiting = waitingTasks(instance)
  if (!waiting.length) refuse('流程已结束')
  const isTooEarly = waiting.every((task) => Date.now() - (task.urged ?? 0) < URGE_INTERVAL)
  if (isTooEarly) refuse('已催办，请稍后再试', URGED_RECENTLY)
  for (const task of waiting) {
    tasks.save({ id: task.id, read: false, urged: Date.now() })
    pushUnreadCounts(task.assigneeId)
  }
}

/** How many steps `other` comes after `task`: 0 in the same step, below 0 in an earlier one. */
function stepsBetween(task: Task, other: Task) {
  const { steps } = kindOfProcess(instances.get(task.instanceId)!)
  const indexOf = ({ step }: Task) => steps.findIndex((one) => one.key === step)
  return indexOf(other) - indexOf(task)
}

/**
 * An officer may take his approval back while the process runs, until somebody has finished his task in a later step or
 * returned the process.
 */
export function mayTakeBack(task: Task) {
  if (!task.endTime || task.step === START) return false
  if (task.status === RETURNED || task.status === TAKEN_BACK) return false
  if (instances.get(task.instanceId)!.state !== 'running') return false
  const newerTasks = tasks
    .where('instanceId', task.instanceId)
    .filter((one) => Number(one.id) > Number(task.id))
  return newerTasks.every((newer) => {
    if (newer.status === RETURNED) return false
    // The officer of `newer` took his own approval back, and got a new task for the same step. That task is among
    // `newerTasks`, too, and decides.
    if (newer.status === TAKEN_BACK) return true
    const distance = stepsBetween(task, newer)
    // Colleagues who take the same step don't stand in the way, whether they have finished it or not.
    const isSameStep = distance === 0
    const isWaitingLaterStep = distance > 0 && !newer.endTime
    return isSameStep || isWaitingLaterStep
  })
}

/** Undoes the officer's approval: the later tasks go, and the step waits for him again. */
export function takeBack(taskId: string, user: Account) {
  const task = requireOwnTask(taskId, user)
  if (!mayTakeBack(task)) refuse('下一步已处理，不能撤销')
  const instance = instances.get(task.instanceId)!
  const laterTasks = waitingTasks(instance).filter((one) => stepsBetween(task, one) > 0)
  removeTasks(laterTasks)
  tasks.save({ id: taskId, status: TAKEN_BACK })
  // A co-signer remains a co-signer. The message to him stays in his first task alone, so that the history shows it
  // once.
  const beside = task.beside && { by: task.beside.by, message: '' }
  createTasks(instance, task.step, [user.id], { beside })
  tellListener('takenBack', { instance, user, undone: [task, ...laterTasks] })
}

/**
 * Takes a process off everybody's lists; a running one is withdrawn first. Only its starter may do so, and officers who
 * oversee the work of the unit.
 */
export function removeProcess(instanceId: string, user: Account) {
  const instance = instances.get(instanceId) ?? refuse('流程不存在')
  const { starterId, unitId, state } = instance
  const mayRemove = starterId === user.id || (unitId === user.unitId && hasRole(user, roles.workQuery.enName))
  if (!mayRemove) refuse('没有权限')
  if (state === 'running') withdrawProcess(instance, user)
  const tasksOfProcess = tasks.where('instanceId', instanceId)
  if (state === 'passed') {
    // It stays stored as the proof that its record was approved.
    instances.save({ id: instanceId, hidden: true })
    tasksOfProcess.forEach((task) => tasks.save({ id: task.id, hidden: true }))
  } else {
    // `state` may be "running" here, though the process has just been withdrawn.
    removeTasks(tasksOfProcess)
    instances.remove(instanceId)
  }
}
