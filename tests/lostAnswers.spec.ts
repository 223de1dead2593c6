import type { Locator, Page, Route } from '@playwright/test'
import { deliveryProofApi } from '@/api/case/delivery'
import { proofImageApi } from '@/api/case/extraction'
import { proofInquiryApi } from '@/api/case/inquiry'
import { proofSamplingApi } from '@/api/case/sampling'
import { gpBasicApi } from '@/api/case/investigation'
import { checkProductsApi } from '@/api/inspection/products'
import { checklistApi } from '@/api/checklist'
import { checkObjectsApi } from '@/api/checkObject'
import { forumApi } from '@/api/forum'
import { mailMessageApi } from '@/api/mailMessage'
import type { OperationInfo } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { processApi, type SavedCard } from '@/api/workflow'
import { endAppBeforeAnswer, expect, eachTry, loseAnswer, test, type App } from './app'
import { retype, swipeLeft } from './fingers'
import { storeFine, storeInquiry } from './storedRecords'

const officer = '13800000001'

/**
 * Saves a form twice. The back end does what the first request asks for, but its answer is lost. The officer types on
 * before he saves again.
 */
async function sendTwice(page: Page, { path }: OperationInfo, button: Locator, field: Locator) {
  await page.clock.install()
  await page.route(`**${path}`, loseAnswer, eachTry)
  await button.tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await field.press('End')
  await field.pressSequentially('改')
  // The forum takes a tap for a double one until 1.5 seconds after the answer.
  await page.clock.runFor(1500)
  await button.tap()
}

