import type { Locator } from '@playwright/test'
import { onsitePunishApi } from '@/api/onsitePunish'
import type { OperationInfo } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { expect, holdRequests, eachTry, loseAnswer, test } from './app'
import { retype, signWithFinger } from './fingers'

const ITEMS = 'pages/summaryProcedure/simpleItem'

test('a fine on the spot is written item by item, left half-way, and signed', async ({ app, page }) => {
  test.slow()
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const items = await app.open(ITEMS, { id: '4' })
  const goOn = (screen: Locator) => screen.getByRole('button', { name: '下一项' }).click()
  await expect(items.getByText('请维护案号')).toBeVisible()
  const paper = app.screen('pages/comPages/webView/procedureViewBook')
  const sign = paper.getByRole('button', { name: '当事人签收' })

  await test.step("can't let the party sign before a penalty is decided", async () => {
    // At first neither the paper nor the decision loads.
    await app.fault(onsitePunishApi.preview, 500, { times: 1 })
    await app.fault(onsitePunishApi.detail, 500, { times: 1 })
    await items.getByText('请签字确认').click()
    await paper.getByText('点击重试').click()
    await sign.click()
    await expect(page.getByText('请先填写处罚依据及内容')).toBeVisible()
    await page.goBack()
  })

  await test.step('changes the number', async () => {
    await items.getByText('案号', { exact: true }).click()
    const number = app.screen('pages/summaryProcedure/caseNum')
    await expect(number.getByText(/〕\d+号/)).toBeVisible()
    await retype(number.getByLabel('收案序号'), '88')
    await goOn(number)
    // The officer is asked whether later numbers go on from this one.
    await page.getByRole('button', { name: '否', exact: true }).click()
  })

  const facts = app.screen('pages/summaryProcedure/lawFact/lawFact')
  const resume = page.getByRole('button', { name: '继续填写' })
  await test.step('answers the questions about the facts, and leaves half-way', async () => {
    // The case has its two officers, its party and its act already, so the next step is the facts.
    await facts.getByRole('button', { name: '智能生成' }).click()
    await expect(page.getByText('请选择线索来源').last()).toBeVisible()
    await facts.getByRole('button', { name: '线索来源' }).click()
    await page.getByRole('button', { name: '其他' }).click()
    await retype(facts.getByRole('textbox', { name: '其他' }), '巡田&%#"》')
    // The officer leaves before he has answered all questions, and finds his answers again.
    await page.goBack()
    await expect(items.getByText(/〕88号/)).toBeVisible()
    // They also outlast a visit for which the form doesn't load.
    await app.fault(onsitePunishApi.getDynamicForm, 500, { times: 1 })
    await items.getByText('违法事实', { exact: true }).click()
    await resume.click()
    await expect(facts.getByPlaceholder('请输入违法事实')).toBeVisible()
    await expect(facts.getByRole('button', { name: '线索来源' })).toBeHidden()
    await page.goBack()
    await items.getByText('违法事实', { exact: true }).click()
  })

  await test.step('has the facts written from the answers', async () => {
    await resume.click()
    await facts.getByRole('checkbox', { name: '现场照片' }).click()
    const text = facts.getByPlaceholder('请输入违法事实')
    // The officer has typed facts himself, so he is asked before others replace them.
    await retype(text, '货架上有过期农药')
    await facts.getByRole('button', { name: '智能生成' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    await expect(text).toHaveValue('货架上有过期农药')
    await facts.getByRole('button', { name: '智能生成' }).click()
    await page.getByRole('button', { name: '替换', exact: true }).click()
    await expect(text).toHaveValue(/根据巡田&%#"》线索.+有.+的行为.+现场照片等证据/)
    await goOn(facts)
  })

  const content = app.screen('pages/summaryProcedure/punishContent/index')
  await test.step('decides a fine', async () => {
    await expect(content.getByText(/的行为，违反了/)).toBeVisible()
    await goOn(content)
    await expect(page.getByText('请选择处罚决定')).toBeVisible()
    await retype(content.getByLabel('违法行为'), '无证经营（原话）')
    await content.getByText('罚款人民币').click()
    await retype(content.getByLabel('罚款金额'), '1010')
    await content.getByText('当场缴纳').first().click()
    await expect(content.getByText('壹仟零壹拾元整')).toBeVisible()
  })

  await test.step('chooses discretion and clauses', async () => {
    await content.getByRole('button', { name: '自由裁量权 选择' }).click()
    const search = app.screen('pages/summaryProcedure/punishContent/punishFreeSearch')
    await search.getByPlaceholder('违法行为').pressSequentially('台账')
    await page.keyboard.press('Enter')
    await search.getByText(/》：/).first().click()
    const levels = app.screen('pages/summaryProcedure/punishContent/punishChooseFreeSearch')
    await levels.getByRole('checkbox').nth(1).click()
    await levels.getByRole('button', { name: '确认' }).click()
    await content.getByRole('button', { name: '违反条款 选择' }).click()
    const laws = app.screen('pages/summaryProcedure/punishContent/punishSearch')
    await laws.getByPlaceholder('法律法规').pressSequentially('标签')
    await page.keyboard.press('Enter')
    await laws.getByRole('checkbox').first().click()
    await laws.getByRole('button', { name: '确认' }).click()
    // The first save fails, and the form stays open.
    await app.fault(onsitePunishApi.saveClauseBasis, 500, { times: 1 })
    await goOn(content)
    await expect(content.getByText('处罚决定', { exact: true })).toBeVisible()
    await goOn(content)
  })

  await test.step('writes the remedies, and leaves half-way', async () => {
    const remedies = app.screen('pages/summaryProcedure/tellItem')
    await retype(remedies.getByLabel('行政诉讼机构'), '东篱区')
    await page.goBack()
    await items.getByText('告知事项', { exact: true }).click()
    await resume.click()
    await expect(remedies.getByText('东篱区人民法院')).toBeVisible()
    await goOn(remedies)
  })

  await test.step("writes the place, after reading a colleague's one", async () => {
    const place = app.screen('pages/summaryProcedure/punishLocation')
    await goOn(place)
    await expect(page.getByText('请输入或定位处罚地点')).toBeVisible()
    await retype(place.getByPlaceholder('请输入处罚地点'), '东篱市场3号&%#')
    // A colleague has written another place meanwhile. The officer reads it before he replaces it.
    await app.call(summaryProcedureApi.newSavePunishLocation, '13800000002', {
      id: '4',
      punishLocation: '西篱市场',
    })
    await goOn(place)
    await expect(page.getByText('处罚地点：西篱市场')).toBeVisible()
    await page.getByRole('button', { name: '继续保存' }).click()
  })

  await expect(paper.locator('canvas').first()).toBeVisible()
  // A colleague changes the party's address while the paper is in view. The party may sign only after it was shown
  // anew.
  const { data: caseRecord } = await app.call(summaryProcedureApi.newDetail, '13800000001', { id: '4' })
  await app.call(summaryProcedureApi.newSaveCheckObject, '13800000002', {
    ...caseRecord.simpleObjectVO!,
    simpleProcedureId: caseRecord.id,
    personAddress: '东篱路9号',
  })

  const seal = paper.getByRole('button', { name: '启用签字签章' })
  await test.step("has to read a colleague's change before the decision is signed or sealed", async () => {
    await sign.click()
    await expect(page.getByText('决定书内容已更新，请核对后再签收')).toBeVisible()
    await expect(paper.locator('canvas').first()).toBeVisible()

    // The same holds for the unit's seal.
    await expect(seal).toBeVisible()
    await app.call(summaryProcedureApi.newSavePunishLocation, '13800000002', {
      id: '4',
      punishLocation: '南篱市场',
    })
    await seal.click()
    await expect(page.getByText('决定书内容已更新，请核对后再启用签章')).toBeVisible()
  })

  await test.step('has the party sign, seals the decision, and has the party sign it again', async () => {
    const signature = app.screen('pages/invesEvidence/signature/index')
    async function signAndSave() {
      await signWithFinger(page, signature.locator('canvas'))
      await signature.getByRole('button', { name: '保存' }).click()
      await expect(page.getByText('签名成功')).toBeVisible()
    }
    await sign.click()
    await signAndSave()
    await seal.click()
    await retype(page.getByLabel('电子签章密码'), 'Yinzhang@2026')
    await page.getByRole('button', { name: '确定' }).click()
    const sealed = paper.getByRole('button', { name: '停用电子签章' })
    await expect(sealed).toBeVisible()
    // With its signature the party confirms that it has received the sealed decision.
    await paper.getByRole('button', { name: '重签' }).click()
    await signAndSave()
    await expect(sealed).toBeVisible()
    await page.goBack()
    await expect(items.getByText('已签字确认')).toBeVisible()
  })

  await test.step('is warned before a change', async () => {
    await items.getByText('处罚地点', { exact: true }).click()
    await expect(page.getByText('签名和印章将失效')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).last().click()
  })

  const newerForm = await app.open('pages/summaryProcedure/newVersionSumPro/seeFile', { id: '4' })

  await test.step('reads the same in the newer form of a fine', async () => {
    await expect(newerForm.getByText('罚款1010.00元；')).toBeVisible()
    await expect(newerForm.getByText(/〕88号/)).toBeVisible()
    await expect(newerForm.getByText(/签收时间：\d+年/)).toBeVisible()
  })

  await test.step('looks at the penalty there, and keeps the signature', async () => {
    const route = 'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour'
    const DECISION_EXISTS = '1'
    const editor = await app.open(route, { id: '4', from: DECISION_EXISTS })
    await expect(editor.getByText('你无证经营（原话）的行为')).toBeVisible()
    await editor.getByRole('button', { name: '文书预览' }).click()
    await expect(newerForm.getByText('你无证经营（原话）的行为')).toBeVisible()
    await newerForm.getByText('签收时间').scrollIntoViewIfNeeded()
    await expect(newerForm.getByAltText('当事人签名')).toBeVisible()
  })

  await test.step('changes the number there, which takes the seal away', async () => {
    await expect(newerForm.getByRole('button', { name: '流转记录' })).toBeVisible()
    await newerForm.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '继续修改' }).click()
    await page.getByRole('button', { name: '案号', exact: true }).click()
    await retype(page.getByLabel('收案序号'), '89')
    await page.getByRole('dialog', { name: '修改案号' }).getByRole('button', { name: '确定' }).click()
    await page.getByRole('button', { name: '否', exact: true }).click()
    await expect(newerForm.getByText(/〕89号/)).toBeVisible()
    await expect(newerForm.getByRole('button', { name: '申请盖章' })).toBeVisible()
  })
})

test('answers about the facts outlive a change of the act', async ({ app, page }) => {
  await app.as('13800000001')
  const items = await app.open(ITEMS, { id: '4' })
  const facts = app.screen('pages/summaryProcedure/lawFact/lawFact')
  const story = facts.getByPlaceholder('请输入检查经过')
  await items.getByText('违法事实', { exact: true }).click()
  await retype(story, '货架上有过期农药')
  await page.goBack()
  // For this act the officer isn't asked about products.
  await app.call(onsitePunishApi.chooseLawEhavior, '13800000001', { id: '4', lawEhaviorId: '901' })
  await items.getByText('违法事实', { exact: true }).click()
  await page.getByRole('button', { name: '继续填写' }).click()
  await expect(facts.getByText('涉案产品')).toHaveCount(0)
  await expect(story).toHaveValue('货架上有过期农药')
})

test('a violated clause that an officer typed for the assistant stands in the penalty, and not that of the law', async ({
  app,
}) => {
  await app.as('13800000001')
  const article = { dataId: '', dataLawName: '', dataArticleNo: '', dataArticleContent: '' }
  const typedClause = { ...article, dataContent: '甲规第一条', dataType: 1 }
  await app.call(onsitePunishApi.saveViolationItem, '13800000001', { id: '1', lawList: [typedClause] })
  const content = await app.open('pages/summaryProcedure/punishContent/index', { id: '1' })
  await expect(content.getByRole('textbox', { name: '违反条款' })).toHaveValue('甲规第一条')
  await expect(content.getByText('违反了甲规第一条的规定。依据')).toBeVisible()
})

test('another law type clears what was decided; officers, act and party are chosen again, and facts come from templates', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const items = await app.open(ITEMS, { id: '4' })
  const content = app.screen('pages/summaryProcedure/punishContent/index')
  const warning = content.getByRole('checkbox', { name: '警告' })
  const fine = content.getByRole('checkbox', { name: '罚款人民币' })
  const acts = app.screen('pages/comPages/checkUnlawful/index')
  const facts = app.screen('pages/summaryProcedure/lawFact/lawFact')

  await test.step('looks at the acts without choosing one, and so keeps that of a colleague', async () => {
    // The colleague chooses another act while the officer looks at the list.
    await items.getByText('违法行为', { exact: true }).click()
    await expect(acts.locator('.van-cell').first()).toBeVisible()
    await app.call(onsitePunishApi.chooseLawEhavior, '13800000002', { id: '4', lawEhaviorId: '1' })
    await acts.getByRole('button', { name: /^确/ }).click()
    await expect(facts).toBeVisible()
    const { data: caseRecord } = await app.call(onsitePunishApi.detail, '13800000001', { id: '4' })
    expect(caseRecord.lawEhaviorId).toBe('1')
    await page.goBack()
  })

  await test.step('decides a penalty, while a colleague chooses another act', async () => {
    // The penalty must not be saved for the colleague's act.
    await items.getByText('处罚依据及内容', { exact: true }).click()
    await warning.click()
    await app.call(onsitePunishApi.chooseLawEhavior, '13800000002', { id: '4', lawEhaviorId: '3' })
    await content.getByRole('button', { name: '完成' }).click()
    await expect(page.getByText('违法行为已被他人修改，请退出后重新填写处罚内容')).toBeVisible()
    await page.goBack()
    await items.getByText('处罚依据及内容', { exact: true }).click()
    await warning.click()
    await content.getByRole('button', { name: '完成' }).click()
  })

  await test.step('begins to change the penalty', async () => {
    // This leaves a draft with a fine. It must not come back for the act that is chosen later.
    await items.getByText(/行政处罚：警告；/).click()
    await fine.click()
    await page.goBack()
  })

  await test.step('changes the law type', async () => {
    await items.getByText('案号', { exact: true }).click()
    const number = app.screen('pages/summaryProcedure/caseNum')
    await number.getByRole('radio', { name: '肥料' }).click()
    await expect(number.getByText(/（肥料）简罚.+〕\d+号/)).toBeVisible()
    // The number that the officer typed stays when he taps the year beside it.
    await retype(number.getByLabel('收案序号'), '77')
    await number.getByLabel('收案年度').click()
    await number.getByRole('button', { name: '下一项' }).click()
    // The officer is warned that another law type clears what he has filled in.
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await page.getByRole('button', { name: '否', exact: true }).click()
    await expect(items.getByText('请选择违法行为')).toBeVisible()
    await expect(items.getByText(/（肥料）简罚.+〕77号/)).toBeVisible()
  })

  await test.step("keeps a colleague's officer, and is shown the colleague's act before replacing it", async () => {
    await items.getByText('执法人员', { exact: true }).click()
    const officers = app.screen('pages/summaryProcedure/checkPerson')
    await officers.getByRole('checkbox', { name: '杨麦生' }).click()
    // A colleague adds another officer meanwhile, 朱稻花, who has to stay.
    const idOfZhuDaohua = '10'
    const { personList } = (await app.call(onsitePunishApi.detail, '13800000001', { id: '4' })).data
    const checkPersonIds = [...personList.map((one) => one.userId), idOfZhuDaohua].join()
    await app.call(onsitePunishApi.chooseCheckPerson, '13800000002', { id: '4', checkPersonIds })
    await officers.getByRole('button', { name: /^确/ }).click()

    await acts.locator('.van-cell').first().click()
    await acts.getByRole('radio').first().click()
    const { data: caseWithOfficers } = await app.call(onsitePunishApi.detail, '13800000001', { id: '4' })
    expect(caseWithOfficers.personList.map((one) => one.userName)).toEqual([
      ...personList.map((one) => one.userName),
      '杨麦生',
      '朱稻花',
    ])
    await app.call(onsitePunishApi.chooseLawEhavior, '13800000002', { id: '4', lawEhaviorId: '1' })
    await acts.getByRole('button', { name: /^确/ }).click()
    await expect(page.getByText(/^违法行为：/)).toBeVisible()
    await page.getByRole('button', { name: '继续保存' }).click()
  })

  const text = facts.getByPlaceholder('请输入违法事实')
  /** Saves the facts as a template, without the name of the party. */
  async function storeTemplate(name: string, words: string) {
    await retype(text, `白禾：${words}`)
    await facts.getByRole('button', { name: '存为模板' }).click()
    await page.getByPlaceholder('请输入模板名称').pressSequentially(name)
    await retype(page.getByPlaceholder('输入内容'), words)
    await page.getByRole('button', { name: '确定', exact: true }).click()
  }

  await test.step('writes templates', async () => {
    await storeTemplate('甲', '毒品')
    await expect(page.getByText('模板中存在敏感词汇')).toBeVisible()
    await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    await storeTemplate('甲', '第一种事实')
    await expect(page.getByText('保存成功')).toBeVisible()
    await page.route(`**${onsitePunishApi.saveLawTemp.path}`, loseAnswer, eachTry)
    await storeTemplate('乙', '第二种事实')
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
  })

  await test.step('takes the facts from a template', async () => {
    await facts.getByRole('button', { name: '导入模板' }).click()
    await app.screen('pages/summaryProcedure/chooseTemp').getByText('甲').click()
    await page.getByRole('button', { name: '导入', exact: true }).click()
    // The facts name the party, and no template does.
    await page.getByRole('button', { name: '替换' }).click()
    await expect(text).toHaveValue('第一种事实')
    await facts.getByRole('button', { name: '下一项' }).click()
  })

  await test.step('finds no penalty for the new act', async () => {
    await expect(content.getByText(/的行为，违反了《禾川省肥料/)).toBeVisible()
    await expect(warning).not.toBeChecked()
    await expect(fine).not.toBeChecked()
    await page.goBack()
    await expect(items.getByText('第一种事实')).toBeVisible()
  })

  const party = app.screen('pages/invesEvidence/basicInfo/manualEntry')
  await test.step('corrects the party', async () => {
    await items.getByText('当事人', { exact: true }).click()
    await retype(party.getByRole('textbox', { name: '姓名' }), '白禾')
    await party.getByRole('button', { name: '完成' }).click()
    await expect(items.getByText('第一种事实')).toBeVisible()
  })

  // The case is bound to a task, and takes its party from the task.
  const FINE_ON_THE_SPOT = '2'
  const tasks = await app.open('pages/lawEnforcementCheck/workTask/workTask', {
    from: FINE_ON_THE_SPOT,
    id: '4',
  })
  await tasks.getByRole('radio').first().click()
  await tasks.getByRole('button', { name: '确认' }).click()
  await expect(tasks).toBeHidden()
  const objects = await app.open('pages/summaryProcedure/checkObject', { id: '4', sumWorkPlanId: '1' })

  await test.step('takes the party from a task', async () => {
    await objects.getByText('高粱坪乡利民种子门市部').click()
    await objects.getByRole('button', { name: '确认' }).click()
    await party.getByRole('button', { name: '完成' }).click()
    // The officer hasn't seen the party that the case has now, so he is asked before he replaces it.
    await expect(page.getByText('当事人：白禾')).toBeVisible()
    await page.getByRole('button', { name: '继续保存' }).click()
    await expect(party).toBeHidden()
    await app.open(ITEMS, { id: '4' })
    await expect(items.getByText('高粱坪乡利民种子门市部')).toBeVisible()
  })

  await test.step('a colleague may only read the case, so each item opens the paper', async () => {
    await app.as('13800000003')
    await page.reload()
    await items.getByText('违法事实', { exact: true }).click()
    const paper = app.screen('pages/comPages/webView/procedureViewBook')
    await expect(paper.locator('canvas').first()).toBeVisible()
    await expect(paper.getByRole('button', { name: '当事人签收' })).toBeHidden()
  })
})

