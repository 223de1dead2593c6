import { aiDialogApi } from '@/api/assistant'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { onsitePunishApi } from '@/api/onsitePunish'
import { FILE_PATH } from '@/api/paths'
import { expect, test } from './app'
import { tapTwice } from './fingers'

test('an officer answers questions about a fine on the spot, and takes over the facts that the assistant writes', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as('13800000001')
  const facts = await app.open('pages/summaryProcedure/lawFact/lawFact', { id: '1' })
  const openAssistant = () => facts.getByText('Hi!').click()
  await openAssistant()

  const chat = app.screen('pages/comPages/aimake/aiMake')
  const press = (name: string) => chat.getByRole('button', { name, exact: true }).click()

  await test.step('answers when and where', async () => {
    await expect(chat.getByText('什么时候到达现场？')).toBeVisible()
    await press('确定')
    await expect(page.getByText('请选择时间')).toBeVisible()
    await chat.getByLabel('检查时间').fill('2026-12-20T09:05')
    // The answer couldn't be saved, so the same question stays open.
    await app.fault(aiDialogApi.save, 500, { times: 1 })
    await press('确定')
    await expect(chat.getByLabel('检查时间')).toHaveValue('2026-12-20T09:05')
    await press('确定')

    await expect(chat.getByText('处罚地点在哪里？')).toBeVisible()
    await chat.getByLabel('处罚地点').pressSequentially('东街12号')
    // This answer is saved, but the next question doesn't load.
    await app.fault(aiDialogApi.next, 500, { times: 1 })
    await press('确定')
    await chat.getByRole('button', { name: '重试' }).waitFor()
    await press('重试')
  })

  await test.step('chooses officers and party', async () => {
    await press('选择执法人员')
    await app.screen('pages/summaryProcedure/checkPerson').getByRole('button', { name: '确认' }).click()
    await expect(chat.getByText(/陈立农（.+），/)).toBeVisible()
    await press('录入当事人')
    const party = app.screen('pages/invesEvidence/basicInfo/manualEntry')
    await party.getByRole('button', { name: '确认' }).click()
    await expect(chat.getByText(/详细地址：/)).toBeVisible()
  })

  await test.step('leaves, and goes on with act and clauses', async () => {
    await page.goBack()
    await openAssistant()
    await expect(chat.getByText('当事人有什么违法行为？')).toBeVisible()
    await expect(chat.getByText('东街12号')).toBeVisible()
    await press('选择违法行为')
    const acts = app.screen('pages/comPages/checkUnlawful/index')
    await acts.getByRole('button', { name: '确认' }).click()
    await expect(chat.getByText('违反了哪些条款？')).toBeVisible()
    await press('选择违法条款')
    const laws = app.screen('pages/summaryProcedure/punishContent/punishSearch')
    await laws.getByPlaceholder('法律法规').pressSequentially('标签')
    await page.keyboard.press('Enter')
    await laws.getByRole('checkbox').first().click()
    await laws.getByRole('button', { name: '确认' }).click()
    await press('跳过')
    await expect(chat.getByText('还有什么要补充？')).toBeVisible()
  })

  await test.step('corrects the place', async () => {
    await press('修改信息')
    await press('处罚地点')
    await expect(chat.getByLabel('处罚地点')).toHaveValue('东街12号')
    await chat.getByLabel('处罚地点').fill('西街3号')
    await press('确定')
    await expect(chat.getByText('还有什么要补充？')).toHaveCount(2)
    await press('跳过')
  })

  await test.step('has the facts written, and uses them', async () => {
    await expect(chat.getByText('正在生成')).toBeVisible()
    await expect(chat.getByText('（模拟生成）检查')).toBeVisible()
    await chat.getByRole('button', { name: '停止生成' }).click()
    await chat.getByRole('button', { name: '重新生成' }).first().click()
    const text = chat.getByText(/（模拟生成）.*处罚地点：西街3号.*违法行为：.+违法条款：《.+》第.+条。$/)
    await expect(text).toBeVisible({ timeout: 40_000 })
    await chat.getByRole('button', { name: '使用' }).last().click()
    await expect(facts.getByPlaceholder('请输入违法事实')).toHaveValue(/处罚地点：西街3号/)
  })

  // The clause was chosen, so it stands in the list. `violateClause` holds typed clauses only.
  const { data } = await app.call(onsitePunishApi.detail, '13800000001', { id: '1' })
  expect(data).toMatchObject({ punishLocation: '西街3号', violateClause: null })
  expect(data.violateClauseList).toHaveLength(1)
})

