import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { sheetOperations } from '@/api/approvalSheet'
import { documentApi } from '@/api/case/documentApi'
import { gpBasicApi, proofCaseApi } from '@/api/case/investigation'
import { proofEvidApi } from '@/api/case/preservation'
import { proofSamplingApi } from '@/api/case/sampling'
import { writOperations, type CaseWritGroup } from '@/api/caseWrit'
import { mailMessageApi } from '@/api/mailMessage'
import { REQUEST_NUMBER, type OperationInfo } from '@/api/operation'
import { processApi, type HistoricTask, type TodoTask } from '@/api/workflow'
import { sheetTable } from '@/rules/approvalSheets'
import { writPath } from '@/rules/caseWrits'
import { documentKinds, type DocumentKindName } from '@/rules/documentKinds'
import { COPY } from '@/rules/evidenceKinds'
import { officeCards, type CardName } from '@/rules/officeCards'
import { SEAL_PROCESS, SEAL_TABLE, sealModes, sealStates } from '@/rules/sealProcess'
import { resetCollections } from '../../server/collection'
import { storeFile } from '../../server/files'
import { createServer } from '../../server/server'
import { callsTo, readPaper, signIn } from '../../server/testing'
import { sheetsOfClosedCases } from '../case/countyCases'
import { approvedAt } from './engine'
import { sheetProcessKey } from './sheetProcesses'
import { sheetsOfCase } from './sheets'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)

/** A query for all tasks or processes. */
const everything = { title: '', beginDate: '', endDate: '' }
/**
 * An officer's yes to a task. `userId` names whom he chooses for the next step. This back end doesn't read the other
 * empty fields.
 */
const approvalOf = (taskId: string) => ({
  taskId,
  taskDefKey: '',
  procInsId: '',
  procDefId: '',
  assignee: '',
  userId: '',
  nextTaskDefKey: '',
  comment: {
    type: '_flow_agree',
    status: '同意',
    userIds: '',
    assignee: '',
    auditTime: '',
    message: '情况属实',
  },
})

/** The `status` that is sent with every refusal of a process. */
const REFUSED = 7

/** A signed-in officer: the function by which he calls operations. The number with which he signs in is also his id. */
type Officer = Awaited<ReturnType<typeof signIn>>
type WaitingTask = Pick<TodoTask['task'], 'id' | 'processInstanceId' | 'taskDefinitionKey'>

const tasksOf = async (officer: Officer, processId: string): Promise<WaitingTask[]> =>
  (await officer(processApi.todo, everything)).records
    .map((one: TodoTask) => one.task)
    .filter((task: WaitingTask) => task.processInstanceId === processId)

const sealProcess = { procDefKey: SEAL_PROCESS, businessTable: SEAL_TABLE }

