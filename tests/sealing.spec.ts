import type { Locator } from '@playwright/test'
import { proofSealRecordApi } from '@/api/case/sealRecord'
import { goodsListApi } from '@/api/case/goodsList'
import { gpBasicApi } from '@/api/case/investigation'
import { proofEvidApi } from '@/api/case/preservation'
import { proofSealDeciApi } from '@/api/case/sealDecision'
import { SEALING, SEIZURE } from '@/rules/sealSentences'
import { expect, holdRequests, eachTry, loseAnswer, test, type App } from './app'
import { swipeLeft } from './fingers'

const OFFICER = '13800000001'
const COLLEAGUE = '13800000002'

/** The `type` of a list of places. */
const PLACES = 1

/** The app takes the next number of a year once the officer leaves the field. */
async function typeYear(decision: Locator, year: string) {
  await decision.getByLabel('年度').fill(year)
  await decision.getByLabel('当事人').click()
}

/** Begins a decision to seal (查封) or to seize (扣押) goods, and answers its form. */
async function beginDecision(app: App, act: '查封' | '扣押') {
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作查封（扣押）决定书').click()
  await hub
    .page()
    .getByRole('button', { name: `新增${act}决定书` })
    .click()
  return app.screen('pages/invesEvidence/sealProofDecide/index')
}

test('a place is listed, sealed by a numbered decision that names it, and the paper is shown', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as(OFFICER)
  const decision = await beginDecision(app, '查封')
  await expect(decision.getByLabel('序号')).toHaveValue('1')

  await test.step('fills in the gaps', async () => {
    // A gap of the text opens with its own value, also after one that takes only digits.
    await decision.getByRole('button', { name: '请填写' }).last().click()
    await page.getByPlaceholder('请输入天数').pressSequentially('30')
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await decision.getByRole('button', { name: '青穗市人民政府' }).click()
    await expect(page.getByPlaceholder('请输入行政复议机构名称')).toHaveValue('青穗市人民政府')
    await page.getByRole('button', { name: '取消', exact: true }).click()
  })

  const picker = app.screen('pages/comPages/checkList')
  const list = app.screen('pages/invesEvidence/goodsList/edit')
  const row = app.screen('pages/invesEvidence/goodsList/addManual')
  await test.step('writes the list of places', async () => {
    await decision.getByText('《场所清单》').click()
    await picker.getByRole('button', { name: '新增' }).click()
    await list.getByRole('tab', { name: '场所清单' }).click()
    await list.getByRole('button', { name: '完成' }).click()
    await expect(page.getByText('请输入编号')).toBeVisible()
    // Signs that addresses, papers and screens must take as they are.
    await list.getByLabel('编号').pressSequentially('场&%#<b>"')
    await list.getByRole('button', { name: '手动添加' }).click()
    await row.getByLabel('名称/场所').pressSequentially('东仓库')
    await row.getByLabel('规格（型号）/场所地址').pressSequentially('东街3号')
    await row.getByLabel('单位').pressSequentially('间')
    // Places have no fractions, so the form makes this 2.
    await row.getByLabel('数量').pressSequentially('02.5')
    await row.getByRole('button', { name: '确认' }).click()
    await expect(list.getByText('2间')).toBeVisible()
  })

  await test.step("begins a list of another kind, which isn't saved", async () => {
    // Only the kind of list in view is saved. The officer is warned that his rows of the other kind would be lost.
    await list.getByRole('tab', { name: '设施清单' }).click()
    await list.getByRole('button', { name: '手动添加' }).click()
    for (const label of ['名称/场所', '规格（型号）/场所地址', '单位', '数量'])
      await row.getByLabel(label).fill('1')
    await row.getByRole('button', { name: '确认' }).click()
    await list.getByRole('button', { name: '完成' }).click()
    await expect(page.getByText('场所清单中填写的内容不会保存')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).click()
    await list.getByRole('tab', { name: '场所清单' }).click()
    await list.getByRole('button', { name: '完成' }).click()
    await page.getByRole('button', { name: '确定' }).click()
  })

  await test.step('chooses the list for the decision', async () => {
    await picker.getByRole('checkbox', { name: '场&%#<b>"' }).click()
    await picker.getByRole('button', { name: '确认' }).click()
    await expect(decision.getByText('应当妥善保管查封的场所，')).toBeVisible()
    // The phone ends the app. The decision goes on with its draft, though a list was opened after it.
    await page.reload()
    await page.getByRole('button', { name: '继续填写' }).click()
    await expect(decision.getByText('应当妥善保管查封的场所，')).toBeVisible()
  })

  await test.step('saves the decision while a colleague begins another one', async () => {
    const otherDecision = await app.call(proofSealDeciApi.defaultValue, COLLEAGUE, {
      gpId: '1',
      type: SEALING,
    })
    expect(otherDecision.data.caseNo?.no).toBe('2')
    await decision.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    await decision.getByText('文书预览').click()
    const viewer = app.screen('pages/comPages/webView/viewBook')
    await expect(viewer.locator('canvas').first()).toBeVisible()
    await expect(viewer.getByRole('button', { name: '申请盖章' })).toBeVisible()
    const { data: rows } = await app.call(proofSealDeciApi.list, COLLEAGUE, { gpId: '1' })
    expect(rows).toMatchObject([{ caseNo: { no: '1', lawBehaviour: '封' } }])
  })

  await test.step("can't change the list that the decision names", async () => {
    const [{ id }] = (await app.call(goodsListApi.list, OFFICER, { gpId: '1' })).data
    await app.open('pages/invesEvidence/goodsList/edit', { id: String(id) })
    await expect(list.getByText('查封决定书已引用此清单，不能修改或删除')).toBeVisible()
    await expect(list.getByRole('tab', { name: '场所清单' })).toHaveAttribute('aria-selected', 'true')
    // A tap on another tab, which is disabled, leaves the rows in view.
    await list.getByRole('tab', { name: '设施清单' }).tap({ force: true })
    await expect(list.getByText('2间')).toBeVisible()
  })
})