test('a party that is saved again after a lost answer stands in the directory once', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry', { id: '1' })
  await form.getByRole('radio', { name: '单位' }).tap()
  const name = form.getByRole('textbox', { name: '企业名称' })
  await name.pressSequentially('河口农资店')
  await form.getByRole('button', { name: '监管类别' }).tap()
  await page.getByRole('button', { name: '农药' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await form.getByRole('checkbox', { name: '经营' }).tap()
  for (const [label, text] of [
    ['信用代码', '91690001MA0000001X'],
    ['法人', '罗满仓'],
    ['联系电话', '13800000001'],
  ])
    await form.getByRole('textbox', { name: label }).pressSequentially(text)
  await form.getByRole('button', { name: '所在地区' }).tap()
  const area = app.screen('pages/register/selectArea')
  for (const part of ['东篱区', '柳塘乡']) await area.getByRole('button', { name: part }).tap()
  await area.getByRole('button', { name: '确认' }).tap()
  await sendTwice(page, checkObjectsApi.save, form.getByRole('button', { name: '确认' }), name)
  await expect(form).toHaveCount(0)
  const parties = await app.call(checkObjectsApi.list, officer, {
    searchKey: '河口农资店',
    current: 1,
  })
  expect(parties.data.records).toMatchObject([{ unitName: '河口农资店改' }])
})

for (const [where, operation] of [
  ['in the case', gpBasicApi.gpProofProductSave],
  ['on the voucher', proofSamplingApi.proSave],
] as const)
  test(`a product stands in its case and on its voucher once, though the answer to saving it ${where} is lost`, async ({
    app,
    page,
  }) => {
    await app.as(officer)
    const hub = await app.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText('制作抽样取证凭证').tap()
    await page.getByRole('button', { name: '新增' }).last().tap()
    await app.screen('pages/invesEvidence/samplingForensics/addEdit').getByText('抽样取证物品').tap()
    const list = app.screen('pages/invesEvidence/samplingForensics/proList')
    await list.getByRole('button', { name: '选择添加' }).tap()
    const search = app.screen('pages/comPages/checkPro/index')
    const key = search.getByPlaceholder('关键字搜索物品')
    await key.pressSequentially('玉1')
    await key.press('Enter')
    await search.locator('.paged-row').nth(1).tap()
    const entry = app.screen('pages/comPages/checkPro/proConfirm')
    const name = entry.getByLabel('物品名称')
    await expect(name).toHaveValue('金谷玉130')
    await entry.getByText('请输入物品规格').tap()
    const spec = app.screen('pages/comPages/checkPro/proSpec')
    await spec.getByLabel('产品规格').pressSequentially('5kg/桶')
    await spec.getByRole('button', { name: '确认' }).tap()
    await entry.getByLabel('单位许可号').pressSequentially('9')
    await entry.getByLabel('样品数量').pressSequentially('1')
    await entry.getByLabel('样本基数').pressSequentially('10')
    await sendTwice(page, operation, entry.getByRole('button', { name: '确认' }), name)
    await expect(entry).toHaveCount(0)
    await expect(list.getByText(/^金谷玉/)).toHaveText(['金谷玉130改'])
    const { data } = await app.call(gpBasicApi.gpProofProduct, officer, { gpId: '1' })
    expect(data.map((one) => one.name)).toEqual(['禾丰玉100', '瑞田油139', '金谷玉130改'])
  })

test('a document says again what it said before, if the officer takes back a change whose answer was lost', async ({
  app,
  page,
}) => {
  const { id } = (await app.call(deliveryProofApi.save, officer, { gpId: '1', remark: '一式两份' })).data
  await app.as(officer)
  const form = await app.open('pages/invesEvidence/deliveryProof/addEdit', { id })
  const save = () => form.getByRole('button', { name: '保存' }).tap()
  await form.getByLabel('备注').fill('一式三份')
  await page.route(`**${deliveryProofApi.save.path}`, loseAnswer, eachTry)
  await save()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await form.getByLabel('备注').fill('一式两份')
  await save()
  await expect(page.getByText('保存成功')).toBeVisible()
  const stored = await app.call(deliveryProofApi.detail, officer, { id, gpId: '1' })
  expect(stored.data.remark).toBe('一式两份')
})

test('who types on after a lost answer, and opens the document again, finds his words there once', async ({
  app,
  page,
}) => {
  const { id } = (await app.call(deliveryProofApi.save, officer, { gpId: '1', remark: '一式两份。' })).data
  await app.as(officer)
  const route = 'pages/invesEvidence/deliveryProof/addEdit'
  const form = await app.open(route, { id })
  const remark = form.getByLabel('备注')
  const save = () => form.getByRole('button', { name: '保存' }).tap()
  await remark.pressSequentially('已核对。')
  await page.route(`**${deliveryProofApi.save.path}`, loseAnswer, eachTry)
  await save()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await retype(remark, '一式两份。已收到。')
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(remark).toHaveValue('一式两份。已收到。')
  await save()
  await expect(page.getByText('保存成功')).toBeVisible()
  const stored = await app.call(deliveryProofApi.detail, officer, { id, gpId: '1' })
  expect(stored.data.remark).toBe('一式两份。已收到。')
})

test('a fine is again what it was before, if the officer takes back a change whose answer was lost', async ({
  app,
  page,
}) => {
  await storeFine(app, officer, { fineAmount: '100', violateClause: '甲法第一条' })
  await app.as(officer)
  const DECISION_EXISTS = '1'
  const route = 'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour'
  const editor = await app.open(route, { id: '1', from: DECISION_EXISTS })
  const preview = editor.getByRole('button', { name: '文书预览' })
  await editor.getByPlaceholder('请输入金额').fill('200')
  await page.route(`**${summaryProcedureApi.saveStepThird.path}`, loseAnswer, eachTry)
  await preview.tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await editor.getByPlaceholder('请输入金额').fill('100')
  await preview.tap()
  const decision = app.screen('pages/summaryProcedure/newVersionSumPro/seeFile')
  await expect(decision.getByText(/罚款\d+/)).toContainText('罚款100')
})

test('an answer in an inquiry is again what it was before, if the officer takes back a change whose reply was lost', async ({
  app,
  page,
}) => {
  const id = await storeInquiry(app, officer, '罗满仓', [{ question: '买了多少？', answer: '三十袋。' }])
  const readAnswers = async () => {
    const { data } = await app.call(proofInquiryApi.detail, officer, { id })
    return data.questionDTOList.map((one) => one.answer)
  }
  const answersBefore = await readAnswers()
  await app.as(officer)
  const editor = await app.openInquiryQuestions('罗满仓')
  const answer = editor.getByPlaceholder('请输入回答').first()
  await answer.fill('没看清。')
  await page.route(`**${proofInquiryApi.saveQuestions.path}`, loseAnswer, eachTry)
  await answer.blur()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await answer.fill('是的，我看清楚了。')

  // The same with a question that an officer has added.
  await editor.getByText('买了多少？').tap()
  const sheet = page.getByRole('dialog')
  await sheet.getByPlaceholder('请输入回答').fill('五袋。')
  await page.route(`**${proofInquiryApi.saveQuestion.path}`, loseAnswer, eachTry)
  // The message about the first lost reply may still be shown, so the test waits until this request has failed.
  const replyLost = page.waitForEvent('requestfailed')
  await sheet.getByRole('button', { name: '完成' }).tap()
  await replyLost
  await sheet.getByPlaceholder('请输入回答').fill('三十袋。')
  await sheet.getByRole('button', { name: '完成' }).tap()
  await expect(sheet).toHaveCount(0)

  await editor.getByRole('button', { name: '返回' }).tap()
  await expect(editor).toHaveCount(0)
  expect(await readAnswers()).toEqual(answersBefore)
})

test('a voucher whose deletion got no answer leaves the list at the next try', async ({ app, page }) => {
  await app.call(proofSamplingApi.save, officer, { gpId: '1', place: '东仓库' })
  await app.as(officer)
  const hub = await app.openInvestigation()
  await hub.getByText('1份抽样取证凭证').tap()
  const list = app.screen('pages/invesEvidence/samplingForensics/index')
  async function remove() {
    await swipeLeft(page, list.getByText('东仓库'))
    await list.getByRole('button', { name: '删除' }).tap()
    await page.getByRole('button', { name: '确定' }).tap()
  }
  await page.route(`**${proofSamplingApi.delete.path}*`, loseAnswer, eachTry)
  await remove()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await remove()
  await expect(page.getByText('删除成功')).toBeVisible()
})

test('an inspection whose first save got no answer is begun only once', async ({ app, page }) => {
  await app.as(officer)
  const list = await app.open('pages/lawEnforcementCheck/index')
  await list.getByRole('button', { name: '新增' }).tap()
  const hub = app.screen('pages/lawEnforcementCheck/checkRecord')
  await hub.getByRole('button', { name: '检查单号' }).tap()
  const form = app.screen('pages/lawEnforcementCheck/checkNo/checkNo')
  await expect(form.getByLabel('编号')).toHaveValue('1')
  const office = form.getByLabel('农业行政执法机关全称')
  await sendTwice(page, checklistApi.saveCheckNo, form.getByRole('button', { name: '确认' }), office)
  await expect(hub.getByText(/〕1号$/)).toBeVisible()
  const inspections = await app.call(checklistApi.list, officer, {
    current: 1,
    searchKey: `${new Date().getFullYear()}`,
  })
  expect(inspections.data.records).toHaveLength(1)
})

test('a product that is saved again after a lost answer stands in its inspection once', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const hub = await app.open('pages/lawEnforcementCheck/checkRecord', { id: '1' })
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await page.getByRole('button', { name: '继续修改' }).tap()
  await app.screen('pages/lawEnforcementCheck/liveCheck/liveCheck').getByText('产品检查').tap()
  const types = app.screen('pages/lawEnforcementCheck/liveCheck/liveProductCat')
  await types.getByRole('button', { name: '去选择' }).tap()
  const catalogue = app.screen('pages/lawEnforcementCheck/checkProject/checkProject')
  await catalogue.getByRole('button', { name: '动防' }).tap()
  await catalogue.getByRole('checkbox', { name: '选择标签标识' }).tap()
  await catalogue.getByRole('button', { name: '确认' }).tap()
  await types.getByText('动防').tap()
  const form = app.screen('pages/lawEnforcementCheck/liveCheck/animalManual')
  await form.getByText('请输入规格').tap()
  const spec = app.screen('pages/comPages/checkPro/proSpec')
  await spec.getByLabel('产品规格').pressSequentially('头')
  await spec.getByRole('button', { name: '确认' }).tap()
  const name = form.getByLabel('品种名称')
  await name.pressSequentially('仔猪')
  await form.getByLabel('货主名称').pressSequentially('罗满仓')
  await form.getByLabel('数量').pressSequentially('120')
  await form.getByLabel('批号').first().pressSequentially('20261201')
  await form.getByLabel('生产日期').fill('2026-12-01')
  await sendTwice(page, checkProductsApi.saveProductInfo, form.getByRole('button', { name: '确认' }), name)
  await expect(form).toHaveCount(0)
  const products = await app.call(checkProductsApi.getProductCheckDirectory, officer, { checklistId: '1' })
  expect(products.data.map((one) => one.productVariety)).toEqual(['仔猪改'])
})