it('a paper is sealed once, by the officer for whom its approval waits, and loses the seal when its text changes', async () => {
  const [officer, approver, other] = await Promise.all([1, 10, 2].map((one) => signIn(app, one)))
  const { data: voucher } = await officer(proofSamplingApi.save, { gpId: '1', objectName: '罗满仓' })
  const id = voucher.proofSamplingId
  const paper = { writId: id, writCode: 'gp_proof_sampling' }
  const request = { ...paper, examineType: sealModes.approved, gpId: '1', simpleId: '' }
  const { businessId } = await officer(processApi.processEleSigExaSave, request)
  const { businessId: secondRequestId } = await other(processApi.processEleSigExaSave, request)

  const start = { ...sealProcess, businessId, title: '抽样取证凭证' }
  expect(await officer(processApi.start, start)).toMatchObject({ code: 'S0000' })
  expect(await officer(processApi.start, start)).toMatchObject({ msg: '审批正在进行，请勿重复发起' })
  expect(await other(processApi.start, { ...start, businessId: secondRequestId })).toMatchObject({
    msg: '文书正在审批中',
  })
  // Nobody changes a paper, or deletes its case, while it is being approved.
  expect(await officer(proofSamplingApi.save, { proofSamplingId: id, objectName: '别人' })).toMatchObject({
    msg: '文书审批中，不能修改',
  })
  expect(await officer(proofCaseApi.gpProofListDel, { ids: '1' })).toMatchObject({
    code: 'A0508',
    msg: '存在审批中的文书，不能删除',
  })

  const [{ task }] = (await approver(processApi.todo, { title: '抽样取证' })).records
  expect(await other(processApi.sealStamp, { id: businessId })).toMatchObject({ msg: '当前待办工作已撤回' })
  await approver(processApi.sealStamp, { id: businessId })
  expect((await approver(processApi.signQueryById, { id: businessId })).data.companySign).not.toBe('')
  const approval = approvalOf(task.id)
  expect(await other(processApi.audit, approval)).toMatchObject({ msg: '任务不存在' })
  expect(await approver(processApi.audit, approval)).toMatchObject({ code: 'S0000' })
  expect(await approver(processApi.audit, approval)).toMatchObject({ msg: '当前工作已办理' })
  const secondStart = await other(processApi.start, { ...start, businessId: secondRequestId })
  expect(secondStart).toMatchObject({ msg: '文书已盖章，不能重复申请' })
  // `sign` 1: the unit has a seal.
  expect((await officer(processApi.isExistHistoric, paper)).data).toEqual({
    sign: 1,
    examineStatus: sealStates.sealed,
  })
  expect(await officer(processApi.historicTaskList, { writId: id })).toMatchObject([
    { comment: { status: '开始' } },
    { comment: { status: '同意' } },
  ])
  // The history is asked for by the document's id alone, so that a document of another kind must not have the same id.
  const { data: notice } = await officer(proofEvidApi.save, { gpId: '1' })
  expect(await officer(processApi.historicTaskList, { writId: notice.proofEvidId })).toEqual([])

  await officer(proofSamplingApi.save, { proofSamplingId: id, objectName: '别人' })
  expect((await officer(processApi.isExistHistoric, paper)).data.examineStatus).toBe(sealStates.none)
})

it('an approval that is sent twice counts once, and a start that is sent again after a refusal begins a new approval', async () => {
  const { call, tokenFor } = callsTo(app)
  const [officer, approver] = await Promise.all(['13800000001', '13800000010'].map(tokenFor))
  /** Sends a request with the same number each time, as a phone does until it gets an answer. */
  const resend = (operation: OperationInfo, params: object, token: string) =>
    call(operation, params, token, { [REQUEST_NUMBER]: '1' })
  const { data: voucher } = await call(proofSamplingApi.save, { gpId: '1' }, officer)
  const paper = { writId: voucher.proofSamplingId, writCode: 'gp_proof_sampling' }
  const request = { ...paper, examineType: sealModes.approved, gpId: '1', simpleId: '' }
  const { businessId } = await call(processApi.processEleSigExaSave, request, officer)
  const start = { ...sealProcess, businessId, title: '抽样取证凭证' }
  const waitingTask = async () =>
    (await call(processApi.todo, { title: start.title }, approver)).records[0]?.task as
      WaitingTask | undefined

  await resend(processApi.start, start, officer)
  const refusal = { id: (await waitingTask())!.processInstanceId, message: '', status: REFUSED }
  await call(processApi.processStop, refusal, approver)
  expect(await waitingTask()).toBeUndefined()
  await resend(processApi.start, start, officer)
  const { id: taskId, processInstanceId: procInsId } = (await waitingTask())!
  const approval = approvalOf(taskId)
  await call(processApi.sealStamp, { id: businessId }, approver)
  await resend(processApi.audit, approval, approver)
  // The officer takes the finished process off the lists. This changes the approver's task, too, but doesn't make the
  // back end forget that the approver has approved.
  await resend(processApi.deleteProcessInstance, { procInsId }, officer)
  expect(await resend(processApi.audit, approval, approver)).toMatchObject({ code: 'S0000' })
})

