import { proofInquiryApi } from '@/api/case/inquiry'
import { FILE_PATH } from '@/api/paths'
import { fillIn } from '@/rules/inquiryFrame'
import { readPdf } from '../backend/documents/readPdf'
import { questionTemplates } from '../backend/sample/questionTemplates'
import { expect, eachTry, loseAnswer, test } from './app'
import { signWithFinger, swipeLeft, tapTwice } from './fingers'
import { storeInquiry } from './storedRecords'

/** The login names of two officers of the same unit. */
const officer = '13800000001'
const colleague = '13800000002'

test('an officer types, imports and sorts the questions of an inquiry, and the party signs it', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as(officer)
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })

  const form = app.screen('pages/invesEvidence/askRecord/recordInfo')
  await test.step('writes place and person', async () => {
    await hub.getByText('制作询问笔录').tap()
    await page.getByRole('button', { name: '新增' }).last().tap()
    await expect(form.getByLabel('农业行政处罚机关全称')).toHaveValue('青穗市农业农村局')
    await form.getByLabel('询问地点').pressSequentially('一楼 <b>&"100%#"')
    await form.getByText('被询问人').tap()
    const person = app.screen('pages/invesEvidence/askRecord/partyPeople')
    const typed = {
      姓名: '罗满仓',
      身份证号: '510802198001011234',
      工作单位: '满仓农资店',
      住所: '东街12号',
      联系电话: '13900000000',
      职务: '店主',
    }
    for (const [label, text] of Object.entries(typed)) {
      await person.getByLabel(label).fill('')
      await person.getByLabel(label).pressSequentially(text)
    }
    await person.getByRole('radio', { name: '男' }).tap()
    await person.getByRole('button', { name: '确认' }).tap()
    await expect(form.getByText('罗满仓')).toBeVisible()
  })

  const editor = app.screen('pages/invesEvidence/askRecord/askQuestion')
  // Only the answers to the four framing questions are typed on the page itself, the others in a sheet.
  const framingAnswers = editor.getByPlaceholder('请输入回答')
  await test.step('answers a question without a network, and adds one', async () => {
    await form.getByText('制作问答笔录').tap()
    await expect(editor.getByText('青穗市农业农村局')).toBeVisible()
    // The first answer can't be sent. It is sent again together with the next change.
    await app.fault(proofInquiryApi.saveQuestions, 503, { times: 1 })
    await framingAnswers.nth(0).pressSequentially('证件也看了。')
    // By this tap the officer leaves the first answer, and the app tries to save it.
    await framingAnswers.nth(2).tap()
    await editor.getByRole('button', { name: '添加问题' }).tap()
    await page.getByPlaceholder('请输入问题').pressSequentially('涉案产品 <b>&"100%#"')
    await page.getByRole('dialog').getByPlaceholder('请输入回答').pressSequentially('从批发市场购进。')
    // The officer goes back while the question is being saved. It must not come back as a draft.
    await app.fault(proofInquiryApi.saveQuestion, 'slow', { times: 1 })
    await page.getByRole('button', { name: '完成' }).tap()
    await page.goBack()
    await expect(editor.getByText('涉案产品 <b>&"100%#"')).toBeVisible()
    await editor.getByRole('button', { name: '添加问题' }).tap()
    await expect(page.getByPlaceholder('请输入问题')).toHaveValue('')
    await page.getByRole('button', { name: '取消' }).tap()
  })

  await test.step('imports questions from two templates', async () => {
    await editor.getByRole('button', { name: '导入问题' }).tap()
    await page.getByText('农资经营者询问').tap()
    await page.getByRole('checkbox', { name: /全选/ }).tap()
    await page.getByRole('button', { name: '切换模板' }).tap()
    await page.getByText('农业生产者询问').tap()
    await page.getByRole('checkbox', { name: '是否有使用记录？' }).tap()
    // The second tap comes after the answer, and mustn't import the questions again.
    await tapTwice(page, page.getByRole('button', { name: '确认' }), proofInquiryApi.saveQuestions)
    await expect(page.getByText('导入成功')).toBeVisible()
  })

  await test.step('chooses a prepared answer, and gets suggestions while he changes the question', async () => {
    await editor.getByRole('button', { name: /^问 你是否取得营业执照/ }).tap()
    await page.getByRole('button', { name: '只有营业执照。' }).tap()
    const question = page.getByPlaceholder('请输入问题')
    const suggestions = page.getByText(/找到\d+条相关问题/)
    await question.press('End')
    await question.press('Backspace')
    await expect(suggestions).toBeVisible()
    await page.getByRole('button', { name: '下一个问答' }).tap()
    await expect(question).toHaveValue('涉案产品是从哪里购进的？')
    await expect(suggestions).toBeHidden()
    await page.getByRole('button', { name: '取消' }).tap()
    await expect(editor.getByText('只有营业执照。')).toBeVisible()
  })

  await test.step('sorts the questions, and types a last answer', async () => {
    await editor.getByRole('button', { name: '排序' }).tap()
    await editor.getByRole('button', { name: '上移' }).nth(1).tap()
    await page.goBack()
    await expect(page.getByText('排序成功')).toBeVisible()
    // The last answer is sent when the officer leaves the page.
    await framingAnswers.nth(3).pressSequentially('没有补充。')
    await editor.getByRole('button', { name: '返回' }).tap()
  })

  await expect(form.getByText('修改问答笔录')).toBeVisible()
  const [{ id }] = (await app.call(proofInquiryApi.list, officer, { gpId: '1' })).data
  const { data } = await app.call(proofInquiryApi.detail, officer, { id: String(id) })
  expect(data).toMatchObject({ litigantName: '罗满仓', litigantSex: '1' })
  const questions = data.questionDTOList!
  // Four framing questions, eleven from the templates, and one that the officer typed. It comes fifth, because he has
  // moved a question from a template above it.
  expect(questions).toHaveLength(16)
  expect(questions[0].answer).toContain('证件也看了。')
  expect(questions[4].question).toBe('涉案产品 <b>&"100%#"')
  expect(questions[15].answer).toContain('没有补充。')

  await test.step('has the party sign', async () => {
    await form.getByText('文书预览并签字').tap()
    const viewer = app.screen('pages/comPages/webView/viewBook')
    await expect(viewer.locator('canvas').first()).toBeVisible()
    await viewer.getByRole('button', { name: '当事人签字' }).tap()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signature.getByText('以上内容我已看过，与我所说一致。').tap()
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('签名成功')).toBeVisible()
    await page.goBack()
    await expect(form.getByText('已签字确认')).toBeVisible()
  })
})

