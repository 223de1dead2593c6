import { lawTypeApi } from '@/api/lawType'
import { feedApprovalNumberApi } from '@/api/license/feed'
import { licenseHubApi, type LicenseMenuGroup } from '@/api/license/hub'
import { seedLicenseApi } from '@/api/license/seed'
import { beastHyjdcjjgApi, beastSycppzwhApi } from '@/api/license/veterinary'
import { quickApplicationApi } from '@/api/quickApplication'
import { pesticideHolders } from '../backend/sample/pesticides'
import { expect, holdNextAnswer, holdRequests, test } from './app'
import { decryptedFromStore } from './signIn'

const FOLDER = 'pages/license/veterinaryDrug/'

test('an officer scrolls to the last sample though a page fails, and narrows them by quarter and result', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.fault(beastHyjdcjjgApi.listByOption, 500, { times: 1 })
  const list = await app.open(`${FOLDER}chemicalDrugSampling`, { modeId: '1', searchKey: '' })
  const rows = list.locator('.row')
  await expect(rows).toHaveCount(10)
  const retry = list.getByRole('button', { name: '加载失败，点击重试' })
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded()
    // Scrolling down may have loaded the rows again already.
    if (await retry.isVisible()) await retry.click({ timeout: 1000 })
    await expect(list.getByText('没有更多了')).toBeVisible({ timeout: 300 })
  }).toPass()
  const sampleCount = 60
  await expect(rows).toHaveCount(sampleCount)

  const filters = list.locator('.tabs')
  await filters.getByRole('button', { name: '季度' }).click()
  const options = page.getByRole('dialog').getByRole('button')
  await expect(options).toHaveText(['第一季度', '第二季度', '第三季度', '第四季度', '取消'])
  await options.getByText('第三季度').click()
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded()
    expect(await rows.count()).toBe(sampleCount / 4)
  }).toPass()

  // Suggestions hide the filters. When the officer goes back, his choice is still there, and so is the typed text.
  await list.getByRole('textbox').fill('佑畜')
  await expect(list.locator('mark').first()).toBeVisible()
  await expect(filters).toHaveCount(0)
  await page.goBack()
  await expect(filters.getByRole('button', { name: '第三季度' })).toBeVisible()
  await filters.getByRole('button', { name: '结果类型' }).click()
  await options.getByText('不合格').click()
  await expect(rows).toHaveCount(2)
  for (const text of await rows.allTextContents()) expect(text).toMatch(/不合格.*佑畜.*第三季度/)
})

test('storage records are read month by month', async ({ app, page }) => {
  await app.as('13800000001')
  const list = await app.open(`${FOLDER}enterpriseInnerStorageLicense`)
  await list.getByRole('button', { name: '搜索', exact: true }).click()
  const month = list.locator('.tabs > button')
  const newest = (await month.textContent())!
  await expect(list.locator('.row').first()).toContainText(newest)
  await month.click()
  await page.getByRole('dialog').getByRole('button').nth(2).click()
  const chosen = (await month.textContent())!
  expect(chosen).not.toBe(newest)
  await expect(list.locator('.row').first()).toContainText(chosen)
  // The details are found only with the month beside the record's id.
  await list.locator('.row').first().getByText('通用名').click()
  await expect(app.screen(`${FOLDER}enterpriseInnerStorageLicenseDetail`)).toContainText(chosen)
})

test('a tab scrolls to its look-ups, though the menu got them only later', async ({ app, page }) => {
  await app.as('13800000001')
  let missingGroup = '农药'
  await page.route(
    (url) => url.pathname.endsWith(licenseHubApi.licenseList.path),
    async (route) => {
      const response = await route.fetch()
      const reply = (await response.json()) as { data: LicenseMenuGroup[] }
      await route.fulfill({
        json: { ...reply, data: reply.data.filter(({ name }) => name !== missingGroup) },
      })
    },
  )
  const hub = await app.open('pages/license/index')
  await expect(hub.getByRole('heading', { name: '兽药' })).toBeVisible()
  missingGroup = ''
  // The menu is loaded again when the officer comes back to it.
  await hub.getByRole('button', { name: '品种查询' }).tap()
  await page.goBack()
  await expect(hub.getByRole('heading', { name: '农药' })).toBeAttached()
  await hub.getByRole('tab', { name: '兽药' }).tap()
  await expect(hub.getByRole('heading', { name: '农药' })).not.toBeInViewport()
  await hub.getByRole('tab', { name: '农药' }).tap()
  await expect(hub.getByRole('heading', { name: '农药' })).toBeInViewport()
})

