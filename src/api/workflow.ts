import type { Suggestion } from './common'
import { del, get, getToChange, post, postForm, put, type Page, type PageQuery } from './operation'
import { FLOW_PATH, LAW_PATH, SYS_PATH } from './paths'

export interface TodoTask {
  /** The title of its process, and who began the process. */
  vars: { title: string; userName?: string }
  processDefinitionName: string
  /** False, because only a step that the officer has taken can be taken back. */
  back: boolean
  status: string
  isRead?: boolean
  task: {
    id: string
    name: string
    taskDefinitionKey: string
    processInstanceId: string
    processDefinitionId: string
    processDefKey: string
    createTime: string
  }
}

/** A step that an officer has taken. */
export interface DoneTask {
  id: string
  taskDefinitionKey: string
  processInstanceId: string
  processDefinitionId: string
  processDefinitionName: string
  endTime: string
  vars: TodoTask['vars']
  status: string
  /** The officer may still take this step back. */
  back: boolean
  /** Where the process waits now; missing once it has ended. */
  currentTask?: { id: string; taskDefinitionKey: string }
}

export interface BegunProcess {
  processInstanceId: string
  processDefinitionId: string
  processDefinitionName: string
  startTime: string
  /** Missing while it runs. */
  endTime?: string
  /** The step at which it waits. Some answers name the step only in `task`. */
  taskName?: string
  status: string
  /** The reader began it himself, and may still withdraw it. */
  back: boolean
  vars: TodoTask['vars']
  task?: { id: string; taskDefinitionKey: string; name?: string }
}

export interface ProcessDefinition {
  id: string
  key: string
  name: string
}

/**
 * What the page of a task needs to show the task's form. Before a process begins, only its kind and its form are known.
 */
interface TaskDef {
  formType: string
  formUrl: string
  procDefKey: string
  procInsId: string
  procDefId: string
  businessId: string
  taskDefKey: string
  taskId: string
  category: string
  /** Who takes the next step. If it is empty or names several, joined by ",", he is still to be chosen. */
  userId: string
  /** The next step; empty if none follows. */
  nextTaskDefKey: string
}

export interface FlowButton {
  code: string
  name: string
  /** "0" shows it. */
  isHide: string
}

/** One step of an approval that has been taken or waits. */
export interface HistoricTask {
  histIns: { activityId: string; activityName: string; startTime: string; endTime: string }
  assigneeName: string
  comment: { status: string; message: string }
  durationTime: string
}

export interface Opinion {
  message: string
  /** The code of the button that was pressed. `status` is its name. */
  type: string
  status: string
  /** Always empty. */
  userIds: string
  /** Always empty. */
  assignee: string
  /** The day of the approval, as "2025年05月03日". */
  auditTime: string
}

interface Audit {
  taskId: string
  /** The next step if the officer chose it, else empty. */
  taskDefKey: string
  procInsId: string
  procDefId: string
  vars?: Record<string, unknown>
  comment: Opinion
  /** Always empty. */
  assignee: string
  /** Who takes the next step, joined by ",". */
  userId: string
  /** The next step if the process had settled it, else empty. */
  nextTaskDefKey: string
}

/**
 * Two fields for each kind of opinion on a card: `Field` holds all opinions as HTML, and the one with "New" behind its
 * name sends the officer's own.
 */
type Opinions<Field extends string> = Record<Field | `${Field}New`, string>

/** The card of an office process, which passes from hand to hand. */
interface OfficeCard extends Opinions<'mainOpinions' | 'slaveOpinions'> {
  /** Empty while it is new. */
  id: string
  /** Addresses of its files, joined by ",". */
  attachment: string
  /** The step at which it is written; empty before the process begins. */
  taskDefKey: string
  procInsId: string
  taskId?: string
}

/** The lines for those who deal with a call or a paper that came in. */
interface Handling extends Opinions<'officeOpinions' | 'departmentOpinions'> {
  receiveDate: string
  dealwith: string
  dealwithAttachment: string
}

/** The card that notes a telephone call. */
export interface CallCard extends OfficeCard, Handling {
  takeNotesUser: string
  /** The value of its entry in the dictionary. */
  receiveCallType: string | number
  receiveCallInfo: string
}

/** The card of a paper that goes out. */
export interface PostCard extends OfficeCard, Opinions<'officeOpinion' | 'lawOpinion'> {
  fileTitle: string
  postFontSize: string
  postDate: string
  lordSent: string
  copySent: string
  /**
   * The level of secrecy, as its place in the dictionary, counted from 1. Empty until the officer picks something, and
   * 0 if he picks no level.
   */
  confidential: number | ''
  openForm: string
  hostDept: string
  drafter: string
  reviewer: string
  printNumber: string
}

/** The card of a paper that came in. */
export interface ReadCard extends OfficeCard, Handling {
  sourceOffice: string
  fileNumber: string
  confidential: number | ''
  fileTitle: string
  remark: string
}

export interface SavedCard {
  businessTable: string
  businessId: string
}

