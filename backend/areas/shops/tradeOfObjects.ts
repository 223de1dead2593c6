import { checkObjectsApi, type CheckObjectLedgerRow, type LedgerQuery } from '@/api/checkObject'
import { answer, page, type Sent } from '../../server/answer'
import { isWithinDays } from '../../server/now'
import type { Account } from '../accounts'
import { bookedLines, goodsOfShop, matchesSearch, linesOf, shopsLookedAfter, stockOf } from './shops'

/**
 * Some check objects are shops too. The directory of check objects then shows what the shop has bought, sold
 * and in stock, from the shop's own books. Both are the same business if they have the same credit code.
 */
const shopWith = (creditCode: string, user: Account) =>
  creditCode ? shopsLookedAfter(user).find((shop) => shop.creditCode === creditCode) : undefined

type DatedRow = CheckObjectLedgerRow & { time: string }

/** The `time` by which the rows are compared isn't answered. */
function pageOfMatches(rows: DatedRow[], query: Sent<LedgerQuery>) {
  return page<CheckObjectLedgerRow>(
    rows
      .filter(
        (row) =>
          isWithinDays(row.time, query.begin, query.end) &&
          matchesSearch(query.searchKey, row.goodsName, row.supplierName ?? '', row.clientPerson ?? ''),
      )
      .map(({ time: _, ...row }) => row),
    query,
  )
}

/** Purchases and sales name the partner and the time in fields of their own, which `partnerAndTime` fills. */
function pageOfTrades(
  kind: 'purchase' | 'sale',
  query: Sent<LedgerQuery>,
  user: Account,
  partnerAndTime: (partner: string, time: string) => Partial<CheckObjectLedgerRow>,
) {
  const shop = shopWith(query.creditCode, user)
  const lines = bookedLines.filter(({ trade }) => trade.kind === kind && trade.shopId === shop?.id)
  return pageOfMatches(
    lines.map(({ goods, number, trade }) => ({
      goodsName: goods.name,
      goodsSpecification: goods.packageUnit,
      goodsNumber: number,
      time: trade.time,
      ...partnerAndTime(trade.partner, trade.time),
    })),
    query,
  )
}

answer(checkObjectsApi.listBuyOrder, ({ params, user }) =>
  pageOfTrades('purchase', params, user, (supplierName, buyTime) => ({ supplierName, buyTime })),
)
answer(checkObjectsApi.listSaleOrder, ({ params, user }) =>
  pageOfTrades('sale', params, user, (clientPerson, saleTime) => ({ clientPerson, saleTime })),
)
answer(checkObjectsApi.listWarehouse, ({ params, user }) => {
  const shop = shopWith(params.creditCode, user)
  const shopGoods = shop ? goodsOfShop(shop.id) : []
  const stock = shopGoods.map((goods): DatedRow => {
    const [latestPurchase] = linesOf(goods.id, 'purchase')
    return {
      supplierName: latestPurchase?.trade.partner,
      goodsName: goods.name,
      goodsSpecification: goods.packageUnit,
      goodsNumber: stockOf(goods).inventory,
      createTime: latestPurchase?.trade.time,
      time: latestPurchase?.trade.time ?? '',
    }
  })
  return pageOfMatches(stock, params)
})
