import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { deliveryProofApi } from '@/api/case/delivery'
import { goodsListApi } from '@/api/case/goodsList'
import { gpBasicApi } from '@/api/case/investigation'
import { proofEvidApi } from '@/api/case/preservation'
import { numberApi, proofSealDeciApi } from '@/api/case/sealDecision'
import { processApi } from '@/api/workflow'
import { decisionNumber } from '@/rules/caseNumber'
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

/** A list of things, which are type 3. */
const goods = {
  gpId: '1',
  type: 3,
  num: '2026-1',
  gpGoodsDetailList: [{ name: '过期农药&<b>', spec: '100g/袋', unit: '袋', number: '12' }],
  gpGoodsLawUserList: [{ userId: '1' }, { userId: '2' }],
}
const signature = async () => storeFile(drawSignature('罗满仓'), '签名.png', 'evidenceSign')

it('proposes another number to each officer, and lets a colleague use a number that was given back', async () => {
  const [one, two] = await Promise.all([1, 2].map((officer) => signIn(app, officer)))
  for (const [propose, numberIn] of [
    [proofSealDeciApi.defaultValue, (data: { caseNo: { no: string } }) => data.caseNo.no],
    [proofEvidApi.dataBack, (data: { casenoSix: string }) => data.casenoSix],
  ] as const) {
    const numbers = []
    for (const ask of [one, two])
      numbers.push(numberIn((await ask(propose, { gpId: '1', type: 1 })).data as never))
    expect(numbers).toEqual(['1', '2'])
  }

  const { data: decision } = await one(proofSealDeciApi.defaultValue, { gpId: '1', type: 1 })
  const { lawType: enforceLawType, lawBehaviour: behaviorIlk, year, no } = decision.caseNo
  /** The number as the operations name it that take or give back a number. */
  const number = { officeId: '101', writCode: 'gp_proof_seal_deci', enforceLawType, behaviorIlk, year, no }
  expect(await two(proofSealDeciApi.save, { ...decision, gpId: '1', type: 1 })).toMatchObject({
    code: 'A0507',
    msg: '文书编号重复',
  })
  expect((await two(proofSealDeciApi.list, { gpId: '1' })).data).toEqual([])
  await one(numberApi.backNo, number)
  expect((await two(proofSealDeciApi.save, { ...decision, gpId: '1', type: 1 })).code).toBe('S0000')
  // The number now belongs to the saved decision, so that nobody can give it back. `useNo` only checks
  // that a document has it.
  await two(numberApi.backNo, number)
  expect((await one(numberApi.useNo, number)).code).toBe('S0000')
  expect((await one(proofSealDeciApi.defaultValue, { gpId: '1', type: 1 })).data.caseNo.no).toBe('2')
})

it('lets a unit that numbers by hand write several numbers on one paper', async () => {
  const ask = await signIn(app, 22)
  const { data } = await ask(gpBasicApi.gpProofSave, { personName: '罗满仓', lawTypeCode: '1' })
  const { data: proposal } = await ask(proofSealDeciApi.defaultValue, { gpId: data.gpId, type: 1 })
  expect(proposal.caseNo.no).toBe('')
  const decide = (no: string) =>
    ask(proofSealDeciApi.save, { ...proposal, gpId: data.gpId, type: 1, caseNo: { ...proposal.caseNo, no } })
  const messages = []
  for (const no of ['3-5', '5', '3-', '6']) messages.push((await decide(no)).msg)
  expect(messages).toEqual(['操作成功', '文书编号重复', '案号必须为正整数-正整数', '操作成功'])
})

it('seals a preservation notice once it says what is suspected, and where the goods are and stay', async () => {
  const ask = await signIn(app, 1)
  const { data: list } = await ask(goodsListApi.save, goods)
  const { data: notice } = await ask(proofEvidApi.save, { gpId: '1' })
  const writId = notice.proofEvidId
  const sealRequest = { writId, writCode: 'gp_proof_evid', examineType: 1, gpId: '1', simpleId: '' }
  /** What the back end says after each further entry. */
  const messages = []
  for (const more of [
    {},
    { caseName: '经营过期农药' },
    { prodAddress: '东街3号' },
    { gpGoodsListIds: [list.id], saveType: 2 },
    { saveAddress: '三号仓库' },
  ]) {
    await ask(proofEvidApi.save, { proofEvidId: writId, ...more })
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
    type: 1,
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
  const { data: proposal } = await ask(proofSealDeciApi.defaultValue, { gpId: '1', type: 1 })
  const { data: decision } = await ask(proofSealDeciApi.save, {
    ...proposal,
    gpId: '1',
    type: 1,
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