test("an officer reads a colleague's change of a decision before he asks for its seal", async ({
  app,
  page,
}) => {
  const gpId = '1'
  const { data: firstValues } = await app.call(proofSealDeciApi.defaultValue, OFFICER, {
    gpId,
    type: SEALING,
  })
  const decision = { ...firstValues, gpId, litigantName: '罗满仓' }
  const { id } = (await app.call(proofSealDeciApi.save, OFFICER, decision)).data
  await app.as(OFFICER)
  const hub = await app.openInvestigation()
  await hub.getByText('1份查封（扣押）决定书').click()
  await page.getByText('罗满仓').click()
  await app.screen('pages/invesEvidence/sealProofDecide/index').getByText('文书预览').click()
  const seal = app.screen('pages/comPages/webView/viewBook').getByRole('button', { name: '申请盖章' })
  await expect(seal).toBeVisible()
  await app.call(proofSealDeciApi.save, COLLEAGUE, { id, gpId, day: '20' })
  await seal.click()
  await expect(page.getByText('文书内容已更新，请核对后再盖章')).toBeVisible()
  await seal.click()
  const question = page.getByRole('dialog', { name: '请选择盖章方式' })
  await expect(question).toBeVisible()

  // He can also ask where each new paper counts as a change of the decision.
  let paperCount = 0
  page.on('request', (one) => (paperCount += Number(one.url().includes(proofSealDeciApi.download.path))))
  await page.route(`**${proofSealDeciApi.detail.path}*`, async (request) => {
    const response = await request.fetch()
    const answer = (await response.json()) as { data: object }
    const data = { ...answer.data, updateTime: `${paperCount}` }
    await request.fulfill({ response, json: { ...answer, data } })
  })
  await question.getByRole('button', { name: '关闭' }).click()
  await seal.click()
  await expect(page.getByText('文书内容已更新，请核对后再盖章')).toBeVisible()
  await seal.click()
  await expect(question).toBeVisible()
})

