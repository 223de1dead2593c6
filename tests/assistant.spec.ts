import type { Locator, Page } from '@playwright/test'
import { aiDialogApi } from '@/api/assistant'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { expect, test } from './app'
import { dictate, touch } from './fingers'
import { photographSample } from './photograph'

/** A socket of the language model opens by a GET, so it can be made to fail as an operation can. */
const MODEL_SOCKET = { method: 'GET', travel: 'query' } as const

async function pressLong(page: Page, text: Locator) {
  const { x, y } = (await text.boundingBox({ timeout: 10_000 }))!
  await touch(page, [[{ x: x + 20, y: y + 10 }]], 700)
}

test('the assistant drafts a mail, drafts it again until it is stopped, and the officer uses the first draft', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const home = await app.open('pages/mailbox/index')
  await home.getByRole('button', { name: '写邮件' }).click()
  const sheet = home.getByRole('dialog', { name: '写邮件' })
  await sheet.getByPlaceholder('请输入标题').fill('开会')
  // The button of the assistant can also be tapped while the keyboard takes the lower half of the screen.
  await page.setViewportSize({ width: 390, height: 480 })
  await sheet.getByText('Hi!').click()
  await page.setViewportSize({ width: 390, height: 844 })

  const chat = app.screen('pages/comPages/aimake/noticeAiMake')
  await expect(chat.getByText('下面我会协助您快速生成电子邮件')).toBeVisible()
  // Signs that mean something in HTML must reach the mail as they were typed.
  await chat.getByPlaceholder('请输入你的问题或需求').pressSequentially('周五三点开会<b>；带A&B台账')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(chat.getByText('正在生成电子邮件')).toBeVisible()

  // While the assistant writes, the officer's next request has to wait in the field.
  await chat.getByPlaceholder('请输入你的问题或需求').pressSequentially('还有')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('请等待AI回复完毕')).toBeVisible()
  await expect(chat.getByPlaceholder('请输入你的问题或需求')).toHaveValue('还有')

  await chat.getByRole('button', { name: '使用' }).waitFor({ timeout: 15_000 })
  await chat.getByRole('button', { name: '重新生成' }).click()
  await expect(chat.getByText('（模拟生成）各')).toBeVisible()
  // The second tap lands on "使用", which has just replaced "停止生成" and mustn't take half a text.
  await chat.getByRole('button', { name: '停止生成' }).dblclick()
  await expect(chat.getByRole('button', { name: '使用' })).toHaveCount(2)
  await chat.getByRole('button', { name: '使用' }).first().click()

  const body = sheet.getByRole('textbox', { name: '正文' })
  await expect(body).toContainText('周五三点开会<b>。')
  await expect(body).toContainText('带A&B台账。')
  await expect(sheet.getByPlaceholder('请输入标题')).toHaveValue('开会')
})

test('the part of an answer that came before it broke off is kept in the history, where the officer goes on', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const chat = await app.open('pages/comPages/aimake/noticeAiMake', { aiModule: 'notice' })
  await app.fault({ ...MODEL_SOCKET, path: '/websocket/model/v1/assistants/:letterKind' }, 'broken', {
    times: 1,
  })
  await chat.getByPlaceholder('请输入你的问题或需求').fill('关于冬季种子市场检查的安排，各大队周三前报送名单')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('连接发生错误，请点击重新生成')).toBeVisible()
  await expect(chat.getByText('（模拟生成）关于')).toBeVisible()

  await chat.getByRole('button', { name: '新建对话' }).click()
  await expect(chat.getByText('（模拟生成）关于')).toBeHidden()
  await chat.getByRole('button', { name: '历史记录' }).click()
  const history = app.screen('pages/comPages/aimake/aiHistory')
  await history.getByText('关于冬季种子市场检查的安排').click()
  // The stored text still has its line breaks.
  await expect(chat.getByText('（模拟生成）关于')).toHaveText(/^（模拟生成）关于.*通知\n\S/, {
    useInnerText: true,
  })
  await chat.getByRole('button', { name: '重新生成' }).click()
  await expect(chat.getByText('特此通知。')).toBeVisible({ timeout: 20_000 })
})

