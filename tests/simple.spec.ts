import type { Locator, Page } from '@playwright/test'
import { siteCheckApi } from '@/api/inspection/siteCheck'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { unlawfulActApi } from '@/api/unlawfulAct'
import { BY_BANK, DISCRETION } from '@/rules/penaltyClauses'
import { paymentWords } from '@/rules/penaltySentence'
import { readPdf } from '../backend/documents/readPdf'
import { expect, holdNextRequest, holdRequests, eachTry, loseAnswer, test } from './app'
import { dictate, retype, signWithFinger, swipeLeft } from './fingers'
import { requestToken } from './signIn'
import { photographSample } from './photograph'
import { storeFine } from './storedRecords'

const OFFICER = '13800000001'
const COLLEAGUE = '13800000002'
const HEAD_OF_OFFICE = '13800000010'

const EDITOR = 'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour'
const DECISION = 'pages/summaryProcedure/newVersionSumPro/seeFile'
/** Signs that addresses, papers and screens must take as they are. */
const ODD_SIGNS = '&%#"》<b>'

/** A case can't be deleted while its decision is being approved. */
async function tryToDelete(page: Page, row: Locator) {
  await swipeLeft(page, row)
  await page.getByRole('button', { name: '删除', exact: true }).first().click()
  await page.getByRole('button', { name: '确定', exact: true }).last().click()
  await expect(page.getByText('文书审批中，不能删除')).toBeVisible()
  await expect(row).toBeVisible()
}

test('a fine on the spot: from a new case to the signed decision', async ({ app, page }) => {
  await app.as(OFFICER)
  await app.platform({ location: 'refused' })
  const list = await app.open('pages/summaryProcedure/index')

  await test.step('begins a case, and finds its party by the owner and by the name', async () => {
    await list.getByRole('button', { name: '新增' }).click()
    const party = page.getByPlaceholder('请搜索输入当事人')
    // A shop is also found by its owner. The first page of matches is short here, and a tap loads the others.
    await page.route(/size=15/, (route) =>
      route.continue({ url: route.request().url().replace('size=15', 'size=3') }),
    )
    await party.pressSequentially('满仓')
    await page.getByRole('button', { name: '更多' }).click()
    await expect(page.getByRole('button', { name: '高粱坪乡利民种子门市部 罗满仓' })).toBeVisible()
    await expect(page.getByRole('button', { name: '更多' })).toHaveCount(0)
    await retype(party, '利民')
    await expect(page.getByText('柳塘乡满仓蔬菜种植合作社')).toHaveCount(0)
    await page.locator('.new-case').getByText('利民').first().click()
  })

  const countCases = async () =>
    (await app.call(summaryProcedureApi.newList, OFFICER, { current: 1, size: 1, searchKey: '' })).data.total
  const countBefore = await countCases()

  const menu = app.screen('pages/summaryProcedure/fileItem')
  await test.step('corrects the case whose answer was lost', async () => {
    // The answer is lost, but the case is stored. Correcting it and trying again leaves only one case, also if the
    // answer to a corrected case is lost again.
    await page.route(/createSimpleProcedure$/, loseAnswer, eachTry)
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await page.getByRole('radio', { name: '兽药' }).click()
    let tries = 0
    // The first request repeats the lost one, the second one sends the corrected case.
    await page.route(/createSimpleProcedure$/, (route) =>
      ++tries > 1 && tries <= 1 + eachTry.times ? loseAnswer(route) : route.continue(),
    )
    await page.getByRole('button', { name: '确定' }).click()
    await expect.poll(() => tries).toBe(1 + eachTry.times)
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await page.getByRole('radio', { name: '农药' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await menu.getByText('制作当场行政处罚决定书').click()
    expect(await countCases()).toBe(countBefore + 1)
  })

  const editor = app.screen(EDITOR)
  await test.step('chooses the act, and goes on where he was each time', async () => {
    await editor.getByRole('button', { name: '下一项' }).click()
    await expect(page.getByText('请先选择违法行为')).toBeVisible()
    await editor.getByPlaceholder('请搜索违法行为').pressSequentially('台账')
    await editor.getByRole('radio', { name: '未执行农药采购台账' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    await page.goBack()
    await menu.getByText('制作当场行政处罚决定书').click()
    await expect(editor.getByText('违法行为：未执行农药采购台账')).toBeVisible()
    await editor.getByRole('button', { name: '下一项' }).click()
    await expect(editor.getByText('可以不添加产品')).toBeVisible()
    await page.goBack()
    // While the steps haven't loaded, no button may lead on: it would note a wrong step.
    await app.fault(summaryProcedureApi.getNavigationBar, 500, { times: 1 })
    await menu.getByText('制作当场行政处罚决定书').click()
    const retry = editor.getByText('点击重试')
    await expect(retry).toBeVisible()
    await expect(editor.getByRole('button', { name: '下一项' })).toHaveCount(0)
    await retry.click()
    await expect(editor.getByText('可以不添加产品')).toBeVisible()
    await editor.getByRole('button', { name: '下一项' }).click()
  })

  await test.step('decides a fine', async () => {
    await editor.getByText('罚款', { exact: true }).click()
    await editor.getByRole('button', { name: '文书预览' }).click()
    await expect(page.getByText('请填写处罚金额')).toBeVisible()
    await editor.getByPlaceholder('请输入金额').pressSequentially('1010.00')
    await editor.getByText('当场缴纳').click()
    await editor.getByRole('button', { name: '文书预览' }).click()
  })

  const decision = app.screen(DECISION)
  await test.step('reads the decision', async () => {
    await expect(decision.getByText(/^你单位未执行农药采购台账/)).toBeVisible()
    await expect(decision.getByText('罚款1010.00元；')).toBeVisible()
    await expect(decision.getByText(/青农（农药）简罚〔\d{4}〕\d+号/)).toBeVisible()
    // The screen shows the whole address, as the paper does.
    await expect(decision.getByText(/^禾川省青穗市.+农贸街3号$/)).toBeVisible()
  })

  await test.step('corrects the facts', async () => {
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '违法事实', exact: true }).click()
    const facts = page.getByPlaceholder('请输入违法事实')
    await facts.fill('')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('请输入违法事实')).toBeVisible()
    await facts.pressSequentially('货架上&%#"》两行')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(decision.getByText('货架上&%#"》两行')).toBeVisible()
  })

  await test.step('adds the officer and the place that the decision lacks', async () => {
    await expect(decision.getByText('尚缺：第二名执法人员、处罚地点')).toBeVisible()
    await decision.getByRole('button', { name: '当事人签收' }).click()
    await expect(page.getByText('至少选择两个执法人员')).toBeVisible()
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '执法人员', exact: true }).click()
    const officers = app.screen('pages/invesEvidence/basicInfo/checkPerson')
    await officers.getByRole('tab', { name: '全部' }).click()
    await officers.getByRole('switch', { name: '隐藏部门' }).click()
    await officers.getByRole('checkbox', { name: '周晓禾' }).click()
    await officers.getByRole('button', { name: '确认' }).click()
    await expect(decision.getByText('周晓禾')).toBeVisible()
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '处罚地点', exact: true }).click()
    await page.getByPlaceholder('请输入处罚地点').pressSequentially('东篱市场')
    await page.getByRole('button', { name: '确定' }).first().click()
    await expect(decision.getByText('东篱市场')).toBeVisible()
  })

  // A colleague changes the decision before and while the party signs. The party may sign only what it was shown.
  const { id } = (await app.call(summaryProcedureApi.newList, COLLEAGUE, { current: 1, size: 1 })).data
    .records[0]
  await app.call(summaryProcedureApi.newSaveIllegalDesc, COLLEAGUE, { id, illegalDesc: '货架上三行' })

  await test.step('has the party sign, after a colleague changed the decision', async () => {
    await decision.getByRole('button', { name: '当事人签收' }).click()
    await expect(page.getByText('决定书内容已更新，请核对后再签收')).toBeVisible()
    await expect(decision.getByText('货架上三行')).toBeVisible()
    await decision.getByRole('button', { name: '当事人签收' }).click()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signWithFinger(page, signature.locator('canvas'))
    await app.call(summaryProcedureApi.newSaveIllegalDesc, COLLEAGUE, { id, illegalDesc: '货架上四行' })
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('决定书内容已更新，请核对后再签收').last()).toBeVisible()
    await page.goBack()
    await expect(decision.getByText('货架上四行')).toBeVisible()
    await decision.getByRole('button', { name: '当事人签收' }).click()
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(decision.getByAltText('当事人签名')).toBeVisible()
  })

  await test.step("asks for the seal, and can't delete the case while its approval runs", async () => {
    await decision.getByRole('button', { name: '申请盖章' }).click()
    await page.getByRole('button', { name: '正常审批盖章' }).click()
    await expect(page.getByText('发起审批成功')).toBeVisible()
    // The arrow of the decision leads back to the list of cases.
    await decision.getByRole('button', { name: '返回' }).click()
    await tryToDelete(page, list.getByText(/〕\d+号/).first())
  })
})