test('after a new law type the officer is shown what it has cleared, even if the answer to the first save was lost', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const items = await app.open(ITEMS, { id: '4' })
  await items.getByText('案号', { exact: true }).click()
  const number = app.screen('pages/summaryProcedure/caseNum')
  await number.getByRole('radio', { name: '肥料' }).click()
  await expect(number.getByText(/（肥料）简罚.+〕\d+号/)).toBeVisible()
  await page.route(`**${onsitePunishApi.saveCaseNo.path}`, loseAnswer, eachTry)
  await number.getByRole('button', { name: '下一项' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await number.getByRole('button', { name: '下一项' }).click()
  // This message comes only if the officer is led back to the list of items, not on to the next item.
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(items.getByText('请选择违法行为')).toBeVisible()
})

test("a place that the officer has emptied isn't filled in with his position when he comes back to it", async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const address = { province: '四川省', city: '广元市', street: '苴国路' } as never
  await app.platform({ location: { latitude: 32.4, longitude: 105.8, address } })
  const storedPlace = { id: '4', punishLocation: '西篱市场' }
  await app.call(summaryProcedureApi.newSavePunishLocation, '13800000001', storedPlace)
  const items = await app.open(ITEMS, { id: '4' })
  await items.getByText('处罚地点', { exact: true }).click()
  const place = app.screen('pages/summaryProcedure/punishLocation')
  const field = place.getByPlaceholder('请输入处罚地点')
  await expect(field).toHaveValue('西篱市场')
  await retype(field, '')
  await page.goBack()
  await items.getByText('处罚地点', { exact: true }).click()
  await page.getByRole('button', { name: '继续填写' }).click()
  await place.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('请输入或定位处罚地点')).toBeVisible()
})

