import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { deliveryProofApi } from '@/api/case/delivery'
import { goodsListApi } from '@/api/case/goodsList'
import { gpBasicApi } from '@/api/case/investigation'
import { proofEvidApi } from '@/api/case/preservation'
import { numberApi, proofSealDeciApi } from '@/api/case/sealDecision'
import { processApi } from '@/api/workflow'
import { decisionNumber } from '@/rules/caseNumber'
import { THINGS } from '@/rules/goods'
import { sealModes } from '@/rules/sealProcess'
import { SEALING } from '@/rules/sealSentences'
import { drawSignature } from '../../documents/pictures'
import { resetCollections } from '../../server/collection'
import { storeFile } from '../../server/files'
import { createServer } from '../../server/server'
import { readPaper, signIn } from '../../server/testing'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)

/** The `saveType` of a preservation notice for things that are taken to another place. */
const KEPT_ELSEWHERE = 2

const goods = {
  gpId: '1',
  type: THINGS,
  num: '2026-1',
  gpGoodsDetailList: [{ name: '过期农药&<b>', spec: '100g/袋', unit: '袋', number: '12' }],
  gpGoodsLawUserList: [{ userId: '1' }, { userId: '2' }],
}
const signature = async () => storeFile(drawSignature('罗满仓'), '签名.png', 'evidenceSign')

it('proposes another number to each officer, and lets a colleague use a number that was given back', async () => {
  const [officer, colleague] = await Promise.all([1, 2].map((number) => signIn(app, number)))
  const decisionNumbers = []
  const noticeNumbers = []
  for (const ask of [officer, colleague]) {
    const { data: newDecision } = await ask(proofSealDeciApi.defaultValue, { gpId: '1', type: SEALING })
    decisionNumbers.push(newDecision.caseNo.no)
    const { data: newNotice } = await ask(proofEvidApi.dataBack, { gpId: '1' })
    noticeNumbers.push(newNotice.casenoSix)
  }
  expect(decisionNumbers).toEqual(['1', '2'])
  expect(noticeNumbers).toEqual(['1', '2'])

  // The officer is proposed his number, 1, again. A colleague can use it only after he has given it back.
  const { data: decision } = await officer(proofSealDeciApi.defaultValue, { gpId: '1', type: SEALING })
  const { lawType: enforceLawType, lawBehaviour: behaviorIlk, year, no } = decision.caseNo
  /** The number as `numberApi` takes it. */
  const number = { officeId: '101', writCode: 'gp_proof_seal_deci', enforceLawType, behaviorIlk, year, no }
  const decisionToSave = { ...decision, gpId: '1', type: SEALING }
  expect(await colleague(proofSealDeciApi.save, decisionToSave)).toMatchObject({
    code: 'A0507',
    msg: '文书编号重复',
  })
  expect((await colleague(proofSealDeciApi.list, { gpId: '1' })).data).toEqual([])
  await officer(numberApi.backNo, number)
  expect((await colleague(proofSealDeciApi.save, decisionToSave)).code).toBe('S0000')

  // The number now belongs to the saved decision, so nobody can give it back. `useNo` succeeds only if a document has
  // the number.
  await colleague(numberApi.backNo, number)
  expect((await officer(numberApi.useNo, number)).code).toBe('S0000')
  const { data: nextDecision } = await officer(proofSealDeciApi.defaultValue, { gpId: '1', type: SEALING })
  // 2 was reserved for the colleague. It became free when he saved his decision with 1.
  expect(nextDecision.caseNo.no).toBe('2')
})

it('lets a unit whose officers type the numbers write a range of numbers on one paper', async () => {
  const ask = await signIn(app, 22)
  const { data } = await ask(gpBasicApi.gpProofSave, { personName: '罗满仓', lawTypeCode: '1' })
  const { data: proposal } = await ask(proofSealDeciApi.defaultValue, { gpId: data.gpId, type: SEALING })
  expect(proposal.caseNo.no).toBe('')
  const saveWithNumber = (no: string) => {
    const caseNo = { ...proposal.caseNo, no }
    return ask(proofSealDeciApi.save, { ...proposal, gpId: data.gpId, type: SEALING, caseNo })
  }
  const messages = []
  for (const no of ['3-5', '5', '3-', '6']) messages.push((await saveWithNumber(no)).msg)
  expect(messages).toEqual(['操作成功', '文书编号重复', '案号必须为正整数-正整数', '操作成功'])
})

