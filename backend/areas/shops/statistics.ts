import { BOUGHT, PESTICIDES, shopStatisticsApi, type StatisticsQuery } from '@/api/shops'
import { categories, shops } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { looksAfter } from '../../server/rights'
import { isWithinDays } from '../../server/now'
import type { Account } from '../accounts'
import { fullName, liesIn } from '../area'
import { visibleArea } from '../case/counted'
import { bookedLines, matchesSearch, type BookedLine } from './shops'

const kindOf = (goodsType: string) => (goodsType === BOUGHT ? 'purchase' : 'sale')
const shopsById = new Map(shops.map((shop) => [shop.id, shop]))

/** Pesticides bought or sold by the shops that the officer's unit looks after, in the asked area and time. */
function pesticideLines(
  kind: 'purchase' | 'sale',
  query: Partial<StatisticsQuery>,
  user: Account,
): BookedLine[] {
  const { startTime, endTime, provinceId, cityId, countyId, xiangzhengId } = query
  // The smallest region that the officer has chosen. `xiangzhengId` is the id of a township.
  const area = xiangzhengId || countyId || cityId || provinceId
  // The app also offers the neighbours of the unit's county. All their weights would be 0, which isn't true.
  if (!visibleArea(area, user)) refuse('您只能查看本辖区的店铺')
  const shopIds = new Set(
    shops
      .filter((shop) => looksAfter(shop, user) && (!area || liesIn(shop.area, area)))
      .map((shop) => shop.id),
  )
  return bookedLines.filter(
    ({ trade, goods }) =>
      trade.kind === kind &&
      shopIds.has(trade.shopId) &&
      // The ids of the categories within another begin with its id.
      goods.categoryId.startsWith(PESTICIDES) &&
      isWithinDays(trade.time, startTime, endTime),
  )
}

/** The weight of the lines, summed up in whole grams, so that a total agrees with its parts exactly. */
function tonnesOf(lines: BookedLine[]) {
  const grams = lines.reduce((sum, line) => sum + line.number * line.goods.grams, 0)
  return grams / 1_000_000
}

/** A row with its weight for each group of lines with the same `idOf`, the heaviest first. */
function rowsByWeight<T>(
  lines: BookedLine[],
  idOf: (line: BookedLine) => string,
  rowOf: (line: BookedLine) => T,
) {
  return grouped(lines, idOf)
    .map(([, group]) => ({ ...rowOf(group[0]), weight: tonnesOf(group) }))
    .sort((a, b) => b.weight - a.weight)
}

answer(shopStatisticsApi.dataList, ({ params, user }) => {
  const pesticideCategories = categories.filter((one) => one.parentId === PESTICIDES)
  const tonnesByCategory = (kind: 'purchase' | 'sale') => {
    const lines = new Map(grouped(pesticideLines(kind, params, user), (line) => line.goods.categoryId))
    return pesticideCategories.map((one) => tonnesOf(lines.get(one.id) ?? []))
  }
  return {
    category: pesticideCategories.map(({ id, name }) => ({ categoryId: id, categoryName: name })),
    buy: tonnesByCategory('purchase'),
    sale: tonnesByCategory('sale'),
  }
})

answer(shopStatisticsApi.productList, ({ params, user }) => {
  const { categoryId, searchText } = params
  const lines = pesticideLines(kindOf(params.goodsType), params, user).filter(
    ({ goods }) =>
      (!categoryId || goods.categoryId === categoryId) && matchesSearch(searchText, goods.name, goods.pdno),
  )
  // Several shops sell the same product. By its registration number (`pdno`) it is counted as one.
  const products = rowsByWeight(
    lines,
    (line) => line.goods.pdno,
    ({ goods: { pdno, name, company } }) => ({ pdno, goodsName: name, companyName: company }),
  )
  // `data1` is the weight of all products together, in tonnes.
  return { data1: tonnesOf(lines), data: page(products, params) }
})

answer(shopStatisticsApi.shopList, ({ params, user }) => {
  const lines = pesticideLines(kindOf(params.goodsType), params, user).filter(
    ({ goods }) => goods.pdno === params.pdno,
  )
  const rows = rowsByWeight(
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
  )
  return page(rows, params)
})

answer(shopStatisticsApi.orderList, ({ params, user }) =>
  page(
    pesticideLines(kindOf(params.goodsType), params, user)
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