test('the officer says what he found on site, and takes the text of the assistant into the record', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.openInvestigation()
  const newRecord = {
    gpId: '1',
    type: 1,
    place: '东街12号',
    // The type also asks for the officers' names, but the back end adds these itself.
    lawUserDTOList: [{ userId: '1' }, { userId: '2' }],
  }
  const { data } = await app.call(proofSiterecordApi.save, '13800000001', newRecord as never)
  const editor = await app.open('pages/invesEvidence/checkRecord/detail', { id: data.id })
  await editor.getByPlaceholder('请输入检查情况').pressSequentially('店里没人。')
  await editor.getByText('Hi!').click()

  const chat = app.screen('pages/comPages/newAi/aiMake')
  await test.step('has the assistant write from what he found', async () => {
    await expect(chat.getByText('将为您生成一份现场检查情况')).toBeVisible()
    await chat.getByPlaceholder('请输入').pressSequentially('货架上有过期农药')
    await chat.getByRole('button', { name: '发送' }).click()
    await chat.getByRole('button', { name: '智能生成' }).click()
    await expect(chat.getByText('（模拟生成）执法人员陈立农')).toBeVisible()
  })

  await test.step('leaves while the assistant still writes, and finds his own words again', async () => {
    await page.goBack()
    // With the phone on its side the app is narrower than its window. The button of the assistant has to stay within
    // the app.
    await page.setViewportSize({ width: 844, height: 390 })
    await expect(editor.getByText('Hi!')).toBeInViewport()
    await page.setViewportSize({ width: 390, height: 844 })
    await editor.getByText('Hi!').click()
    await expect(chat.getByText('货架上有过期农药')).toBeVisible()
    await chat.getByRole('button', { name: '智能生成' }).click()
    await chat.getByText('（模拟生成）执法人员陈立农').waitFor()
    await chat.getByRole('button', { name: '停止生成' }).click()
  })

  await test.step('tells the model what it should change', async () => {
    await chat.getByRole('button', { name: '换一种说法' }).click()
    // The first message may follow at once when the socket opens, so the test listens before.
    const firstRequest = new Promise((resolve) =>
      page.once('websocket', (socket) => socket.once('framesent', ({ payload }) => resolve(payload))),
    )
    await chat.getByRole('button', { name: '智能生成' }).click()
    expect(await firstRequest).toContain('{"role":"user","content":"换一种说法"}')
    await chat.getByText('（模拟生成）据现场情况').waitFor()
    await chat.getByRole('button', { name: '停止生成' }).click()
  })

  await test.step('takes the text into the record', async () => {
    await chat.getByRole('button', { name: '使用' }).first().click()
    // His own words go only if he agrees.
    await page.getByRole('dialog', { name: '替换' }).getByRole('button', { name: '替换' }).click()
    await expect(editor.getByPlaceholder('请输入检查情况')).toHaveValue(/^（模拟生成）执法人员陈立农/)
  })

  await test.step('saves the record', async () => {
    // A text of 140 signs or more is sent to the back end as a template for later cases.
    await editor.getByPlaceholder('请输入检查情况').fill('货架上有过期农药。'.repeat(16))
    const templateRequest = page.waitForRequest(`**${aiDialogApi.saveTemplate.path}`)
    await editor.getByRole('button', { name: '确认' }).click()
    expect((await templateRequest).postDataJSON()).toMatchObject({
      aiModule: 'gp_proof_siterecord',
      source: 'user',
    })
  })
})