test('the paper of a long inquiry has all questions in the order that the officer gave them, and can be signed', async ({
  app,
  page,
}) => {
  const purchaseQuestions = Array.from({ length: 26 }, (_, i) => `第${i + 1}次购进了多少，价格是多少？`)
  const asked = purchaseQuestions.map((question) => ({ question, answer: '记不清了。' }))
  const id = await storeInquiry(app, officer, '罗满仓', asked)

  await app.as(officer)
  const editor = await app.openInquiryQuestions('罗满仓')
  await test.step('imports questions', async () => {
    await editor.getByRole('button', { name: '导入问题' }).tap()
    await page.getByText('农资经营者询问').tap()
    await page.getByRole('checkbox', { name: /全选/ }).tap()
    await page.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('导入成功')).toBeVisible()
  })

  await test.step('sorts the questions while a colleague changes an answer', async () => {
    // The officer begins to sort while his last answer is still being saved. That mustn't undo the new order.
    await editor.getByPlaceholder('请输入回答').first().pressSequentially('看了。')
    await app.fault(proofInquiryApi.detail, 'slow', { times: 1 })
    const answerSaved = page.waitForResponse((one) => one.url().endsWith(proofInquiryApi.saveQuestions.path))
    await editor.getByRole('button', { name: '排序' }).tap()
    await editor.getByRole('button', { name: '上移' }).last().tap()
    await editor.getByRole('button', { name: '下移' }).first().tap()
    await answerSaved
    // A colleague changes an answer while the officer sorts the questions.
    const { questionDTOList } = (await app.call(proofInquiryApi.detail, officer, { id })).data
    const changedQuestion = { ...questionDTOList[5], gpProofInquiryId: id, answer: '三百二十斤。' }
    await app.call(proofInquiryApi.saveQuestion, colleague, changedQuestion)
    await editor.getByRole('button', { name: '完成' }).tap()
    await expect(page.getByText('排序成功')).toBeVisible()
    await editor.getByRole('button', { name: '返回' }).tap()
  })

  await test.step('reads all questions in their order on the paper', async () => {
    const paper = page.waitForResponse(
      async (one) => (await one.headerValue('content-type')) === 'application/pdf',
    )
    await app.screen('pages/invesEvidence/askRecord/recordInfo').getByText('文书预览并签字').tap()
    const { text } = await readPdf(await (await paper).body())
    const [first, second, ...others] = purchaseQuestions
    const imported = questionTemplates[0].questionVOList.map((one) => one.question)
    // The officer has moved the first question down and the last one up.
    const expected = [second, first, ...others, ...imported.slice(0, -2), imported.at(-1)!, imported.at(-2)!]
    const positions = expected.map((question) => text.indexOf(question))
    expect(Math.min(...positions)).toBeGreaterThan(0)
    expect(positions).toEqual(positions.toSorted((a, b) => a - b))
    expect(text).toContain('三百二十斤。')
    // The inquiry was written before the case had a name. Its paper fills the name in.
    expect(text).toMatch(/我们依法就\S+案的有关问题/)
  })

  await test.step('has the party sign', async () => {
    await page.getByRole('button', { name: '当事人签字' }).tap()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('签名成功')).toBeVisible()
  })
})

