import { createCanvas } from '@napi-rs/canvas'
import { areaApi } from '@/api/area'
import { BOUGHT, shopCheckApi, shopGoodsApi, shopStatisticsApi } from '@/api/shops'
import { goods } from '../backend/sample/shops'
import { endAppBeforeAnswer, expect, holdRequests, eachTry, loseAnswer, test } from './app'

const PAGES = 'pages/agriculturalSupervision/'
const scene = createCanvas(400, 900).toBuffer('image/png')

// Whole jobs take their time on a busy machine.
test.beforeEach(() => test.slow())

test('a shop is found, its product scanned and checked with a photo, and found again among the records', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const centre = await app.open('pages/index/applyManage')
  await centre.getByRole('button', { name: '农资监管' }).tap()

  await test.step('finds the shop', async () => {
    const shops = app.screen(`${PAGES}index/index`)
    await shops.getByRole('button', { name: '筛选' }).tap()
    await shops.getByRole('button', { name: '麦溪县' }).tap()
    await shops.getByRole('button', { name: '确认' }).tap()
    await shops.getByRole('textbox').pressSequentially('满仓')
    await shops.getByRole('button', { name: '搜索' }).tap()
    await expect(shops.locator('article')).toHaveCount(3)
    await shops.locator('article h2').first().tap()
  })

  const shop = app.screen(`${PAGES}index/detail`)
  await shop.getByRole('button', { name: '开始检查' }).tap()
  const tenantId = new URLSearchParams(page.url().split('?')[1]).get('tenantId')!
  // Nobody has checked the fourth product yet, so the check that is saved here will be its only one.
  const product = goods.filter((one) => one.shopId === tenantId)[3]

  await test.step('scans the product', async () => {
    const barCodeOfNoProduct = '4006381333931'
    await app.platform({ scan: barCodeOfNoProduct })
    await shop.getByRole('button', { name: '扫码' }).tap()
    await expect(page.getByText('未查询到该商品信息')).toBeVisible()
    await app.platform({ scan: product.barCode })
    await shop.getByRole('button', { name: '扫码' }).tap()
  })

  const check = app.screen(`${PAGES}startChecking/checking`)
  await test.step('writes what is wrong with it, and takes a photo', async () => {
    await expect(check).toContainText(product.pdno)
    await check.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('请选择检查结果')).toBeVisible()
    await check.getByRole('radio', { name: '不合格' }).tap()
    await check.getByLabel('检查内容').pressSequentially('标签残缺 <b>&')
    // The officer has refused the place for good. He is asked about it once, and can take the photo all the same.
    await app.platform({ location: 'refusedForGood' })
    await check.getByRole('button', { name: '添加照片' }).tap()
    await expect(page.getByText('帮助您在拍照时获取当前位置')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).tap()
    await check.getByRole('button', { name: '添加照片' }).tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '拍摄' }).tap()
    await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: scene })
    await expect(check.getByRole('button', { name: '查看第1张照片' })).toBeVisible()
  })

  await test.step('saves the check, whose answer is lost', async () => {
    await page.route((url) => url.pathname.endsWith(shopCheckApi.checkRecordAdd.path), loseAnswer, eachTry)
    await check.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    // The first save may have been stored. Another result would be a second check, so the officer is asked.
    await check.getByRole('radio', { name: '合格', exact: true }).tap()
    await check.getByRole('button', { name: '保存' }).tap()
    await expect(page.getByText('上次提交的检查结果可能已保存，仍要再添加一条吗？')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).tap()
    await check.getByRole('radio', { name: '不合格' }).tap()
    // A double tap mustn't store a second check either.
    await check.getByRole('button', { name: '保存' }).dblclick()
    await expect(check).toHaveCount(0)
  })

  await test.step('finds the check among the records', async () => {
    await shop.getByRole('button', { name: '检查记录' }).tap()
    const records = app.screen(`${PAGES}checkRecords/index`)
    await records.getByRole('button', { name: '扫码' }).tap()
    await expect(records.getByRole('textbox')).toHaveValue(product.name)
    await records.locator('article').first().tap()
    const savedCheck = app.screen(`${PAGES}checkRecords/detail`)
    await expect(savedCheck.locator('article')).toHaveCount(1)
    await expect(savedCheck).toContainText('标签残缺 <b>&')
    const photo = savedCheck.getByRole('button', { name: '查看第1张照片' })
    const [button, picture] = await Promise.all([photo.boundingBox(), photo.locator('img').boundingBox()])
    expect(picture!.height, 'the whole photo is seen, with the caption at its foot').toBe(button!.height)
    await photo.tap()
    await expect(app.screen('pages/lawEnforcementCheck/liveCheck/photoMax')).toContainText('1/1')
  })
})

