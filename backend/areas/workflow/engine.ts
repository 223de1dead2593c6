import { sampleProcesses, sampleTasks } from '../../sample/approvals'
import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { accounts, colleagues, hasRole, roles, type Account } from '../accounts'
import { pushUnreadCounts } from '../messages'
import { findProcessKind, START, stepOf, type ProcessKind, type Step } from './processes'

/** One process from its beginning to its end. */
export interface Instance {
  id: string
  key: string
  title: string
  businessTable: string
  businessId: string
  starterId: string
  unitId: string
  startTime: string
  /** Empty while it runs. */
  endTime: string
  state: 'running' | 'passed' | 'refused' | 'withdrawn'
  /** Taken off all lists; what was approved stays so. */
  hidden?: boolean
}

/** One step of it in one officer's hands. */
export interface Task {
  id: string
  instanceId: string
  step: string
  assigneeId: string
  createTime: string
  /** Empty while it waits. */
  endTime: string
  /** What became of it, in the words of the pressed button. */
  status: string
  message: string
  read: boolean
  /** He was asked to take it together with somebody else, perhaps with a word to him. */
  beside?: { by: string; message: string }
  /** Whom he chose to go on. */
  next?: string[]
  /** When it came back to who had begun the process. */
  returned?: string
  /** When who began the process last asked to hurry. */
  urged?: number
  /** On no list any more, as its process. */
  hidden?: boolean
}

export const instances = collection('processes', sampleProcesses)
export const tasks = collection('tasks', sampleTasks)

interface Approval {
  instance: Instance
  user: Account
  /** What was said at a step. */
  message?: string
  step?: string
}

interface Listener {
  started?(about: Approval): void
  opinion?(about: Approval): void
  /** Goes on at `step`, which was taken already. */
  returned?(about: Approval): void
  /** An officer takes his step anew. What was said in these tasks, his own and those that came of it, is void. */
  takenBack?(about: Approval & { undone: Task[] }): void
  withdrawn?(about: Approval): void
  /** `passed` or refused. */
  ended?(about: Approval & { passed: boolean }): void
}

const listeners = new Map<string, Listener>()

/** What is approved learns of it by the table in which it lies. */
export function onApproval(table: string, listener: Listener) {
  listeners.set(table, listener)
}

const tell = <E extends keyof Listener>(event: E, about: Parameters<NonNullable<Listener[E]>>[0]) =>
  (listeners.get(about.instance.businessTable)?.[event] as ((about: unknown) => void) | undefined)?.(about)

export const kindOfProcess = (instance: Instance): ProcessKind =>
  findProcessKind(instance.key) ?? refuse('流程不存在')

export const waitingTasks = (instance: Instance) =>
  tasks.where('instanceId', instance.id).filter((task) => !task.endTime)

const active = (test: (account: Account) => boolean) =>
  accounts.filter((one) => one.state === 'active' && test(one))

/** Officers of the unit with the role that the step asks for. */
const ofRole = ({ role }: Step, unitId: string) =>
  active((one) => one.unitId === unitId && !!role && hasRole(one, role))

/** Who may take a step of a process: who began it only where nobody else can. */
export function candidatesFor(step: Step, { unitId, businessId, starterId }: Instance) {
  const named = step.officers?.(businessId)
  if (named) return active((one) => named.includes(one.id))
  const able = ofRole(step, unitId)
  const others = able.filter((one) => one.id !== starterId)
  return others.length ? others : able
}

export function stepsAfter(instance: Instance, step: string): Step[] {
  const { steps } = kindOfProcess(instance)
  const next = steps[steps.findIndex((one) => one.key === step) + 1]
  return next ? [next] : []
}

