import type { Page } from '@playwright/test'
import { checklistApi } from '@/api/checklist'
import { checkProductsApi } from '@/api/inspection/products'
import { eachTry, expect, holdRequests, test, type App } from './app'
import { swipeLeft } from './fingers'

const PAGES = 'pages/lawEnforcementCheck/'

test('an inspection from its number to its record, each step leading to the next one that isn’t done', async ({
  app,
  page,
}) => {
  test.slow()
  await app.as('13800000001')
  await app.platform({ location: { latitude: 30.6, longitude: 104.1 } })
  const list = await app.open(`${PAGES}index`)
  await list.getByRole('button', { name: '新增' }).tap()
  const hub = app.screen(`${PAGES}checkRecord`)

  await test.step('gives the inspection a number', async () => {
    await hub.getByRole('button', { name: '检查人员' }).tap()
    await expect(page.getByText('请先维护检查单号')).toBeVisible()
    await hub.getByRole('button', { name: '检查单号' }).tap()

    // The number can't be saved at first, and stays as it was typed. A double tap then begins only one inspection.
    const number = app.screen(`${PAGES}checkNo/checkNo`)
    await expect(number.getByLabel('编号')).toHaveValue('1')
    await number.getByLabel('机关简称').press('End')
    await number.getByLabel('机关简称').pressSequentially('执')
    await app.fault(checklistApi.saveCheckNo, 500, { times: 1 })
    await number.getByRole('button', { name: '下一项' }).tap()
    await expect(page.getByText('服务器异常')).toBeVisible()
    await expect(number.getByLabel('机关简称')).toHaveValue('农执')
    await number.getByRole('button', { name: '下一项' }).dblclick()
  })

  await test.step('chooses officers and party', async () => {
    const officers = app.screen(`${PAGES}checkPerson/checkPerson`)
    await officers.getByRole('button', { name: '确认' }).tap()
    await expect(page.getByText('至少选择两个检查人员')).toBeVisible()
    await officers.getByRole('checkbox', { name: '周晓禾' }).tap()
    await officers.getByRole('button', { name: '确认' }).tap()

    const object = app.screen(`${PAGES}checkObject/checkObject`)
    await object.getByRole('button', { name: '搜索' }).tap()
    await expect(object.getByText('附近的检查对象')).toBeVisible()
    await object.getByPlaceholder('检查对象名称/法人').pressSequentially('利民')
    await page.keyboard.press('Enter')
    await object.getByRole('radio').first().tap()
    await object.getByRole('button', { name: '确认' }).tap()
    const party = app.screen('pages/invesEvidence/basicInfo/manualEntry')
    await party.getByRole('button', { name: '下一项' }).tap()
  })

  await test.step('completes the address', async () => {
    const address = app.screen(`${PAGES}checkAddress/checkAddress`)
    await expect(address.getByRole('textbox')).toHaveValue(/^禾川省.+农贸街/)
    await address.getByRole('textbox').press('End')
    await address.getByRole('textbox').pressSequentially(' 100% & <b>')
    await address.getByRole('button', { name: '下一项' }).tap()
  })

  await test.step('inspects the items', async () => {
    const items = app.screen(`${PAGES}checkProject/checkProject`)
    await items.getByRole('checkbox').first().tap()
    await items.getByRole('button', { name: '下一项' }).tap()
    const site = app.screen(`${PAGES}liveCheck/liveCheck`)
    await site.getByText('主体检查').tap()
    await page.getByRole('button', { name: '主体检查完成' }).tap()
    await site.getByRole('button', { name: '下一项' }).tap()
  })

  const result = app.screen(`${PAGES}checkResult/checkResult`)
  await test.step('writes the result, and leaves half-way', async () => {
    await result.getByLabel('备注').pressSequentially('下周复查')
    await result.getByRole('button', { name: '返回' }).tap()
    await expect(hub.getByText(/农贸街.* 100% & <b>/)).toBeVisible()
    await hub.getByRole('button', { name: '检查内容及结果' }).tap()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(result.getByLabel('备注')).toHaveValue('下周复查')
    await result.getByRole('button', { name: '智能生成' }).tap()
    await expect(result.getByLabel('检查结果')).toHaveValue('未发现违法行为。')
    await result.getByRole('button', { name: '下一项' }).tap()
  })

  await test.step('puts the shop on the list of good ones', async () => {
    const stars = result.getByRole('slider', { name: '信用等级' })
    const { width, height } = (await stars.boundingBox())!
    const lastStar = { x: width - 20, y: height / 2 }
    await stars.tap({ position: lastStar })
    // The stars are stored, but not the place on the list. It is offered again when the officer goes on once more.
    await app.fault(checklistApi.toRank, 500, { times: 1 })
    await result.getByRole('button', { name: '提交' }).tap()
    await result.getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText('服务器异常')).toBeVisible()
    await result.getByRole('button', { name: '下一项' }).tap()
    await result.getByRole('button', { name: '提交' }).tap()
    await result.getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText('上榜成功')).toBeVisible()
  })

  await test.step('deletes the inspection', async () => {
    const record = app.screen(`${PAGES}checkRecord/checkRecord`)
    await expect(record.locator('canvas').first()).toBeVisible()
    await record.getByRole('button', { name: '返回' }).tap()
    await expect(hub.getByText('尚未完成签字')).toBeVisible()
    await hub.getByRole('button', { name: '返回' }).tap()
    const rows = list.getByRole('button', { name: /青农执检/ })
    await expect(rows).toHaveCount(1)
    await swipeLeft(page, rows)
    await list.getByRole('button', { name: '删除' }).first().tap()
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(rows).toHaveCount(0)
  })
})