test('a search is remembered, offered again and forgotten', async ({ app, page }) => {
  await app.as('13800000001')
  const list = await app.open('pages/license/seed/seedQuery')
  const field = list.getByRole('textbox')
  await field.fill('金谷')
  await list.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(list.locator('.row').first()).toBeVisible()
  await field.fill('')
  await list.getByRole('button', { name: '金谷', exact: true }).first().click()
  await expect(list.locator('.row').first()).toContainText('金谷')
  await field.fill('')
  await list.getByRole('button', { name: '删除搜索历史' }).click()
  await list.getByRole('button', { name: '删除全部' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(list.getByText('搜索历史')).toHaveCount(0)
})

test('letters of an input method leave the results in view, and a chip is added to what was just typed', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const list = await app.open('pages/license/seed/seedQuery')
  const field = list.getByRole('textbox')
  await list.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(list.locator('.row').first()).toBeVisible()
  await field.focus()
  const keyboard = await page.context().newCDPSession(page)
  await keyboard.send('Input.imeSetComposition', { text: 'jin', selectionStart: 3, selectionEnd: 3 })
  await expect(field).toHaveValue('jin')
  await expect(list.locator('.row').first()).toBeVisible()

  await field.fill('')
  await field.pressSequentially('2020')
  await list.getByRole('button', { name: '国审' }).click()
  await expect(field).toHaveValue('2020国审')
})

test('a chip among the suggestions goes behind the chip before it', async ({ app, page }) => {
  await app.as('13800000001')
  const list = await app.open('pages/license/fodder/fodderLicense')
  // Suggestions for the first letter would cover the chips below the bar.
  const isFirstLetter = (url: URL) => url.searchParams.get('searchKey') === '川'
  await page.route(isFirstLetter, (route) => route.fulfill({ json: { code: 'S0000', data: [] } }))
  const field = list.getByRole('textbox')
  await field.pressSequentially('川')
  await list.getByRole('button', { name: '饲证', exact: true }).click()
  await list.locator('.panel').getByRole('button', { name: '年份' }).click()
  await page.getByRole('button', { name: '2022', exact: true }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(field).toHaveValue('川饲证(2022)')
})

test('a name that was copied with its line break is found', async ({ app, page }) => {
  await app.as('13800000001')
  const list = await app.open('pages/license/fodder/fodderRegister')
  await page.evaluate(() => navigator.clipboard.writeText('酿酒酵母\r\n培养物 '))
  await list.getByRole('textbox').focus()
  await page.keyboard.press('ControlOrMeta+V')
  await list.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(list.locator('.row').first()).toContainText('酿酒酵母培养物')
})

test('suggestions that arrive after the search stay hidden', async ({ app, page }) => {
  await app.as('13800000001')
  await page.clock.install()
  const list = await app.open('pages/license/seed/seedQuery')
  const sendSuggestions = await holdRequests(page, '**/pdtSeedQuery/link?*')
  const linkRequest = page.waitForRequest('**/pdtSeedQuery/link?*')
  await list.getByRole('textbox').fill('金谷 ')
  expect(new URL((await linkRequest).url()).searchParams.get('searchKey')).toBe('金谷')
  await list.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(list.locator('.row').first()).toBeVisible()
  // From 1.5 seconds after a search on, new suggestions are shown again.
  await page.clock.runFor(1500)
  const answered = page.waitForResponse('**/pdtSeedQuery/link?*')
  sendSuggestions()
  await answered
  // Time enough to show the late suggestions, if the list did.
  await page.waitForTimeout(200)
  await expect(list.locator('.think')).toHaveCount(0)
})

test('suggestions that arrive when a record is open leave the way back free', async ({ app, page }) => {
  await app.as('13800000001')
  await page.clock.install()
  const list = await app.open('pages/license/seed/seedQuery')
  await list.getByRole('button', { name: '搜索', exact: true }).tap()
  await expect(list.locator('.row').first()).toBeVisible()
  // After a search there are no suggestions for 1.5 seconds.
  await page.clock.runFor(1500)
  const heldSuggestions = holdNextAnswer(page, '**/pdtSeedQuery/link?*')
  await list.getByRole('textbox').fill('金谷')
  const sendSuggestions = await heldSuggestions
  await list.locator('.row').first().tap()
  const back = app.screen('pages/license/seed/seedQueryDetail').getByRole('button', { name: '返回' })
  await expect(back).toBeVisible()
  await sendSuggestions()
  // Time enough to show the suggestions, if the list did.
  await page.waitForTimeout(200)
  await back.tap()
  await expect(back).toHaveCount(0)
})

test('who chooses a kind of filing sees what others search for there', async ({ app }) => {
  await app.as('13800000001')
  const list = await app.open('pages/license/seed/seedRecord')
  const kindButton = list.getByRole('button', { expanded: false })
  await kindButton.click()
  await list.getByRole('button', { name: '经营不分装' }).click()
  await expect(list.getByText('大家都在搜')).toBeVisible()
})

test('a variety leads to the notice that stopped it', async ({ app, page }) => {
  await app.as('13800000001')
  // The first sample variety was approved two years ago.
  const number = `禾审玉${new Date().getFullYear() - 2}0000`
  const variety = await app.open('pages/license/seed/seedQueryDetail', { modeId: '1', typeId: '1', number })
  await variety.getByRole('button', { name: '相关' }).click()
  await page.locator('.van-popup:visible').getByRole('button', { name: '停止推广' }).click()
  await expect(app.screen('pages/license/seed/seedStopDetail')).toContainText(number)
})

test('a holder leads to his registrations, also if no list of them was open before', async ({ app }) => {
  await app.as('13800000001')
  const { enterpriseName } = pesticideHolders[0]
  const holder = await app.open('pages/license/pesticide/enterpriseDetail', { enterpriseName })
  await holder.getByRole('button', { name: '查看所有登记证' }).click()
  const rows = app.screen('pages/license/pesticide/pesticideRegister').locator('.row')
  await expect(rows.first()).toContainText(enterpriseName)
})

test('the number of an expired licence is red, also if it is a link', async ({ app }) => {
  await app.as('13800000001')
  const list = await app.open(`${FOLDER}veterinaryDrugInnerBiology`, { modeId: '1', searchKey: '' })
  const expired = list.locator('.heading.red').filter({ has: app.page.locator('.link') })
  const colour = await expired
    .first()
    .locator('dd')
    .evaluate((element) => getComputedStyle(element).color)
  await expect(expired.first().locator('.link')).toHaveCSS('color', colour)
  await expect(list.locator('.heading:not(.red) .link').first()).not.toHaveCSS('color', colour)
})

test('a case that is begun from a product takes over its data, though requests failed before', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  // When the page opens, the product, its law type and the menu fail; at the first tap on the button, only the menu.
  await app.fault(lawTypeApi.findList, 500, { times: 1 })
  await app.fault(quickApplicationApi.allList, 500, { times: 2 })
  await app.fault(beastSycppzwhApi.detail, 500, { times: 1 })
  // Registries break long names into lines. In the case, the name stands in one line.
  await page.route(`**${beastSycppzwhApi.detail.path}?*`, async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replaceAll('阿莫西林可溶性粉', '阿莫西\\n林Amoxicillin\\nPowder')
    await route.fulfill({ response, body })
  })
  const detail = await app.open(`${FOLDER}veterinaryDrugNoDetail`, { id: '34001' })
  await detail.getByText('加载失败，点击重试').click()
  await expect(detail).toContainText('兽药字690010000')
  await detail.getByRole('button', { name: '违法查处' }).click()
  await expect(page.getByText('网络异常')).toBeVisible()
  await detail.getByRole('button', { name: '违法查处' }).click()
  const ways = page.locator('.van-popup:visible').getByRole('button')
  await expect(ways.filter({ hasText: /执法检查|调查取证|简易程序/ })).toHaveCount(3)
  await ways.filter({ hasText: '调查取证' }).click()
  const entry = app.screen('pages/comPages/checkPro/entryPro')
  await expect(entry.getByLabel('批准文号')).toHaveValue('兽药字690010000')
  // The product is handed to the next pages in the phone's storage.
  const encryptedProduct = await page.evaluate(() => localStorage.getItem('illegalProduct')!)
  expect(decryptedFromStore(encryptedProduct)).toMatchObject({
    name: '阿莫西林Amoxicillin Powder',
    productCode: '兽药字690010000',
    company: '青穗市康牧生物制品有限公司',
    companyCode: expect.stringContaining('兽药生产证字'),
    lawTypeCode: '4',
    menuName: '调查取证',
  })
  await entry.getByText('请输入规格').click()
  const spec = app.screen('pages/comPages/checkPro/proSpec')
  await spec.getByLabel('产品规格').pressSequentially('50g/袋')
  await spec.getByRole('button', { name: '确认' }).click()
  await entry.getByRole('button', { name: '确认' }).click()
  await expect(app.screen('pages/invesEvidence/index').getByText('执法类别')).toBeVisible()
})