/** The sheet of process 3, with which a case is filed. Its steps are the division (officer 1) and the head (10). */
const sheet = { sheet: 'processGpFiling', id: '3' }
/** What is sent with each opinion on that sheet. This back end reads neither `buttonStatus` nor `isInitiator`. */
const opinionOnSheet = { ...sheet, buttonStatus: 1, isInitiator: 2 }
const toHead = { userId: '10', nextTaskDefKey: 'head' }

it('a sheet shows the opinions of all who sign a step, until one of them takes his back or the process is returned', async () => {
  const [first, coSigner, head, starter] = await Promise.all([1, 3, 10, 9].map((one) => signIn(app, one)))
  const procInsId = '3'
  const readSheet = async () => (await head(sheetOperations.queryById, sheet)).data

  // An officer writes only the opinion of the step that waits for him, in letters that can be printed, and with a day
  // between the start of the approval and today.
  const [task] = await tasksOf(first, procInsId)
  expect(await first(sheetOperations.opinionUpdate, { ...opinionOnSheet, officeOpinion: '同意' })).toEqual({
    status: 403,
  })
  const divisionOpinion = { ...opinionOnSheet, organizationOpinion: '同意' }
  expect(await head(sheetOperations.opinionUpdate, divisionOpinion)).toMatchObject({
    msg: '当前待办工作已撤回',
  })
  const unprintable = { ...opinionOnSheet, organizationOpinion: '同意👍' }
  expect(await first(sheetOperations.opinionUpdate, unprintable)).toMatchObject({
    msg: '“👍”无法打印，请更换后再提交',
  })
  for (const organizationTime of ['2020年01月01日', '2099年01月01日'])
    expect(
      await first(sheetOperations.opinionUpdate, { ...divisionOpinion, organizationTime }),
    ).toMatchObject({
      msg: '审批时间有误',
    })

  // The first officer asks a colleague to sign his step too. The sheet goes on to the head when both have signed.
  await first(processApi.addSignTask, { taskId: task.id, userIds: '3', comment: '请核对数量' })
  const [coSignersTask] = await tasksOf(coSigner, procInsId)
  // Only the first officer chooses who is next.
  expect((await coSigner(processApi.nextNodes, { taskId: coSignersTask.id })).data).toEqual([])
  await first(sheetOperations.opinionUpdate, { ...opinionOnSheet, organizationOpinion: '有误' })
  await first(sheetOperations.opinionUpdate, { ...opinionOnSheet, organizationOpinion: '<b>情况属实</b>' })
  await first(processApi.audit, { ...approvalOf(task.id), ...toHead })
  expect(await tasksOf(head, procInsId)).toEqual([])
  await coSigner(sheetOperations.opinionUpdate, { ...opinionOnSheet, organizationOpinion: '程序合法' })
  // That the co-signer names officer 15 as the next one is ignored.
  await coSigner(processApi.audit, { ...approvalOf(coSignersTask.id), userId: '15' })
  const [headsTask] = await tasksOf(head, procInsId)
  const paper = await readPaper((await readSheet()).filePath)
  expect(paper.text).toContain('陈立农：<b>情况属实</b>吴建田：程序合法')
  expect(paper.text).not.toContain('有误')
  // The co-signer's account has no signature.
  expect(paper.pictures).toBe(1)
  expect(await first(processApi.historicTaskList, { procInsId })).toContainEqual(
    expect.objectContaining({ assigneeName: '陈立农', comment: { status: '加签', message: '请核对数量' } }),
  )

  // The first officer takes his step back, and with it what the head has written already.
  await head(sheetOperations.opinionUpdate, { ...opinionOnSheet, officeOpinion: '同意' })
  const step = { processInstanceId: procInsId, preTaskDefKey: 'division' }
  expect(await first(processApi.HaveDoneRevoked, { ...step, preTaskId: task.id })).toMatchObject({
    code: 'S0000',
  })
  expect(await tasksOf(head, procInsId)).toEqual([])
  // Only the co-signer's opinion is left. The sheet names him, because his account has no signature to stand beside it.
  expect(await readSheet()).toMatchObject({ organizationOpinion: '吴建田：程序合法', officeOpinion: null })
  const [takenBackTask] = await tasksOf(first, procInsId)
  await first(sheetOperations.opinionUpdate, { ...opinionOnSheet, organizationOpinion: '属实' })
  await first(processApi.audit, { ...approvalOf(takenBackTask.id), ...toHead })

  // The head returns the sheet to the first officer. This can't be taken back, and removes the opinions of that step.
  const [headsNewTask] = await tasksOf(head, procInsId)
  expect(headsNewTask.id).not.toBe(headsTask.id)
  const [startStep, divisionStep] = await head(processApi.backNodes, { taskId: headsNewTask.id })
  expect([startStep, divisionStep]).toMatchObject([
    { taskName: '发起申请' },
    { taskName: '执法机构负责人审批' },
  ])
  const back = { message: '补充证据', type: '', status: '' }
  await head(processApi.back, { ...back, taskId: headsNewTask.id, backTaskDefKey: divisionStep.taskDefKey })
  const headsStep = { ...step, preTaskDefKey: 'head', preTaskId: headsNewTask.id }
  expect(await head(processApi.HaveDoneRevoked, headsStep)).toMatchObject({ msg: '下一步已处理，不能撤销' })
  expect((await readSheet()).organizationOpinion).toBeNull()

  // Returned to its starter, who has no form to correct, the process ends as refused, and he gets a message.
  const [returnedTask] = await tasksOf(first, procInsId)
  await first(processApi.back, { ...back, taskId: returnedTask.id, backTaskDefKey: 'start' })
  const [message] = (await starter(mailMessageApi.getMessageList, { current: 1, size: 1 })).data.records
  expect(message).toMatchObject({ messageTitle: expect.stringMatching(/^已退回：/), messageStatus: 0 })
  const { records } = await starter(processApi.myApplyed, everything)
  expect(records).toContainEqual(
    expect.objectContaining({ processInstanceId: procInsId, status: '审核驳回', back: false }),
  )
})