export interface SealRequest {
  writId: string
  writCode: string
  /** 1 approval first, 2 seal at once, 3 requested without that choice. */
  examineType: number
  /** The id of the case: `gpId` of an investigation, `simpleId` of a fine on the spot. The other one is empty. */
  gpId: string
  simpleId: string
}

/** The request for a seal, as the officer who approves it sees it. */
export interface SealExamination extends SealRequest {
  id: string
  /** Not empty once the paper is sealed. */
  companySign: string
  filePath: string
}

export interface ProcessStart {
  procDefKey: string
  businessTable: string
  businessId: string
  title: string
  examineType?: number
  [variable: string]: unknown
}

interface Candidate {
  id: string
  name: string
}

/** A step that can follow. */
export interface NextNode {
  id: string
  name: string
  /** Its people can be chosen by groups. */
  isShow?: boolean
}

/** The officer's tasks and processes that match a search: the first rows of each list, with its total. */
interface WorkSearchResult {
  todoPage: Page<TodoTask>
  historicPage: Page<DoneTask>
  myApplyedPage: Page<BegunProcess>
}

interface TitleAndDays extends PageQuery {
  title: string
  /** First and last day, both with the time 00:00:00; empty for no limit. The last day is searched whole. */
  beginDate: string
  endDate: string
}

const TASK = FLOW_PATH + '/app/flowable/task/'
const PROCESS = FLOW_PATH + '/app/flowable/process/'
const SEAL = LAW_PATH + '/app/process/signature/processElectronicSignatureExamine/'
const CALL_CARD = LAW_PATH + '/app/process/processReceiveCallCard/'
const POST_CARD = LAW_PATH + '/app/process/postCard/'
const READ_CARD = LAW_PATH + '/app/process/processFileReadCard/'
const OPINION = LAW_PATH + '/app/opinion/template/'
/** The answer comes without an envelope. */
const bare = { answer: 'bare' } as const
/** The answer's fields stand beside its `code`, not under `data`. */
const flat = { answer: 'flat' } as const
/** The answer may be anything: if it is no refusal, the operation has succeeded. */
const anyForm = { answer: 'anyForm' } as const