it("refuses the unit's seal for a notice or decision that lacks a required text", async () => {
  const ask = await signIn(app, 1)
  const { data: list } = await ask(goodsListApi.save, goods)
  const { data: notice } = await ask(proofEvidApi.save, { gpId: '1' })
  const writId = notice.proofEvidId
  const sealRequest = {
    writId,
    writCode: 'gp_proof_evid',
    examineType: sealModes.approved,
    gpId: '1',
    simpleId: '',
  }
  /** How the back end answers the request for a seal after each further entry. */
  const messages = []
  for (const entry of [
    {},
    { caseName: '经营过期农药' },
    { prodAddress: '东街3号' },
    { gpGoodsListIds: [list.id], saveType: KEPT_ELSEWHERE },
    { saveAddress: '三号仓库' },
  ]) {
    await ask(proofEvidApi.save, { proofEvidId: writId, ...entry })
    messages.push((await ask(processApi.processEleSigExaSave, sealRequest)).msg)
  }
  expect(messages).toEqual([
    '请先填写违法行为',
    '请先填写物品保存地点',
    '请先选择清单',
    '请先填写异地保存地点',
    '操作成功',
  ])

  const { data: decision } = await ask(proofSealDeciApi.save, {
    gpId: '1',
    type: SEALING,
    lawbehaPunishwith: '第三条',
  })
  const decisionRequest = { ...sealRequest, writId: decision.id, writCode: 'gp_proof_seal_deci' }
  expect(await ask(processApi.processEleSigExaSave, decisionRequest)).toMatchObject({
    msg: '请先填写违法行为',
  })
})

it('refuses to change lists of goods that a decision names, and a decision that was delivered', async () => {
  const ask = await signIn(app, 1)
  const { data: list } = await ask(goodsListApi.save, goods)
  expect(await ask(goodsListApi.save, goods)).toMatchObject({ code: 'A0507', msg: '编号重复' })

  // The decision prints its own number and that of the list.
  const { data: proposal } = await ask(proofSealDeciApi.defaultValue, { gpId: '1', type: SEALING })
  const { data: decision } = await ask(proofSealDeciApi.save, {
    ...proposal,
    gpId: '1',
    type: SEALING,
    goodsListIds: [list.id],
  })
  const { text } = await readPaper((await ask(proofSealDeciApi.download, { id: decision.id })).data)
  for (const words of [
    '查封决定书',
    '财物清单(文书编号：2026-1)',
    '查封的财物',
    decisionNumber(proposal.caseNo),
  ])
    expect(text).toContain(words)

  const refused = { code: 'A0600', msg: '查封决定书已引用此清单，不能修改或删除' }
  expect(await ask(goodsListApi.save, { id: list.id, num: '7' })).toMatchObject(refused)
  expect(await ask(goodsListApi.delete, { id: list.id })).toMatchObject(refused)
  // The party may still sign such a list.
  expect((await ask(goodsListApi.sign!, { id: list.id, litigantSign: await signature() })).code).toBe('S0000')
  const paper = await readPaper((await ask(goodsListApi.download, { id: list.id })).data)
  expect(paper).toMatchObject({ pictures: 1, text: expect.stringContaining('过期农药&<b>') })

  // The decision can be changed until the receiver has signed for its delivery.
  const deliveryWritName = `查封决定书${decisionNumber(proposal.caseNo)}`
  const { data: receipt } = await ask(deliveryProofApi.save, { gpId: '1', deliveryWritName })
  expect((await ask(proofSealDeciApi.save, { id: decision.id, day: '30' })).code).toBe('S0000')
  await ask(deliveryProofApi.save, {
    id: receipt.id,
    receiverSign: await signature(),
    receiverRelation: '本人',
  })
  const delivered = '本决定书已送达当事人，不能修改或删除'
  expect(await ask(proofSealDeciApi.save, { id: decision.id, day: '15' })).toMatchObject({ msg: delivered })
  expect((await ask(proofSealDeciApi.list, { gpId: '1' })).data).toMatchObject([{ beLinkdStr: delivered }])
})