it('a co-signer who takes his approval back is still a co-signer, and the history says only once that he was asked', async () => {
  const [approver, coSigner] = await Promise.all([1, 3].map((one) => signIn(app, one)))
  const procInsId = '3'
  const [task] = await tasksOf(approver, procInsId)
  await approver(processApi.addSignTask, { taskId: task.id, userIds: '3', comment: '请核对数量' })
  const [{ id: preTaskId }] = await tasksOf(coSigner, procInsId)
  await coSigner(processApi.audit, approvalOf(preTaskId))
  const step = { processInstanceId: procInsId, preTaskDefKey: 'division' }
  await coSigner(processApi.HaveDoneRevoked, { ...step, preTaskId })
  const [newTask] = await tasksOf(coSigner, procInsId)
  // A co-signer has no next step to choose.
  expect((await coSigner(processApi.nextNodes, { taskId: newTask.id })).data).toEqual([])
  const history: HistoricTask[] = await approver(processApi.historicTaskList, { procInsId })
  const states = history.map((one) => one.comment.status)
  expect(states).toEqual(['开始', '等待审核', '加签', '撤销流程', '等待审核'])
})

it('the officer who began an approval gets a message when it is refused', async () => {
  const [approver, starter] = await Promise.all([1, 9].map((one) => signIn(app, one)))
  expect(
    await approver(processApi.processStop, { id: '1', message: '证据不足', status: REFUSED }),
  ).toMatchObject({
    code: 'S0000',
  })
  const [message] = (await starter(mailMessageApi.getMessageList, { current: 1, size: 1 })).data.records
  expect(message).toMatchObject({ messageTitle: expect.stringMatching(/^已拒绝：/), messageStatus: 0 })
})