test('an officer answers questions about a record on site, and copies the text because no page waits for it', async ({
  app,
  page,
  context,
}) => {
  test.slow()
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.as('13800000001')
  const INSPECTION = 1
  const newRecord = {
    gpId: '1',
    type: INSPECTION,
    place: '东街12号',
    lawUserDTOList: [{ userId: '1' }, { userId: '2' }],
  }
  // The type wants the officers' names too, but their ids are enough.
  const { data: record } = await app.call(proofSiterecordApi.save, '13800000001', newRecord as never)
  const chat = await app.open('pages/comPages/aimake/aiMake', {
    aiModule: 'gp_proof_siterecord',
    id: record.id,
  })
  const press = (name: string) => chat.getByRole('button', { name, exact: true }).click()
  const expectQuestion = (text: string) => expect(chat.getByText(text).last()).toBeVisible()

  await test.step('answers where and who', async () => {
    await press('跳过')
    await expect(chat.getByLabel('违法地点')).toHaveValue('东街12号')
    await press('确定')
    await expectQuestion('检查的是什么场所？')
    // The <b> has to stay text wherever the answer is shown.
    await chat.getByPlaceholder('请输入你的问题或需求').pressSequentially('农资<b>仓库')
    await press('发送')
    await expectQuestion('哪些执法人员参加了检查？')
    await press('跳过')
    await expectQuestion('当事人是谁？')
    await chat.getByLabel('当事人').fill('')
    await press('确定')
    await expect(page.getByText('请输入当事人').last()).toBeVisible()
  })

  await test.step('changes the party of a record that was signed meanwhile', async () => {
    await chat.getByLabel('当事人').pressSequentially('陆耕原')
    const litigantSign = `${FILE_PATH}/file/download?uploadPath=evidenceSign/1.png`
    await app.call(proofSiterecordApi.save, '13800000001', { id: record.id, litigantSign })
    await press('确定')
    await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    await expect(chat.getByLabel('当事人')).toHaveValue('陆耕原')
    await press('确定')
    await page.getByRole('button', { name: '继续修改' }).click()
    await expectQuestion('当事人出示了哪些证照？')
    await press('跳过')
  })

  await test.step('adds a product', async () => {
    await press('选择产品')
    const products = app.screen('pages/comPages/checkPro/index')
    await products.getByPlaceholder('关键字搜索产品').pressSequentially('禾丰玉1')
    await products.getByPlaceholder('关键字搜索产品').press('Enter')
    await products.locator('.paged-row').first().click()
    const entry = app.screen('pages/comPages/checkPro/entryPro')
    await entry.getByText('请输入产品规格').click()
    const spec = app.screen('pages/comPages/checkPro/proSpec')
    await spec.getByLabel('产品规格').pressSequentially('5kg/桶')
    await spec.getByRole('button', { name: '确认' }).click()
    await entry.getByRole('button', { name: '确认' }).click()
  })

  await test.step('answers how it was bought and sold', async () => {
    await expectQuestion('产品是怎样购进的？')
    await chat.getByLabel('进货日期').fill('2026-11-02')
    await chat.getByLabel('进货数量').pressSequentially('20袋')
    // An answer that isn't sent yet outlives a restart of the app.
    await page.reload()
    await expect(chat.getByLabel('进货数量')).toHaveValue('20袋')
    await chat.getByRole('radio', { name: '无' }).click()
    await press('确定')
    await expectQuestion('产品是怎样销售的？')
    await chat.getByLabel('开始时间').fill('2026-11-03')
    await chat.getByLabel('结束时间').fill('2026-12-01')
    await chat.getByRole('checkbox', { name: '网络' }).click()
    await chat.getByRole('checkbox', { name: '门店' }).click()
    await press('确定')
    await expect(chat.getByText(/2026-11-03至2026-12-01[^]*门店,网络/)).toBeVisible()
  })

  await test.step('answers the rest, and the connection breaks', async () => {
    await expectQuestion('供货单位的全称是什么？')
    const skip = chat.getByRole('button', { name: '跳过' })
    await expect(skip).toBeEnabled()
    // A double tap skips only one question.
    await tapTwice(page, skip, aiDialogApi.next)
    await expectQuestion('涉案物品放在什么位置？')
    await press('跳过')
    await expectQuestion('在现场看到了什么？')
    await chat.getByPlaceholder('请输入你的问题或需求').pressSequentially('货架上有过期种子')
    await press('发送')
    await expectQuestion('还有什么要补充？')
    await app.fault({ method: 'GET', travel: 'query', path: '/websocket/model/v3.5/chat' }, 'broken', {
      times: 1,
    })
    await press('跳过')
    await expect(page.getByText('连接发生错误，请点击重新生成')).toBeVisible()
  })

  await test.step('finds the dialog by what was said in it, and copies its text', async () => {
    await press('新建对话')
    await expectQuestion('什么时候到达现场？')
    await press('历史记录')
    await app
      .screen('pages/comPages/aimake/aiHistory')
      .getByText(/农资<b>仓库，陆耕原/)
      .click()
    await expectQuestion('（模拟生成）现场地点')
    await chat.getByRole('button', { name: '复制' }).click()
    await expect(page.getByText('复制成功')).toBeVisible()
    expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('现场地点：东街12号')
  })

  const { data: storedRecord } = await app.call(proofSiterecordApi.detail, '13800000001', { id: record.id })
  expect(storedRecord).toMatchObject({ litigantName: '陆耕原' })
})

test('facts that went because the officer chose another act in the dialog are gone from the screen, too', async ({
  app,
  page,
}) => {
  const OFFICER = '13800000001'
  await app.as(OFFICER)
  const { data } = await app.call(onsitePunishApi.detail, OFFICER, { id: '1' })
  const illegalDesc = `罗满仓有${data.lawEhaviorName}的行为。`
  await app.call(onsitePunishApi.saveIllegalDesc, OFFICER, { id: '1', illegalDesc })
  const facts = await app.open('pages/summaryProcedure/lawFact/lawFact', { id: '1' })
  const text = facts.getByPlaceholder('请输入违法事实')
  await expect(text).toHaveValue(illegalDesc)
  await facts.getByText('Hi!').click()
  await expect(app.screen('pages/comPages/aimake/aiMake').getByText('什么时候到达现场？')).toBeVisible()
  // The dialog saves the act like this, some questions later.
  await app.call(onsitePunishApi.chooseLawEhavior, OFFICER, { id: '1', lawEhaviorId: '3' })
  await page.goBack()
  await expect(text).toHaveValue('')
  await expect(facts.getByRole('button', { name: '智能生成' })).toBeVisible()
})