test('each part of a decision can be changed on its own, and the sealed paper says the same as the screen', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as(OFFICER)
  await app.platform({ location: 'refused' })
  const menu = await app.open('pages/summaryProcedure/fileItem', { id: '1' })

  const editor = app.screen(EDITOR)
  const amount = editor.getByPlaceholder('请输入金额')
  const preview = editor.getByRole('button', { name: '文书预览' })
  await test.step('decides a fine, and the wrong amounts are refused', async () => {
    await menu.getByText('制作当场行政处罚决定书').click()
    for (const step of ['涉案产品', '处罚内容']) await editor.getByRole('button', { name: step }).click()
    await editor.getByText('罚款', { exact: true }).click()
    // The form uses the words of the decision.
    for (const words of [paymentWords.how, paymentWords.ifPaidLate])
      await expect(editor.getByText(words, { exact: true })).toBeVisible()
    for (const wrong of ['0', '0.00', '10.055']) {
      await retype(amount, wrong)
      await preview.click()
      await expect(page.getByText('请填写正确的处罚金额').last()).toBeVisible()
    }
    await retype(amount, 'abc')
    await expect(amount).toHaveValue('')
    // A long amount with zeros stays as it was typed.
    await retype(amount, '100000005.00')
    await retype(editor.getByPlaceholder('请输入如何缴纳罚款'), `农商行${ODD_SIGNS}`)
    await editor.getByText(/于.+之前/).click()
    const calendar = page.getByRole('dialog', { name: '选择日期' })
    const nextYear = String(new Date().getFullYear() + 1)
    await calendar.getByRole('button', { name: nextYear }).click()
    await calendar.getByRole('button', { name: '确定' }).click()
  })

  const decision = app.screen(DECISION)
  await test.step('leaves, and finds the penalty as he wrote it', async () => {
    await page.goBack()
    await menu.getByText('制作当场行政处罚决定书').click()
    await expect(amount).toHaveValue('100000005.00')
    await preview.click()
    await expect(decision.getByText('罚款100000005.00元；')).toBeVisible()
  })

  const dialog = (name: string) => page.getByRole('dialog', { name, exact: true })
  const confirm = (name: string) => dialog(name).getByRole('button', { name: '确定' }).first().click()
  async function beginChange(part: string) {
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: part, exact: true }).click()
  }
  const confirmText = async (name: string, text: string) => {
    await confirm(name)
    await expect(decision.getByText(text).first()).toBeVisible()
  }

  await test.step('changes authority and number', async () => {
    await beginChange('处罚机关')
    await retype(page.getByPlaceholder('请输入处罚机关'), `农业农村局${ODD_SIGNS}`)
    await confirmText('修改处罚机关', `农业农村局${ODD_SIGNS}`)
    async function changeNumber(number: string) {
      await beginChange('案号')
      await retype(page.getByLabel('收案序号'), number)
      await confirm('修改案号')
      // The officer is asked whether later numbers shall go on from this one.
      await page.getByRole('button', { name: '否', exact: true }).click()
    }
    // The first number is stored, but its answer is lost. The decision shows it once the officer has closed the sheet.
    await page.route(`**${summaryProcedureApi.newSaveCaseNo.path}`, loseAnswer, eachTry)
    await changeNumber('76')
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await dialog('修改案号').getByRole('button', { name: '取消' }).click()
    await expect(decision.getByText('〕76号').first()).toBeVisible()
    await changeNumber('77')
    await expect(decision.getByText('〕77号').first()).toBeVisible()
  })

  await test.step('changes the party', async () => {
    await beginChange('当事人')
    const party = app.screen('pages/invesEvidence/basicInfo/manualEntry')
    await retype(party.getByRole('textbox', { name: '姓名' }), '白禾')
    // The first try fails. The form stays open, so that he can try again.
    await app.fault(summaryProcedureApi.newSaveCheckObject, 500, { times: 1 })
    const refused = page.waitForResponse((response) => response.status() === 500)
    await party.getByRole('button', { name: '确认' }).click()
    await refused
    await party.getByRole('button', { name: '确认' }).click()
    await expect(decision.getByText('白禾', { exact: true })).toBeVisible()
  })

  await test.step('changes facts, remedies and place', async () => {
    await beginChange('违法事实')
    await retype(page.getByPlaceholder('请输入违法事实'), `货架上${ODD_SIGNS}\n第二行`)
    await confirmText('修改违法事实', `货架上${ODD_SIGNS}`)
    await beginChange('告知事项')
    await page.getByRole('button', { name: '青穗市人民政府' }).last().click()
    await retype(page.getByPlaceholder('请输入复议机关'), '禾川省农业农村厅')
    await confirm('复议机关')
    await confirmText('修改告知事项', '禾川省农业农村厅')
    await beginChange('处罚地点')
    await retype(page.getByPlaceholder('请输入处罚地点'), `东篱路${ODD_SIGNS}`)
    await confirmText('修改处罚地点', `东篱路${ODD_SIGNS}`)
  })

  await test.step('changes the officers', async () => {
    await beginChange('执法人员')
    const officers = app.screen('pages/invesEvidence/basicInfo/checkPerson')
    // 周晓禾 is ticked already, so a tap unticks the name.
    await officers.getByRole('checkbox', { name: '周晓禾' }).click()
    await officers.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('至少选择两个执法人员')).toBeVisible()
    await officers.getByRole('button', { name: '搜索' }).click()
    await officers.getByPlaceholder('检查人员姓名').pressSequentially('郑春耕')
    await officers.getByRole('checkbox', { name: '郑春耕' }).click()
    await app.fault(summaryProcedureApi.saveSimplePerson, 500, { times: 1 })
    await officers.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('服务器异常')).toBeVisible()
    await officers.getByRole('button', { name: '确认' }).click()
    await expect(decision.getByText('郑春耕')).toBeVisible()
  })

  await test.step('changes the penalty while the law for the act is still loading', async () => {
    const answerLaw = await holdRequests(page, `**${summaryProcedureApi.queryDetailByEhaviorId.path}*`)
    await beginChange('处罚依据及种类')
    await expect(amount).toHaveValue('100000005.00')
    await amount.fill('10.05')
    answerLaw()
    await preview.click()
    await expect(decision.getByText('罚款10.05元；')).toBeVisible()
  })

  await test.step('has the party sign, and asks for the seal', async () => {
    await decision.getByRole('button', { name: '当事人签收' }).click()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).click()
    await decision.getByText('签收时间').scrollIntoViewIfNeeded()
    await expect(decision.getByAltText('当事人签名')).toBeVisible()
    await decision.getByRole('button', { name: '申请盖章' }).click()
    await page.getByRole('button', { name: '正常审批盖章' }).click()
    await expect(page.getByText('发起审批成功')).toBeVisible()
    await expect(decision.getByRole('button', { name: '流转记录' })).toBeVisible()
  })

  await test.step("can't delete the decision from the search while its approval runs", async () => {
    const search = await app.open('pages/summaryProcedure/search')
    await search.getByPlaceholder('案号').pressSequentially('77')
    await search.getByRole('button', { name: '搜索' }).click()
    await tryToDelete(page, search.getByText('〕77号'))
  })

  /** After a blank page, `open` loads the app anew, which then finds the other officer's login. */
  async function changeOfficer(loginName: string) {
    await app.as(loginName)
    await page.goto('about:blank')
  }

  await test.step('the head of the office puts the seal on', async () => {
    await changeOfficer(HEAD_OF_OFFICE)
    const work = await app.open('pages/process/index', { tab: '1' })
    await work.getByRole('button', { name: /当场行政处罚决定书/ }).click()
    const task = app.screen('pages/process/detail')
    await task.getByRole('button', { name: '盖章', exact: true }).click()
    await expect(page.getByText('盖章成功')).toBeVisible()
  })

  await test.step('reads the sealed decision, whose file says the same', async () => {
    await changeOfficer(OFFICER)
    await app.open(DECISION, { id: '1' })
    await decision.getByLabel('选择日期').scrollIntoViewIfNeeded()
    await expect(decision.getByAltText('印章')).toBeVisible()
    // Format 1 is the file for the screen, 2 the one for the printer.
    const forScreen = { id: '1', format: 1 }
    const { data: path } = await app.call(summaryProcedureApi.newPreview, OFFICER, forScreen)
    const token = await requestToken(app.url, OFFICER)
    const file = await fetch(`${app.url}/api${path}`, { headers: { token } })
    const paper = await readPdf(new Uint8Array(await file.arrayBuffer()))
    const withoutSpaces = (text: string) => text.replace(/\s/g, '')
    const shown = await decision.locator('.form > div, .paper > p').allTextContents()
    expect(shown.length).toBeGreaterThan(40)
    for (const text of shown) expect(withoutSpaces(paper.text)).toContain(withoutSpaces(text))
    // The pictures are the party's signature and the seal.
    expect(paper.pictures).toBe(2)
    // The seal is on the paper, but its approval isn't over yet.
    await decision.getByLabel('选择日期').click()
    await expect(page.getByText('文书审批中，不能修改')).toBeVisible()
  })
})

