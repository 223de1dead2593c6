import { shopCompanyApi, type SupervisedShop } from '@/api/shops'
import { drawPicture } from '../../documents/pictures'
import { categories, goods, shops, trades, type Goods, type Shop, type TradeKind } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { latestFirst, now } from '../../server/now'
import { requireUnitLooksAfter, looksAfter } from '../../server/rights'
import { addRoutes } from '../../server/routes'
import type { Account } from '../accounts'
import { fullName, liesIn } from '../area'

export const shopsLookedAfter = (user: Account) => shops.filter((shop) => looksAfter(shop, user))

export function requireShop(id: string, user: Account): Shop {
  return requireUnitLooksAfter(shops.find((shop) => shop.id === id) ?? refuse('店铺不存在'), user)
}

const goodsById = new Map(goods.map((one) => [one.id, one]))

/** A product of a shop that the officer's unit looks after. */
export function requireGoods(id: string, user: Account): Goods {
  const product = goodsById.get(id) ?? refuse('商品不存在')
  requireShop(product.shopId, user)
  return product
}

export const goodsOfShop = (shopId: string) => goods.filter((one) => one.shopId === shopId)

/** An empty search matches everything. */
export const matchesSearch = (key = '', ...texts: string[]) =>
  texts.join('\n').toLowerCase().includes(key.trim().toLowerCase())

export const bookedLines = trades
  .flatMap((trade) => trade.lines.map((line, i) => ({ ...line, trade, id: `${trade.id}${i + 1}` })))
  .sort((a, b) => latestFirst(a.trade.time, b.trade.time))
export type BookedLine = (typeof bookedLines)[number]

const linesByGoods = new Map(grouped(bookedLines, (line) => line.goods.id))
/** The latest line comes first. */
export const linesOf = (goodsId: string, kind: TradeKind) =>
  (linesByGoods.get(goodsId) ?? []).filter((line) => line.trade.kind === kind)

/**
 * How much of a product the shop has bought and sold, including what was returned later, and how much it has now
 * (`inventory`).
 */
export function stockOf({ id, loss }: Goods) {
  const amount = (kind: TradeKind) => linesOf(id, kind).reduce((total, line) => total + line.number, 0)
  const bought = amount('purchase')
  const sold = amount('sale')
  const inventory = bought - amount('purchaseReturn') - sold + amount('saleReturn') - loss
  return { bought, sold, inventory }
}

export const categoryName = ({ categoryId }: Goods) =>
  categories.find((one) => one.id === categoryId)?.name ?? ''

const yesOrEmpty = (value: boolean) => (value ? 'y' : '')

const shopRecord = (shop: Shop): SupervisedShop => ({
  tenantId: shop.id,
  tenantName: shop.name,
  linkman: shop.linkman,
  phone: shop.phone,
  // The last day on which the shop may keep its books with the authority.
  deadline: shop.deadline,
  isExpired: yesOrEmpty(shop.deadline < now().slice(0, 10)),
  // Restricted pesticides may only be sold with a licence of their own.
  isWarning: yesOrEmpty(!shop.licensed && goodsOfShop(shop.id).some((one) => one.restricted)),
})

answer(shopCompanyApi.companyList, ({ params, user }) => {
  const { provId, cityId, countyId, xiangzhengId, searchText } = params
  // The smallest region that the officer has chosen. `xiangzhengId` is the id of a township.
  const area = xiangzhengId || countyId || cityId || provId
  const matches = shopsLookedAfter(user).filter(
    (shop) =>
      (!area || liesIn(shop.area, area)) && matchesSearch(searchText, shop.name, shop.linkman, shop.phone),
  )
  return page(matches.map(shopRecord), params)
})

answer(shopCompanyApi.companyDetail, ({ params, user }) => {
  const shop = requireShop(params.tenantId, user)
  const { phone: contactNumber, ...record } = shopRecord(shop)
  const count = (kind: TradeKind) =>
    trades.filter((trade) => trade.shopId === shop.id && trade.kind === kind).length
  return {
    ...record,
    contactNumber,
    creditCode: shop.creditCode,
    address: fullName(shop.area) + shop.address,
    buyNum: count('purchase'),
    saleNum: count('sale'),
  }
})

/**
 * The name of a product's picture. Shops store these pictures with an app of their own; here they are drawn.
 */
export const pictureOf = ({ barCode }: Goods) => `${barCode}.png`
const pictures = new Map<string, Buffer>()

addRoutes((app) =>
  app.get<{ Params: { name: string } }>('/api/goods/:name', (request, reply) => {
    const { name } = request.params
    const product = goods.find((one) => pictureOf(one) === name)
    if (!product) return reply.code(404).send('图片不存在')
    if (!pictures.has(name)) pictures.set(name, drawPicture(product.name, '#2e7d5b', 480, 480))
    return reply.type('image/png').header('Cache-Control', 'max-age=86400').send(pictures.get(name))
  }),
)
