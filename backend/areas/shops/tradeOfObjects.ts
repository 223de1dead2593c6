import { checkObjectsApi, type CheckObjectLedgerRow, type LedgerQuery } from '@/api/checkObject'
import { answer, page, type Sent } from '../../server/answer'
import type { Account } from '../accounts'
import { bookedLines, goodsOfShop, matchesSearch, linesOf, shopsOf, stockOf, isWithinDays } from './shops'

/** What the directory of check objects shows of an object's trade: the books of the shop that it is. */

const shopWith = (creditCode: string, user: Account) =>
  creditCode ? shopsOf(user).find((shop) => shop.creditCode === creditCode) : undefined

type Dated = CheckObjectLedgerRow & { time: string }

function found(rows: Dated[], query: Sent<LedgerQuery>) {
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

function traded(
  kind: 'purchase' | 'sale',
  query: Sent<LedgerQuery>,
  user: Account,
  row: (partner: string, time: string) => Partial<CheckObjectLedgerRow>,
) {
  const shop = shopWith(query.creditCode, user)
  const lines = bookedLines.filter(({ trade }) => trade.kind === kind && trade.shopId === shop?.id)
  return found(
    lines.map(({ goods, number, trade }) => ({
      goodsName: goods.name,
      goodsSpecification: goods.packageUnit,
      goodsNumber: number,
      time: trade.time,
      ...row(trade.partner, trade.time),
    })),
    query,
  )
}

answer(checkObjectsApi.listBuyOrder, ({ params, user }) =>
  traded('purchase', params, user, (supplierName, buyTime) => ({ supplierName, buyTime })),
)
answer(checkObjectsApi.listSaleOrder, ({ params, user }) =>
  traded('sale', params, user, (clientPerson, saleTime) => ({ clientPerson, saleTime })),
)
answer(checkObjectsApi.listWarehouse, ({ params, user }) => {
  const shop = shopWith(params.creditCode, user)
  const stock = (shop ? goodsOfShop(shop.id) : []).map((goods): Dated => {
    const [latest] = linesOf(goods.id, 'purchase')
    return {
      supplierName: latest?.trade.partner,
      goodsName: goods.name,
      goodsSpecification: goods.packageUnit,
      goodsNumber: stockOf(goods).inventory,
      createTime: latest?.trade.time,
      time: latest?.trade.time ?? '',
    }
  })
  return found(stock, params)
})