it('an approved sheet can’t be sent for approval again, and stays approved when its process is removed', async () => {
  const [officer, overseer, other, head] = await Promise.all([1, 5, 3, 10].map((one) => signIn(app, one)))
  const sheetProcess = {
    procDefKey: sheetProcessKey('gp_filing'),
    businessTable: sheetTable('gp_filing'),
    businessId: '1',
  }
  const [task] = await tasksOf(officer, '1')
  await officer(sheetOperations.opinionUpdate, { ...opinionOnSheet, id: '1', organizationOpinion: '属实' })
  await officer(processApi.audit, { ...approvalOf(task.id), ...toHead })
  await head(processApi.audit, approvalOf((await tasksOf(head, '1'))[0].id))

  expect(await officer(processApi.start, { ...sheetProcess, title: '立案' })).toMatchObject({
    msg: '审批已通过，不能重复发起',
  })
  expect(await other(processApi.start, { ...sheetProcess, title: '立案' })).toEqual({ status: 403 })
  // Only its starter and overseers may remove a process.
  expect(await other(processApi.deleteProcessInstance, { procInsId: '1' })).toMatchObject({ msg: '没有权限' })
  expect(await overseer(processApi.deleteProcessInstance, { procInsId: '1' })).toMatchObject({
    code: 'S0000',
  })
  const query = { ...everything, procDefKey: '', applyUser: '', year: '', month: '' }
  const processes = (await overseer(processApi.AllApplyed, query)).records
  expect(processes.map((one: { processInstanceId: string }) => one.processInstanceId)).not.toContain('1')
  expect(approvedAt(sheetProcess.businessTable, '1')).toBeTruthy()
  expect((await officer(sheetOperations.queryById, { ...sheet, id: '1' })).data.organizationOpinion).toBe(
    '属实',
  )
})

/** A card with all its fields empty. For an opinion it has a second field, which takes what the officer writes now. */
function blankCard(name: CardName) {
  const card: Record<string, string> = { id: '', taskDefKey: '', procInsId: '' }
  for (const { field, kind } of officeCards[name].lines) {
    card[field] = ''
    if (kind === 'opinion') card[`${field}New`] = ''
  }
  return card
}
const blankCall = blankCard('call')

it('two officers who take a step together each choose who is next, and a return comes back to both', async () => {
  const [clerk, reviewer, first, second] = await Promise.all([1, 2, 3, 5].map((id) => signIn(app, id)))
  const card = await clerk(processApi.save, { ...blankCard('post'), fileTitle: '通知' })
  await clerk(processApi.start, { ...card, procDefKey: 'Process_office_post', title: '通知' })
  const [{ task }] = (await reviewer(processApi.todo, { title: '通知' })).records
  const taskOf = async (officer: Officer) => (await tasksOf(officer, task.processInstanceId))[0]
  // Two officers take the next step, "office". The first names the reviewer as the deputy who follows, and the second
  // names officer 9.
  await reviewer(processApi.audit, { ...approvalOf(task.id), userId: '3,5' })
  const firstsTask = await taskOf(first)
  await first(processApi.audit, { ...approvalOf(firstsTask.id), userId: '2' })
  await second(processApi.audit, { ...approvalOf((await taskOf(second)).id), userId: '9' })
  // The reviewer is also one of the two deputies.
  const deputy = reviewer
  const otherDeputy = await signIn(app, 9)
  expect(await taskOf(deputy)).toMatchObject({ taskDefinitionKey: 'deputy' })
  expect(await taskOf(otherDeputy)).toMatchObject({ taskDefinitionKey: 'deputy' })

  // A deputy and an officer of the office take their approvals back, and the latter approves again. The choice of the
  // other officer of the office still counts.
  const approvedTask = await taskOf(deputy)
  await deputy(processApi.audit, approvalOf(approvedTask.id))
  const takeBack = (officer: Officer, preTaskId: string) =>
    officer(processApi.HaveDoneRevoked, {
      processInstanceId: task.processInstanceId,
      preTaskDefKey: '',
      preTaskId,
    })
  await takeBack(deputy, approvedTask.id)
  expect(await takeBack(first, firstsTask.id)).toMatchObject({ code: 'S0000' })
  await first(processApi.audit, { ...approvalOf((await taskOf(first)).id), userId: '2' })
  expect(await taskOf(otherDeputy)).toMatchObject({ taskDefinitionKey: 'deputy' })

  const deputysTask = await taskOf(deputy)
  const back = { message: '', type: '', status: '' }
  await deputy(processApi.back, { ...back, taskId: deputysTask.id, backTaskDefKey: 'office' })
  for (const officer of [first, second])
    expect(await taskOf(officer)).toMatchObject({ taskDefinitionKey: 'office' })
})