function hand(instance: Instance, step: string, assigneeIds: string[], more: Partial<Task> = {}) {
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

function finish(task: Task, status: string, message: string, next?: string[]) {
  const done = tasks.save({ id: task.id, endTime: now(), status, message, next, read: true })
  pushUnreadCounts(task.assigneeId)
  return done
}

/** Whoever had it in hand has nothing to do any more, and sees so at once. */
function takeAway(instance: Instance, asked = waitingTasks(instance)) {
  tasks.remove(asked.map((task) => task.id))
  asked.forEach((task) => pushUnreadCounts(task.assigneeId))
}

function end(instance: Instance, state: Instance['state']) {
  takeAway(instance)
  return instances.save({ id: instance.id, state, endTime: now() })
}

/** The first step and who takes it; ends the operation when there is nobody but the officer himself. */
export function requireFirstApprover(key: string | undefined, user: Account) {
  const [first] = (findProcessKind(key) ?? refuse('流程不存在')).steps
  const approver = ofRole(first, user.unitId).find((one) => one.id !== user.id)
  return { first, approver: approver ?? refuse('未设置审批人，请联系管理员') }
}

export function startProcess(
  key: string,
  about: Pick<Instance, 'title' | 'businessTable' | 'businessId'>,
  user: Account,
) {
  const { first, approver } = requireFirstApprover(key, user)
  const running = instances
    .where('businessId', about.businessId)
    .some((one) => one.businessTable === about.businessTable && one.state === 'running')
  if (running) refuse('审批正在进行，请勿重复发起')
  const instance = instances.save({
    ...about,
    key,
    starterId: user.id,
    unitId: user.unitId,
    startTime: now(),
    endTime: '',
    state: 'running',
  })
  hand(instance, START, [user.id])
  finish(waitingTasks(instance)[0], '开始', '')
  hand(instance, first.key, [approver.id])
  tell('started', { instance, user })
  return instance
}

/** A task that this officer has or had in hand; ends the operation when it was taken away from him. */
export function requireOwnTask(id: string, user: Account) {
  const task = tasks.get(id) ?? refuse('当前待办工作已撤回')
  return task.assigneeId === user.id ? task : refuse('任务不存在')
}

/** A task that waits for this officer; ends the operation when it doesn't any more. */
export function requireWaitingTask(id: string, user: Account) {
  const task = requireOwnTask(id, user)
  if (task.endTime) refuse('当前工作已办理')
  return { task, instance: instances.get(task.instanceId)! }
}

/** Whether that record has ever been sent to be approved. */
export const hasProcess = (table: string, businessId: string) =>
  instances.where('businessId', businessId).some((one) => one.businessTable === table)

/** When it was approved at last; nothing while it isn't. */
export const approvedAt = (table: string, businessId: string) =>
  instances
    .where('businessId', businessId)
    .findLast((one) => one.businessTable === table && one.state === 'passed')?.endTime

/** The step at which that record waits for this officer; ends the operation when it doesn't. */
export function requireWaitingStep(table: string, businessId: string, user: Account) {
  const running = instances
    .where('businessId', businessId)
    .find((one) => one.businessTable === table && one.state === 'running')
  const own = running && waitingTasks(running).find((task) => task.assigneeId === user.id)
  const step = own && stepOf(kindOfProcess(running), own.step)
  return step ? { step, instance: running } : refuse('当前待办工作已撤回')
}

export const REFUSED = '拒绝'
const GIVEN_BACK = '指定回退'
const TAKEN_BACK = '撤销流程'

interface Said {
  message: string
  status: string
}

/**
 * Takes a step; the next one goes to whom the officer chose whose step it is, or to who may take it. Those who were
 * asked to sign beside him choose nobody.
 */
export function approveStep(id: string, { message, status }: Said, userIds: string[], user: Account) {
  const { task, instance } = requireWaitingTask(id, user)
  const [step] = stepsAfter(instance, task.step)
  const able = step ? candidatesFor(step, instance).map((one) => one.id) : []
  const chosen = task.beside ? [] : userIds
  if (step && (!able.length || (!step.officers && chosen.some((one) => !able.includes(one)))))
    refuse('未设置下一步审批人')
  finish(task, status || '同意', message, chosen)
  tell('opinion', { instance, user, message, step: task.step })
  // A step that several officers take together ends with the last of them.
  if (waitingTasks(instance).some((one) => one.step === task.step)) return
  if (!step) return tell('ended', { instance: end(instance, 'passed'), user, message, passed: true })
  const wanted = takers(instance, task.step).flatMap((one) => one.next ?? [])
  const named = able.filter((one) => step.officers || wanted.includes(one))
  hand(instance, step.key, named.length ? named : able.slice(0, 1))
}

/** The tasks in which a step was last taken by those whose it was; others only signed beside them. */
function takers(instance: Instance, step: string) {
  const all = tasks.where('instanceId', instance.id)
  const last = all.findLastIndex((one) => one.step === step)
  const before = all.slice(0, last + 1).findLastIndex((one) => one.step !== step)
  return all.slice(before + 1, last + 1).filter((one) => !one.beside && one.status !== TAKEN_BACK)
}

/** The steps that were taken before this one, each once. */
export function earlierSteps(task: Task) {
  const instance = instances.get(task.instanceId)!
  const { steps } = kindOfProcess(instance)
  const before = steps.slice(
    0,
    Math.max(
      steps.findIndex((one) => one.key === task.step),
      0,
    ),
  )
  return [{ key: START, name: '发起申请' }, ...before].flatMap(({ key, name }) => {
    const taken = takers(instance, key)
    return taken.length ? [{ key, name, taken }] : []
  })
}

export function returnToStep(id: string, to: string, message: string, user: Account) {
  const { task, instance } = requireWaitingTask(id, user)
  const earlier = earlierSteps(task).find((one) => one.key === to) ?? refuse('请选择回退节点')
  finish(task, GIVEN_BACK, message)
  takeAway(instance)
  tell('returned', { instance, user, message, step: to })
  const whose = earlier.taken.map((one) => one.assigneeId)
  if (to !== START) return hand(instance, to, whose)
  // A form that he fills in himself waits for him again. All else is his to begin anew, and he is told.
  if (kindOfProcess(instance).startFields)
    return hand(instance, START, [instance.starterId], { returned: now() })
  tell('ended', { instance: end(instance, 'refused'), user, message, passed: false })
  tellStarter(instance)
}

function tellStarter(instance: Instance) {
  for (const { id } of takers(instance, START).slice(0, 1)) tasks.save({ id, read: false, returned: now() })
  pushUnreadCounts(instance.starterId)
}

export function addCoSigners(id: string, userIds: string[], message: string, user: Account) {
  const { task, instance } = requireWaitingTask(id, user)
  const known = colleagues(user).map((one) => one.id)
  const already = waitingTasks(instance).map((one) => one.assigneeId)
  const named = userIds.filter((one) => known.includes(one) && !already.includes(one))
  if (!named.length) refuse('请选择加签人员')
  hand(instance, task.step, named, { beside: { by: user.id, message } })
  tell('opinion', { instance, user, message, step: task.step })
}

/** Ends a running process: who has it in hand refuses it, who began it withdraws it. */
export function rejectProcess(instanceId: string, message: string, user: Account) {
  const instance = instances.get(instanceId)
  const own = instance && waitingTasks(instance).find((task) => task.assigneeId === user.id)
  if (!own) refuse('当前待办工作已撤回')
  finish(own, REFUSED, message)
  tell('ended', { instance: end(instance!, 'refused'), user, message, passed: false })
  tellStarter(instance!)
}

export function withdrawOwnProcess(instanceId: string, user: Account) {
  const instance = instances.get(instanceId)
  if (instance?.starterId !== user.id) refuse('流程不存在')
  if (instance.state !== 'running') refuse('流程已结束')
  withdrawProcess(instance, user)
}

/** The same for who may change what it is about, whoever began it. */
export function withdrawProcess(instance: Instance, user: Account) {
  tell('withdrawn', { instance: end(instance, 'withdrawn'), user })
}

const URGED_ONCE = 60 * 60_000

/** Shows the waiting task as new again, not more than once an hour. */
export function urgeApprovers(instanceId: string, user: Account) {
  const instance = instances.get(instanceId)
  if (instance?.starterId !== user.id) refuse('流程不存在')
  const open = waitingTasks(instance)
  if (!open.length) refuse('流程已结束')
  if (open.every((task) => Date.now() - (task.urged ?? 0) < URGED_ONCE)) refuse('已催办，请稍后再试', 'A0503')
  for (const task of open) {
    tasks.save({ id: task.id, read: false, urged: Date.now() })
    pushUnreadCounts(task.assigneeId)
  }
}

/** Above 0 when that step comes later. */
function stepsFrom(task: Task, to: Task) {
  const { steps } = kindOfProcess(instances.get(task.instanceId)!)
  const place = ({ step }: Task) => steps.findIndex((one) => one.key === step)
  return place(to) - place(task)
}

/** A step that nobody has built on yet can be taken back. What was given back is in other hands for good. */
export function mayTakeBack(task: Task) {
  if (
    !task.endTime ||
    [START, GIVEN_BACK, TAKEN_BACK].some((one) => one === task.step || one === task.status)
  )
    return false
  const since = tasks.where('instanceId', task.instanceId).filter((one) => Number(one.id) > Number(task.id))
  const goesOn = ({ status, endTime }: Task, steps: number) =>
    status !== GIVEN_BACK && (steps === 0 || (steps > 0 && !endTime))
  return (
    instances.get(task.instanceId)!.state === 'running' &&
    since.every((one) => goesOn(one, stepsFrom(task, one)))
  )
}

export function takeBack(id: string, user: Account) {
  const task = requireOwnTask(id, user)
  if (!mayTakeBack(task)) refuse('下一步已处理，不能撤销')
  const instance = instances.get(task.instanceId)!
  const later = waitingTasks(instance).filter((one) => stepsFrom(task, one) > 0)
  takeAway(instance, later)
  tasks.save({ id, status: TAKEN_BACK })
  hand(instance, task.step, [user.id], { beside: task.beside })
  tell('takenBack', { instance, user, undone: [task, ...later] })
}

/** For who began it, and who looks over the work of the unit. */
export function removeProcess(id: string, user: Account) {
  const instance = instances.get(id) ?? refuse('流程不存在')
  const { starterId, unitId, state } = instance
  const mayRemove = starterId === user.id || (unitId === user.unitId && hasRole(user, roles.workQuery.enName))
  if (!mayRemove) refuse('没有权限')
  if (state === 'running') tell('withdrawn', { instance: end(instance, 'withdrawn'), user })
  const own = tasks.where('instanceId', id)
  if (state === 'passed') {
    instances.save({ id, hidden: true })
    own.forEach((task) => tasks.save({ id: task.id, hidden: true }))
  } else {
    tasks.remove(own.map((task) => task.id))
    instances.remove(id)
  }
}
