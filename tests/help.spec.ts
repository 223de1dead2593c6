import { customerServiceApi } from '@/api/customerService'
import { expect, test } from './app'
import { drag } from './fingers'

test('a question that failed to send can be sent again, is answered, and stays in the history', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const chat = await app.open('pages/customer/customer')
  const field = chat.getByRole('textbox')
  await field.fill('密码忘记了')
  // While a word is being composed, the Enter key ends the word and doesn't send the question.
  await field.dispatchEvent('keydown', { key: 'Enter', isComposing: true })
  await expect(field).toHaveValue('密码忘记了')
  await expect(chat.locator('.mine')).toHaveCount(0)
  await app.fault(customerServiceApi.sendQuestion, 500, { times: 1 })
  await field.press('Enter')
  await expect(field).toHaveValue('密码忘记了')
  await chat.getByRole('button', { name: '发送' }).click()
  await expect(chat).toContainText('通过注册手机号的短信验证码设置新密码')
  await page.reload()
  await chat.getByRole('button', { name: '查看历史对话' }).click()
  await expect(chat.locator('.mine .bubble')).toHaveText('密码忘记了')
})

test('pulling the chat down shows what was asked before this visit, each question once', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await page.clock.install()
  const earlierQuestions = Array.from({ length: 8 }, (_, i) => `问题${i}`)
  for (const content of earlierQuestions)
    await app.call(customerServiceApi.sendQuestion, '13800000001', { content })
  const chat = await app.open('pages/customer/customer')
  const field = chat.getByRole('textbox')
  const newQuestions = ['现在一', '现在二']
  for (const [index, question] of newQuestions.entries()) {
    await field.fill(question)
    await field.press('Enter')
    const answerCount = index + 1
    const greetingCount = 1
    await expect(chat.locator('.entry:not(.mine)')).toHaveCount(greetingCount + answerCount)
  }
  await field.blur()
  // The keyboard moves the page too. So pulls are ignored while the field has the focus, and for 1.5 seconds after
  // that.
  await page.clock.runFor(1500)
  const questions = chat.locator('.mine .bubble')
  // Each pull loads one page of the history, so that several pulls are needed.
  await expect(async () => {
    await drag(page, { x: 200, y: 200 }, { x: 0, y: 400 })
    await expect(questions).toHaveText([...earlierQuestions, ...newQuestions], { timeout: 500 })
  }).toPass()
})

test('a piece of equipment is found and its film plays until back closes it', async ({ app, page }) => {
  await app.as('13800000001')
  const search = await app.open('pages/equipment/search')
  await search.getByRole('textbox').fill('照相机')
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  await search.getByRole('button', { name: /高清照相机/ }).click()
  const detail = app.screen('pages/equipment/detail')
  await detail.getByRole('button', { name: '播放视频' }).first().click()
  const film = detail.locator('video')
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0.2)
  await page.goBack()
  await expect(film).toHaveCount(0)
  await expect(detail).toContainText('高清照相机')
})
