import {
  shopCheckApi,
  shopLedgerApi,
  type GoodsLedgerQuery,
  type GoodsLedgerRow,
  type LedgerOrder,
  type ShopLedgerQuery,
  type ShopLedgerRow,
} from '@/api/shops'
import { suppliers, trades, waste, type Trade, type TradeKind, type Waste } from '../../sample/shops'
import { answer, page, refuse, type Sent } from '../../server/answer'
import { latestFirst } from '../../server/now'
import type { Account } from '../accounts'
import { requireGoods, matchesSearch, linesOf, requireShop, isWithinDays, type BookedLine } from './shops'

const yuan = (amounts: number[]) => Math.round(amounts.reduce((total, one) => total + one, 0) * 100) / 100

/** The shop's entries in one of its books, the latest first. */
function entries<T extends Trade | Waste>(
  book: T[],
  kind: T['kind'],
  query: Sent<ShopLedgerQuery>,
  user: Account,
  texts: (entry: T) => string[],
  row: (entry: T) => ShopLedgerRow,
) {
  const { id } = requireShop(query.tenantId, user)
  const found = book.filter(
    (entry) =>
      entry.shopId === id &&
      entry.kind === kind &&
      isWithinDays(entry.time, query.begin, query.end) &&
      matchesSearch(query.searchText, ...texts(entry)),
  )
  return page(
    found.sort((a, b) => latestFirst(a.time, b.time)),
    query,
    row,
  )
}

function entry<T extends Trade | Waste>(book: T[], kind: T['kind'], id: string, user: Account): T {
  const found = book.find((one) => one.id === id && one.kind === kind) ?? refuse('记录不存在')
  requireShop(found.shopId, user)
  return found
}

const goodsNames = (trade: Trade) => trade.lines.map((line) => line.goods.name)
const packageNames = (one: Waste) => one.lines.map((line) => line.name).join('、')
const paid = (one: Waste) => yuan(one.lines.map((line) => line.price * line.number))
const tradeTexts = (trade: Trade) => [trade.partner, ...goodsNames(trade)]

answer(shopLedgerApi.stockListForApp, ({ params, user }) =>
  entries(trades, 'purchase', params, user, tradeTexts, (one) => ({
    buyOrderId: one.id,
    supplierName: one.partner,
    goodsName: goodsNames(one).join('、'),
    createTime: one.time,
  })),
)
answer(shopLedgerApi.salesListForApp, ({ params, user }) =>
  entries(trades, 'sale', params, user, tradeTexts, (one) => ({
    saleOrderId: one.id,
    clientPerson: one.partner,
    goodsName: goodsNames(one).join('、'),
    createTime: one.time,
  })),
)
answer(shopLedgerApi.wasteRecoveryList, ({ params, user }) =>
  entries(
    waste,
    'recovery',
    params,
    user,
    (one) => [one.partner],
    (one) => ({
      recoveryOrderId: one.id,
      clientPerson: one.partner,
      packageName: packageNames(one),
      recoveryMoney: paid(one),
      recoveryTime: one.time,
    }),
  ),
)
answer(shopLedgerApi.wasteDisposeList, ({ params, user }) =>
  entries(
    waste,
    'disposal',
    params,
    user,
    (one) => [one.partner],
    (one) => ({
      disposeOrderId: one.id,
      unitName: one.partner,
      packageName: packageNames(one),
      disposeMoney: paid(one),
      disposeTime: one.time,
    }),
  ),
)

const ordered = ({ lines, time }: Trade) => ({
  count: lines.length,
  totalAmount: yuan(lines.map((line) => line.number * line.price)),
  orderTime: time,
})
const line = ({ goods, number, price }: Trade['lines'][number]) => ({
  goodsName: goods.name,
  packageUnit: goods.packageUnit,
  goodsNumber: number,
  totalPrice: yuan([number * price]),
})