it('an officer may take his approval back once the officer of the next step has taken his back, too', async () => {
  const [clerk, reviewer, office] = await Promise.all([1, 2, 5].map((id) => signIn(app, id)))
  const card = await clerk(processApi.save, { ...blankCard('post'), fileTitle: '通知' })
  await clerk(processApi.start, { ...card, procDefKey: 'Process_office_post', title: '通知' })
  const [{ task }] = (await reviewer(processApi.todo, { title: '通知' })).records
  const { processInstanceId } = task
  await reviewer(processApi.audit, { ...approvalOf(task.id), userId: '5' })
  const [officesTask] = await tasksOf(office, processInstanceId)
  await office(processApi.audit, approvalOf(officesTask.id))

  const reviewersStep = { processInstanceId, preTaskDefKey: 'law', preTaskId: task.id }
  expect(await reviewer(processApi.HaveDoneRevoked, reviewersStep)).toMatchObject({
    msg: '下一步已处理，不能撤销',
  })
  const officesStep = { processInstanceId, preTaskDefKey: 'office', preTaskId: officesTask.id }
  for (const [officer, step] of [
    [office, officesStep],
    [reviewer, reviewersStep],
  ] as const)
    expect(await officer(processApi.HaveDoneRevoked, step)).toMatchObject({ code: 'S0000' })
})

it('each step adds its opinion to a card; its writer corrects the card when it is returned to him', async () => {
  const [clerk, office, other] = await Promise.all([1, 2, 5].map((one) => signIn(app, one)))
  const attachment = ['甲,乙.pdf', '丙.pdf'].map((name) => storeFile(Buffer.from('%PDF'), name)).join()
  const card = { ...blankCall, receiveCallInfo: '来电', attachment }
  const { businessId: id, businessTable } = await clerk(processApi.callSave, card)
  const start = { procDefKey: 'Process_office_call', businessTable, businessId: id, title: '来电' }
  await clerk(processApi.start, start)
  const [{ task }] = (await office(processApi.todo, { title: '来电' })).records
  const processId = task.processInstanceId
  const read = () => clerk(processApi.callQueryById, { id })

  // The office may only write its opinion, and replaces it when it saves again.
  const entry = {
    ...blankCall,
    id,
    taskId: task.id,
    officeOpinionsNew: '<div>核实</div>',
    receiveCallInfo: '改',
  }
  expect(await other(processApi.callSave, entry)).toMatchObject({ msg: '当前待办工作已撤回' })
  await office(processApi.callSave, entry)
  await office(processApi.callSave, { ...entry, officeOpinionsNew: '<div>已核实</div>' })
  expect(await read()).toMatchObject({
    receiveCallInfo: '来电',
    attachment,
    officeOpinions: '<div>已核实</div>',
  })

  // The office sends its opinion to the co-signer as a message. Others have read that opinion now, so a later one is
  // added to it. Without a message, the later one would replace it.
  await office(processApi.addSignTask, { taskId: task.id, userIds: '9', comment: '已核实' })
  await office(processApi.callSave, { ...entry, officeOpinionsNew: '<div>同意</div>' })
  expect((await read()).officeOpinions).toBe('<div>已核实</div><div>同意</div>')

  // If the office takes its step back, it begins without an opinion again.
  await office(processApi.audit, { ...approvalOf(task.id), userId: '5' })
  await office(processApi.HaveDoneRevoked, {
    processInstanceId: processId,
    preTaskDefKey: 'office',
    preTaskId: task.id,
  })
  expect((await read()).officeOpinions || '').toBe('')

  const [takenBackTask] = await tasksOf(office, processId)
  await office(processApi.back, {
    taskId: takenBackTask.id,
    backTaskDefKey: 'start',
    message: '',
    type: '',
    status: '',
  })
  const [writersTask] = await tasksOf(clerk, processId)
  await clerk(processApi.callSave, { ...card, id, taskId: writersTask.id, receiveCallInfo: '来电，已更正' })
  await clerk(processApi.audit, approvalOf(writersTask.id))
  expect(await tasksOf(office, processId)).toHaveLength(1)
  expect((await read()).receiveCallInfo).toBe('来电，已更正')
})

