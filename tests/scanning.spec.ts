import { beastSycppzwhApi } from '@/api/license/veterinary'
import { expect, test, type App } from './app'
import { dictate } from './fingers'

/**
 * Opens the stand-in for the desktop. `codes` are the texts of the two codes that it shows: the first one signs it in,
 * the second one sends it a text. `readState` says what it has got from the phone.
 */
async function openDesktop(app: App) {
  const html = await (await fetch(`${app.url}/stand-in/desktop`)).text()
  const codes = [...html.matchAll(/<pre>(.*?)<\/pre>/g)].map(([, text]) => text.replaceAll('&quot;', '"'))
  const [{ uuid }, { code }] = codes.map((text) => JSON.parse(text) as { uuid: string; code: string })
  const readState = async () =>
    (await (await fetch(`${app.url}/stand-in/desktop/${uuid}/${code}`)).json()) as {
      login: string
      input: string
    }
  return { codes, readState }
}

test('the desktop is signed in by its code, and takes what is dictated into the phone', async ({
  app,
  page,
}) => {
  const { codes, readState } = await openDesktop(app)
  await app.as('13800000001')
  await app.open('pages/index/index')
  await app.platform({ scan: codes[0] })
  const scan = page.getByRole('button', { name: '扫一扫' })
  await scan.click()
  const question = app.screen('pages/index/authorization')
  await question.getByRole('button', { name: '返回' }).click()
  await expect(question).toHaveCount(0)
  await scan.click()
  await question.getByRole('button', { name: '确认' }).click()
  await expect.poll(readState).toMatchObject({ login: '陈立农已登录' })

  await app.platform({ scan: codes[1] })
  await scan.click()
  const input = app.screen('pages/scanPage/voiceInput')
  const field = input.getByLabel('内容')
  await field.fill('现场查获。')
  await input.getByRole('button', { name: '语音录入' }).click()
  await dictate(page)
  await expect(field).toHaveValue(/^现场查获。（模拟识别：\d+秒语音）$/)
  await input.getByRole('button', { name: '发送' }).click()
  await expect(input).toHaveCount(0)
  expect((await readState()).input).toContain('模拟识别')
})

test('the code on a drug package leads to the approval of the drug, and on to its maker', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.platform({ scan: 'https://codes.example/veterinary?code=8169034001' })
  const list = await app.open('pages/license/veterinaryDrug/veterinaryDrugNo')
  await list.getByRole('button', { name: '扫码' }).click()
  const card = app.screen('pages/license/veterinaryDrug/scanCodeDetail')
  await expect(card).toContainText('阿莫西林可溶性粉')
  await card.getByRole('button', { name: '批准文号详情' }).click()
  // The list opens once more, with this drug's approval alone.
  const drugList = app.screen('pages/license/veterinaryDrug/veterinaryDrugNo')
  await expect(drugList.locator('.row')).toHaveCount(1)
  await drugList.getByRole('button', { name: '兽药说明书', exact: true }).click()
  const inserts = app.screen('pages/license/veterinaryDrug/veterinaryDrugInnerSpecification')
  await expect(inserts.locator('.row').first()).toContainText('阿莫西林可溶性粉')
  await page.goBack()
  await expect(drugList.getByRole('textbox')).toHaveValue('兽药字690010000')
  await expect(drugList.locator('.row')).toHaveCount(1)
  await drugList.getByRole('button', { name: '青穗市康牧生物制品有限公司', exact: true }).click()
  const makers = app.screen('pages/license/veterinaryDrug/veterinaryDrugEnterprise')
  await expect(makers.locator('.row')).toHaveCount(1)
  for (const below of [drugList, card, list]) {
    await page.goBack()
    await expect(below).toBeVisible()
  }

  // A code that belongs to no drug, and then a login that has ended.
  await app.platform({ scan: 'https://codes.example/veterinary?code=81690999' })
  await list.getByRole('button', { name: '扫码' }).click()
  await expect(page.getByText('暂无查询结果')).toBeVisible()
  await app.fault(beastSycppzwhApi.scanVeterinaryCode, 'loginGone')
  await list.getByRole('button', { name: '扫码' }).click()
  await expect(page.getByText('本机号码一键登录')).toBeVisible()
  await expect(page.locator('.van-toast--loading')).toBeHidden()
})

test('a second tap opens no second scanner', async ({ app, page }) => {
  await app.as('13800000001')
  await app.open('pages/index/index')
  await page.getByRole('button', { name: '扫一扫' }).dblclick()
  await expect(page.locator('video').first()).toBeVisible()
  await page.goBack()
  await expect(page.locator('video')).toHaveCount(0)
})
