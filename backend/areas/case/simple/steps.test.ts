import type { FastifyInstance } from 'fastify'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { onsitePunishApi } from '@/api/onsitePunish'
import { summaryProcedureApi as api } from '@/api/summaryProcedure'
import { PERSON } from '@/rules/checkObject'
import { paddedDayText } from '@/rules/penaltySentence'
import { partsOf } from '@/rules/sentence'
import { drawSignature } from '../../../documents/pictures'
import { storeFile } from '../../../server/files'
import { now } from '../../../server/now'
import { createServer } from '../../../server/server'
import { signIn } from '../../../server/testing'
import { checklists } from '../../checklist/inspections'
import { decisionPaper, emptyCase, PRODUCED, simpleCases } from './cases'
import { composeFacts } from './change'
import { licences } from './rows'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
afterEach(() => void vi.useRealTimers())

/** The officer chose an act without changing its clauses. */
const unedited = { isUpdateViolation: '', isUpdateBasis: '', isUpdateDiscretionary: '' }

it('if a colleague chooses another act, the penalty for the former one is removed, and so are facts that name it', async () => {
  const [officer, colleague] = await Promise.all([1, 2].map((number) => signIn(app, number)))
  const id = '1'
  const read = async () => (await officer(api.newDetail, { id })).data
  const { lawEhaviorName: formerAct, ...opened } = await read()
  const penalty = { ...opened, lawEhaviorDesc: formerAct, violateClause: '甲法第一条', lawList: [] }
  const writeFacts = (illegalDesc: string) => officer(api.newSaveIllegalDesc, { id, illegalDesc })
  const chooseAct = (lawEhaviorId: string) =>
    colleague(api.newChooseLawEhavior, { id, lawEhaviorId, ...unedited })

  expect((await officer(api.saveStepThird, penalty)).code).toBe('S0000')
  // A colleague who opened the case before this penalty was saved can't replace it.
  expect(await colleague(api.saveStepThird, { ...penalty, fineAmount: '50' })).toMatchObject({
    msg: expect.stringContaining('已修改此内容'),
  })

  await writeFacts('货架上有三袋。')
  await chooseAct('1')
  expect(await read()).toMatchObject({ clauseBasis: '', violateClause: '', illegalDesc: '货架上有三袋。' })
  // The officer's form still shows the penalty for the former act.
  expect(await officer(api.saveStepThird, penalty)).toMatchObject({
    msg: expect.stringContaining('他人修改'),
  })

  await writeFacts(`有${(await read()).lawEhaviorName}的行为。`)
  await chooseAct('3')
  expect((await read()).illegalDesc).toBe('')
})

it('the older form refuses a penalty, too, if a colleague has chosen another act', async () => {
  const [officer, colleague] = await Promise.all([1, 2].map((number) => signIn(app, number)))
  const id = '10'
  const opened = (await officer(onsitePunishApi.detail, { id })).data
  await colleague(onsitePunishApi.chooseLawEhavior, { id, lawEhaviorId: '1' })
  expect(await officer(onsitePunishApi.saveClauseBasis, { ...opened, lawList: [] })).toMatchObject({
    msg: expect.stringContaining('已修改此内容'),
  })
})