it('a co-signer may replace his opinion on a card until he himself has approved', async () => {
  const [clerk, office, coSigner] = await Promise.all([1, 2, 9].map((one) => signIn(app, one)))
  const { businessId: id, businessTable } = await clerk(processApi.callSave, blankCall)
  const title = '加签'
  await clerk(processApi.start, { procDefKey: 'Process_office_call', businessTable, businessId: id, title })
  const [{ task }] = (await office(processApi.todo, { title })).records
  await office(processApi.addSignTask, { taskId: task.id, userIds: '9', comment: '' })
  const write = (officer: Officer, text: string) =>
    officer(processApi.callSave, { ...blankCall, id, officeOpinionsNew: `<p>${text}</p>` })
  await write(coSigner, '有误')
  await write(office, '核实')
  await office(processApi.audit, { ...approvalOf(task.id), userId: '5' })
  await write(coSigner, '属实')
  const { officeOpinions } = await clerk(processApi.callQueryById, { id })
  expect(officeOpinions).toBe('<p>核实</p><p>属实</p>')
})

it('a case with approval sheets can’t be deleted, only its other documents can', async () => {
  const officer = await signIn(app, 1)
  await officer(proofSamplingApi.save, { gpId: '1', objectName: '罗满仓' })
  const countDocuments = async () => (await officer(proofCaseApi.proofStatistics, { gpId: '1' })).data
  const countsBefore = await countDocuments()
  // A case with approval sheets is refused. If the officer agrees (`verifyElseWrit` 0), only its other documents go.
  expect(await officer(proofCaseApi.gpProofListDel, { ids: '1' })).toMatchObject({ code: 'A1007' })
  expect(await countDocuments()).toEqual(countsBefore)
  const emptied = await officer(proofCaseApi.gpProofListDel, { ids: '1', verifyElseWrit: 0 })
  expect(emptied).toMatchObject({ code: 'S0000' })
  expect(await countDocuments()).not.toEqual(countsBefore)
  expect(await officer(sheetOperations.queryById, { sheet: 'processGpFiling', id: '1' })).toMatchObject({
    code: 'S0000',
  })
})

it('an officer can’t send for approval what another unit has written', async () => {
  const [officer, stranger] = await Promise.all([1, 30].map((one) => signIn(app, one)))
  const card = await officer(processApi.callSave, { ...blankCall, receiveCallInfo: '来电' })
  const [{ code, id }] = sheetsOfClosedCases()
  for (const foreignProcess of [
    { procDefKey: 'Process_office_call', businessTable: card.businessTable, businessId: card.businessId },
    { procDefKey: sheetProcessKey(code), businessTable: sheetTable(code), businessId: id },
    { procDefKey: 'Process_1687660983001', businessTable: 'process_work_plan', businessId: '1' },
  ])
    expect(await stranger(processApi.start, { ...foreignProcess, title: '别人的' })).toEqual({ status: 403 })
  expect((await stranger(processApi.myApplyed, everything)).records).toEqual([])
})

/** Sends a case to its approvers, as the desktop does. Answers the page that the desktop shows then. */
async function beginAtDesktop(sheet: Record<string, string>) {
  const payload = new URLSearchParams(sheet).toString()
  const headers = { 'content-type': 'application/x-www-form-urlencoded' }
  return (await app.inject({ method: 'POST', url: '/stand-in/approvals', headers, payload })).body
}

