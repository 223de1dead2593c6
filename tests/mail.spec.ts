import { filesApi } from '@/api/file'
import { mailMessageApi } from '@/api/mailMessage'
import { expect, holdRequests, eachTry, loseAnswer, test } from './app'

test('a mail can’t be sent before its attachment is uploaded, and a late attachment joins no other mail', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const home = await app.open('pages/mailbox/index')
  const sheet = home.getByRole('dialog', { name: '写邮件' })
  await home.getByRole('button', { name: '写邮件' }).click()

  const letFilePass = await holdRequests(page, `**${filesApi.upload.path}`)
  const chooser = page.waitForEvent('filechooser')
  await sheet.getByRole('button', { name: '上传附件' }).click()
  await (await chooser).setFiles({ name: '台账.pdf', mimeType: '', buffer: Buffer.from('%PDF-1.4') })
  await sheet.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('附件正在上传，请稍候')).toBeVisible()

  // The file arrives only after the officer has begun another mail.
  await sheet.getByRole('button', { name: '取消' }).click()
  await home.getByRole('button', { name: '写邮件' }).click()
  const uploaded = page.waitForResponse(`**${filesApi.upload.path}`)
  letFilePass()
  await (await uploaded).finished()
  // Time enough for the file to join the new mail, if it did.
  await page.waitForTimeout(200)
  await expect(sheet.getByRole('button', { name: '上传附件' })).toBeVisible()
  await expect(sheet.getByText('附件1个')).toBeHidden()
})

