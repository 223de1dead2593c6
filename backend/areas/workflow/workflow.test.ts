import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { sheetOperations } from '@/api/approvalSheet'
import { documentApi } from '@/api/case/documentApi'
import { proofCaseApi } from '@/api/case/investigation'
import { proofSamplingApi } from '@/api/case/sampling'
import { writOperations, type CaseWritGroup } from '@/api/caseWrit'
import { processApi } from '@/api/workflow'
import { tableOf } from '@/rules/approvalSheets'
import { writPath } from '@/rules/caseWrits'
import { documentKinds, type DocumentKindName } from '@/rules/documentKinds'
import { resetCollections } from '../../server/collection'
import { storeFile } from '../../server/files'
import { createServer } from '../../server/server'
import { readPaper, signIn } from '../../server/testing'
import { closedSheets } from '../case/countyCases'
import { sheetProcess } from './sheetProcesses'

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
  const request = { ...about, examineType: 1, gpId: '1', simpleId: '' }
  const { businessId } = await officer(processApi.processEleSigExaSave, request)
  const { businessId: atOnce } = await other(processApi.processEleSigExaSave, request)
  const start = { ...SEAL, businessId, title: '抽样取证凭证' }
  expect(await officer(processApi.start, start)).toMatchObject({ code: 'S0000' })
  expect(await officer(processApi.start, start)).toMatchObject({ msg: '审批正在进行，请勿重复发起' })
  expect(await other(processApi.start, { ...start, businessId: atOnce })).toMatchObject({
    msg: '文书正在审批中',
  })
  // What is being approved stays as it is.
  expect(await officer(proofSamplingApi.save, { proofSamplingId: id, objectName: '别人' })).toMatchObject({
    msg: '文书审批中，不能修改',
  })
  expect(await officer(proofCaseApi.gpProofListDel, { ids: '1' })).toMatchObject({ code: 'A0508' })

  const [task] = (await approver(processApi.todo, { title: '抽样取证' })).records
  const taskId = task.task.id
  expect(await other(processApi.sealStamp, { id: businessId })).toMatchObject({ msg: '当前待办工作已撤回' })
  await approver(processApi.sealStamp, { id: businessId })
  expect((await approver(processApi.signQueryById, { id: businessId })).data.companySign).not.toBe('')
  const audit = said(taskId)
  expect(await other(processApi.audit, audit)).toMatchObject({ msg: '任务不存在' })
  expect(await approver(processApi.audit, audit)).toMatchObject({ code: 'S0000' })
  expect(await approver(processApi.audit, audit)).toMatchObject({ msg: '当前工作已办理' })
  expect((await officer(processApi.isExistHistoric, about)).data).toEqual({ sign: 1, examineStatus: 3 })
  expect(await officer(processApi.historicTaskList, { writId: id })).toMatchObject([
    { comment: { status: '开始' } },
    { comment: { status: '同意' } },
  ])
  // Another text takes the seal back.
  await officer(proofSamplingApi.save, { proofSamplingId: id, objectName: '别人' })
  expect((await officer(processApi.isExistHistoric, about)).data.examineStatus).toBe(1)
})

it('a task changes hands, comes back, is taken back and is refused; the sheet carries what was said', async () => {
  const [first, second, starter] = await Promise.all([1, 10, 9].map((one) => signIn(app, one)))
  const procInsId = '3'
  const todo = async (ask: typeof first) =>
    (await ask(processApi.todo, { title: '' })).records
      .map((one: { task: { processInstanceId: string } }) => one.task)
      .filter((task: { processInstanceId: string }) => task.processInstanceId === procInsId)
  const sheet = { sheet: 'processGpFiling', id: '3' }
  const opinion = { ...sheet, buttonStatus: 1, isInitiator: 2, organizationTime: '2026年12月23日' }
  const next = { userId: '10', nextTaskDefKey: 'head' }

  const [task] = await todo(first)
  const officeOpinion = { ...opinion, officeOpinion: '同意' }
  expect(await first(sheetOperations.opinionUpdate, officeOpinion)).toEqual({ status: 403 })
  expect(
    await second(sheetOperations.opinionUpdate, { ...opinion, organizationOpinion: '同意' }),
  ).toMatchObject({ msg: '当前待办工作已撤回' })
  // Who signs beside another doesn't take his words away.
  await first(processApi.addSignTask, { taskId: task.id, userIds: '5', comment: '' })
  const beside = await signIn(app, 5)
  const [shared] = await todo(beside)
  await beside(sheetOperations.opinionUpdate, { ...opinion, organizationOpinion: '程序合法' })
  await beside(processApi.audit, { ...said(shared.id), ...next })
  await first(sheetOperations.opinionUpdate, { ...opinion, organizationOpinion: '有误' })
  await first(sheetOperations.opinionUpdate, { ...opinion, organizationOpinion: '<b>情况属实</b>' })
  await first(processApi.audit, { ...said(task.id), ...next })
  expect(await todo(first)).toEqual([])
  const { data: signed } = await second(sheetOperations.queryById, sheet)
  const paper = await readPaper(signed.filePath)
  expect(paper.text).toContain('冯满仓：程序合法陈立农：<b>情况属实</b>')
  expect(paper.text).not.toContain('有误')
  expect(paper.pictures).toBe(2)

  const [after] = await todo(second)
  const [begun, earlier] = await second(processApi.backNodes, { taskId: after.id })
  expect([begun, earlier]).toMatchObject([{ taskName: '发起申请' }, { taskName: '执法机构负责人审批' }])
  const back = {
    taskId: after.id,
    backTaskDefKey: earlier.taskDefKey,
    message: '补充证据',
    type: '',
    status: '',
  }
  await second(processApi.back, back)
  const [again] = await todo(first)
  await first(processApi.audit, { ...said(again.id), ...next })
  const [done] = (await first(processApi.historic, { title: '' })).records
  expect(done.back).toBe(true)
  const step = { processInstanceId: procInsId, preTaskDefKey: 'division', preTaskId: done.id }
  await first(processApi.HaveDoneRevoked, step)
  expect(await todo(second)).toEqual([])
  expect((await second(sheetOperations.queryById, sheet)).data.organizationOpinion).toBeNull()

  await first(processApi.processStop, { id: procInsId, message: '证据不足', status: 7 })
  const ended = (await starter(processApi.myApplyed, { title: '' })).records
  expect(
    ended.find((one: { processInstanceId: string }) => one.processInstanceId === procInsId),
  ).toMatchObject({ status: '审核驳回', back: false })
})