test('a task is bound to the inspection that the page’s address names, whichever was opened last', async ({
  app,
}) => {
  const officer = '13800000001'
  await app.as(officer)
  const hub = await app.open(`${PAGES}checkRecord`, { id: '1' })
  await expect(hub.getByText('已签字')).toBeVisible()
  // The page's address names the inspection by JSON in which each "%" is written as "%25".
  const checkBill = JSON.stringify({ checklistId: '2', address: '100%' }).replaceAll('%', '%25')
  const tasks = await app.open(`${PAGES}workTask/workTask`, { checkBill })
  await tasks.getByRole('radio').first().tap()
  await tasks.getByRole('button', { name: '确认' }).tap()
  await expect(tasks).toBeHidden()
  const taskOf = async (checklistId: string) =>
    (await app.call(checklistApi.detail, officer, { checklistId })).data.workPlanId
  expect(await taskOf('1')).toBeFalsy()
  expect(await taskOf('2')).toBe('1')
})

test('an opinion that the officer has removed from his templates is no longer chosen', async ({
  app,
  page,
}) => {
  const officer = '13800000001'
  await app.as(officer)
  for (const templateName of ['甲', '乙'])
    await app.call(checklistApi.saveOpinionTemplate, officer, {
      templateName,
      inspOpinion: `意见${templateName}`,
      limitCtrl: 'myself',
    })
  const hub = await app.open(`${PAGES}checkRecord`, { id: '2' })
  await hub.getByRole('button', { name: '检查内容及结果' }).tap()
  await page.getByRole('button', { name: '继续修改' }).tap()
  const result = app.screen(`${PAGES}checkResult/checkResult`)
  await result.getByRole('button', { name: '导入模板' }).tap()
  const sheet = page.getByRole('dialog', { name: '导入模板' })
  await sheet.getByRole('radio', { name: '甲' }).tap()
  await sheet.locator('.row').filter({ hasText: '甲' }).getByRole('button', { name: '移除' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('删除成功')).toBeVisible()
  await sheet.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('请选择模板')).toBeVisible()
  await sheet.getByRole('radio', { name: '乙' }).tap()
  await sheet.getByRole('button', { name: '确认' }).tap()
  await expect(result.getByLabel('检查意见')).toHaveValue('意见乙')
})

/**
 * Opens a licence, and begins to proceed against its product. `way` is the menu's name for an inspection, an
 * investigation or a fine on the spot.
 */
async function takeFromLicence({ app, page }: { app: App; page: Page }, way: string) {
  await app.as('13800000001')
  const licence = await app.open('pages/license/veterinaryDrug/veterinaryDrugNoDetail', { id: '34001' })
  await licence.getByRole('button', { name: '违法查处' }).tap()
  await page.locator('.van-popup:visible').getByRole('button', { name: way }).tap()
  const entry = app.screen('pages/comPages/checkPro/entryPro')
  await entry.getByText('请输入规格').tap()
  const spec = app.screen('pages/comPages/checkPro/proSpec')
  await spec.getByLabel('产品规格').pressSequentially('50g/袋')
  await spec.getByRole('button', { name: '确认' }).tap()
  await entry.getByRole('button', { name: '确认' }).tap()
}

async function beginCheckFromLicence({ app, page }: { app: App; page: Page }) {
  await takeFromLicence({ app, page }, '执法检查')
  const hub = app.screen(`${PAGES}checkRecord`)
  await hub.getByRole('button', { name: '检查单号' }).tap()
  const number = app.screen(`${PAGES}checkNo/checkNo`)
  await expect(number.getByLabel('编号')).toHaveValue('1')
  await number.getByRole('button', { name: '下一项' }).tap()
  const officers = app.screen(`${PAGES}checkPerson/checkPerson`)
  await expect(officers.getByRole('checkbox', { name: '周晓禾' })).toBeVisible()
  const checks = await app.call(checklistApi.list, '13800000001', { current: 1, searchKey: '' })
  const [{ checklistId }] = checks.data.records
  const products = async () =>
    (await app.call(checkProductsApi.getProductCheckDirectory, '13800000001', { checklistId })).data
  return { hub, officers, products }
}

test('a licence’s product that couldn’t be sent to the new inspection is sent again from the hub', async ({
  app,
  page,
}) => {
  // The page of the number fails to send the product. So does the hub, to which the officer then goes back: a next try
  // is sent only once.
  await app.fault(checkProductsApi.saveProductInfo, 503, { times: eachTry.times + 1 })
  const { officers, products } = await beginCheckFromLicence({ app, page })
  await officers.getByRole('button', { name: '返回' }).tap()
  await page.getByText('加载失败，点击重试').tap()
  await expect.poll(products).toHaveLength(1)
  await expect(page.getByText('加载失败，点击重试')).toHaveCount(0)
})