test("who begins a case from an inspection is asked about a colleague's case, but not about his own when he tries again", async ({
  app,
  page,
}) => {
  const checklistId = '1'
  // The inspection finds something illegal, so that there is an act to begin a case for.
  const { data } = await app.call(siteCheckApi.getMainCheckList, OFFICER, { checklistId })
  const [{ recordId }] = data[0].inspRecordList
  await app.call(siteCheckApi.saveMainItemRecord, OFFICER, { recordId, isChecked: '1', isIllegal: '1' })
  await app.as(OFFICER)
  const acts = await app.open('pages/lawEnforcementCheck/summaryPro/index', { checklistId })
  await acts.locator('.paged-row').getByRole('button').first().click()

  // A try without a network stored nothing. So the next try must not count as its repetition, and asks about the
  // colleague's case.
  const form = page.getByRole('dialog', { name: '新增' })
  await expect(form).toBeVisible()
  await page.context().setOffline(true)
  await form.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('新增失败')).toBeVisible()
  await page.context().setOffline(false)
  const theirs = { checklistId, checkObjectsDirectoryId: '', enterpriseNature: 1, personName: '罗满仓' }
  await app.call(summaryProcedureApi.createSimpleProcedure, COLLEAGUE, { ...theirs, lawTypeCode: '1' })

  const question = page.getByRole('dialog', { name: '此次检查已有1份简易程序，仍要新增吗？' })
  await form.getByRole('button', { name: '确定' }).click()
  await question.getByRole('button', { name: '取消' }).click()
  await expect(form).toBeVisible()

  // Now the case is stored, but the answer is lost. The next try repeats this one, and asks nothing.
  await page.route(/createSimpleProcedure$/, loseAnswer, eachTry)
  await form.getByRole('button', { name: '确定' }).click()
  await question.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await form.getByRole('button', { name: '确定' }).click()
  await expect(app.screen('pages/summaryProcedure/fileItem')).toBeVisible()
  const cases = await app.call(summaryProcedureApi.list, OFFICER, { current: 1, size: 1, checklistId })
  // The colleague's case and the officer's.
  expect(cases.data.total).toBe(2)
})

