import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { checkObjectsApi, type CheckObjectLedgerRow, type CheckObjectRecord } from '@/api/checkObject'
import {
  BOUGHT,
  shopCheckApi,
  shopCheckRecordApi,
  shopCompanyApi,
  shopGoodsApi,
  shopLedgerApi,
  shopRecipeApi,
  shopStatisticsApi,
  SOLD,
  type CheckGoodsDetail,
  type GoodsLedgerRow,
  type GoodsStatistics,
  type OrderStatistics,
  type ShopGoods,
  type ShopLedgerRow,
  type ShopStatistics,
  type SupervisedShop,
} from '@/api/shops'
import { normalizeAnswer } from '@/api/normalizeAnswer'
import { SUCCESS, type OperationInfo } from '@/api/operation'
import { answerShapes } from '../../server/answerShapes'
import { resetCollections } from '../../server/collection'
import { now } from '../../server/now'
import { createServer } from '../../server/server'
import { signIn as signInTo } from '../../server/testing'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)
const signIn = (officer: number) => signInTo(app, officer)
type Ask = Awaited<ReturnType<typeof signIn>>

// The sample shops lie in the city of `OFFICER` and of `TRIAL_USER`, who only tries the app out.
const OFFICER = 1
const TRIAL_USER = 4
const OFFICER_OF_OTHER_CITY = 23

/**
 * A query for all rows at once. It has the filters of all operations, and the back end ignores those that one doesn't
 * know.
 */
const EVERYTHING = {
  current: 1,
  size: -1,
  searchText: '',
  begin: '',
  end: '',
  startTime: '',
  endTime: '',
  supplierName: '',
  clientPerson: '',
  categoryId: '',
  cropCategoryId: '',
  provId: '',
  cityId: '',
  countyId: '',
  xiangzhengId: '',
  type: '',
}
/** Without the tiny errors of decimal places. */
const sum = (numbers: number[]) => Math.round(numbers.reduce((total, one) => total + one, 0) * 1e6) / 1e6

async function rows<T>(ask: Ask, operation: OperationInfo, params: object) {
  return (await ask(operation, { ...EVERYTHING, ...params })).data.records as T[]
}

it('each weight in the statistics is the sum of those one level below, and the orders are those in the shop’s ledger', async () => {
  const ask = await signIn(OFFICER)
  const DAY = 86_400_000
  const startTime = now(-150 * DAY).slice(0, 10)
  const endTime = now(-50 * DAY).slice(0, 10)
  for (const [goodsType, column, ledger] of [
    [SOLD, 'sale', shopCheckApi.saleOrder],
    [BOUGHT, 'buy', shopCheckApi.stockList],
  ] as const) {
    const county = { provinceId: '690000', cityId: '690100', countyId: '690103', startTime, endTime }
    const { data } = await ask(shopStatisticsApi.dataList, { ...county, searchText: '' })
    const weights: number[] = data[column]
    const greatestWeight = Math.max(...weights)
    const { categoryId } = data.category[weights.indexOf(greatestWeight)]
    const query = { ...county, goodsType, categoryId }
    const productList = await ask(shopStatisticsApi.productList, { ...EVERYTHING, ...query })
    const products = productList.data.records as GoodsStatistics[]
    const total = productList.data1
    expect(total).toBeGreaterThan(0)
    expect(total).toBe(greatestWeight)
    expect(sum(products.map((one) => one.weight))).toBe(total)

    const [{ pdno, weight }] = products
    const shops = await rows<ShopStatistics>(ask, shopStatisticsApi.shopList, { ...query, pdno })
    expect(sum(shops.map((one) => one.weight))).toBe(weight)

    const [{ tenantId }] = shops
    const orders = await rows<OrderStatistics>(ask, shopStatisticsApi.orderList, {
      goodsType,
      pdno,
      tenantId,
      startTime,
      endTime,
    })
    const [goods] = await rows<{ goodsId: string }>(ask, shopGoodsApi.goodsListForApp, {
      tenantId,
      searchText: pdno,
    })
    const product = { tenantId, goodsId: goods.goodsId }
    const ledgerRows = await rows<GoodsLedgerRow>(ask, ledger, { ...product, begin: startTime, end: endTime })
    const days = ledgerRows.map((one) => (one.saleTime ?? one.createTime)!.slice(0, 10))
    const daysOutsidePeriod = days.filter((day) => day < startTime || day > endTime)
    expect(daysOutsidePeriod).toEqual([])
    expect(orders.map((one) => one.goodsNumber)).toEqual(ledgerRows.map((one) => one.goodsNumber))
  }
})