test('long facts from the newer form of a fine are not cut off in the older one', async ({ app, page }) => {
  const illegalDesc = '货架上有过期农药。'.repeat(250)
  await app.call(summaryProcedureApi.newSaveIllegalDesc, '13800000001', { id: '4', illegalDesc })
  await app.as('13800000001')
  const items = await app.open(ITEMS, { id: '4' })
  await items.getByText('违法事实', { exact: true }).click()
  const facts = app.screen('pages/summaryProcedure/lawFact/lawFact')
  const text = facts.getByPlaceholder('请输入违法事实')
  await expect(text).toHaveValue(illegalDesc)
  // The officer replaces the last word.
  await text.press('Control+End')
  for (let i = 0; i < 3; i++) await text.press('Backspace')
  await text.pressSequentially('兽药。')
  await facts.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  const { data } = await app.call(onsitePunishApi.detail, '13800000001', { id: '4' })
  expect(data.illegalDesc).toBe(illegalDesc.replace(/农药。$/, '兽药。'))
})

test('who goes back before an answer comes stays where he went', async ({ app, page }) => {
  /** Runs `cause`, which makes the app send the operation. Its requests wait until the returned function is called. */
  async function holdBack({ path }: OperationInfo, cause: () => Promise<unknown>) {
    const release = await holdRequests(page, `**${path}*`)
    await Promise.all([page.waitForRequest(`**${path}*`), cause()])
    return release
  }
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const workbench = await app.open('pages/index/index')
  const items = app.screen(ITEMS)
  const place = app.screen('pages/summaryProcedure/punishLocation')

  /** Writes another place, and taps a button whose save waits for the returned function. */
  async function savePlace(text: string, button: string) {
    await app.open(ITEMS, { id: '4' })
    await items.getByText('处罚地点', { exact: true }).click()
    await retype(place.getByPlaceholder('请输入处罚地点'), text)
    return holdBack(onsitePunishApi.savePunishLocation, () =>
      place.getByRole('button', { name: button }).click(),
    )
  }

  await test.step('from the item that is being saved', async () => {
    const answerSave = await savePlace('东街', '完成')
    await page.goBack()
    await expect(place).toHaveCount(0)
    await page.goBack()
    await expect(items).toHaveCount(0)
    answerSave()
    await expect(page.getByText('保存成功')).toBeVisible()
    await expect(workbench).toBeVisible()
  })

  await test.step('from the list of items, before the next one opens', async () => {
    const answerSave = await savePlace('西街', '下一项')
    // Once the place is saved, the app reads the case to find the next item. That request is held back, too.
    const answerCase = await holdBack(onsitePunishApi.detail, async () => answerSave())
    await expect(place).toHaveCount(0)
    await page.goBack()
    answerCase()
    await expect(page.getByText('加载中...')).toBeHidden()
    await expect(workbench).toBeVisible()
  })

  await test.step('from the decision that is being made', async () => {
    const menu = await app.open('pages/summaryProcedure/fileItem', { id: '1' })
    await menu.getByText('制作当场行政处罚决定书').click()
    const editor = app.screen('pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour')
    // Each step of the editor is noted by the same operation as the finished decision.
    const { path } = summaryProcedureApi.setVisitRecord
    const answerForStep = page.waitForResponse(`**${path}`)
    await editor.getByRole('button', { name: '处罚内容' }).click()
    await answerForStep
    const answerDecision = await holdBack(summaryProcedureApi.setVisitRecord, () =>
      editor.getByRole('button', { name: '文书预览' }).click(),
    )
    await page.goBack()
    answerDecision()
    await expect(page.getByText('正在生成文书')).toBeHidden()
    await expect(menu).toBeVisible()
  })
})