test('two officers write one decision, and each sees what he replaces', async ({ app, page }) => {
  const id = '1'
  await app.as(OFFICER)
  const editor = await app.open(EDITOR, { id })

  await test.step('writes a fine', async () => {
    await editor.getByRole('button', { name: '处罚内容' }).click()
    await editor.getByText('罚款', { exact: true }).click()
    await editor.getByPlaceholder('请输入金额').pressSequentially('50')
    await editor.getByText('当场缴纳').click()
    // The decision adds 人民法院 to what is typed here. It then names 青穗市人民法院, as the colleague's does below, so
    // there is no difference to ask about.
    await editor.getByText('青穗市东篱区人民法院').click()
    await retype(page.getByPlaceholder('请输入诉讼机关'), '青穗市')
    await page.getByRole('button', { name: '确定', exact: true }).last().click()
  })

  const saveColleaguesFine = () =>
    storeFine(app, COLLEAGUE, {
      fineAmount: '80',
      violateClause: '甲法第一条',
      litigationUnit: '青穗市人民法院',
    })
  await saveColleaguesFine()
  const { data: storedCase } = await app.call(summaryProcedureApi.newDetail, COLLEAGUE, { id })

  const question = page.getByText('保存后，同事填写的以下内容将被替换')
  const replace = page.getByRole('button', { name: '继续保存' })
  const decision = app.screen(DECISION)
  await test.step("saves the fine after reading the colleague's one", async () => {
    await editor.getByRole('button', { name: '文书预览' }).click()
    await expect(question).toBeVisible()
    await expect(page.getByText('处罚种类：警告，罚款80元，当场缴纳')).toBeVisible()
    await expect(page.getByText('诉讼机关：')).toHaveCount(0)
    await page.getByRole('button', { name: '取消' }).last().click()
    await expect(editor.getByPlaceholder('请输入金额')).toHaveValue('50')
    await editor.getByRole('button', { name: '文书预览' }).click()
    await replace.click()
    await expect(decision.getByText('罚款50元；')).toBeVisible()
    await expect(decision.getByText('违反了甲法第一条的规定')).toBeVisible()
  })

  async function beginChange(part: string) {
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: part, exact: true }).click()
  }
  const confirm = () => page.getByRole('button', { name: '确定', exact: true }).last().click()

  await test.step('saves facts that a colleague wrote too', async () => {
    await beginChange('违法事实')
    const facts = page.getByPlaceholder('请输入违法事实')
    await retype(facts, '货架上两行')
    await app.call(summaryProcedureApi.newSaveIllegalDesc, COLLEAGUE, { id, illegalDesc: '货架上三行' })
    await confirm()
    await expect(page.getByText('他人已修改此内容，请核对后再保存')).toBeVisible()
    await expect(facts).toHaveValue('货架上三行\n货架上两行')
    await confirm()
    await expect(decision.getByText('货架上三行')).toBeVisible()
  })

  await test.step("saves the place after reading the colleague's one", async () => {
    await beginChange('处罚地点')
    await retype(page.getByPlaceholder('请输入处罚地点'), '东街')
    await app.call(summaryProcedureApi.newSavePunishLocation, COLLEAGUE, { id, punishLocation: '西街' })
    await confirm()
    await expect(page.getByText('处罚地点：西街')).toBeVisible()
    // The dialog keeps the text until it is saved. Behind it the decision shows the colleague's place by now, so the
    // officer isn't asked again.
    await page.getByRole('button', { name: '取消' }).last().click()
    await expect(question).toBeHidden()
    await app.fault(summaryProcedureApi.newSavePunishLocation, 500, { times: 1 })
    await confirm()
    await expect(page.getByText('服务器异常')).toBeVisible()
    await expect(page.getByPlaceholder('请输入处罚地点')).toHaveValue('东街')
    await confirm()
    await expect(decision.getByText('东街', { exact: true })).toBeVisible()
    await expect(page.getByPlaceholder('请输入处罚地点')).toBeHidden()
  })

  await test.step('saves another text, though he left the question about the place without an answer', async () => {
    await beginChange('处罚地点')
    await retype(page.getByPlaceholder('请输入处罚地点'), '北街')
    await app.call(summaryProcedureApi.newSavePunishLocation, COLLEAGUE, { id, punishLocation: '西街' })
    await confirm()
    await expect(question).toBeVisible()
    await page.getByRole('button', { name: '取消' }).last().click()
    await page.getByRole('button', { name: '取消' }).last().click()
    await app.call(summaryProcedureApi.newSavePunishLocation, COLLEAGUE, { id, punishLocation: '南街' })
    await beginChange('处罚机关')
    await retype(page.getByPlaceholder('请输入处罚机关'), '东篱区农业农村局')
    await confirm()
    await expect(decision.getByText('东篱区农业农村局').first()).toBeVisible()
    await expect(decision.getByText('南街', { exact: true })).toBeVisible()
  })

  await test.step("saves the number after reading the colleague's one", async () => {
    await beginChange('案号')
    await retype(page.getByLabel('收案序号'), '77')
    await app.call(summaryProcedureApi.newSaveCaseNo, COLLEAGUE, {
      ...storedCase,
      no: '78',
      isReplaceLawType: 0,
    })
    await confirm()
    await expect(page.getByText(/案号：.+〕78号/)).toBeVisible()
    await replace.click()
    await page.getByRole('button', { name: '否', exact: true }).click()
    await expect(decision.getByText(/〕77号/)).toBeVisible()
  })

  await test.step('chooses an act after reading the one that a colleague chose', async () => {
    await beginChange('处罚依据及种类')
    await editor.locator('nav').getByText('违法行为').click()
    const acts = editor.locator('.paged-row [role=radio]')
    await expect(acts.nth(2)).toBeVisible()
    const query = { lawEhaviorName: '', lawTypeCode: storedCase.lawTypeCode, current: 1, size: 10 }
    const [{ lawEhaviorId }] = (await app.call(unlawfulActApi.findListByTop, COLLEAGUE, query)).data.records
    const noTextEdited = { isUpdateViolation: '', isUpdateBasis: '', isUpdateDiscretionary: '' } as const
    await app.call(summaryProcedureApi.newChooseLawEhavior, COLLEAGUE, { id, lawEhaviorId, ...noTextEdited })
    await saveColleaguesFine()
    await acts.nth(2).click()
    await expect(page.getByText('违法行为：未取得种子生产经营许可证生产经营种子')).toBeVisible()
    await expect(question).toBeVisible()
    // The colleague's penalty would be lost, too.
    await expect(page.getByText('更改后所填内容将部分被清空')).toBeVisible()
    await replace.click()
    await expect(page.getByText('保存成功').last()).toBeVisible()
  })
})