answer(shopLedgerApi.stockDetail, ({ params, user }): LedgerOrder => {
  const one = entry(trades, 'purchase', params.buyOrderId, user)
  return {
    ...ordered(one),
    supplierName: one.partner,
    buyDetailRespList: one.lines.map((sold) => ({
      ...line(sold),
      buyPackage: sold.goods.unit,
      buyPrice: sold.price,
    })),
  }
})
answer(shopLedgerApi.saleDetail, ({ params, user }): LedgerOrder => {
  const one = entry(trades, 'sale', params.saleOrderId, user)
  return {
    ...ordered(one),
    clientName: one.partner,
    saleDetailRespList: one.lines.map((sold) => ({
      ...line(sold),
      salePackage: sold.goods.unit,
      salePrice: sold.price,
    })),
  }
})
answer(shopLedgerApi.wasteRecoveryDetail, ({ params, user }): LedgerOrder => {
  const one = entry(waste, 'recovery', params.recoveryOrderId, user)
  return {
    clientPerson: one.partner,
    count: one.lines.length,
    recoveryMoney: paid(one),
    createTime: one.time,
    appWasteRecoveryDetailList: one.lines.map((part) => ({
      bigPackageName: part.name,
      detailDesc: part.description,
      recoveryPrice: part.price,
      pricePackageName: '个',
      recoveryNumber: part.number,
      numberPackageName: '个',
      recoveryWeight: part.kilograms,
      weightPackageName: '千克',
      recoveryMoney: yuan([part.price * part.number]),
    })),
  }
})
answer(shopLedgerApi.wasteDisposeDetail, ({ params, user }): LedgerOrder => {
  const one = entry(waste, 'disposal', params.disposeOrderId, user)
  return {
    unitName: one.partner,
    count: one.lines.length,
    disposeMoney: paid(one),
    createTime: one.time,
    appWasteDisposeDetailList: one.lines.map((part) => ({
      bigPackageName: part.name,
      detailDesc: part.description,
      disposePrice: part.price,
      pricePackageUnitName: '个',
      disposeNumber: part.number,
      numberPackageUnitName: '个',
      disposeWeight: part.kilograms,
      weightPackageUnitName: '千克',
      disposeMoney: yuan([part.price * part.number]),
    })),
  }
})

/** One product's way into and out of the shop. */
function goodsLedger(
  kind: TradeKind,
  query: Sent<GoodsLedgerQuery>,
  partner: string | undefined,
  user: Account,
  row: (line: BookedLine) => Partial<GoodsLedgerRow>,
) {
  const { id, shopId, packageUnit, unit } = requireGoods(query.goodsId, user)
  const lines = shopId === query.tenantId ? linesOf(id, kind) : []
  const found = lines.filter(
    ({ trade }) => isWithinDays(trade.time, query.begin, query.end) && matchesSearch(partner, trade.partner),
  )
  return page(found, query, (one): GoodsLedgerRow => ({
    id: one.id,
    packageUnit,
    goodsNumber: one.number,
    middleUnitName: unit,
    ...row(one),
  }))
}

const bought = ({ trade }: BookedLine) => ({ supplierName: trade.partner, createTime: trade.time })
answer(shopCheckApi.stockList, ({ params, user }) =>
  goodsLedger('purchase', params, params.supplierName, user, bought),
)
answer(shopCheckApi.stockReturnList, ({ params, user }) =>
  goodsLedger('purchaseReturn', params, params.supplierName, user, bought),
)
answer(shopCheckApi.saleOrder, ({ params, user }) =>
  goodsLedger('sale', params, params.clientPerson, user, ({ trade }) => ({
    clientPerson: trade.partner,
    saleTime: trade.time,
  })),
)
answer(shopCheckApi.saleReturnList, ({ params, user }) =>
  goodsLedger('saleReturn', params, params.clientPerson, user, ({ trade }) => ({
    clientPerson: trade.partner,
    saleReturnTime: trade.time,
  })),
)

answer(shopCheckApi.supplierList, ({ params, user }) => {
  const { id } = requireGoods(params.goodsId, user)
  const sources = new Set(linesOf(id, 'purchase').map(({ trade }) => trade.supplierId))
  return suppliers
    .filter((one) => sources.has(one.id))
    .map((one) => ({ supplierId: one.id, supplierName: one.name, supplierPerson: one.person }))
})

answer(shopCheckApi.supplierDetail, ({ params, user }) => {
  const found = suppliers.find((one) => one.id === params.supplierId) ?? refuse('供应商不存在')
  requireShop(found.shopId, user)
  return {
    supplierId: found.id,
    supplierName: found.name,
    supplierPerson: found.person,
    supplierPhone: found.phone,
    regionName: found.region,
    address: found.address,
  }
})