test('an officer who is still typing when the party signs on a colleague’s phone is asked before the signature is lost, and keeps what he typed', async ({
  app,
  page,
}) => {
  const litigantSign = `${FILE_PATH}/file/download?uploadPath=evidenceSign/1.png`
  const id = await storeInquiry(app, officer, '罗满仓')
  const stored = async () => (await app.call(proofInquiryApi.detail, officer, { id })).data

  await app.as(officer)
  const editor = await app.openInquiryQuestions('罗满仓')
  const answer = editor.getByPlaceholder('请输入回答').first()
  await answer.pressSequentially('证件也看了。')
  // On the colleague's phone the party ticks that the text is right (`verify`), and signs.
  await app.call(proofInquiryApi.save, colleague, { id, litigantSign, verify: 'yes' })

  // The officer keeps the signature, so his answer isn't saved, and he stays on the page.
  const signatureQuestion = page.getByRole('dialog', { name: '修改' })
  await editor.getByRole('button', { name: '返回' }).tap()
  await signatureQuestion.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('dialog', { name: '保存失败' }).getByRole('button', { name: '取消' }).tap()
  await expect(answer).toHaveValue(/证件也看了。/)

  // He also keeps it when he adds a question, which stays in its sheet.
  await editor.getByRole('button', { name: '添加问题' }).tap()
  const question = page.getByPlaceholder('请输入问题')
  await question.pressSequentially('还有吗？')
  await page.getByRole('button', { name: '完成' }).tap()
  await signatureQuestion.getByRole('button', { name: '取消' }).tap()
  await expect(question).toHaveValue('还有吗？')
  expect(await stored()).toMatchObject({ litigantSign, questionDTOList: { length: 4 } })

  // Now he agrees to lose it, and both are saved.
  await page.getByRole('button', { name: '完成' }).tap()
  await signatureQuestion.getByRole('button', { name: '继续修改' }).tap()
  await expect(editor.getByText('还有吗？')).toBeVisible()
  expect(await stored()).toMatchObject({ litigantSign: null, questionDTOList: { length: 5 } })
  await editor.getByRole('button', { name: '返回' }).tap()
  await expect(editor).toHaveCount(0)
  expect((await stored()).questionDTOList[0].answer).toContain('证件也看了。')

  // Other back ends keep a signature unless it is sent empty. That comes before the change, whose answer may be lost.
  await app.call(proofInquiryApi.save, colleague, { id, litigantSign: `${litigantSign}2`, verify: 'yes' })
  await app.screen('pages/invesEvidence/askRecord/recordInfo').getByText('修改问答笔录').tap()
  await editor.getByText('还有吗？').tap()
  await signatureQuestion.getByRole('button', { name: '继续修改' }).tap()
  await question.pressSequentially('请说。')
  await page.route(`**${proofInquiryApi.saveQuestion.path}`, loseAnswer, eachTry)
  const saveRequest = page.waitForRequest((one) => one.url().endsWith(proofInquiryApi.save.path))
  await page.getByRole('button', { name: '完成' }).tap()
  expect((await saveRequest).postDataJSON()).toMatchObject({ id, litigantSign: '' })
})