test('an officer seals only the words that he has read', async ({ app, page }) => {
  const id = '1'
  await storeFine(app, OFFICER, { fineAmount: '50', violateClause: '甲法第一条', basisClause: '甲法第二条' })
  await app.call(summaryProcedureApi.newSavePunishLocation, OFFICER, { id, punishLocation: '东街' })
  const PRODUCED = 4
  await app.call(summaryProcedureApi.setVisitRecord, OFFICER, { id, visitRecord: PRODUCED })
  await app.as(OFFICER)
  const decision = await app.open(DECISION, { id })

  const seal = decision.getByRole('button', { name: '申请盖章' })
  await expect(seal).toBeVisible()
  await app.call(summaryProcedureApi.newSaveIllegalDesc, COLLEAGUE, { id, illegalDesc: '货架上三行' })
  await seal.click()
  await expect(page.getByText('决定书内容已更新，请核对后再盖章')).toBeVisible()
  await expect(decision.getByText('货架上三行')).toBeVisible()
  await seal.click()
  await expect(page.getByText('请选择盖章方式')).toBeVisible()
})

test('an officer adds the certificate number that a decision lacks', async ({ app, page }) => {
  const id = '1'
  const LACKS_NUMBER = '3'
  const simplePersonList = ['1', LACKS_NUMBER].map((userId) => ({ userId, userName: '' }))
  await app.call(summaryProcedureApi.saveSimplePerson, OFFICER, { id, simplePersonList })
  await app.as(OFFICER)
  const decision = await app.open(DECISION, { id })
  const missing = decision.getByText(/^尚缺：/)
  await expect(missing).toContainText('执法证件号')
  await decision.getByRole('button', { name: '修改' }).click()
  await page.getByText('执法人员', { exact: true }).click()
  await page.getByPlaceholder('请输入执法证号').pressSequentially('691010003')
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await app.screen('pages/invesEvidence/basicInfo/checkPerson').getByRole('button', { name: '确认' }).click()
  await expect(decision.getByText('691010003')).toBeVisible()
  await expect(missing).not.toContainText('执法证件号')
})

test("a colleague's words about gear and machines go, too, once the officer has read and deleted them", async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const editor = app.screen(EDITOR)
  const storedCase = async (id: string) =>
    (await app.call(summaryProcedureApi.newDetail, COLLEAGUE, { id })).data
  async function openSecondStep(id: string, lawTypeCode: string) {
    const number = { ...(await storedCase(id)), lawTypeCode, no: '901', isReplaceLawType: 1 }
    await app.call(summaryProcedureApi.newSaveCaseNo, OFFICER, number)
    await app.open(EDITOR, { id })
    await editor.locator('.paged-row [role=radio]').first().click()
    await editor.getByRole('button', { name: '下一项' }).click()
  }
  const noDetails = { otherInfo: '', catchItems: '', gear: '', gearOther: '' }
  const colleagueWrites = (id: string, details: Partial<typeof noDetails>) =>
    app.call(summaryProcedureApi.updateSimpleProcedure, COLLEAGUE, { id, ...noDetails, ...details })

  await test.step('his words and those of a colleague are joined', async () => {
    const id = '1'
    await openSecondStep(id, '8')
    const others = editor.getByPlaceholder('可以补充农机的其他信息')
    await colleagueWrites(id, { otherInfo: '无号牌' })
    await others.pressSequentially('灯已损坏')
    await others.blur()
    await expect(others).toHaveValue('无号牌\n灯已损坏')
    await retype(others, '')
    await others.blur()
    await expect.poll(async () => (await storedCase(id)).otherInfo).toBeNull()
  })

  await test.step('he is asked, and goes back without an answer', async () => {
    const id = '2'
    await openSecondStep(id, '9')
    const fish = editor.getByLabel('渔获物')
    await colleagueWrites(id, { catchItems: '草鱼' })
    await fish.pressSequentially('鲫鱼')
    await fish.blur()
    await expect(page.getByText('渔获物：草鱼')).toBeVisible()
    await page.goBack()
    await retype(fish, '')
    await fish.blur()
    // He has only taken his own word back, so he is to read what the case says.
    await expect(page.getByText('他人已修改此内容，请核对后再保存')).toBeVisible()
    await expect(fish).toHaveValue('草鱼')
    await retype(fish, '')
    await fish.blur()
    await expect.poll(async () => (await storedCase(id)).catchItems).toBeNull()
  })
})