test('who answers a question over a bad network is not told that he has answered already', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const { data } = await app.call(forumApi.questionList, officer, { searchKey: '', current: 1, size: 10 })
  const { questionId, questionTitle } = data.content.find((one) => !one.existAnswer)!
  const form = await app.open('pages/forum/writeAnswer', { questionId, questionTitle })
  await form.getByRole('textbox').pressSequentially('先封样')
  await sendTwice(
    page,
    forumApi.takeAnswer,
    form.getByRole('button', { name: '发布' }),
    form.getByRole('textbox'),
  )
  await expect(page.getByText('发布成功')).toBeVisible()
  const question = await app.call(forumApi.questionDetailPage, officer, { questionId, current: 1, size: 10 })
  const ownAnswers = question.data.answersPage.records.filter(
    (one) => one.answerId === question.data.answerId,
  )
  expect(ownAnswers).toMatchObject([{ answerContent: '先封样改' }])
})

test('a question asked over a bad network stands in the forum once', async ({ app, page }) => {
  await app.as(officer)
  const form = await app.open('pages/forum/writeQuestion')
  const title = form.getByPlaceholder('一句话完整的描述')
  await title.pressSequentially('扣押的种子放在哪')
  await sendTwice(page, forumApi.takeQuestion, form.getByRole('button', { name: '发布' }), title)
  await expect(page.getByText('发布成功')).toBeVisible()
  const query = { searchKey: '扣押的种子放在哪', current: 1, size: 10 }
  const questions = await app.call(forumApi.myQuestionList, officer, query)
  expect(questions.data.records).toMatchObject([{ questionTitle: '扣押的种子放在哪改' }])
})