it('facts in the system’s own words change with the case, and those that an officer wrote stay', async () => {
  const officer = await signIn(app, 1)
  const id = '4'
  simpleCases.save({ id, checklistId: '1' })
  checklists.save({ checklistId: '1', inspTime: '2026-03-04 09:00:00' })
  const read = async () => (await officer(api.newDetail, { id })).data
  const { simpleObjectVO: party, lawEhaviorName, ...opened } = await read()
  await officer(api.saveStepThird, {
    ...opened,
    lawEhaviorDesc: lawEhaviorName,
    violateClause: '甲法第一条',
    lawList: [],
  })
  // This has the decision made, for which the back end composes the facts.
  await officer(api.setVisitRecord, { id, visitRecord: PRODUCED })

  const rows = (await officer(api.simpleProductFormList, { simpleProcedureId: id })).data
  // The first field of the product's form is its name.
  const name: string = JSON.parse(rows[0].source).list[0].options.defaultValue
  expect((await read()).illegalDesc).toContain(name)
  expect((await read()).illegalDesc).toMatch(/^2026年3月4日，/)
  await officer(api.simpleProductDelete, { simpleProductFormId: rows[0].id })
  expect((await read()).illegalDesc).not.toContain(name)

  const otherParty = { ...party, enterpriseNature: PERSON, personName: '', personUsername: '白禾' }
  await officer(api.newSaveCheckObject, { ...otherParty, simpleProcedureId: id })
  expect((await read()).illegalDesc).toContain('，白禾有')

  await officer(api.newSaveIllegalDesc, { id, illegalDesc: '白禾在场。' })
  await officer(api.newSaveCheckObject, { ...otherParty, personUsername: '罗满仓', simpleProcedureId: id })
  expect((await read()).illegalDesc).toBe('白禾在场。')

  // Facts that the older form composes from answers follow the case, too.
  const { variableList } = (await officer(onsitePunishApi.getDynamicForm, { id })).data
  const facts = (await officer(onsitePunishApi.generate, { onsitePunishId: id, variableList })).data
  await officer(onsitePunishApi.saveIllegalDesc, { id, illegalDesc: facts })
  await officer(api.newSaveCheckObject, { ...otherParty, simpleProcedureId: id })
  expect((await read()).illegalDesc).toBe(facts.replace('罗满仓', '白禾'))
})

it('facts leave out what a product or licence does not say', async () => {
  const officer = await signIn(app, 1)
  const simpleProcedureId = '7'
  const [product] = (await officer(api.simpleProductFormList, { simpleProcedureId })).data
  const source = JSON.stringify({ list: [{ key: 'name', options: { defaultValue: '' } }] })
  expect((await officer(api.simpleProductSave, { id: product.id, source })).code).toBe('S0000')
  const licence = { unitId: '101', simpleProcedureId, unticked: [] }
  licences.save({
    ...licence,
    kind: '驾驶证',
    values: { drivingName: '罗满仓', drivingCertificateNumber: '' },
  })
  licences.save({ ...licence, kind: '行驶证', values: { vehicleLicensePlateNumber: '' } })
  licences.save({ ...licence, kind: '捕捞证', values: { fishingVesselName: '禾渔', fishingVesselCode: '' } })
  expect(composeFacts(simpleCases.get(simpleProcedureId)!)).toMatch(/的行为，驾驶人罗满仓，渔船禾渔。$/)
})

it('if the text of a template is refused, the officer can save it again with another text and other choices', async () => {
  const [officer, colleague] = await Promise.all([1, 2].map((number) => signIn(app, number)))
  const save = async (limitCtrl: string, lawTypeCode: string, illegalDesc: string) => {
    const templateWithoutText = {
      officialDoc: 'spot_fact',
      templateName: '无证经营',
      lawEhaviorId: '',
      lawTypeCode,
      limitCtrl,
      companyId: '',
      createByName: '',
      createById: '',
    }
    const { id: gpTemplateId } = (await officer(onsitePunishApi.saveOutTemp, templateWithoutText)).data
    return (await officer(onsitePunishApi.saveLawTemp, { gpTemplateId, illegalDesc })).code
  }
  expect(await save('company', '1', '店内有人赌博。')).toBe('A0431')
  expect(await save('myself', '2', '店内无许可证。')).toBe('S0000')
  // There is one template, and it is the officer's alone, as he chose the second time.
  const query = { current: 1, size: 10, lawEhaviorId: '', lawTypeCode: '2' }
  expect((await officer(onsitePunishApi.page, query)).data.records).toMatchObject([
    { templateName: '无证经营' },
  ])
  expect((await colleague(onsitePunishApi.page, query)).data.records).toEqual([])
})