test("an officer isn't asked whether to replace his own penalty when he saves again after a lost reply", async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  const editor = await app.open(EDITOR, { id: '1' })
  await editor.getByRole('button', { name: '处罚内容' }).click()
  const standard = editor.getByRole('button', { name: /裁量基准/ })
  await expect(standard).toContainText('从轻')
  await page.route(/saveStepThird$/, loseAnswer, eachTry)
  await editor.getByRole('button', { name: '文书预览' }).click()
  await expect(page.getByText('未收到服务器答复，请检查网络后重试')).toBeVisible()

  await standard.click()
  const sheet = page.getByRole('dialog', { name: '修改自由裁量' })
  await sheet.getByRole('radio').last().click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await editor.getByRole('button', { name: '文书预览' }).click()
  await expect(app.screen(DECISION).getByText(/“从重：/)).toBeVisible()
})

test('another law type takes the act, the products and the penalty away, once the officer agrees', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  await app.open(EDITOR, { id: '1' })
  const editor = app.screen(EDITOR)

  await test.step('decides a fine', async () => {
    for (const step of ['涉案产品', '处罚内容']) await editor.getByRole('button', { name: step }).click()
    await editor.getByText('罚款', { exact: true }).click()
    await editor.getByPlaceholder('请输入金额').pressSequentially('50')
    await editor.getByText('当场缴纳').click()
  })

  const number = page.getByRole('dialog', { name: '修改案号' })
  async function chooseLawType(name: string) {
    await editor.getByRole('button', { name: '编辑案号' }).click()
    await number.getByRole('radio', { name }).click()
    await number.getByRole('button', { name: '确定' }).click()
    await expect(page.getByRole('dialog', { name: '确定更改执法类别吗？' })).toBeVisible()
  }

  await test.step('cancels the change of the law type, and then agrees to it', async () => {
    await chooseLawType('渔业')
    await page.getByRole('button', { name: '取消' }).last().click()
    await number.getByRole('button', { name: '取消' }).click()
    await expect(editor.getByPlaceholder('请输入金额')).toHaveValue('50')
    // The first try is stored, but its answer is lost. The former type's acts mustn't be offered any more.
    await page.route(`**${summaryProcedureApi.newSaveCaseNo.path}`, loseAnswer, eachTry)
    await chooseLawType('农机')
    await page.getByRole('button', { name: '确定' }).last().click()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await number.getByRole('button', { name: '取消' }).click()
    await expect(editor.getByText('暂未选择')).toBeVisible()
    // The same again, but the officer has closed the sheet before the answer is lost.
    const requestHeld = holdNextRequest(page, `**${summaryProcedureApi.newSaveCaseNo.path}`)
    await chooseLawType('种子')
    await page.getByRole('button', { name: '确定' }).last().click()
    const heldRequest = await requestHeld
    await page.goBack()
    await expect(number).toBeHidden()
    await loseAnswer(heldRequest)
    await expect(editor.getByRole('heading', { name: '青农（种子）简罚' })).toBeVisible()
    await chooseLawType('渔业')
    await page.getByRole('button', { name: '确定' }).last().click()
    await expect(page.getByText('修改案号成功')).toBeVisible()
  })

  await test.step('chooses an act of the new law type', async () => {
    await editor.getByText('在禁渔区、禁渔期进行捕捞').click()
    await editor.getByRole('button', { name: '下一项' }).click()
  })

  await test.step('says what was caught, and restarts the app meanwhile', async () => {
    await editor.getByText('刺网').click()
    await editor.getByText('其他', { exact: true }).click()
    await editor.getByLabel('其他渔具').pressSequentially('网兜')
    // The text can't be sent before the restart. It comes back as a draft, and is sent then.
    await page.route(/updateSimpleProcedure$/, (route) => route.abort())
    await editor.getByLabel('渔获物').pressSequentially('鲫鱼')
    await page.reload()
    await page.unroute(/updateSimpleProcedure$/)
    await page.getByRole('button', { name: '继续填写' }).click()
  })

  await test.step('photographs the fishing licence', async () => {
    await photographSample(app, editor.getByRole('button', { name: '拍摄捕捞证' }), 'fishing')
    await expect(editor.getByText('禾渔0218')).toBeVisible()
  })

  await test.step("corrects the licence after reading a colleague's correction", async () => {
    const form = page.getByRole('dialog', { name: '编辑' })
    async function chooseWork(name: string) {
      await form.getByRole('button', { name: /^作业类型/ }).click()
      await page.getByRole('button', { name, exact: true }).click()
    }
    await editor.getByRole('button', { name: '详细信息' }).click()
    await chooseWork('围网')
    await form.getByRole('button', { name: '确定' }).click()
    await expect(editor.getByRole('definition').filter({ hasText: '围网' })).toBeVisible()
    await editor.getByRole('button', { name: '详细信息' }).click()
    const { data: rows } = await app.call(summaryProcedureApi.simpleProductFormList, COLLEAGUE, {
      simpleProcedureId: '1',
    })
    const stored = rows.find((one) => one.source.includes('禾渔0218'))!
    // The form holds the kind of work as the index of its option: 1 is 围网, 0 is 刺网.
    const source = stored.source
      .replace('禾渔0218', '禾渔0217')
      .replace('"defaultValue":1', '"defaultValue":0')
    await app.call(summaryProcedureApi.simpleProductSave, COLLEAGUE, { id: stored.id, source })
    await chooseWork('拖网')
    await retype(form.getByLabel('渔船', { exact: true }), `禾渔0219${ODD_SIGNS}`)
    await form.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText(/：禾渔0217$/)).toBeVisible()
    await expect(page.getByText('作业类型：刺网')).toBeVisible()
    await page.getByRole('button', { name: '继续保存' }).click()
    await expect(editor.getByText(`禾渔0219${ODD_SIGNS}`)).toBeVisible()
    await editor.getByRole('button', { name: '下一项' }).click()
  })

  const decision = app.screen(DECISION)
  await test.step('unticks the warning, so that the decision has no kind of penalty', async () => {
    await expect(editor.getByText('警告；')).toBeVisible()
    await expect(editor.getByPlaceholder('请输入金额')).toHaveCount(0)
    // The warning is ticked already, so a tap unticks it.
    await editor.getByText('警告；').click()
    await editor.getByRole('button', { name: '文书预览' }).click()
    await expect(decision.getByText(/尚缺：.*处罚种类/)).toBeVisible()
    await expect(
      decision.getByText(`渔船禾渔0219${ODD_SIGNS}（4401002016050018），使用刺网、网兜，渔获物鲫鱼`),
    ).toBeVisible()
  })

  await test.step('chooses another act, for which the penalty must be decided anew', async () => {
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '处罚依据及种类' }).click()
    await expect(editor.getByText('警告；')).toBeVisible()
    await editor.getByRole('button', { name: '违法行为' }).click()
    // After each choice this names another act: the first one that isn't chosen.
    const firstOtherAct = editor.locator('.paged-row [aria-checked="false"]').first()
    await firstOtherAct.click()
    await expect(page.getByText('确定更改违法行为吗？')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).last().click()
    await firstOtherAct.click()
    await page.getByRole('button', { name: '确定' }).last().click()
    await expect(page.getByText('保存成功').last()).toBeVisible()
    // The officer isn't asked again, because no penalty is decided for the new act yet.
    const otherAct = await firstOtherAct.innerText()
    await firstOtherAct.click()
    await expect(editor.getByText(`违法行为：${otherAct}`)).toBeVisible()
    await page.goBack()
  })

  await test.step("can't have the decision signed until its penalty is decided", async () => {
    await decision.getByRole('button', { name: '当事人签收' }).click()
    await expect(page.getByText('请先完成处罚内容')).toBeVisible()
  })

  await test.step('decides the proposed penalty by leaving its page', async () => {
    // Whoever leaves this page by the arrow saves what it shows. The decision then also gets the facts of the new act.
    await expect(decision.getByText(/尚缺：违法事实、处罚内容/)).toBeVisible()
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '处罚依据及种类' }).click()
    await expect(editor.getByText('警告；')).toBeVisible()
    await editor.getByRole('button', { name: '返回' }).click()
    await expect(decision.getByText('尚缺：处罚地点。')).toBeVisible()
    await decision.getByRole('button', { name: '当事人签收' }).click()
    await expect(page.getByText('请输入处罚地点')).toBeVisible()
    await decision.getByRole('button', { name: '返回' }).click()
    await expect(decision).toHaveCount(0)
  })
})