test('the check of another product begins empty, and what was written about the first product is kept', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const [first, second] = goods.filter((one) => one.shopId === '2')
  const check = await app.open(`${PAGES}startChecking/checking`, { tenantId: '2', goodsId: first.id })
  await check.getByRole('radio', { name: '不合格' }).tap()
  await check.getByLabel('检查内容').pressSequentially('过期')
  await check.getByRole('button', { name: '商品名称' }).tap()
  await page.getByRole('button', { name: second.pdno }).tap()
  await expect(check).toContainText(second.pdno)
  await expect(check.getByLabel('检查内容')).toHaveValue('')
  await expect(check.getByRole('radio', { name: '不合格' })).not.toBeChecked()
  await app.platform({ scan: first.barCode })
  // While the sheet of products slides away, it still has a second such button.
  await check.getByRole('button', { name: '扫码' }).first().tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(check.getByLabel('检查内容')).toHaveValue('过期')
})

test('an app that ended before a check was answered doesn’t store a second one unasked', async ({ app }) => {
  await app.as('13800000001')
  const product = goods.filter((one) => one.shopId === '2')[2]
  const args = { tenantId: '2', goodsId: product.id }
  const check = await app.open(`${PAGES}startChecking/checking`, args)
  await check.getByRole('radio', { name: '不合格' }).tap()
  await check.getByLabel('检查内容').pressSequentially('过期')
  const save = check.getByRole('button', { name: '保存' })
  const nextStart = await endAppBeforeAnswer(app, shopCheckApi.checkRecordAdd, () => save.tap())
  const sameCheck = await nextStart.open(`${PAGES}startChecking/checking`, args)
  await nextStart.page.getByRole('button', { name: '继续填写' }).tap()
  await sameCheck.getByLabel('检查内容').fill('过期，已下架')
  await sameCheck.getByRole('button', { name: '保存' }).tap()
  await expect(nextStart.page.getByText('上次提交的检查结果可能已保存，仍要再添加一条吗？')).toBeVisible()
})

test('the statistics lead from a category down to an order that stands in the shop’s ledger', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const shops = await app.open(`${PAGES}index/index`)
  await shops.getByRole('button', { name: '农药统计' }).tap()
  const categories = app.screen(`${PAGES}statistics/index`)
  await expect(categories).toContainText('区域：禾川省/青穗市')
  const bar = categories.getByRole('button', { name: /^杀菌剂销货/ })
  const weight = (await bar.getAttribute('aria-label'))!.replace('杀菌剂销货', '')
  await bar.tap()

  const products = app.screen(`${PAGES}statistics/product`)
  await expect(products.getByText('销货总量')).toBeVisible()
  await expect(products).toContainText(weight)
  await products.locator('article').first().tap()
  const sellers = app.screen(`${PAGES}statistics/shopInfo`)
  const shopName = (await sellers.locator('article h2').first().textContent())!
  await sellers.locator('article').first().tap()
  const order = page.getByRole('dialog', { name: '订单信息' }).locator('article').first()
  await expect(order).toBeVisible()
  const [customer, time, product] = await order.locator('header > *, header + p').allTextContents()
  await page.getByRole('button', { name: '关闭' }).tap()

  await app.open(`${PAGES}index/index`)
  await shops.getByRole('textbox').fill(shopName)
  await shops.getByRole('button', { name: '搜索' }).tap()
  await expect(shops.locator('article')).toHaveCount(1)
  await shops.locator('article h2').tap()
  await app.screen(`${PAGES}index/detail`).getByRole('button', { name: '销货台账' }).tap()
  const ledger = app.screen(`${PAGES}leaderList/ledger`)
  await ledger.getByRole('button', { name: '筛选' }).tap()
  await page.getByLabel('开始时间').fill(time.slice(0, 10))
  await page.getByLabel('结束时间').fill(time.slice(0, 10))
  await page.getByRole('button', { name: '确认' }).tap()
  const entry = ledger.locator('article', { hasText: time })
  await expect(entry).toContainText(customer)
  await entry.tap()
  await expect(page.getByRole('dialog', { name: '销货台账详情' })).toContainText(product)
})