test('a number typed for one approval is not offered for another of the same product', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await app.as('13800000001')
  // Both approvals are of the same product here.
  const approval = await app.call(feedApprovalNumberApi.detail, '13800000001', { id: '22001' })
  await page.route(`**${feedApprovalNumberApi.detail.path}*`, (route) => route.fulfill({ json: approval }))
  const number = app.screen('pages/comPages/checkPro/entryPro').getByLabel('登记证号')
  const beginCase = async (id: string) => {
    const detail = await app.open('pages/license/fodder/fodderNoDetail', { id })
    await detail.getByRole('button', { name: '违法查处' }).tap()
    await page.locator('.van-popup:visible').getByRole('button', { name: '调查取证' }).tap()
    await expect(number).toBeVisible()
  }
  await beginCase('22001')
  await number.pressSequentially('川饲预字001')
  await beginCase('22002')
  // Time enough to ask about the other draft, if the form did.
  await page.clock.runFor(500)
  await expect(page.getByRole('button', { name: '继续填写' })).toHaveCount(0)
  await expect(number).toHaveValue('')
  await beginCase('22001')
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(number).toHaveValue('川饲预字001')
})

test('an officer searches the varieties on a seed certificate and opens one', async ({ app, page }) => {
  await app.as('13800000001')
  await app.fault(seedLicenseApi.deputyBook, 500, { times: 1 })
  const book = await app.open('components/pageHorizontal/pageHorizontalImgBook', { id: '7015', type: '2' })
  await book.getByRole('button', { name: '重试' }).click()
  await expect(book.locator('tbody tr')).toHaveCount(4)
  await book.getByRole('searchbox').fill('天合麦')
  // What is typed counts only once it is searched.
  await book.getByRole('button', { name: '下一页' }).click()
  await expect(book.locator('tbody tr').first()).toContainText('天合稻286')
  await book.getByRole('button', { name: '搜索' }).click()
  await expect(book.locator('tbody tr')).toHaveCount(1)
  await book.locator('tbody .link').click()
  await expect(app.screen('pages/license/seed/seedQueryDetail')).toContainText('天合麦142')
  await page.goBack()
  await expect(book.locator('tbody tr')).toHaveCount(1)
})

