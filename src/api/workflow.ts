import { get, post } from './operation'
import { FLOW_PATH, LAW_PATH } from './paths'

/** A task that waits for an officer. */
export interface TodoTask {
  vars: { title: string }
  processDefinitionName: string
  back: boolean
  status: string
  task?: {
    id: string
    name: string
    taskDefinitionKey: string
    processInstanceId: string
    processDefinitionId: string
    processDefKey: string
    createTime: string
  }
}

/** What the task's page needs to show its form. */
export interface TaskDef {
  formType: string
  formUrl: string
  procDefKey: string
  procInsId: string
  procDefId: string
  businessId: string
  taskDefKey: string
  taskId: string
  category: string
  userId: string
  nextTaskDefKey: string
}

/** One step of an approval that has been taken or waits. */
export interface HistoricTask {
  histIns: { activityId: string; activityName: string; startTime: string; endTime: string }
  assigneeName: string
  comment: { status: string; message: string }
  durationTime: string
}

export interface SealRequest {
  writId: string
  writCode: string
  /** 1 approval first, 2 seal at once. */
  examineType: number
  gpId: string
  simpleId: string
}

export interface ProcessStart {
  procDefKey: string
  businessTable: string
  businessId: string
  title: string
  examineType: number
}

const TASK = FLOW_PATH + '/app/flowable/task/'

export const processApi = {
  todo: get<{ title: string; current?: number; size?: number }, { records: TodoTask[]; total: number }>(
    TASK + 'todo',
    {
      answer: 'bare',
    },
  ),
  getTaskDef: get<
    {
      taskId?: string
      taskName?: string
      taskDefKey?: string
      procInsId: string
      procDefId: string
      procDefKey?: string
      status?: string
    },
    TaskDef
  >(TASK + 'getTaskDef', { answer: 'flat' }),
  historicTaskList: get<{ writId?: string; procInsId?: string }, HistoricTask[]>(TASK + 'historicTaskList', {
    answer: 'bare',
  }),
  start: post<ProcessStart, void>(TASK + 'start'),
  processEleSigExaSave: post<SealRequest, { businessId: string }>(
    LAW_PATH + '/app/process/signature/processElectronicSignatureExamine/save',
    { answer: 'flat' },
  ),
}