test('an inspection that begins with a licence’s product has it to check, and only once', async ({
  app,
  page,
}) => {
  const { hub, officers, products } = await beginCheckFromLicence({ app, page })
  // The next steps don't lead over the hub, so the product has to be stored already.
  expect(await products()).toHaveLength(1)
  await officers.getByRole('button', { name: '返回' }).tap()
  await expect(hub.getByText(/〕1号$/)).toBeVisible()
  await page.reload()
  await hub.getByRole('button', { name: '开始检查' }).tap()
  await expect(app.screen(`${PAGES}liveCheck/liveCheck`).getByText('共1个')).toBeVisible()
})

test('a case that begins with a licence’s product names it, and the next case doesn’t', async ({
  app,
  page,
}) => {
  await app.platform({ location: 'refused' })
  await takeFromLicence({ app, page }, '调查取证')
  await expect(page.getByRole('radio', { name: '兽药' })).toBeChecked()
  await page.getByPlaceholder('请搜索输入当事人').pressSequentially('康牧兽药店')
  await page.getByRole('dialog', { name: '新增' }).getByRole('button', { name: '确定' }).tap()
  const hub = app.screen('pages/invesEvidence/add')
  await hub.getByRole('button', { name: '我知道啦' }).tap()
  await hub.getByText('录入基本信息').tap()
  await expect(app.screen('pages/invesEvidence/basicInfo/index')).toContainText('阿莫西林可溶性粉')

  // A second case, begun without a licence.
  await page.goBack()
  await hub.getByRole('button', { name: '返回' }).tap()
  await app.screen('pages/invesEvidence/index').getByRole('button', { name: '新增' }).tap()
  await page.getByPlaceholder('请搜索输入当事人').pressSequentially('罗满仓')
  await page.getByRole('dialog', { name: '新增' }).getByRole('button', { name: '确定' }).tap()
  await hub.getByRole('button', { name: '我知道啦' }).tap()
  await hub.getByText('录入基本信息').tap()
  await expect(app.screen('pages/invesEvidence/basicInfo/index')).toContainText('选择违法产品')
})

test('an inspection that didn’t load isn’t taken for a new one, and offers no step until it is loaded', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.fault(checklistApi.detail, 503, { times: 1 })
  const hub = await app.open(`${PAGES}checkRecord`, { id: '8' })
  await expect(page.getByText('加载失败，点击重试')).toBeVisible()
  await expect(hub.getByRole('button', { name: /检查单号|责令改正/ })).toHaveCount(0)
  await page.getByText('加载失败，点击重试').tap()
  await expect(hub.getByRole('button', { name: '检查单号' })).toContainText('〕8')
  await expect(hub.getByRole('button', { name: '责令改正' })).toBeVisible()
})

test('a slow answer about an inspection that the officer has left doesn’t reach the new one', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const list = await app.open(`${PAGES}index`)
  await list.getByText('〕81号').tap()
  const hub = app.screen(`${PAGES}checkRecord`)
  await hub.getByRole('button', { name: '检查单号' }).tap()
  await page.getByRole('button', { name: '继续修改' }).tap()
  const number = app.screen(`${PAGES}checkNo/checkNo`)
  await expect(number.getByLabel('编号')).toHaveValue('81')

  // Back at the hub, the inspection is loaded again. The answer comes only after a new inspection was opened.
  const answerNow = await holdRequests(page, `**${checklistApi.detail.path}*`)
  await page.goBack()
  await hub.getByRole('button', { name: '返回' }).tap()
  await list.getByRole('button', { name: '新增' }).tap()
  const answered = page.waitForResponse((response) => response.url().includes(checklistApi.detail.path))
  answerNow()
  await answered
  await hub.getByRole('button', { name: '检查单号' }).tap()
  await expect(number.getByLabel('编号')).toHaveValue('1')
})

test.describe('while pages slide', () => {
  test.use({ contextOptions: { reducedMotion: 'no-preference' } })

  test('the second tap of a double tap that closes a page doesn’t reach the page below', async ({
    app,
    page,
  }) => {
    await app.as('13800000001')
    const hub = await app.open(`${PAGES}checkRecord`, { id: '2' })
    await hub.getByRole('button', { name: '检查地址' }).tap()
    await page.getByRole('button', { name: '继续修改' }).tap()
    const cancel = app.screen(`${PAGES}checkAddress/checkAddress`).getByRole('button', { name: '取消' })
    // Taps nothing yet, but waits until the button stands still.
    await cancel.tap({ trial: true })
    const { x, y, width, height } = (await cancel.boundingBox())!
    const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
    await Promise.all([tap(), tap()])
    await expect(hub.getByRole('button', { name: '开始检查' })).toBeVisible()
    // Time enough for the screen below to open, if the second tap had reached its button.
    await page.waitForTimeout(400)
    await expect(app.screen(`${PAGES}liveCheck/liveCheck`)).toHaveCount(0)
  })
})