test('a notice that goods are evidence says where they are kept, and offers the contacts of earlier notices', async ({
  app,
  page,
}) => {
  const earlierNotice = { gpId: '1', linkMan: '郝秋收', linkPhone: '13900000101', casenoSix: '7' }
  await app.call(proofEvidApi.save, OFFICER, earlierNotice)
  await app.as(OFFICER)
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('1份证据先行登记保存通知书').click()
  await page.getByRole('button', { name: '新增' }).click()
  const notice = app.screen('pages/invesEvidence/evidenceFirstkept/addEdit')
  // The officer's position is proposed in two gaps: where the goods are, and where they stay.
  const places = notice.getByRole('button', { name: /^禾川省.+号$/ })
  await expect(places).toHaveCount(2)

  // It is proposed again after the officer has thrown his draft away.
  await notice.getByLabel('联系人').pressSequentially('甲')
  await page.reload()
  await page.getByRole('button', { name: '放弃' }).click()
  await expect(places).toHaveCount(2)

  // He names another place, and chooses the contact of the earlier notice.
  await notice.getByRole('button', { name: '异地保存于' }).click()
  await page.getByPlaceholder('请输入异地保存地点').pressSequentially('三号仓库')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await notice.getByLabel('联系人').pressSequentially('郝')
  await notice.getByRole('button', { name: '郝秋收 13900000101' }).click()
  await notice.getByRole('button', { name: '保存', exact: true }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const [{ proofEvidId: id = '' }] = (await app.call(proofEvidApi.list, OFFICER, { gpId: '1' })).data
  const { data } = await app.call(proofEvidApi.detail, OFFICER, { id })
  const elsewhere = 2
  expect(data).toMatchObject({
    saveType: elsewhere,
    prodAddress: expect.stringMatching(/^禾川省/),
    saveAddress: '三号仓库',
    thisSaveAddress: null,
    linkPhone: '13900000101',
  })
})

test('a decision takes the next number of its year, and gives it back if the officer leaves without saving', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const decision = await beginDecision(app, '扣押')
  await expect(decision.getByLabel('序号')).toHaveValue('1')

  // With another year, the officer gets the first number of that year as soon as he leaves the field.
  await decision.getByLabel('序号').fill('')
  await typeYear(decision, '2031')
  await expect(decision.getByLabel('序号')).toHaveValue('1')

  // Leaving gives back the number of 2031.
  const givenBack = page.waitForResponse(/backNo/)
  await page.goBack()
  await givenBack
  // The first number of this year has been free since the officer typed another year.
  const nextDecision = await app.call(proofSealDeciApi.defaultValue, COLLEAGUE, { gpId: '1', type: SEIZURE })
  expect(nextDecision.data.caseNo?.no).toBe('1')
})

test('a stored decision has its own number again once the officer has corrected a mistyped year', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const decision = await beginDecision(app, '扣押')
  await expect(decision.getByLabel('序号')).toHaveValue('1')
  await decision.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()

  const year = await decision.getByLabel('年度').inputValue()
  const newNumber = page.waitForResponse(/getNo/)
  await typeYear(decision, '2031')
  await newNumber
  // The phone ends the app before the officer has seen his slip.
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).click()
  // The first number of 2031 is 1, too.
  await decision.getByLabel('序号').fill('5')
  await typeYear(decision, year)
  await expect(decision.getByLabel('序号')).toHaveValue('1')
})

test('a seizure that goes on with the draft of a sealing has the word for seizures in its number', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const decision = await beginDecision(app, '查封')
  await decision.getByLabel('机关', { exact: true }).pressSequentially('渔')
  await page.goBack()
  await page.getByRole('button', { name: '新增扣押决定书' }).click()
  await page.getByRole('button', { name: '继续填写' }).click()
  await decision.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const { data: rows } = await app.call(proofSealDeciApi.list, OFFICER, { gpId: '1' })
  expect(rows).toMatchObject([{ caseNo: { lawBehaviour: '扣' } }])
})