test('a comment and a reply written over a bad network stand in the forum once', async ({ app, page }) => {
  const answerId = '2'
  const firstPage = { current: 1, size: 10 }
  await app.as(officer)
  const answer = await app.open('pages/forum/pageDetail/answerDetail', { answerId })
  /** Publishes what was typed into the open sheet, adding "改" to it after the lost answer. */
  async function publishTwice(sheet: Locator, text: string) {
    const field = sheet.getByRole('textbox')
    await field.pressSequentially(text)
    await sendTwice(page, forumApi.takeComment, sheet.getByRole('button', { name: '发布' }), field)
    await expect(sheet).toBeHidden()
  }
  await answer.getByRole('button', { name: '评论一句' }).tap()
  await publishTwice(answer.getByRole('dialog'), '谢谢')
  const comments = (await app.call(forumApi.commentPage, officer, { ...firstPage, answerId })).data.records
  expect(comments.map((one) => one.commentContent)).toEqual(['谢谢改'])

  await answer.getByText('谢谢改').tap()
  const replies = app.screen('pages/forum/pageDetail/replyDetail')
  await replies.getByRole('button', { name: '回复 陈立农' }).tap()
  await publishTwice(replies.getByRole('dialog'), '不客气')
  const [{ commentId }] = comments
  const { data } = await app.call(forumApi.replyPage, officer, { ...firstPage, commentId })
  expect(data.replyPage.records.map((one) => one.commentContent)).toEqual(['不客气改'])
})