test('who comes back to the documents of a fine without a network can go on', async ({ app, page }) => {
  await app.as(OFFICER)
  const menu = await app.open('pages/summaryProcedure/fileItem', { id: '1' })
  const records = menu.getByText('制作现场检查（勘验）笔录')
  await records.click()
  const list = app.screen('pages/invesEvidence/checkRecord/index')
  await expect(list.getByText('暂无数据')).toBeVisible()
  await page.context().setOffline(true)
  await page.goBack()
  await expect(page.getByText('获取文书信息失败')).toBeVisible()
  await records.click()
  const add = list.getByRole('button', { name: '新增', exact: true })
  await expect(add).toBeVisible()

  // Once the network is back, a new record begins with the party that the case has by now.
  await page.goBack()
  await expect(list).toHaveCount(0)
  const id = '1'
  const { simpleObjectVO } = (await app.call(summaryProcedureApi.newDetail, COLLEAGUE, { id })).data
  const party = { ...simpleObjectVO!, simpleProcedureId: id, personUsername: '白禾' }
  await app.call(summaryProcedureApi.newSaveCheckObject, COLLEAGUE, party)
  await page.context().setOffline(false)
  await records.click()
  await add.click()
  await page.getByRole('button', { name: '现场检查笔录', exact: true }).click()
  await expect(page.getByRole('textbox', { name: '当事人' })).toHaveValue('白禾')
})

