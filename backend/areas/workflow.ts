/*
 * Keeps approval steps as tasks in one collection and answers the to-do, message, lookup and
 * history requests from it. A start request saves two tasks under one `processId`: a finished one
 * for the starter and an open one for an approver of his unit's colleagues. Whether a task has an
 * `endTime` decides if it is still to be done, if its message is read and which form a message
 * opens. For a seal, the request must be saved first, because the start looks it up by the
 * `businessId` which that save returned.
 */
import { mailMessageApi } from '@/api/mailMessage'
import { processApi, type SealRequest, type TodoTask } from '@/api/workflow'
import { answer, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { now } from '../server/now'
import { accounts, colleagues, hasRole, type Account } from './accounts'
import { messagesFrom, pushCounts } from './messages'

/**
 * One step of a process. Tasks with the same `processId` form its history, and a task without
 * `endTime` is still open.
 */
interface Task {
  id: string
  processId: string
  definition: string
  processName: string
  title: string
  /** The step, such as 大队审核. */
  name: string
  step: string
  assigneeId: string
  starterId: string
  createTime: string
  endTime?: string
  status: string
  message: string
  businessId: string
  writId?: string
}

export const SEAL_PROCESS = 'Process_1728958027612'
/**
 * This table, not `SEAL_PROCESS`, decides whether a start needs a stored seal request. The process
 * key only selects the displayed name.
 */
const SEAL_TABLE = 'process_electronic_signature_examine'

const steps = { examine: '大队审核', approve: '领导审批' }

const samples = [
  ['关于对青穗丰年种业开展执法检查的审批', '执法检查审批'],
  ['查封决定书（青农封〔2026〕7号）用印申请', '电子签章审批'],
  [
    '农药标签案件立案审批（当事人：东篱区城关镇丰收农资经营部，涉嫌经营标签残缺不清的农药，数量较大，请尽快办理）',
    '立案审批',
  ],
  ['秋季种子市场检查计划', '工作计划审批'],
  ['兽药抽检不合格案件移送函', '案件移送审批'],
]

/**
 * For the third sample, `i` is 2: task 503 of process 403, created on 2026-12-14 at 09:32:00,
 * started by account 9 and assigned to account 1. Only the fourth goes to account 2.
 */
export const tasks = collection<Task>('tasks', () =>
  samples.map(([title, processName], i) => ({
    id: String(501 + i),
    processId: String(401 + i),
    definition: `Process_${i + 1}`,
    processName,
    title,
    name: steps.examine,
    step: 'examine',
    assigneeId: i === 3 ? '2' : '1',
    starterId: String(9 + (i % 2)),
    createTime: `2026-12-${String(10 + i * 2).padStart(2, '0')} 09:3${i}:00`,
    status: '等待审核',
    message: '',
    businessId: String(301 + i),
  })),
)

function asTodo(task: Task): TodoTask {
  return {
    vars: { title: task.title },
    processDefinitionName: task.processName,
    back: false,
    status: task.status,
    task: {
      id: task.id,
      name: task.name,
      taskDefinitionKey: task.step,
      processInstanceId: task.processId,
      processDefinitionId: `${task.definition}:1`,
      processDefKey: task.definition,
      createTime: task.createTime,
    },
  }
}

answer(processApi.todo, ({ params, user }) => {
  // An empty title matches every open task of the user, since each string includes the empty one.
  const open = tasks
    .filter((task) => task.assigneeId === user.id && !task.endTime && task.title.includes(params.title))
    .reverse()
  return page(open.map(asTodo), params)
})

// The starter's own first step gives no message. The others stay unread until their task has
// ended.
messagesFrom('work', (user) =>
  tasks
    .filter((task) => task.assigneeId === user.id && task.step !== 'start')
    .map(({ id, title, createTime, endTime }) => ({
      recordId: id,
      title,
      time: createTime,
      read: !!endTime,
    })),
)

answer(mailMessageApi.tobeDoneMessage, ({ params, user }) => {
  const task = tasks.get(params.receiveId)
  // An unknown id gives undefined here, so it is refused in the same way as a colleague's task.
  if (task?.assigneeId !== user.id) refuse('任务不存在')
  if (!task.endTime) return { type: 0, processVo: asTodo(task) }
  const { step, processId, definition, title } = task
  // Undefined once no task of the process is open.
  const currentTask = tasks.find((one) => one.processId === processId && !one.endTime)
  return {
    type: 1,
    hisTaskVo: {
      taskDefinitionKey: step,
      processInstanceId: processId,
      processDefinitionId: `${definition}:1`,
      back: false,
      vars: { title },
      currentTask: currentTask && { id: currentTask.id },
    },
  }
})

answer(processApi.getTaskDef, ({ params, user }) => {
  // Without a `taskId`, the first task of the process that the user was assigned or started is
  // taken. A starter thus matches every step.
  const task = tasks.find(
    (one) =>
      one.processId === params.procInsId &&
      (!params.taskId || one.id === params.taskId) &&
      [one.assigneeId, one.starterId].includes(user.id),
  )
  if (!task) refuse('任务不存在')
  return {
    formType: '1',
    formUrl: '',
    procDefKey: task.definition,
    procInsId: task.processId,
    procDefId: `${task.definition}:1`,
    businessId: task.businessId,
    taskDefKey: task.step,
    taskId: task.id,
    category: '',
    userId: task.starterId,
    nextTaskDefKey: '',
  }
})

// A `writId` takes precedence over the process id. A task from 09:30:00 to 09:31:30 lasts 90秒, and
// an open one has an empty duration.
answer(processApi.historicTaskList, ({ params, user }) =>
  tasks
    .filter(
      (task) =>
        accounts.get(task.starterId)?.unitId === user.unitId &&
        (params.writId ? task.writId === params.writId : task.processId === params.procInsId),
    )
    .map((task) => ({
      histIns: {
        activityId: task.step,
        activityName: task.name,
        startTime: task.createTime,
        endTime: task.endTime ?? '',
      },
      assigneeName: accounts.get(task.assigneeId)?.name ?? '',
      comment: { status: task.status, message: task.message },
      durationTime: task.endTime
        ? `${Math.round((Date.parse(task.endTime) - Date.parse(task.createTime)) / 1000)}秒`
        : '',
    })),
)

const sealRequests = collection<SealRequest & { id: string; userId: string }>('sealRequests', () => [])

// `userId` is set after the sent fields, so it is the signed-in user's. The start compares it.
answer(processApi.processEleSigExaSave, ({ params, user }) => {
  if (!params.writId) refuse('文书不存在')
  return { businessId: sealRequests.save({ ...params, userId: user.id }).id }
})

/**
 * Leaves out the user himself, so nobody is chosen to approve his own request.
 */
function approverOf(user: Account) {
  return colleagues(user).find((one) => hasRole(one, 'approver') && one.id !== user.id)
}

answer(processApi.start, ({ params, user }) => {
  const approver = approverOf(user) ?? refuse('未设置审批人')
  const seal = params.businessTable === SEAL_TABLE ? sealRequests.get(params.businessId) : undefined
  // Also refuses an unknown request, whose `userId` is undefined.
  if (params.businessTable === SEAL_TABLE && seal?.userId !== user.id) refuse('用印申请不存在')
  const common = {
    processId: String(Date.now()),
    definition: params.procDefKey,
    processName: params.procDefKey === SEAL_PROCESS ? '电子签章审批' : '审批',
    title: params.title,
    starterId: user.id,
    createTime: now(),
    businessId: params.businessId,
    writId: seal?.writId,
    message: '',
  }
  // Ended at once, so it appears in the history but not among the starter's open tasks.
  tasks.save({
    ...common,
    name: '发起申请',
    step: 'start',
    assigneeId: user.id,
    endTime: now(),
    status: '开始',
  })
  tasks.save({ ...common, name: steps.approve, step: 'approve', assigneeId: approver.id, status: '等待审核' })
  // Follows the save, because the work messages are derived from the stored tasks.
  pushCounts(approver.id)
})
