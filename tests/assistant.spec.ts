import { expect, test } from './app'

const MODEL = { method: 'GET', travel: 'query' } as const

test('a mail is drafted, asked for again, stopped and used', async ({ app, page }) => {
  await app.as('13800000001')
  const home = await app.open('pages/mailbox/index')
  await home.getByRole('button', { name: '写邮件' }).click()
  const sheet = home.getByRole('dialog', { name: '写邮件' })
  await sheet.getByPlaceholder('请输入标题').fill('开会')
  await sheet.getByText('Hi!').click()

  const chat = app.screen('pages/comPages/aimake/noticeAiMake')
  await expect(chat.getByText('下面我会协助您快速生成电子邮件')).toBeVisible()
  await chat.getByPlaceholder('请输入你的问题或需求').pressSequentially('周五三点开会<b>；带A&B台账')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(chat.getByText('正在生成电子邮件')).toBeVisible()
  await chat.getByPlaceholder('请输入你的问题或需求').pressSequentially('还有')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('请等待AI回复完毕')).toBeVisible()
  await expect(chat.getByPlaceholder('请输入你的问题或需求')).toHaveValue('还有')

  await chat.getByRole('button', { name: '使用' }).waitFor({ timeout: 15_000 })
  await chat.getByRole('button', { name: '重新生成' }).click()
  await expect(chat.getByText('（模拟生成）各')).toBeVisible()
  await chat.getByRole('button', { name: '停止生成' }).click()
  await expect(chat.getByRole('button', { name: '使用' })).toHaveCount(2)
  await chat.getByRole('button', { name: '使用' }).first().click()

  const body = sheet.getByRole('textbox', { name: '正文' })
  await expect(body).toContainText('周五三点开会<b>。')
  await expect(body).toContainText('带A&B台账。')
  await expect(sheet.getByPlaceholder('请输入标题')).toHaveValue('开会')
})

test('an answer that breaks off keeps what has come; its dialog is found again and gone on with', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const chat = await app.open('pages/comPages/aimake/noticeAiMake', { aiModule: 'notice' })
  await app.fault({ ...MODEL, path: '/websocket/model/v1/assistants/:letter' }, 'broken', { times: 1 })
  await chat.getByPlaceholder('请输入你的问题或需求').fill('关于冬季种子市场检查的安排，各大队周三前报送名单')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(page.getByText('连接发生错误，请点击重新生成')).toBeVisible()
  await expect(chat.getByText('（模拟生成）关于')).toBeVisible()

  await chat.getByRole('button', { name: '新建对话' }).click()
  await expect(chat.getByText('（模拟生成）关于')).toBeHidden()
  await chat.getByRole('button', { name: '历史记录' }).click()
  const history = app.screen('pages/comPages/aimake/aiHistory')
  await history.getByText('关于冬季种子市场检查的安排').click()
  await expect(chat.getByText('（模拟生成）关于')).toBeVisible()
  await chat.getByRole('button', { name: '重新生成' }).click()
  await expect(chat.getByText('特此通知。')).toBeVisible({ timeout: 20_000 })
})