test('a comment whose answer was lost stays if the officer closes the sheet and then writes another one', async ({
  app,
  page,
}) => {
  const answerId = '2'
  await page.clock.install()
  await app.as(officer)
  const answer = await app.open('pages/forum/pageDetail/answerDetail', { answerId })
  const sheet = answer.getByRole('dialog')
  const openSheet = () => answer.getByRole('button', { name: '评论一句' }).tap()
  await openSheet()
  await sheet.getByRole('textbox').pressSequentially('谢谢')
  await page.route(`**${forumApi.takeComment.path}`, loseAnswer, eachTry)
  await sheet.getByRole('button', { name: '发布' }).tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await page.goBack()
  await expect(sheet).toBeHidden()
  await page.clock.runFor(1500)
  await openSheet()
  await sheet.getByRole('textbox').fill('封条要签字吗？')
  await sheet.getByRole('button', { name: '发布' }).tap()
  await expect(sheet).toBeHidden()
  const { records } = (await app.call(forumApi.commentPage, officer, { current: 1, size: 10, answerId })).data
  expect(records.map((one) => one.commentContent)).toEqual(['封条要签字吗？', '谢谢'])
})

test('a draft that was sent without an answer can be changed and sent once more', async ({ app, page }) => {
  await app.as(officer)
  const drafts = await app.open('pages/mailbox/mailList', { title: '草稿箱' })
  await drafts.getByText('抽检结果说明').tap()
  const mail = app.screen('pages/mailbox/detail')
  await mail.getByRole('button', { name: '编辑' }).tap()
  const text = mail.getByRole('textbox', { name: '正文' })
  await sendTwice(page, mailMessageApi.saveMail, mail.getByRole('button', { name: '发送' }), text)
  await expect(page.getByText('发送成功')).toBeVisible()
  const sentMails = await app.open('pages/mailbox/mailList', { title: '已发送' })
  await expect(sentMails.getByText('待补充检测报告编号。改')).toBeVisible()
})

/** Opens the card for a phone call, with which a process starts. */
async function openPhoneCall(app: App) {
  const menu = await app.open('pages/process/index', { tab: '4' })
  await menu.getByText('来电处理').tap()
  return app.screen('pages/process/start')
}

test('a phone call written down over a bad network has one card, also when the app was ended before the next try', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const form = await openPhoneCall(app)
  const menu = app.screen('pages/process/index')
  await form.getByRole('radio', { name: '投诉举报' }).tap()
  const call = form.getByLabel('电话信息')
  await call.pressSequentially('种子发芽率低')
  let firstCard: SavedCard | undefined
  const storeWithoutAnswer = async (route: Route) => {
    firstCard = (await (await route.fetch()).json()) as SavedCard
    await route.abort()
  }
  await page.route(`**${processApi.callSave.path}`, storeWithoutAnswer, eachTry)
  await form.getByRole('button', { name: '启动' }).tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()

  await page.reload()
  await menu.getByText('来电处理').tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await call.press('End')
  await call.pressSequentially('，已留样')
  const startRequest = page.waitForRequest(/\/start$/)
  await page.route(/\/start$/, loseAnswer, eachTry)
  await form.getByRole('button', { name: '启动' }).tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()

  // The process has begun. The officer learns it at the next try, also after another start of the app.
  await page.reload()
  await menu.getByText('来电处理').tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await form.getByRole('button', { name: '启动' }).tap()
  await expect(page.getByText('流程已启动，请核对内容')).toBeVisible()
  const { businessId } = (await startRequest).postDataJSON() as SavedCard
  expect(businessId).toBe(firstCard!.businessId)
  const storedCard = await app.call(processApi.callQueryById, officer, { id: businessId })
  expect(storedCard).toMatchObject({ receiveCallInfo: '种子发芽率低，已留样' })
})