test('an officer copies a list of goods under a new number, and goes on with the next list at once', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const goods = { name: '东仓库', spec: '东街3号', unit: '间', number: '1' }
  const officers = ['1', '2'].map((userId) => ({ userId, userName: '', lawNumber: '' }))
  const stored = {
    gpId: '1',
    type: PLACES,
    num: '1',
    gpGoodsDetailList: [goods],
    gpGoodsLawUserList: officers,
  }
  await app.call(goodsListApi.save, OFFICER, stored)
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('1份场所/设施/财物清单').click()
  const list = app.screen('pages/invesEvidence/goodsList/index')
  await expect(list.getByText('编号：1')).toBeVisible()
  await swipeLeft(page, list.getByText('编号：1'))
  await list.getByRole('button', { name: '复制' }).click()
  const copy = app.screen('pages/invesEvidence/goodsList/edit')
  await expect(copy.getByText('东仓库')).toBeVisible()
  await expect(copy.getByLabel('编号')).toHaveValue('')
  await copy.getByLabel('编号').pressSequentially('2')
  await copy.getByRole('button', { name: '保存并继续新增' }).click()

  // The next list begins with the products of the case. Only their quantities are missing.
  await copy.getByText('禾丰玉100').click()
  const thing = app.screen('pages/comPages/checkPro/entryPro')
  await thing.getByLabel('数量', { exact: true }).pressSequentially('3')
  await thing.getByLabel('单位', { exact: true }).pressSequentially('袋')
  await thing.getByRole('button', { name: '确认' }).click()
  await expect(copy.getByText('3袋')).toBeVisible()
  await expect(copy.getByLabel('编号')).toHaveValue('')
  await copy.getByLabel('编号').pressSequentially('3')
  await copy.getByRole('button', { name: '完成' }).click()
  await expect(list.getByText('编号：3')).toBeVisible()
  await expect(list.getByText('编号：2')).toBeVisible()
})

test('a number that a colleague took meanwhile is replaced, and a lost answer makes no second decision', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  // The officer leaves the draft of a decision, and a colleague takes the number that it had.
  const decision = await beginDecision(app, '查封')
  await decision.getByLabel('机关', { exact: true }).pressSequentially('渔')
  const givenBack = page.waitForResponse(/backNo/)
  await page.goBack()
  await givenBack
  const { data } = await app.call(proofSealDeciApi.defaultValue, COLLEAGUE, { gpId: '1', type: SEALING })
  await app.call(proofSealDeciApi.save, COLLEAGUE, { ...data, gpId: '1', type: SEALING })

  // The officer goes on with his draft, which still has the number.
  await page.getByRole('button', { name: '新增' }).first().click()
  await page.getByRole('button', { name: '查封决定书' }).last().click()
  await page.getByRole('button', { name: '继续填写' }).click()
  const numbersGivenBack: (string | null)[] = []
  page.on('request', (request) => {
    const url = new URL(request.url())
    if (url.pathname.endsWith('/backNo')) numbersGivenBack.push(url.searchParams.get('no'))
  })
  await decision.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('编号已被使用，已换为2号')).toBeVisible()
  // Given back, the colleague's number would be free for a second decision.
  expect(numbersGivenBack).not.toContain('1')

  // The decision is saved, but the officer doesn't learn it, types on and saves again.
  await page.route(/gpProofSealDeci\/save$/, loseAnswer, eachTry)
  await decision.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await decision.getByLabel('当事人').fill('改了名称的门市部')
  await decision.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const { data: rows } = await app.call(proofSealDeciApi.list, COLLEAGUE, { gpId: '1' })
  expect(rows).toMatchObject([
    { caseNo: { no: '2' }, litigantName: '改了名称的门市部' },
    { caseNo: { no: '1' } },
  ])
})