it('a sheet says nothing about a party that its case lacks, and names its reviewer if it has no place for his signature', async () => {
  const [officer, reviewer] = await Promise.all([1, 2].map((one) => signIn(app, one)))
  const { data } = await officer(gpBasicApi.gpProofSave, { lawTypeCode: 'ZZ' })
  const caseId = { gpId: String(data.gpId) }
  /** The text of the case's newest sheet. */
  const textOf = async (sheet: string) => {
    const { id } = sheetsOfCase(caseId.gpId).at(-1)!
    return (await readPaper((await reviewer(sheetOperations.queryById, { sheet, id })).data.filePath)).text
  }
  await beginAtDesktop({ ...caseId, code: 'gp_filing' })
  expect(await textOf('processGpFiling')).not.toContain('涉嫌')

  await officer(gpBasicApi.updateCaseName, {
    ...caseId,
    basicId: '',
    lawTypeCode: 'ZZ',
    caseName: '春雷一号案',
  })
  await beginAtDesktop({ ...caseId, code: 'gp_legal_examine' })
  const review = {
    ...opinionOnSheet,
    sheet: 'processGpLegalExamine',
    id: sheetsOfCase(caseId.gpId).at(-1)!.id,
  }
  await reviewer(sheetOperations.opinionUpdate, { ...review, legalOpinion: '程序合法' })
  expect(await textOf(review.sheet)).toMatch(/春雷一号案.*周晓禾：程序合法/s)
})

it('a sheet that could not be printed is refused before anybody has to approve it', async () => {
  const begin = (briefcase: string) => beginAtDesktop({ code: 'gp_filing', gpId: '1', briefcase })
  const officer = await signIn(app, 2)
  const countTasks = async () => (await officer(processApi.todo, everything)).total
  const countBefore = await countTasks()
  expect(await begin('销售假种子👍')).toContain('“👍”无法打印')
  expect(await begin('长'.repeat(100_000))).toContain('文书内容过长')
  expect(await countTasks()).toBe(countBefore)
  expect(await begin('销售假种子')).toContain('已发起审批')
  expect(await countTasks()).toBe(countBefore + 1)
})

it('an officer who approves a case can open its papers; a piece of evidence that is a copy is shown by its own file', async () => {
  const officer = await signIn(app, 1)
  const images = storeFile(Buffer.from('%PDF'), '合同.pdf')
  const requiredFields: Partial<Record<DocumentKindName, object>> = {
    extractionSheet: { type: COPY, typeName: '合同', images },
    goodsList: {
      type: 1,
      num: '7',
      gpGoodsDetailList: [{ name: '东仓库' }],
      gpGoodsLawUserList: [{ userId: '1' }, { userId: '2' }],
    },
    sealDecision: {
      caseNo: { lawArea: '青', lawUnit: '农', lawType: '种子', lawBehaviour: '封', year: '2026', no: '70' },
    },
  }
  // Those who approve don't see documents of the kinds `photocopy` and `photocopies`.
  const kinds = (Object.keys(documentKinds) as DocumentKindName[]).filter((name) => !/photocop/.test(name))
  for (const name of kinds)
    expect(await officer(documentApi(name).save, { gpId: '1', ...requiredFields[name] })).toMatchObject({
      code: 'S0000',
    })

  const approver = await signIn(app, 10)
  const groups: CaseWritGroup[] = (await approver(writOperations.signatureExamineGpList, { gpId: '1' })).data
  const writs = groups.flatMap(
    ({ writList, ...group }) => writList?.map((one) => ({ ...group, ...one })) ?? [],
  )
  expect(writs).toHaveLength(kinds.length)
  expect(writs).toContainEqual(expect.objectContaining({ valueOne: '合同', valueTwo: '', image: images }))
  expect(writs).toContainEqual(expect.objectContaining({ valueOne: '场所清单', valueTwo: '7' }))
  expect(writs).toContainEqual(expect.objectContaining({ valueOne: '青农（种子）封〔2026〕70号' }))
  expect(groups[0].name).toBe('立案审批表（2026年12月10日）')
  for (const { code, writId: id } of writs)
    expect(
      await approver(writOperations.make, { ...writPath(code), gpId: '1', id, format: '1' }),
    ).toMatchObject({
      code: 'S0000',
    })
})
