import { BOUGHT, PESTICIDES, shopStatisticsApi, type StatisticsQuery } from '@/api/shops'
import { categories, shops } from '../../sample/shops'
import { answer, page } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { looksAfter } from '../../server/rights'
import type { Account } from '../accounts'
import { fullName, liesIn } from '../area'
import { bookedLines, matchesSearch, isWithinDays, type BookedLine } from './shops'

const kindOf = (goodsType: string) => (goodsType === BOUGHT ? 'purchase' : 'sale')
const shopsById = new Map(shops.map((shop) => [shop.id, shop]))

/** The pesticides that shops of the officer's have booked, where and when he asks for. */
function pesticides(
  kind: 'purchase' | 'sale',
  wanted: Partial<StatisticsQuery>,
  user: Account,
): BookedLine[] {
  const { startTime, endTime, provinceId, cityId, countyId, xiangzhengId } = wanted
  const area = xiangzhengId || countyId || cityId || provinceId
  const counted = new Set(
    shops
      .filter((shop) => looksAfter(shop, user) && (!area || liesIn(shop.area, area)))
      .map((shop) => shop.id),
  )
  return bookedLines.filter(
    ({ trade, goods }) =>
      trade.kind === kind &&
      counted.has(trade.shopId) &&
      goods.categoryId.startsWith(PESTICIDES) &&
      isWithinDays(trade.time, startTime, endTime),
  )
}

/** Summed up in whole grams, so that parts and wholes agree to the last digit. */
const tonnes = (lines: BookedLine[]) =>
  lines.reduce((grams, line) => grams + line.number * line.goods.grams, 0) / 1_000_000

/** The heaviest first. */
function heaviest<T>(lines: BookedLine[], by: (line: BookedLine) => string, row: (line: BookedLine) => T) {
  return grouped(lines, by)
    .map(([, group]) => ({ ...row(group[0]), weight: tonnes(group) }))
    .sort((a, b) => b.weight - a.weight)
}

answer(shopStatisticsApi.dataList, ({ params, user }) => {
  const shown = categories.filter((one) => one.parentId === PESTICIDES)
  const [buy, sale] = (['purchase', 'sale'] as const).map((kind) => {
    const lines = new Map(grouped(pesticides(kind, params, user), (line) => line.goods.categoryId))
    return shown.map((one) => tonnes(lines.get(one.id) ?? []))
  })
  return { category: shown.map(({ id, name }) => ({ categoryId: id, categoryName: name })), buy, sale }
})

answer(shopStatisticsApi.productList, ({ params, user }) => {
  const { categoryId, searchText } = params
  const lines = pesticides(kindOf(params.goodsType), params, user).filter(
    ({ goods }) =>
      (!categoryId || goods.categoryId === categoryId) && matchesSearch(searchText, goods.name, goods.pdno),
  )
  const products = heaviest(
    lines,
    (line) => line.goods.pdno,
    ({ goods: { pdno, name, company } }) => ({ pdno, goodsName: name, companyName: company }),
  )
  return { data1: tonnes(lines), data: page(products, params) }
})

answer(shopStatisticsApi.shopList, ({ params, user }) => {
  const lines = pesticides(kindOf(params.goodsType), params, user).filter(
    ({ goods }) => goods.pdno === params.pdno,
  )
  return page(
    heaviest(
      lines,
      (line) => line.trade.shopId,
      ({ trade }) => {
        const { id, name, linkman, phone, area, address } = shopsById.get(trade.shopId)!
        return {
          tenantId: id,
          tenantName: name,
          linkman,
          contactNumber: phone,
          address: fullName(area) + address,
        }
      },
    ),
    params,
  )
})

answer(shopStatisticsApi.orderList, ({ params, user }) =>
  page(
    pesticides(kindOf(params.goodsType), params, user)
      .filter(({ trade, goods }) => trade.shopId === params.tenantId && goods.pdno === params.pdno)
      .map(({ id, trade, goods, number }) => ({
        id,
        clientName: trade.partner,
        createTime: trade.time,
        goodsName: goods.name,
        packageUnit: goods.packageUnit,
        goodsNumber: number,
        numberUnit: goods.unit,
      })),
    params,
  ),
)