it('what is in stock follows from what was bought, sold and returned', async () => {
  const ask = await signIn(OFFICER)
  for (const { tenantId } of await rows<SupervisedShop>(ask, shopCompanyApi.companyList, {}))
    for (const { goodsId } of await rows<{ goodsId: string }>(ask, shopGoodsApi.goodsListForApp, {
      tenantId,
    })) {
      const { data } = await ask(shopCheckApi.goodsDetail, { goodsId })
      const { inventory, addUpStock, addUpSale, loss } = data as CheckGoodsDetail
      const count = async (operation: OperationInfo) =>
        sum((await rows<GoodsLedgerRow>(ask, operation, { tenantId, goodsId })).map((one) => one.goodsNumber))
      const [bought, sentBack, sold, returned] = await Promise.all(
        [
          shopCheckApi.stockList,
          shopCheckApi.stockReturnList,
          shopCheckApi.saleOrder,
          shopCheckApi.saleReturnList,
        ].map(count),
      )
      expect([addUpStock, addUpSale, inventory]).toEqual([
        bought,
        sold,
        bought - sentBack - sold + returned - loss,
      ])
      expect(inventory).toBeGreaterThanOrEqual(0)
    }
})

it('a shop that is also a check object has the same books in both places', async () => {
  const ask = await signIn(OFFICER)
  const askAsStranger = await signIn(OFFICER_OF_OTHER_CITY)
  const objects = await rows<CheckObjectRecord>(ask, checkObjectsApi.list, { searchKey: '农药经营部' })
  const [{ unitName, unitCreditCode: creditCode }] = objects
  const booksOfObject = { creditCode, begin: '', end: '' }
  const [{ tenantId }] = await rows<SupervisedShop>(ask, shopCompanyApi.companyList, { searchText: unitName })
  const goods = await rows<ShopGoods>(ask, shopGoodsApi.goodsListForApp, { tenantId })
  const stock = await rows<CheckObjectLedgerRow>(ask, checkObjectsApi.listWarehouse, booksOfObject)
  expect(stock.map((one) => [one.goodsName, one.goodsNumber])).toEqual(
    goods.map((one) => [one.goodsName, one.inventory]),
  )
  const [saleOfShop] = await rows<ShopLedgerRow>(ask, shopLedgerApi.salesListForApp, { tenantId })
  const [saleOfObject] = await rows<CheckObjectLedgerRow>(ask, checkObjectsApi.listSaleOrder, booksOfObject)
  expect([saleOfObject.clientPerson, saleOfObject.saleTime]).toEqual([
    saleOfShop.clientPerson,
    saleOfShop.createTime,
  ])
  expect(await rows(askAsStranger, checkObjectsApi.listSaleOrder, booksOfObject)).toEqual([])
})