test('purchases that are still shown during a reset aren’t called sales', async ({ app, page }) => {
  await app.as('13800000001')
  const products = await app.open(`${PAGES}statistics/product`, { type: BOUGHT })
  const total = products.locator('.group-title')
  await expect(total).toHaveText(/进货总量 [\d.]+吨/)
  const purchases = (await total.textContent())!
  // A reset first asks for the area of the officer's unit, and then for the sales there.
  const answerArea = await holdRequests(page, (url) => url.pathname.endsWith(areaApi.listByAreaId.path))
  await products.getByRole('button', { name: '区域' }).tap()
  await products.getByRole('button', { name: '重置' }).tap()
  await expect(page.getByText('加载中')).toBeVisible()
  await expect(total).toHaveText(purchases)
  answerArea()
  await expect(total).toHaveText(/销货总量 [\d.]+吨/)
})

test('an officer who only tries the app out can’t check a shop, and can load again what failed', async ({
  app,
  page,
}) => {
  await app.as('13800000004')
  const shop = await app.open(`${PAGES}index/detail`, { tenantId: '2' })
  await expect(shop.getByRole('button', { name: '处置记录' })).toBeVisible()
  await expect(shop.getByRole('button', { name: /开始检查|检查记录/ })).toHaveCount(0)
  await app.fault(shopGoodsApi.goodsListForApp, 500, { times: 1 })
  const products = await app.open(`${PAGES}shopPro/index`, { tenantId: '2' })
  await products.getByRole('button', { name: '加载失败' }).tap()
  await expect(products.locator('article').first()).toBeVisible()
  await expect(products.getByRole('button', { name: '扫码' })).toHaveCount(0)

  // The categories are loaded each time the filter is opened. The second time this fails, and the earlier ones stay.
  const openFilter = () => products.getByRole('button', { name: '筛选' }).tap()
  await openFilter()
  await products.getByRole('button', { name: '农药' }).tap()
  await products.getByRole('radio', { name: '杀菌剂' }).tap()
  await products.getByRole('button', { name: '确认' }).tap()
  // The message "服务器异常" of the product list may still be shown. This failure has another one.
  await app.fault(shopGoodsApi.category, 403, { times: 1 })
  const subcategoriesLoaded = page.waitForResponse(
    (one) => one.url().includes(shopGoodsApi.category.path) && one.ok(),
  )
  await openFilter()
  await expect(page.getByText('权限不足')).toBeVisible()
  await subcategoriesLoaded
  await expect(products.getByRole('button', { name: '农药' })).toHaveAttribute('aria-current', 'true')
  await expect(products.getByRole('radio', { name: '杀菌剂' })).toBeChecked()
  // If the subcategories of a tapped category fail to load, none is marked, and the filter can't be confirmed.
  await app.fault(shopGoodsApi.category, 500, { times: 1 })
  await products.getByRole('button', { name: '农药' }).tap()
  await expect(products.getByRole('button', { name: '确认' })).toBeDisabled()
  await products.getByRole('button', { name: '农药' }).tap()
  await products.getByRole('radio', { name: '杀菌剂' }).tap()
  await expect(products.getByRole('button', { name: '确认' })).toBeEnabled()

  await app.fault(shopStatisticsApi.dataList, 500, { times: 1 })
  const categories = await app.open(`${PAGES}statistics/index`)
  await categories.getByRole('button', { name: '加载失败' }).tap()
  await app.fault(shopStatisticsApi.productList, 500, { times: 1 })
  await categories.getByRole('button', { name: /^杀菌剂销货/ }).tap()
  const sums = app.screen(`${PAGES}statistics/product`)
  await expect(sums).toContainText('销货总量 -吨')
  await sums.getByRole('button', { name: '加载失败' }).tap()
  await expect(sums).toContainText(/销货总量 [\d.]+吨/)
})