test('a proposed text replaces what the officer has written about a sealing only if he agrees', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.openInvestigation()
  const { data } = await app.call(proofSealRecordApi.save, OFFICER, { gpId: '1', type: SEALING })
  const editor = await app.open('pages/invesEvidence/sceneRecord/detail', { id: data.id })
  const text = editor.getByRole('textbox')
  await text.pressSequentially('货架上有三袋。')
  await editor.getByRole('button', { name: '智能生成' }).tap()
  const question = page.getByRole('dialog', { name: '替换' })
  await question.getByRole('button', { name: '取消' }).tap()
  await expect(text).toHaveValue('货架上有三袋。')

  await editor.getByRole('button', { name: '智能切换' }).tap()
  await question.getByRole('button', { name: '替换' }).tap()
  await expect(text).not.toHaveValue(/三袋/)
  // He hasn't changed the proposal, so the next one comes without a question.
  const proposal = await text.inputValue()
  await editor.getByRole('button', { name: '智能切换' }).tap()
  await expect(text).not.toHaveValue(proposal)

  // He changes the text, and leaves the page before the next proposal arrives. So he isn't asked about it any more.
  await text.pressSequentially('货架上有三袋。')
  const release = await holdRequests(page, `**${proofSealRecordApi.defaultRecord.path}*`)
  await editor.getByRole('button', { name: '智能切换' }).tap()
  await expect(page.getByText('加载中')).toBeVisible()
  await page.goBack()
  await expect(editor).toHaveCount(0)
  release()
  await expect(page.getByText('加载中')).toBeHidden()
  await expect(question).toBeHidden()
})

test('a text proposed for the record of a seizure follows the record, though the last decision seals a place', async ({
  app,
}) => {
  await app.as(OFFICER)
  await app.openInvestigation()
  for (const type of [SEIZURE, SEALING]) {
    const { data } = await app.call(proofSealDeciApi.defaultValue, OFFICER, { gpId: '1', type })
    await app.call(proofSealDeciApi.save, OFFICER, { ...data, gpId: '1', type })
  }
  // The case has 陈立农 and 周晓禾.
  const lawUserDTOList = ['1', '3'].map((userId) => ({ userId, userName: '', lawNumber: '' }))
  const { data } = await app.call(proofSealRecordApi.save, OFFICER, {
    gpId: '1',
    type: SEIZURE,
    litigantName: '陆耕原',
    lawUserDTOList,
  })
  const editor = await app.open('pages/invesEvidence/sceneRecord/detail', { id: data.id })
  await editor.getByRole('button', { name: '智能生成' }).tap()
  // The party is a unit, and 陆耕原 was present for it.
  await expect(editor.getByRole('textbox')).toHaveValue(
    /当事人高粱坪乡春晖肥料销售点.*执法人员陈立农、吴建田对.*实施扣押/,
  )

  // In the second case 陆耕原 was present for another person.
  const record = await app.call(proofSealRecordApi.save, OFFICER, { gpId: '2', litigantName: '陆耕原' })
  const { data: text } = await app.call(proofSealRecordApi.defaultRecord, OFFICER, {
    gpId: '2',
    num: 1,
    id: record.data.id,
  })
  expect(text).toContain('当事人范桑梓涉嫌')
})

test('acts that could not be written into the case are written by the next save of the notice', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const hub = await app.openInvestigation()
  await hub.getByText('制作证据先行登记保存通知书').click()
  await page.getByRole('button', { name: '新增' }).first().click()
  const notice = app.screen('pages/invesEvidence/evidenceFirstkept/addEdit')
  await notice.getByRole('button', { name: /经营/ }).first().click()
  await page.getByRole('dialog').getByRole('button', { name: '选择' }).click()
  const acts = app.screen('pages/comPages/checkUnlawful/index')
  await acts.getByRole('button', { name: '标签标识' }).click()
  await acts.getByRole('checkbox', { checked: false }).first().click()
  await acts.getByRole('button', { name: /^确/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  const actsInCase = async () =>
    (await app.call(gpBasicApi.gpProofDetail, OFFICER, { gpId: '1' })).data.ehaviorList.length
  const countBefore = await actsInCase()

  // Before the app writes the chosen acts into the case, it reads those that the case has. This fails once.
  await app.fault(gpBasicApi.queryLawEhaviorClassifyById, 503, { times: 1 })
  await notice.getByRole('button', { name: '保存', exact: true }).click()
  await expect
    .poll(() => app.call(proofEvidApi.list, OFFICER, { gpId: '1' }).then((reply) => reply.data.length))
    .toBe(1)
  expect(await actsInCase()).toBe(countBefore)
  await notice.getByRole('button', { name: '保存', exact: true }).click()
  await expect.poll(actsInCase).toBeGreaterThan(countBefore)
})