it('a product’s check is refused without a result or a text, with a foreign photo or another shop’s product, and to trial users', async () => {
  const ask = await signIn(OFFICER)
  const askAsTrialUser = await signIn(TRIAL_USER)
  const [{ tenantId }, otherShop] = await rows<SupervisedShop>(ask, shopCompanyApi.companyList, {})
  const [{ goodsId }] = await rows<{ goodsId: string }>(ask, shopGoodsApi.goodsListForApp, { tenantId })
  const check = { tenantId, goodsId, checkResult: '合格', checkContent: ' 标签完整 ', checkImage: '' }
  for (const fault of [
    { tenantId: otherShop.tenantId },
    { checkResult: '' },
    { checkContent: '  ' },
    { checkImage: 'https://example.com/photo.png' },
  ])
    expect(await ask(shopCheckApi.checkRecordAdd, { ...check, ...fault })).toMatchObject({ code: 'A0500' })
  expect(await askAsTrialUser(shopCheckApi.checkRecordAdd, check)).toEqual({ status: 403 })
  expect(await askAsTrialUser(shopCompanyApi.companyDetail, { tenantId })).toMatchObject({ code: 'S0000' })

  const savedChecks = async () =>
    (await ask(shopCheckRecordApi.checkRecordDetail, { tenantId, goodsId })).data
  const countBefore = (await savedChecks()).length
  await ask(shopCheckApi.checkRecordAdd, check)
  expect(await savedChecks()).toHaveLength(countBefore + 1)
  expect((await savedChecks())[0].map).toMatchObject({ law: '陈立农', shuju: [{ checkContent: '标签完整' }] })
})

it('no operation tells an officer anything about a shop in another city', async () => {
  const ask = await signIn(OFFICER)
  const askAsStranger = await signIn(OFFICER_OF_OTHER_CITY)
  const [{ tenantId }] = await rows<SupervisedShop>(ask, shopCompanyApi.companyList, {})
  const [{ goodsId }] = await rows<{ goodsId: string }>(ask, shopGoodsApi.goodsListForApp, { tenantId })
  const [{ supplierId }] = (await ask(shopCheckApi.supplierList, { tenantId, goodsId })).data
  const [{ buyOrderId }] = await rows<{ buyOrderId: string }>(ask, shopLedgerApi.stockListForApp, {
    tenantId,
  })
  const idsOfShop = { ...EVERYTHING, tenantId, goodsId, supplierId, buyOrderId, barCode: '1' }
  for (const operation of [
    shopCompanyApi.companyDetail,
    shopCheckApi.selectGoodsNameList,
    shopCheckApi.goodsDetail,
    shopCheckApi.supplierList,
    shopCheckApi.supplierDetail,
    shopCheckApi.stockList,
    shopCheckApi.saleReturnList,
    shopLedgerApi.stockListForApp,
    shopLedgerApi.stockDetail,
    shopLedgerApi.wasteRecoveryList,
    shopGoodsApi.goodsListForApp,
    shopGoodsApi.goodsDetail,
    shopGoodsApi.barGoodsDetail,
    shopCheckRecordApi.checkRecordList,
    shopCheckRecordApi.checkRecordDetail,
    shopRecipeApi.selectRecipePageForApp,
  ])
    expect(await askAsStranger(operation, idsOfShop), operation.path).toEqual({ status: 403 })
  const orders = { ...idsOfShop, goodsType: SOLD, pdno: '' }
  expect(await rows(askAsStranger, shopStatisticsApi.orderList, orders)).toEqual([])
  const listInCity = { provId: '690000', cityId: '690100' }
  expect(await rows(askAsStranger, shopCompanyApi.companyList, listInCity)).toEqual([])
  const statisticsOfCity = { ...EVERYTHING, provinceId: '690000', cityId: '690100' }
  // Weights of 0 would say that the shops there sell nothing.
  const weights = await askAsStranger(shopStatisticsApi.dataList, statisticsOfCity)
  expect(weights.msg).toBe('您只能查看本辖区的店铺')
})

it.each([0, false])('a shop that a back end marks with %s gets no warning', (isWarning) => {
  // As texts, both values would count as a warning.
  const reply = normalizeAnswer(
    shopCompanyApi.companyDetail,
    { code: SUCCESS, data: { isWarning } },
    answerShapes,
  )
  expect(reply.data.isWarning).toBeFalsy()
})