test('who leafs through an inquiry changes none of a colleague’s answers, and reads them before he writes his own', async ({
  app,
  page,
}) => {
  const asked = ['买了多少？', '卖了多少？'].map((question) => ({ question, answer: '' }))
  const id = await storeInquiry(app, officer, '罗满仓', asked)
  const stored = async () => (await app.call(proofInquiryApi.detail, officer, { id })).data.questionDTOList
  /** The answers to the two questions between the framing ones, of which three come first. */
  const answers = async () => (await stored()).slice(3, 5).map((one) => one.answer ?? '')
  async function colleagueWrites(index: number, answer: string) {
    const question = (await stored())[index]
    await app.call(proofInquiryApi.saveQuestion, colleague, { ...question, gpProofInquiryId: id, answer })
  }

  await app.as(officer)

  const editor = await app.openInquiryQuestions('罗满仓')

  const answer = page.getByRole('dialog').getByPlaceholder('请输入回答')
  await test.step('leafs on and back while a colleague answers', async () => {
    await editor.getByText('买了多少？').tap()
    await colleagueWrites(3, '三十袋。')
    await page.getByRole('button', { name: '下一个问答' }).tap()
    await expect(answer).toHaveValue('')
    await colleagueWrites(4, '五袋。')
    await answer.pressSequentially('记不清了。')
    await page.getByRole('button', { name: '上一个问答' }).tap()
    await expect(page.getByText('他人已修改此内容，请核对后再保存')).toBeVisible()
    await expect(answer).toHaveValue('五袋。\n记不清了。')
    await page.getByRole('button', { name: '上一个问答' }).tap()
    await expect(answer).toHaveValue('三十袋。')
    expect(await answers()).toEqual(['三十袋。', '五袋。\n记不清了。'])
  })

  await test.step('goes on with an answer whose question a colleague deletes', async () => {
    await answer.pressSequentially('有发票。')
    await app.call(proofInquiryApi.deleteQuestions, colleague, { ids: (await stored())[3].id })
    await page.getByRole('button', { name: '完成' }).tap()
    await expect(answer).toBeHidden()
    // What was typed has become a new question, behind the other one.
    expect(await answers()).toEqual(['五袋。\n记不清了。', '三十袋。有发票。'])
  })

  const back = editor.getByRole('button', { name: '返回' })
  await test.step('types an answer while a colleague changes it', async () => {
    const firstAnswer = editor.getByPlaceholder('请输入回答').first()
    await firstAnswer.pressSequentially('看了。')
    await colleagueWrites(0, '看清了。')

    // Instead of leaving the page, this tap shows the officer both texts.
    await back.tap()
    await expect(firstAnswer).toHaveValue(/^看清了。\n.*看了。$/s)
  })

  await test.step("reads a colleague's answer before deleting the question", async () => {
    await editor.getByRole('button', { name: '管理' }).tap()
    await colleagueWrites(3, '八袋。')
    const remove = async () => {
      await swipeLeft(page, editor.getByText('卖了多少？'))
      await editor.getByRole('button', { name: '删除' }).first().tap()
    }
    await app.fault(proofInquiryApi.detail, 503, { times: 1 })
    await remove()
    await expect(page.getByText('查询失败')).toBeVisible()
    await remove()
    await expect(page.getByText('卖了多少？答：八袋。')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).tap()
    const reworded = { ...(await stored())[3], gpProofInquiryId: id, question: '卖给了谁？' }
    await app.call(proofInquiryApi.saveQuestion, colleague, reworded)
    await remove()
    await expect(page.getByText('卖给了谁？答：八袋。')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).tap()
  })

  await test.step('deletes two questions, of which a colleague has deleted one', async () => {
    for (const text of ['卖给了谁？', '买了多少？']) await editor.getByText(text).tap()
    await app.call(proofInquiryApi.deleteQuestions, colleague, { ids: (await stored())[3].id })
    await editor.getByRole('button', { name: '删除' }).last().tap()
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(editor.getByText('买了多少？')).toHaveCount(0)
    expect(await answers()).not.toContain('三十袋。有发票。')
  })

  await test.step('fills a gap that a colleague has filled meanwhile, and leaves the inquiry', async () => {
    // This tap only ends the managing of questions.
    await back.tap()
    const [firstQuestion] = await stored()
    const questionWith = (unit: string) => fillIn(firstQuestion.question!, unit)
    const mayReplace = page.getByRole('dialog', { name: '保存后，同事填写的以下内容将被替换' })
    /** Both fill the gap that shows `before`. The officer is asked whether his text replaces the colleague's. */
    async function bothFillGap(before: string, colleaguesUnit: string) {
      const filledByColleague = { ...(await stored())[0], question: questionWith(colleaguesUnit) }
      await app.call(proofInquiryApi.saveQuestion, colleague, { ...filledByColleague, gpProofInquiryId: id })
      await editor.getByRole('button', { name: before }).tap()
      await page.getByRole('dialog').getByRole('textbox').fill('青穗市执法支队')
      await page.getByRole('button', { name: '确定' }).tap()
      await expect(mayReplace).toContainText(`问：我们是${colleaguesUnit}执法人员`)
    }

    await bothFillGap('青穗市农业农村局', '青穗市农业局')
    // The back key decides nothing. What he filled in stays, and he is asked again when he leaves a field.
    await page.goBack()
    await expect(mayReplace).toHaveCount(0)
    await expect(editor.getByRole('button', { name: '青穗市执法支队' })).toBeVisible()
    const answerFields = editor.getByPlaceholder('请输入回答')
    await answerFields.nth(0).tap()
    await answerFields.nth(1).tap()
    await mayReplace.getByRole('button', { name: '保留同事的内容' }).tap()
    // The colleague's text stays, and what the officer typed elsewhere is saved all the same.
    await expect(editor.getByRole('button', { name: '青穗市农业局' })).toBeVisible()
    await expect.poll(async () => (await stored())[0].answer).toMatch(/^看清了。\n.*看了。$/s)
    expect((await stored())[0].question).toBe(questionWith('青穗市农业局'))

    await bothFillGap('青穗市农业局', '青穗市农业执法局')
    await mayReplace.getByRole('button', { name: '继续保存' }).tap()
    await back.tap()
    await expect(editor).toHaveCount(0)
    const saved = (await stored())[0]
    expect(saved.question).toBe(questionWith('青穗市执法支队'))
    expect(saved.answer).toMatch(/^看清了。\n.*看了。$/s)
  })
})