it('only a complete decision can be signed; it then stays as it is until an officer has it made again', async () => {
  // The clock stands still, so that midnight can't pass during the test.
  vi.useFakeTimers({ toFake: ['Date'] })
  const [officer, colleague] = await Promise.all([1, 2].map((number) => signIn(app, number)))
  const id = '5'
  const DAY = 86_400_000
  const [yesterday, today] = [paddedDayText(now(-DAY)), paddedDayText(now())]
  simpleCases.save({ id, createTime: now(-DAY), makeTime: yesterday })
  const read = async () => (await officer(api.newDetail, { id })).data
  /** Has the decision made from what the case says now. */
  const makeDecision = () => officer(api.setVisitRecord, { id, visitRecord: PRODUCED })
  const litigantSign = storeFile(drawSignature('罗满仓'), '签名.png', 'evidenceSign')
  const sign = () => officer(api.newSaveLitigantSign, { id, litigantSign })
  const completePenalty = {
    isWarning: 1,
    fineAmount: '',
    violateClause: '甲法第一条',
    basisClause: '甲法第二条',
  }
  /** Decides a penalty, has the decision made, and lets the party sign. Answers the back end's message. */
  async function decide(change: object) {
    const { lawEhaviorName: lawEhaviorDesc, ...opened } = await read()
    await officer(api.saveStepThird, {
      ...opened,
      lawEhaviorDesc,
      lawList: [],
      ...completePenalty,
      ...change,
    })
    await makeDecision()
    return (await sign()).msg
  }

  expect(await decide({ isWarning: 0 })).toBe('请选择警告或罚款')
  expect(await decide({ violateClause: '' })).toBe('请填写违反条款')
  expect(await decide({ basisClause: '' })).toBe('请填写处罚依据')
  expect(await decide({})).toBe('请输入处罚地点')
  await officer(api.newSavePunishLocation, { id, punishLocation: '东篱市场' })
  // A colleague goes back a step in the editor, which he has had open since before the decision was produced.
  const stepOfProducts = 2
  await colleague(api.setVisitRecord, { id, visitRecord: stepOfProducts })
  expect((await sign()).code).toBe('S0000')
  expect(await read()).toMatchObject({ makeTime: today, litigantSign })

  // On the next day, the decision is signed and made again without a change. It also stays as it is when another
  // document adds a product to the case.
  simpleCases.save({ id, makeTime: yesterday })
  const signed = await read()
  await sign()
  await makeDecision()
  const product = { name: '10%草甘膦', simpleProcedureId: id, lawTypeCode: signed.lawTypeCode }
  expect((await officer(api.saveSimpleProduct, product)).code).toBe('S0000')
  expect(await read()).toMatchObject({ makeTime: yesterday, litigantSign, illegalDesc: signed.illegalDesc })

  // Made again, it names the product. So it has to be signed anew.
  await makeDecision()
  const newDecision = await read()
  expect(newDecision).toMatchObject({ makeTime: today, litigantSign: '' })
  expect(newDecision.illegalDesc).toContain(product.name)

  // A day that an officer has picked stays, whatever changes in the decision.
  await officer(api.saveMakeTime, { id, makeTime: yesterday })
  const actWithoutProducts = '901'
  await officer(api.newChooseLawEhavior, { id, lawEhaviorId: actWithoutProducts, ...unedited })
  await decide({})
  const decisionWithoutProducts = await read()
  expect(decisionWithoutProducts.makeTime).toBe(yesterday)
  expect(decisionWithoutProducts.illegalDesc).toMatch(/农药与食品同柜存放的行为。$/)
  // The older form doesn't ask for products then, because an officer couldn't take out a case's only product there.
  const { variableList } = (await officer(onsitePunishApi.getDynamicForm, { id })).data
  expect(JSON.stringify(variableList)).not.toContain(product.name)
  const facts = (await officer(onsitePunishApi.generate, { onsitePunishId: id, variableList })).data
  expect(facts).toMatch(/农药与食品同柜存放的行为。$/)
})

it('the choices that are ticked on the unit’s printed form say the same as the paper', () => {
  const decided = { ...emptyCase, isWarning: 1, fineAmount: '50', paymentType: 2, payFineBank: '农商行' }
  function penaltyText(onForm: boolean) {
    const rows = decisionPaper(decided, { onForm }).blocks.flatMap((one) => ('form' in one ? one.form : []))
    // The form ends with the rows about the penalty and about appeals.
    const [, penaltyCell] = rows.at(-2)!
    const [_introduction, ...penalties] = penaltyCell.text
    const parts = penalties.flatMap(partsOf)
    return parts.map(({ text }) => (text.startsWith('☐') ? '' : text.replace('☑', ''))).join('')
  }
  expect(penaltyText(true)).toBe(penaltyText(false))
})