test('the assistant changes the facts of a case as the officer asks, and the decision takes them over', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.call(summaryProcedureApi.newSaveIllegalDesc, '13800000001', {
    id: '1',
    illegalDesc: '货架上有过期农药',
  })
  const decision = await app.open('pages/summaryProcedure/newVersionSumPro/seeFile', { id: '1' })
  const openFacts = async () => {
    await decision.getByRole('button', { name: '修改', exact: true }).click()
    await page.getByRole('button', { name: '违法事实', exact: true }).click()
  }
  await openFacts()
  const sheet = page.getByRole('dialog', { name: '修改违法事实' })
  await sheet.getByPlaceholder('请输入违法事实').fill('货架上有过期农药，共三袋')
  await page.goBack()
  await openFacts()
  await page.getByRole('button', { name: '继续填写' }).click()
  await sheet.getByPlaceholder('告诉智能助手怎样修改').pressSequentially('加上当事人在场')
  // The first attempt fails. The second one still has to tell the model the facts.
  await app.fault(summaryProcedureApi.saveBigModelHistory, 500, { times: 1 })
  await sheet.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('服务器异常')).toBeVisible()
  await sheet.getByRole('button', { name: '发送' }).click()
  await expect(sheet.getByText('正在生成违法事实')).toBeVisible()
  await expect(sheet.getByRole('button', { name: '确定' })).toBeHidden()
  // The first "使用" stands below the facts as they were, the second one below the new text.
  await sheet.getByRole('button', { name: '使用' }).nth(1).click({ timeout: 15_000 })
  await expect(decision.getByText('（模拟生成）货架上有过期农药，共三袋。加上当事人在场。')).toBeVisible()

  // With his next request, a ready-made one, the officer sees again what he asked before.
  await openFacts()
  await sheet.getByRole('button', { name: '精简内容' }).click()
  await expect(sheet.getByText('加上当事人在场', { exact: true })).toBeVisible()
  await sheet.getByRole('button', { name: '关闭' }).click()
  await expect(sheet).toBeHidden()
})

test('the officer can speak a request, copy it back into the field, or have it read from a photo', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const chat = await app.open('pages/comPages/aimake/noticeAiMake', { aiModule: 'mail' })
  const input = chat.getByPlaceholder('请输入你的问题或需求')
  await chat.getByRole('button', { name: '语音输入' }).click()
  await dictate(page)
  const spoken = chat.locator('.mine').getByText('（模拟识别')
  await expect(spoken).toBeVisible()
  await chat.getByRole('button', { name: '停止生成' }).click()
  await expect(chat.getByText('还未开始生成')).toBeVisible()
  await expect(chat.getByRole('button', { name: '复制', exact: true })).toBeHidden()

  await pressLong(page, spoken)
  await chat.getByRole('button', { name: '复制入框' }).click()
  await expect(input).toHaveValue(/^（模拟识别/)
  await input.fill('')

  await photographSample(app, chat.getByRole('button', { name: '文字识别' }), 'text')
  const photo = app.screen('pages/comPages/aimake/phoneRecognition')
  // All lines are ticked at first, so a tap unticks this heading.
  await photo.getByRole('checkbox', { name: '处罚裁量说明' }).click()
  await photo.getByRole('button', { name: '智能整理' }).click()
  // A long press copies the text, and also puts it into the field of the assistant.
  await pressLong(page, photo.getByText('（模拟生成）当事人首次违法'))
  await expect(page.getByText('复制成功')).toBeVisible()
  await page.goBack()
  await expect(input).toHaveValue(/^（模拟生成）当事人首次违法/)
  // The text that the officer hasn't sent yet is still there after a restart.
  await page.reload()
  await expect(input).toHaveValue(/^（模拟生成）当事人首次违法/)
})

test('an officer can ask in 5,000 signs, leave before the answer, and have it written when he comes back', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.open('pages/index/index')
  const chat = await app.open('pages/comPages/aimake/noticeAiMake', { aiModule: 'mail' })
  const longQuestion = '请各大队报送名单，'.repeat(556).slice(0, 5000)
  await chat.getByPlaceholder('请输入你的问题或需求').fill(longQuestion)
  await chat.getByRole('button', { name: '发送' }).click()
  // The first text is the question, the second one the beginning of the answer, which repeats it.
  await expect(chat.getByText('请各大队报送名单').nth(1)).toBeVisible()
  await page.goBack()
  await expect(app.screen('pages/index/index')).toBeInViewport()
  // The answer goes on arriving meanwhile, and could still fail with a message.
  await page.waitForTimeout(1000)
  await expect(page.locator('.van-toast')).toBeHidden()

  await app.open('pages/comPages/aimake/noticeAiMake', { aiModule: 'mail' })
  await chat.getByRole('button', { name: '历史记录' }).click()
  await app.screen('pages/comPages/aimake/aiHistory').getByText('请各大队报送名单').click()
  // The dialog has no answer yet, since the officer left before it was complete. The app asks for it again now.
  await expect(chat.getByText('正在生成电子邮件')).toBeVisible()
})