test('a mail with an attachment reaches a colleague, who answers', async ({ app, page }) => {
  await app.as('13800000001')
  const home = await app.open('pages/mailbox/index')

  const sheet = home.getByRole('dialog', { name: '写邮件' })
  await test.step('writes a mail, and chooses the colleague', async () => {
    await home.getByRole('button', { name: '写邮件' }).click()
    await sheet.getByRole('button', { name: '发送' }).click()
    await expect(page.getByText('请选择收件人')).toBeVisible()
    await sheet.getByText('收件人:').click()
    const picker = app.screen('pages/comPages/choosePeople')
    await picker.getByRole('button', { name: '执法一大队' }).last().click()
    await picker.getByRole('checkbox', { name: '周晓禾' }).click()
    await picker.getByRole('button', { name: '确认' }).click()
    await sheet.getByRole('button', { name: '发送' }).click()
    await expect(page.getByText('请输入标题').last()).toBeVisible()
  })

  await test.step('attaches a file', async () => {
    await sheet.getByPlaceholder('请输入标题').fill('台账<模板>')
    await sheet.getByRole('textbox', { name: '正文' }).fill('请按此填写')
    const chooser = page.waitForEvent('filechooser')
    await sheet.getByRole('button', { name: '上传附件' }).click()
    await (
      await chooser
    ).setFiles({ name: '台账.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
    await expect(sheet.getByText('附件1个')).toBeVisible()
  })

  await test.step('sends the mail only once, though the first try fails and the second one gets no answer', async () => {
    await app.fault(mailMessageApi.saveMail, 500, { times: 1 })
    await sheet.getByRole('button', { name: '发送' }).click()
    await expect(page.getByText('服务器异常')).toBeVisible()
    // The back end sends the mail, but its answer is lost.
    await page.route(`**${mailMessageApi.saveMail.path}`, loseAnswer, eachTry)
    await sheet.getByRole('button', { name: '发送' }).click()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    const letMailPass = await holdRequests(page, `**${mailMessageApi.saveMail.path}`)
    await sheet.getByRole('button', { name: '发送' }).click()
    await page.goBack()
    await expect(sheet).toBeHidden()
    letMailPass()
    // One mail was there before.
    await expect(home.getByRole('button', { name: /已发送/ })).toContainText('2')
  })

  await test.step('begins an empty mail, though he went back while the last one was sent', async () => {
    await home.getByRole('button', { name: '写邮件' }).click()
    await expect(sheet.getByPlaceholder('请输入标题')).toHaveValue('')
  })

  await app.as('13800000002')
  const workbench = await app.open('pages/index/index')
  // The app changes to the other officer only when it starts anew.
  await page.reload()
  const tile = workbench.getByRole('button', { name: /电子邮件/ })
  await expect(tile).toContainText('1')

  const centre = app.screen('pages/messageList/index')
  const message = centre.getByRole('article').filter({ hasText: '台账<模板>' })
  const mail = app.screen('pages/mailbox/detail')
  await test.step('the colleague opens the mail from his messages', async () => {
    await workbench.getByRole('button', { name: '消息' }).click()
    await expect(message.locator('.van-badge--dot')).toBeVisible()
    await message.getByRole('button', { name: '查看详情' }).click()
    await expect(mail.getByText('请按此填写')).toBeVisible()
    await expect(mail.getByText('台账.pdf')).toBeVisible()
  })

  await test.step('the colleague begins an answer', async () => {
    await mail.getByRole('button', { name: '回复' }).click()
    const answer = mail.getByRole('dialog', { name: '回复' })
    await expect(answer.getByLabel('收件人:')).toHaveValue('陈立农')
    await answer.getByRole('textbox', { name: '正文' }).fill('已收到')
    await expect(answer.getByText('标题:台账<模板>')).toBeVisible()
    await answer.getByRole('button', { name: '存为草稿' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    await page.goBack()
    await expect(message.locator('.van-badge--dot')).toHaveCount(0)
    await page.goBack()
    await expect(tile).not.toContainText('1')
  })

  await test.step('the colleague sends the answer from his drafts', async () => {
    await tile.click()
    await app
      .screen('pages/mailbox/index')
      .getByRole('button', { name: /草稿箱/ })
      .click()
    const drafts = app.screen('pages/mailbox/mailList')
    await drafts.getByText('回复:台账<模板>').click()
    await mail.getByRole('button', { name: '编辑' }).click()
    await mail.getByRole('button', { name: '发送' }).click()
    await expect(drafts.getByText('暂无数据')).toBeVisible()
  })

  await app.as('13800000001')
  const inbox = await app.open('pages/mailbox/mailList', { title: '收件箱' })
  await page.reload()

  await test.step('reads the answer', async () => {
    // A draft is sent with "编辑:" before its title.
    await inbox.getByText('编辑:回复:台账<模板>').click()
    await expect(mail.getByText('已收到')).toBeVisible()
    // The answer quotes the first mail, with its sender.
    await expect(mail.getByText('发件人:陈立农')).toBeVisible()
  })
})

test('mail is found and deleted, first into the bin and then for good', async ({ app, page }) => {
  await app.as('13800000001')
  const inbox = await app.open('pages/mailbox/mailList', { title: '收件箱' })
  await expect(inbox.getByRole('article')).toHaveCount(12)
  await inbox.getByRole('button', { name: '搜索' }).click()
  const search = app.screen('pages/mailbox/search')
  await search.getByPlaceholder('标题').fill('会议')
  await search.getByRole('button', { name: '明日会议改期' }).click()
  const mail = app.screen('pages/mailbox/detail')
  await mail.getByRole('button', { name: '删除' }).click()
  await expect(page.getByText('删除电子邮件后，可在已删除中查找')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(mail).toHaveCount(0)
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(search.getByText('暂无数据')).toBeVisible()
  await page.goBack()
  await expect(inbox.getByRole('article')).toHaveCount(11)

  const bin = await app.open('pages/mailbox/mailList', { title: '已删除' })
  // The button lies hidden behind the row. The journey doesn't swipe here, but taps the button itself.
  await bin.getByRole('button', { name: '删除明日会议改期' }).dispatchEvent('click')
  await expect(page.getByText('彻底删除后，邮件将不可恢复')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(bin.getByText('暂无数据')).toBeVisible()
})

test('messages are read one by one or all at once', async ({ app, page }) => {
  await app.as('13800000001')
  const centre = await app.open('pages/messageList/index')
  const dots = centre.locator('.van-badge--dot')
  const message = centre.getByRole('article').filter({ hasText: '违法产品' })
  await message.getByRole('button', { name: '查看详情' }).click()
  const text = app.screen('pages/messageList/details')
  await expect(text.getByRole('heading', { name: '违法产品' })).toBeVisible()
  await expect(text.getByText(/阿维菌素乳油/)).toBeVisible()
  await page.goBack()
  await expect(message.locator('.van-badge--dot')).toHaveCount(0)
  await expect(dots).not.toHaveCount(0)

  // If the back end fails to mark all messages as read, they stay unread.
  await app.fault(mailMessageApi.oneKeyMessageRead, 500, { times: 1 })
  await centre.getByRole('button', { name: '一键已读' }).click()
  await expect(page.getByText('服务器异常')).toBeVisible()
  await expect(dots).not.toHaveCount(0)

  await centre.getByRole('button', { name: '一键已读' }).click()
  await expect(dots).toHaveCount(0)
  await page.reload()
  await expect(centre.getByRole('article').first()).toBeVisible()
  await expect(dots).toHaveCount(0)
})

test('a mail can be answered, forwarded and edited though its missing parts come as null, and a refused one keeps its text', async ({
  app,
  page,
}) => {
  await page.route('**/api/**/queryById*', async (route) => {
    const response = await route.fetch()
    const text = (await response.text()).replace(/"(files|overview|photo|parentIds)":"[^"]*"/g, '"$1":null')
    await route.fulfill({ response, body: text })
  })
  await app.as('13800000001')
  const inbox = await app.open('pages/mailbox/mailList', { title: '收件箱' })
  await inbox.getByText('检查对象名单').click()
  const mail = app.screen('pages/mailbox/detail')
  await test.step('begins to answer and to forward a mail', async () => {
    for (const action of ['回复', '转发']) {
      await mail.getByRole('button', { name: action }).click()
      const sheet = mail.getByRole('dialog', { name: action })
      await expect(sheet.getByPlaceholder('请输入标题')).toHaveValue(`${action}:检查对象名单`)
      await sheet.getByRole('button', { name: '取消' }).click()
    }
  })

  const drafts = await app.open('pages/mailbox/mailList', { title: '草稿箱' })
  // The mail is still open below the drafts. A new start of the app closes it.
  await page.reload()
  await test.step('edits a draft, and keeps its text when the back end refuses to send it', async () => {
    await drafts.getByText('抽检结果说明').click()
    await mail.getByRole('button', { name: '编辑' }).click()
    const sheet = mail.getByRole('dialog', { name: '编辑' })
    const text = sheet.getByRole('textbox', { name: '正文' })
    await text.press('End')
    await text.pressSequentially('编号已补')
    // The back end refuses with a text alone, in an answer that is otherwise a success.
    await page.route(`**${mailMessageApi.saveMail.path}`, (route) => route.fulfill({ body: '发送失败' }), {
      times: 1,
    })
    await sheet.getByRole('button', { name: '发送' }).click()
    await expect(page.getByText('发送失败')).toBeVisible()
    await expect(text).toContainText('编号已补')
    await sheet.getByRole('button', { name: '存为草稿' }).click()
    await expect(mail).toHaveCount(0)
    await expect(drafts.getByRole('article')).toHaveCount(1)
    await drafts.getByRole('article').click()
    await expect(mail.getByText('编号已补')).toBeVisible()
  })

  await test.step('forwards the draft, which stays among the drafts', async () => {
    await mail.getByRole('button', { name: '转发' }).click()
    const forwarded = mail.getByRole('dialog', { name: '转发' })
    await forwarded.getByText('收件人:').first().click()
    const people = app.screen('pages/comPages/choosePeople')
    await people.getByRole('button', { name: '执法一大队' }).last().click()
    await people.getByRole('checkbox', { name: '周晓禾' }).click()
    await people.getByRole('button', { name: '确认' }).click()
    await forwarded.getByRole('button', { name: '发送' }).click()
    await expect(forwarded).toBeHidden()
    await mail.getByRole('button', { name: '返回' }).click()
    await expect(drafts.getByRole('article')).toHaveCount(1)
  })
})
