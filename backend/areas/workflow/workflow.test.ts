import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { proofSamplingApi } from '@/api/case/sampling'
import { processApi } from '@/api/workflow'
import { resetCollections } from '../../server/collection'
import { createServer } from '../../server/server'
import { signIn } from '../../server/testing'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)

const said = (taskId: string) => ({
  taskId,
  taskDefKey: '',
  procInsId: '',
  procDefId: '',
  assignee: '',
  userId: '',
  nextTaskDefKey: '',
  comment: { message: '情况属实', type: '_flow_agree', status: '同意' },
})

const SEAL = { procDefKey: 'Process_1728958027612', businessTable: 'process_electronic_signature_examine' }

it('a seal is asked for, put on by who has the approval in hand, and stays with the paper', async () => {
  const [officer, approver, other] = await Promise.all([1, 10, 2].map((one) => signIn(app, one)))
  const { data: voucher } = await officer(proofSamplingApi.save, { gpId: '1', objectName: '罗满仓' })
  const id = voucher.proofSamplingId
  const about = { writId: id, writCode: 'gp_proof_sampling' }
  const { businessId } = await officer(processApi.processEleSigExaSave, {
    ...about,
    examineType: 1,
    gpId: '1',
    simpleId: '',
  })
  const start = { ...SEAL, businessId, title: '抽样取证凭证' }
  expect(await officer(processApi.start, start)).toMatchObject({ code: 'S0000' })
  expect(await officer(processApi.start, start)).toMatchObject({ msg: '审批正在进行，请勿重复发起' })
  // What is being approved stays as it is.
  expect(await officer(proofSamplingApi.save, { proofSamplingId: id, objectName: '别人' })).toMatchObject({
    msg: '文书审批中，不能修改',
  })

  const [task] = (await approver(processApi.todo, { title: '抽样取证' })).records
  const taskId = task.task.id
  expect(await other(processApi.sealStamp, { id: businessId })).toMatchObject({ msg: '当前待办工作已撤回' })
  await approver(processApi.sealStamp, { id: businessId })
  expect((await approver(processApi.signQueryById, { id: businessId })).data.companySign).not.toBe('')
  const audit = said(taskId)
  expect(await other(processApi.audit, audit)).toMatchObject({ msg: '任务不存在' })
  expect(await approver(processApi.audit, audit)).toMatchObject({ code: 'S0000' })
  expect(await approver(processApi.audit, audit)).toMatchObject({ msg: '当前待办工作已撤回' })
  expect((await officer(processApi.isExistHistoric, about)).data).toEqual({ sign: 1, examineStatus: 3 })
  expect(await officer(processApi.historicTaskList, { writId: id })).toMatchObject([
    { comment: { status: '开始' } },
    { comment: { status: '同意' } },
  ])
  // Another text takes the seal back.
  await officer(proofSamplingApi.save, { proofSamplingId: id, objectName: '别人' })
  expect((await officer(processApi.isExistHistoric, about)).data.examineStatus).toBe(1)
})

it('a task changes hands, comes back, is taken back and is refused', async () => {
  const [first, second, starter] = await Promise.all([1, 10, 9].map((one) => signIn(app, one)))
  const todo = async (ask: typeof first) =>
    (await ask(processApi.todo, { title: '兽药' })).records.map((one: { task: object }) => one.task)
  const [task] = await todo(first)
  await first(processApi.audit, { ...said(task.id), userId: '10', nextTaskDefKey: 'head' })
  expect(await todo(first)).toEqual([])
  const [next] = await todo(second)
  const [earlier] = await second(processApi.backNodes, { taskId: next.id })
  expect(earlier).toMatchObject({ taskName: '执法机构负责人审批' })
  await second(processApi.back, {
    taskId: next.id,
    backTaskDefKey: earlier.taskDefKey,
    message: '补充证据',
    type: '',
    status: '',
  })
  const [again] = await todo(first)
  await first(processApi.audit, { ...said(again.id), userId: '10', nextTaskDefKey: 'head' })
  const [done] = (await first(processApi.historic, { title: '兽药' })).records
  expect(done.back).toBe(true)
  await first(processApi.HaveDoneRevoked, {
    processInstanceId: '3',
    preTaskDefKey: 'division',
    preTaskId: done.id,
  })
  expect(await todo(second)).toEqual([])
  const [last] = await todo(first)
  await first(processApi.processStop, { id: last.processInstanceId, message: '证据不足', status: 7 })
  const [begun] = (await starter(processApi.myApplyed, { title: '兽药' })).records
  expect(begun).toMatchObject({ status: '审核驳回', back: false })
})