test('an act is worded by the officer, and its clauses are chosen from the law library', async ({
  app,
  page,
}) => {
  await app.as(OFFICER)
  await app.open(EDITOR, { id: '1' })
  const editor = app.screen(EDITOR)
  const act = page.getByRole('dialog', { name: '自定义违法行为' })
  const clauses = page.getByRole('dialog', { name: '修改违法条款' })

  await test.step('finds the typed act again after a restart of the app', async () => {
    await editor.getByRole('button', { name: '自定义违法行为' }).click()
    await act.getByLabel('违法行为', { exact: true }).pressSequentially(`混放${ODD_SIGNS}`)
    await act.getByLabel('违反条款', { exact: true }).pressSequentially('甲规第一条')
    await page.reload()
    await editor.getByRole('button', { name: '自定义违法行为' }).click()
    await page.getByRole('button', { name: '继续填写' }).click()
  })

  await test.step('reads the basis of the penalty from a photo, and dictates the standard of discretion', async () => {
    await act.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('请输入/拍照/录音，确认处罚依据内容')).toBeVisible()
    await photographSample(app, act.getByRole('button', { name: '拍照录入处罚依据' }), 'text')
    await expect(act.getByLabel('处罚依据', { exact: true })).toHaveValue(/^处罚裁量说明\n/)
    await act.getByLabel('自由裁量权', { exact: true }).pressSequentially('初次违法')
    await act.getByRole('button', { name: '语音录入自由裁量权' }).click()
    await dictate(page)
    await expect(act.getByLabel('自由裁量权', { exact: true })).toHaveValue(
      /^初次违法（模拟识别：\d+秒语音）$/,
    )
  })

  await test.step('says that no products are involved', async () => {
    // The case then loses the step for them.
    await act.getByLabel('是否涉及产品').click()
    await act.getByRole('button', { name: '确定' }).click()
    await expect(editor.getByRole('button', { name: '涉案产品' })).toHaveCount(0)
    await editor.getByRole('button', { name: '下一项' }).click()
  })

  await test.step('changes a clause, and gives the change up', async () => {
    // The back key keeps a changed clause as a draft, the button 取消 throws it away.
    await editor.getByRole('button', { name: '甲规第一条' }).click()
    const first = clauses.getByPlaceholder('请输入条款').first()
    await first.pressSequentially('甲')
    await page.goBack()
    await editor.getByRole('button', { name: '甲规第一条' }).click()
    await page.getByRole('button', { name: '继续填写' }).click()
    await clauses.getByRole('button', { name: '取消' }).click()
    await editor.getByRole('button', { name: '甲规第一条' }).click()
    await expect(first).toHaveValue('甲规第一条')
  })

  await test.step('chooses articles from the law library', async () => {
    // He ticks one article, finds a second one by a search and ticks it, and then unticks the first. The clause that he
    // typed before is still chosen, too, so two are left.
    await clauses.getByRole('button', { name: '选择' }).click()
    const picker = app.screen('pages/summaryProcedure/newVersionSumPro/chooseIllegal')
    await picker.getByRole('checkbox', { name: '选择《禾川省种子管理条例》第一条', exact: true }).click()
    await picker.getByPlaceholder('请输入关键字搜索').pressSequentially('电子台账')
    await picker.getByRole('checkbox', { name: '选择《青穗市农业投入品监督管理办法》第四条' }).click()
    await picker.getByRole('button', { name: '关闭' }).click()
    // The law goes on below the first screen.
    await expect(picker.getByRole('checkbox', { name: '选择《禾川省种子管理条例》第十二条' })).toBeAttached()
    await picker.getByRole('checkbox', { name: '选择《禾川省种子管理条例》第一条', exact: true }).click()
    await expect(picker.getByText('已选择：2条')).toBeVisible()
    await picker.getByRole('button', { name: '确认' }).click()
  })

  await test.step('moves a clause up, and leaves a new one empty', async () => {
    await clauses.getByRole('button', { name: '上移' }).last().click()
    await clauses.getByRole('button', { name: '手动录入' }).click()
    // A clause without a text isn't saved.
    await clauses.getByRole('button', { name: '确定' }).click()
    await expect(
      editor.getByText('违反了《青穗市农业投入品监督管理办法》第四条、甲规第一条的规定'),
    ).toBeVisible()
  })

  /** Opening the acts saves the step of the penalty, which was open before. */
  const openActs = async () => {
    await editor.locator('nav').getByText('违法行为').click()
    await expect(editor.getByRole('button', { name: '自定义违法行为' })).toBeVisible()
  }
  const readCase = async () => (await app.call(summaryProcedureApi.newDetail, OFFICER, { id: '1' })).data
  await test.step('confirms several standards of discretion', async () => {
    // The older form allows several standards of discretion. They stay if the officer confirms their words unchanged.
    await openActs()
    const lawList = ['初次', '轻微'].map((text) => ({
      type: DISCRETION,
      code: text,
      lawName: '',
      articleNo: '',
      splitContent: text,
      lawRegulationsFull: text,
    }))
    const stored = await readCase()
    const lawEhaviorDesc = stored.lawEhaviorDesc ?? ''
    const changed = { ...stored, lawEhaviorDesc, paymentType: BY_BANK, lawList }
    await app.call(summaryProcedureApi.saveStepThird, OFFICER, changed)
    await editor.locator('nav').getByText('处罚内容').click()
    await editor.getByRole('button', { name: '初次、轻微' }).click()
    await page.getByRole('dialog', { name: '修改自由裁量' }).getByRole('button', { name: '确定' }).click()
    await openActs()
    expect((await readCase()).discretionList).toHaveLength(2)
  })
})

test('the sheets of a fine on the spot keep what was typed when the back key closes them', async ({
  app,
  page,
}) => {
  const id = '1'
  await app.as(OFFICER)
  const sheetNamed = (name: string) => page.getByRole('dialog', { name, exact: true })
  const confirm = (sheet: Locator) => sheet.getByRole('button', { name: '确定', exact: true }).click()
  const goOn = page.getByRole('button', { name: '继续填写' })

  await test.step('the details of a product', async () => {
    const editor = await app.open(EDITOR, { id })
    await editor.getByRole('button', { name: '涉案产品' }).click()
    const openSheet = () => editor.getByRole('button', { name: '详细信息' }).click()
    const sheet = sheetNamed('编辑')
    const field = sheet.getByRole('textbox').first()
    await openSheet()
    await retype(field, '7')
    await page.goBack()
    await expect(sheet).toBeHidden()
    await openSheet()
    await goOn.click()
    await expect(field).toHaveValue('7')
    await confirm(sheet)
    await expect(sheet).toBeHidden()
  })

  const decision = await app.open(DECISION, { id })
  async function beginChange(part: string) {
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: part, exact: true }).click()
  }

  await test.step('the remedies', async () => {
    const sheet = sheetNamed('修改告知事项')
    await beginChange('告知事项')
    await sheet.getByRole('button', { name: '青穗市人民政府' }).click()
    const authority = page.getByPlaceholder('请输入复议机关')
    await retype(authority, '禾川省农业农村厅')
    // The dialog has no draft, so it stays open.
    await page.goBack()
    await expect(authority).toHaveValue('禾川省农业农村厅')
    await confirm(sheetNamed('复议机关'))
    await page.goBack()
    await expect(sheet).toBeHidden()
    await beginChange('告知事项')
    await goOn.click()
    await confirm(sheet)
    await expect(decision.getByText('禾川省农业农村厅').first()).toBeVisible()
  })

  await test.step('the number', async () => {
    const sheet = sheetNamed('修改案号')
    const lastPart = sheet.getByLabel('收案序号')
    // The back end proposes a number, which the officer leaves as it is. The sheet forgets it.
    await beginChange('案号')
    await expect(lastPart).toHaveValue('1')
    await page.goBack()
    await expect(sheet).toBeHidden()
    const { data: stored } = await app.call(summaryProcedureApi.newDetail, COLLEAGUE, { id })
    const numbered = { ...stored, no: '88', isReplaceLawType: 0 }
    await app.call(summaryProcedureApi.newSaveCaseNo, COLLEAGUE, numbered)
    // The screen reads the case again when the officer saves something, here the day. So it shows the colleague's
    // number.
    await decision.getByRole('button', { name: '选择日期' }).click()
    await page.getByRole('button', { name: '确定', exact: true }).last().click()
    await expect(decision.getByText('88号')).toBeVisible()
    await beginChange('案号')
    await expect(lastPart).toHaveValue('88')

    // This sheet keeps what was typed only while the page is open, and so doesn't ask whether he goes on with it.
    await retype(lastPart, '77')
    await page.goBack()
    await expect(sheet).toBeHidden()
    await beginChange('案号')
    await expect(lastPart).toHaveValue('77')
    // “取消” throws it away.
    await sheet.getByRole('button', { name: '取消' }).click()
    await beginChange('案号')
    await expect(lastPart).not.toHaveValue('77')
  })
})