test('an app that ended before it learned that a process had begun tells the officer so at the next try', async ({
  app,
}) => {
  await app.as(officer)
  const form = await openPhoneCall(app)
  await form.getByRole('radio', { name: '投诉举报' }).tap()
  await form.getByLabel('电话信息').pressSequentially('种子发芽率低')
  const start = form.getByRole('button', { name: '启动' })
  const nextStart = await endAppBeforeAnswer(app, processApi.start, () => start.tap())
  const { page } = nextStart
  const sameForm = await openPhoneCall(nextStart)
  await page.getByRole('button', { name: '继续填写' }).tap()
  await sameForm.getByRole('button', { name: '启动' }).tap()
  await expect(page.getByText('流程已启动，请核对内容')).toBeVisible()
})

test('a question whose save got no reply is not replaced by the next one that the officer adds', async ({
  app,
  page,
}) => {
  await storeInquiry(app, officer, '罗满仓', [{ question: '买了多少？', answer: '' }])
  await app.as(officer)
  const editor = await app.openInquiryQuestions('罗满仓')
  async function addQuestion(text: string) {
    await editor.getByRole('button', { name: '添加问题' }).tap()
    await page.getByPlaceholder('请输入问题').pressSequentially(text)
    await page.getByRole('button', { name: '完成' }).tap()
  }

  await page.route(`**${proofInquiryApi.saveQuestion.path}`, loseAnswer, eachTry)
  await addQuestion('卖给了谁？')
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()
  // When the officer begins a deletion, the list is read again. It now shows the question that got no reply, and he
  // cancels the deletion.
  await editor.getByRole('button', { name: '管理' }).tap()
  await editor.getByText('买了多少？').tap()
  await editor.getByRole('button', { name: '删除' }).last().tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await expect(editor.getByText('卖给了谁？')).toBeVisible()
  await editor.getByRole('button', { name: '完成' }).tap()
  await addQuestion('还有吗？')
  await expect(editor.getByText('还有吗？')).toBeVisible()
  await expect(editor.getByText('卖给了谁？')).toBeVisible()
})

test('a type of evidence is stored once, with the names that the officer typed last', async ({
  app,
  page,
}) => {
  await app.as(officer)
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('上传证据提取单').tap()
  await app.screen('pages/invesEvidence/imgEvid/list').getByRole('button', { name: '自定义' }).tap()
  const types = app.screen('pages/invesEvidence/imgEvid/custormSort')
  const form = app.screen('pages/invesEvidence/imgEvid/addType')
  const name = form.getByLabel('证据类型名称')
  const item = form.getByPlaceholder('请输入文书名称')
  const save = form.getByRole('button', { name: '确认' })

  await types.getByText('添加证据类型').tap()
  await name.fill('票据')
  await item.fill('发票')
  await form.getByRole('button', { name: '文书类型' }).tap()
  await page.getByRole('button', { name: '影印类型' }).tap()
  await sendTwice(page, proofImageApi.saveClassifyApp, save, item)
  await types.getByText('票据').tap()
  await name.fill('凭证')
  await sendTwice(page, proofImageApi.saveClassifyApp, save, name)
  await expect(types.getByText('凭证改')).toBeVisible()

  // The reply to saving another item is lost, and the app starts again. The officer can still delete that item.
  await types.getByText('凭证改').tap()
  await form.getByText('添加证据', { exact: true }).tap()
  await item.last().fill('收据')
  await form.getByRole('button', { name: '文书类型' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '影印类型' }).tap()
  await page.route(`**${proofImageApi.saveClassifyApp.path}`, loseAnswer, eachTry)
  await save.tap()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).tap()
  // The button lies behind a swipe. The keyboard reaches it without one.
  await form.getByRole('button', { name: '删除' }).last().focus()
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(item).toHaveCount(1)
  await save.tap()
  await expect(form).toHaveCount(0)

  const stored = await app.call(proofImageApi.findClassifyListApp, officer, { gpId: '1' })
  expect(stored.data.map((one) => one.classifyName)).toEqual(['凭证改'])
  const items = await app.call(proofImageApi.list, officer, { gpId: '1', classifyName: '凭证改' })
  expect(items.data.map((one) => one.typeName)).toEqual(['发票改'])
})