export const processApi = {
  todo: get<{ title: string; current?: number; size?: number }, Page<TodoTask>>(TASK + 'todo', bare),
  historic: get<TitleAndDays, Page<DoneTask>>(TASK + 'historic', bare),
  myApplyed: get<TitleAndDays, Page<BegunProcess>>(TASK + 'myApplyed', bare),
  /** The processes that were begun in the officer's unit; `year` and `month` stay empty. */
  AllApplyed: get<
    TitleAndDays & { procDefKey: string; applyUser: string; year: string; month: string },
    Page<BegunProcess>
  >(TASK + 'AllApplyed', bare),
  searchList: get<{ searchKey: string; beginDate: string; endDate: string }, WorkSearchResult>(
    TASK + 'list',
    {
      history: 'flowableTask',
    },
  ),
  /** Suggests titles. `type`: 0 all, 1 waiting tasks, 2 finished ones, 3 processes that the officer has begun. */
  link: get<{ searchKey: string; type: number }, Suggestion[]>(TASK + 'link'),
  /** The kinds of processes to begin. `verifyProcessAuditor` tells whether the officer may begin one. */
  list: get<{ category: string; name: string }, Page<ProcessDefinition>>(PROCESS + 'list', bare),
  /** Also marks the officer's task as read. With the `status` "start" it describes a process that is still to begin. */
  getTaskDef: get<
    {
      taskId?: string
      taskName?: string
      taskDefKey?: string
      procInsId?: string
      procDefId: string
      procDefKey?: string
      status?: string
    },
    TaskDef
  >(TASK + 'getTaskDef', bare),
  /**
   * Which fields of a form may be written at a step; nothing where none may. Here `taskId` is the key of the step, and
   * `processId` the key of the kind of process.
   */
  canWrite: get<{ taskId: string; processId: string }, Record<string, boolean> | undefined>(
    LAW_PATH + '/app/process/permissions/list',
  ),
  /** `processDefId` is the key of the kind of process, and `taskDefId` the key of the step. */
  queryByDefIdAndTaskId: get<{ processDefId: string; taskDefId: string }, { flowButtonList: FlowButton[] }>(
    FLOW_PATH + '/app/extension/taskDefExtension/queryByDefIdAndTaskId',
    bare,
  ),
  /** The steps that were taken or wait, by their process, or by the document (`writId`) that it was to seal. */
  historicTaskList: get<{ writId?: string; procInsId?: string }, HistoricTask[]>(
    TASK + 'historicTaskList',
    bare,
  ),
  /**
   * The steps that follow a task, each with the officers who may take it, as the page of the task shows them. Where the
   * officer chooses the next step and its people, they come from `nextNodes` and `nextNodesUser`.
   */
  nextNodesInfo: get<{ taskId: string }, { name: string; candidateUsers: Candidate[] }[]>(
    TASK + 'nextNodesInfo',
  ),
  /** Once the task no longer waits for this officer: false, the text "false", or nothing. Until then anything else. */
  getTaskNodeStatus: get<{ taskId: string }, unknown>(TASK + 'getTaskNodeStatus'),
  /** The kinds of work, by the key of their process. */
  listAll: get<void, { label: string; value: string }[]>(PROCESS + 'listAll'),
  /** Refuses with the reason where the officer can't begin such a process. */
  verifyProcessAuditor: get<{ procDefId?: string; proDefKey?: string }, void>(
    PROCESS + 'verifyProcessAuditor',
  ),
  start: post<ProcessStart, void>(TASK + 'start', anyForm),
  audit: postForm<Audit, void>(TASK + 'audit', anyForm),
  /** Reports the officer's own part of a work plan as done. `taskDefKey` is his own step here, not the next one. */
  workPlanAudit: post<Omit<Audit, 'userId' | 'nextTaskDefKey' | 'vars'>, void>(
    TASK + 'workPlanAudit',
    anyForm,
  ),
  /** The steps to which a process can be given back. It changes nothing. */
  backNodes: put<{ taskId: string }, { taskName: string; taskDefKey: string; taskId: string }[]>(
    TASK + 'backNodes',
    bare,
  ),
  /** Gives a process back to one of these steps. */
  back: put<{ taskId: string; backTaskDefKey: string; message: string; type: string; status: string }, void>(
    TASK + 'back',
    anyForm,
  ),
  /** Asks colleagues to take the same step, too. */
  addSignTask: postForm<{ taskId: string; userIds: string; comment: string }, void>(
    TASK + 'addSignTask',
    anyForm,
  ),
  urge: getToChange<{ taskId: string; processInsId: string; taskDefKey: string }, void>(TASK + 'urge'),
  /** Withdraws a process that the officer has begun. */
  revokeProcIns: put<{ id: string }, void>(PROCESS + 'revokeProcIns', anyForm),
  /**
   * Takes back a step that the officer has taken: the fields with `preTask` name this step, those with `currentTask`
   * the one at which the process waits now.
   */
  HaveDoneRevoked: getToChange<
    {
      processInstanceId: string
      preTaskDefKey: string
      preTaskId: string
      currentTaskId?: string
      currentTaskDefKey?: string
    },
    void
  >(TASK + 'callback', anyForm),
  /** Takes a process off everybody's lists. If it still runs, it ends. */
  deleteProcessInstance: del<{ procInsId: string }, void>(PROCESS + 'deleteProcessInstance'),
  /** Ends a process with a refusal, which is `status` 7. */
  processStop: getToChange<{ id: string; message: string; status: number }, void>(PROCESS + 'stop', anyForm),
  /** The steps to which this officer can pass the process on. After the last step there are none. */
  nextNodes: get<{ taskId: string }, NextNode[]>(TASK + 'nextNodes'),
  nextNodesUser: get<PageQuery & { username: string; taskId: string; taskDefKey: string }, Page<Candidate>>(
    TASK + 'nextNodesUser',
  ),

  /** People of the unit or of a department, by name. */
  userList: get<
    PageQuery & {
      name: string
      loginName: string
      'companyDTO.id': string
      'officeDTO.id': string
      'tenantDTO.id': string
    },
    Page<Candidate>
  >(SYS_PATH + '/app/sys/user/process/list'),

  callQueryById: get<{ id: string }, CallCard>(CALL_CARD + 'queryById', bare),
  callSave: post<CallCard, SavedCard>(CALL_CARD + 'save', bare),
  /** This operation and the next are for the card of a paper that goes out. */
  queryById: get<{ id: string }, PostCard>(POST_CARD + 'queryById'),
  save: post<PostCard, SavedCard>(POST_CARD + 'save', flat),
  readQueryById: get<{ id: string }, ReadCard>(READ_CARD + 'queryById'),
  readSave: post<ReadCard, SavedCard>(READ_CARD + 'save', flat),

  /** The officer's own texts for opinions. */
  tempList: get<PageQuery, Page<{ id: string; content: string }>>(OPINION + 'list'),
  tempSave: post<{ content: string }, void>(OPINION + 'save'),
  deleteTemp: del<{ ids: string }, void>(OPINION + 'delete'),

  processEleSigExaSave: post<SealRequest, { businessId: string }>(SEAL + 'save', flat),
  /**
   * In spite of its name: whether the unit has a seal (`sign` 1 yes, 2 no), and the document's state (`examineStatus`,
   * as lists show it). Without a `writCode` the back end may answer nothing.
   */
  isExistHistoric: get<
    { writId: string; writCode: string },
    { sign: number; examineStatus: number } | undefined
  >(SEAL + 'isExistHistoric'),
  /** Whether a document waits for the approval of its seal. */
  isRunningProcess: get<{ writId: string; writCode: string }, boolean>(SEAL + 'isRunningProcess'),
  signQueryById: get<{ id: string }, SealExamination>(SEAL + 'queryById'),
  /**
   * Puts the unit's seal on a paper. `id` is the `businessId` that `processEleSigExaSave` answered. `revokeSeal` takes
   * the seal off.
   */
  sealStamp: getToChange<{ id: string }, void>(SEAL + 'sealStamp'),
  revokeSeal: getToChange<{ id: string }, void>(SEAL + 'revokeSeal'),
}