it('a card is filled in step by step, and a second try signs once', async () => {
  const [clerk, office, other] = await Promise.all([1, 2, 5].map((one) => signIn(app, one)))
  const attachment = ['甲,乙.pdf', '丙.pdf'].map((name) => storeFile(Buffer.from('%PDF'), name)).join()
  const card = { receiveCallInfo: '来电', attachment }
  const { businessId: id, businessTable } = await clerk(processApi.callSave, card)
  await clerk(processApi.start, {
    procDefKey: 'Process_office_call',
    businessTable,
    businessId: id,
    title: '来电',
  })
  const [{ task }] = (await office(processApi.todo, { title: '来电' })).records

  const entry = {
    id,
    taskId: task.id,
    officeOpinionsNew: '<div>核实</div>',
    receiveCallInfo: '改',
    attachment: '',
  }
  expect(await other(processApi.callSave, entry)).toMatchObject({ msg: '当前待办工作已撤回' })
  await office(processApi.callSave, entry)
  await office(processApi.callSave, { ...entry, officeOpinionsNew: '<div>已核实</div>' })
  expect(await office(processApi.callQueryById, { id })).toMatchObject({
    ...card,
    officeOpinions: '<div>已核实</div>',
  })
})

it('a case that is being approved stays, and so do its sheets and tasks', async () => {
  const officer = await signIn(app, 1)
  await officer(proofSamplingApi.save, { gpId: '1', objectName: '罗满仓' })
  const vouchers = async () => (await officer(proofCaseApi.proofStatistics, { gpId: '1' })).data
  const written = await vouchers()
  expect(await officer(proofCaseApi.gpProofListDel, { ids: '1' })).toMatchObject({ code: 'A1007' })
  expect(await vouchers()).toEqual(written)
  const emptied = await officer(proofCaseApi.gpProofListDel, { ids: '1', verifyElseWrit: 0 })
  expect(emptied).toMatchObject({ code: 'S0000' })
  expect(await vouchers()).not.toEqual(written)
  expect(await officer(sheetOperations.queryById, { sheet: 'processGpFiling', id: '1' })).toMatchObject({
    code: 'S0000',
  })
})

it('what another unit has written is not his to send', async () => {
  const [officer, stranger] = await Promise.all([1, 30].map((one) => signIn(app, one)))
  const card = await officer(processApi.callSave, { receiveCallInfo: '来电' })
  const [{ code, id }] = closedSheets()
  for (const about of [
    { procDefKey: 'Process_office_call', businessTable: card.businessTable, businessId: card.businessId },
    { procDefKey: sheetProcess(code), businessTable: tableOf(code), businessId: id },
    { procDefKey: 'Process_1687660983001', businessTable: 'process_work_plan', businessId: '1' },
  ])
    expect(await stranger(processApi.start, { ...about, title: '别人的' })).toEqual({ status: 403 })
  expect((await stranger(processApi.myApplyed, { title: '' })).records).toEqual([])
})

it('all papers of a case can be read by who approves it, a copied one as it is', async () => {
  const officer = await signIn(app, 1)
  const images = storeFile(Buffer.from('%PDF'), '合同.pdf')
  const more: Partial<Record<DocumentKindName, object>> = {
    extractionSheet: { type: 3, typeName: '合同', images },
    goodsList: {
      type: 1,
      num: '7',
      gpGoodsDetailList: [{ name: '东仓库' }],
      gpGoodsLawUserList: [{ userId: '1' }, { userId: '2' }],
    },
  }
  const kinds = (Object.keys(documentKinds) as DocumentKindName[]).filter((name) => !/photocop/.test(name))
  for (const name of kinds)
    expect(await officer(documentApi(name).save, { gpId: '1', ...more[name] })).toMatchObject({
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
  for (const { code, writId: id } of writs)
    expect(
      await approver(writOperations.make, { ...writPath(code), gpId: '1', id, format: '1' }),
    ).toMatchObject({
      code: 'S0000',
    })
})
