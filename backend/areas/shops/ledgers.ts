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
import { isWithinDays, latestFirst } from '../../server/now'
import type { Account } from '../accounts'
import { requireGoods, matchesSearch, linesOf, requireShop, type BookedLine } from './shops'

const roundToCents = (yuan: number) => Math.round(yuan * 100) / 100
const sumInYuan = (amounts: number[]) => roundToCents(amounts.reduce((total, one) => total + one, 0))

/**
 * A page of one shop's entries of one kind, the latest first. `allEntries` are those of all shops. `texts` are the
 * parts of an entry in which the search looks; `row` shows it in the list.
 */
function pageOfEntries<T extends Trade | Waste>(
  allEntries: T[],
  kind: T['kind'],
  query: Sent<ShopLedgerQuery>,
  user: Account,
  texts: (entry: T) => string[],
  row: (entry: T) => ShopLedgerRow,
) {
  const { id } = requireShop(query.tenantId, user)
  const matches = allEntries.filter(
    (entry) =>
      entry.shopId === id &&
      entry.kind === kind &&
      isWithinDays(entry.time, query.begin, query.end) &&
      matchesSearch(query.searchText, ...texts(entry)),
  )
  return page(
    matches.sort((a, b) => latestFirst(a.time, b.time)),
    query,
    row,
  )
}

/** An entry in the books of a shop that the officer's unit looks after. */
function requireEntry<T extends Trade | Waste>(
  allEntries: T[],
  kind: T['kind'],
  id: string,
  user: Account,
): T {
  const entry = allEntries.find((one) => one.id === id && one.kind === kind) ?? refuse('记录不存在')
  requireShop(entry.shopId, user)
  return entry
}

const goodsNames = (trade: Trade) => trade.lines.map((line) => line.goods.name)
/** Waste is empty packages, such as bottles of pesticides. */
const packageNames = (one: Waste) => one.lines.map((line) => line.name).join('、')
const amountPaid = (one: Waste) => sumInYuan(one.lines.map((line) => line.price * line.number))
/** The texts of an entry in which a search looks. */
const tradeTexts = (trade: Trade) => [trade.partner, ...goodsNames(trade)]
const wasteTexts = (one: Waste) => [one.partner]

answer(shopLedgerApi.stockListForApp, ({ params, user }) =>
  pageOfEntries(trades, 'purchase', params, user, tradeTexts, (one) => ({
    buyOrderId: one.id,
    supplierName: one.partner,
    goodsName: goodsNames(one).join('、'),
    createTime: one.time,
  })),
)
answer(shopLedgerApi.salesListForApp, ({ params, user }) =>
  pageOfEntries(trades, 'sale', params, user, tradeTexts, (one) => ({
    saleOrderId: one.id,
    clientPerson: one.partner,
    goodsName: goodsNames(one).join('、'),
    createTime: one.time,
  })),
)
answer(shopLedgerApi.wasteRecoveryList, ({ params, user }) =>
  pageOfEntries(waste, 'recovery', params, user, wasteTexts, (one) => ({
    recoveryOrderId: one.id,
    clientPerson: one.partner,
    packageName: packageNames(one),
    recoveryMoney: amountPaid(one),
    recoveryTime: one.time,
  })),
)
answer(shopLedgerApi.wasteDisposeList, ({ params, user }) =>
  pageOfEntries(waste, 'disposal', params, user, wasteTexts, (one) => ({
    disposeOrderId: one.id,
    unitName: one.partner,
    packageName: packageNames(one),
    disposeMoney: amountPaid(one),
    disposeTime: one.time,
  })),
)

const orderTotals = ({ lines, time }: Trade) => ({
  count: lines.length,
  totalAmount: sumInYuan(lines.map((line) => line.number * line.price)),
  orderTime: time,
})
const orderLine = ({ goods, number, price }: Trade['lines'][number]) => ({
  goodsName: goods.name,
  // Such as "200克/袋", while `goods.unit` is "袋" alone.
  packageUnit: goods.packageUnit,
  goodsNumber: number,
  totalPrice: roundToCents(number * price),
})

answer(shopLedgerApi.stockDetail, ({ params, user }): LedgerOrder => {
  const one = requireEntry(trades, 'purchase', params.buyOrderId, user)
  return {
    ...orderTotals(one),
    supplierName: one.partner,
    buyDetailRespList: one.lines.map((line) => ({
      ...orderLine(line),
      buyPackage: line.goods.unit,
      buyPrice: line.price,
    })),
  }
})
answer(shopLedgerApi.saleDetail, ({ params, user }): LedgerOrder => {
  const one = requireEntry(trades, 'sale', params.saleOrderId, user)
  return {
    ...orderTotals(one),
    clientName: one.partner,
    saleDetailRespList: one.lines.map((line) => ({
      ...orderLine(line),
      salePackage: line.goods.unit,
      salePrice: line.price,
    })),
  }
})
answer(shopLedgerApi.wasteRecoveryDetail, ({ params, user }): LedgerOrder => {
  const one = requireEntry(waste, 'recovery', params.recoveryOrderId, user)
  return {
    clientPerson: one.partner,
    count: one.lines.length,
    recoveryMoney: amountPaid(one),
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
      recoveryMoney: roundToCents(part.price * part.number),
    })),
  }
})
answer(shopLedgerApi.wasteDisposeDetail, ({ params, user }): LedgerOrder => {
  const one = requireEntry(waste, 'disposal', params.disposeOrderId, user)
  return {
    unitName: one.partner,
    count: one.lines.length,
    disposeMoney: amountPaid(one),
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
      disposeMoney: roundToCents(part.price * part.number),
    })),
  }
})

/** A shop's purchases, sales or returns of one product. `partnerSearch` is a part of the other party's name. */
function goodsLedger(
  kind: TradeKind,
  query: Sent<GoodsLedgerQuery>,
  partnerSearch: string | undefined,
  user: Account,
  row: (line: BookedLine) => Partial<GoodsLedgerRow>,
) {
  const { id, shopId, packageUnit, unit } = requireGoods(query.goodsId, user)
  const lines = shopId === query.tenantId ? linesOf(id, kind) : []
  const matches = lines.filter(
    ({ trade }) =>
      isWithinDays(trade.time, query.begin, query.end) && matchesSearch(partnerSearch, trade.partner),
  )
  return page(matches, query, (one): GoodsLedgerRow => ({
    id: one.id,
    packageUnit,
    goodsNumber: one.number,
    middleUnitName: unit,
    ...row(one),
  }))
}

const supplierAndTime = ({ trade }: BookedLine) => ({ supplierName: trade.partner, createTime: trade.time })
answer(shopCheckApi.stockList, ({ params, user }) =>
  goodsLedger('purchase', params, params.supplierName, user, supplierAndTime),
)
answer(shopCheckApi.stockReturnList, ({ params, user }) =>
  goodsLedger('purchaseReturn', params, params.supplierName, user, supplierAndTime),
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
  const supplierIds = new Set(linesOf(id, 'purchase').map(({ trade }) => trade.supplierId))
  return suppliers
    .filter((one) => supplierIds.has(one.id))
    .map((one) => ({ supplierId: one.id, supplierName: one.name, supplierPerson: one.person }))
})

answer(shopCheckApi.supplierDetail, ({ params, user }) => {
  const supplier = suppliers.find((one) => one.id === params.supplierId) ?? refuse('供应商不存在')
  requireShop(supplier.shopId, user)
  return {
    supplierId: supplier.id,
    supplierName: supplier.name,
    supplierPerson: supplier.person,
    supplierPhone: supplier.phone,
    regionName: supplier.region,
    address: supplier.address,
  }
})