test('the deputy certificate of a licence without varieties names its holder', async ({ app }) => {
  await app.as('13800000001')
  const book = await app.open('components/pageHorizontal/pageHorizontalImgBook', { id: '7011', type: '2' })
  await expect(book.getByText('企业名称：棠梨天合种业有限公司')).toBeVisible()
  await expect(book.locator('tbody tr')).toHaveCount(0)
})

test('the directory counts objects as the workbench does, narrows them by area and masks phone numbers', async ({
  app,
}) => {
  await app.as('13800000001')
  const workbench = await app.open('pages/index/index')
  const figures = workbench.getByRole('button', { name: '监管对象' })
  await expect(figures).toContainText(/[1-9]\d*个监管对象/)
  const [, count] = /(\d+)个监管对象/.exec((await figures.textContent())!)!
  await workbench.getByRole('button', { name: '检查对象' }).click()
  const directory = app.screen('pages/checkObject/index')
  await directory.getByRole('button', { name: '区域选择' }).click()
  const areas = app.screen('pages/register/selectArea')
  await expect(areas).toContainText('请选择县')
  await areas.getByRole('button', { name: '确认' }).click()
  await expect(directory).toContainText(`禾川省青穗市(${count})`)
  await directory.locator('article').first().click()
  const phone = app.screen('pages/checkObject/detail').locator('p', { hasText: '联系电话' })
  await expect(phone).toContainText('****')
  await phone.getByRole('button', { name: '显示号码' }).click()
  await expect(phone).not.toContainText('****')
})
