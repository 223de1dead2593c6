import { shopCompanyApi, type SupervisedShop } from '@/api/shops'
import { drawPicture } from '../../documents/pictures'
import { categories, goods, shops, trades, type Goods, type Shop, type TradeKind } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { latestFirst, now } from '../../server/now'
import { requireLookedAfter, looksAfter } from '../../server/rights'
import { addRoutes } from '../../server/routes'
import type { Account } from '../accounts'
import { fullName, liesIn } from '../area'

export const shopsOf = (user: Account) => shops.filter((shop) => looksAfter(shop, user))

export function requireShop(id: string, user: Account): Shop {
  return requireLookedAfter(
    shops.find((shop) => shop.id === id),
    user,
    '店铺不存在',
  )
}

const goodsById = new Map(goods.map((one) => [one.id, one]))

/** A product of a shop that the officer's unit looks after. */
export function requireGoods(id: string, user: Account): Goods {
  const found = goodsById.get(id) ?? refuse('商品不存在')
  requireShop(found.shopId, user)
  return found
}

export const goodsOfShop = (shopId: string) => goods.filter((one) => one.shopId === shopId)

export const matchesSearch = (key = '', ...texts: string[]) =>
  texts.join('\n').toLowerCase().includes(key.trim().toLowerCase())

/** Whether a time lies between two days, both included; an empty day bounds nothing. */
export const isWithinDays = (time: string, begin = '', end = '') =>
  time.slice(0, 10) >= begin && (!end || time.slice(0, 10) <= end)

/** Every line of every order, the latest first. */
export const bookedLines = trades
  .flatMap((trade) => trade.lines.map((line, i) => ({ ...line, trade, id: `${trade.id}${i + 1}` })))
  .sort((a, b) => latestFirst(a.trade.time, b.trade.time))
export type BookedLine = (typeof bookedLines)[number]

const byGoods = new Map(grouped(bookedLines, (line) => line.goods.id))
export const linesOf = (goodsId: string, kind: TradeKind) =>
  (byGoods.get(goodsId) ?? []).filter((line) => line.trade.kind === kind)

const sum = (lines: BookedLine[]) => lines.reduce((total, line) => total + line.number, 0)

export function stockOf({ id, loss }: Goods) {
  const [bought, sentBack, sold, returned] = (
    ['purchase', 'purchaseReturn', 'sale', 'saleReturn'] as const
  ).map((kind) => sum(linesOf(id, kind)))
  return { bought, sold, inventory: bought - sentBack - sold + returned - loss }
}

export const categoryName = ({ categoryId }: Goods) =>
  categories.find((one) => one.id === categoryId)?.name ?? ''

const mark = (holds: boolean) => (holds ? 'y' : '')

const asListed = (shop: Shop): SupervisedShop => ({
  tenantId: shop.id,
  tenantName: shop.name,
  linkman: shop.linkman,
  phone: shop.phone,
  deadline: shop.deadline,
  isExpired: mark(shop.deadline < now().slice(0, 10)),
  isWarning: mark(!shop.licensed && goodsOfShop(shop.id).some((one) => one.restricted)),
})

answer(shopCompanyApi.companyList, ({ params, user }) => {
  const { provId, cityId, countyId, xiangzhengId, searchText } = params
  const area = xiangzhengId || countyId || cityId || provId
  const found = shopsOf(user).filter(
    (shop) =>
      (!area || liesIn(shop.area, area)) && matchesSearch(searchText, shop.name, shop.linkman, shop.phone),
  )
  return page(found.map(asListed), params)
})

answer(shopCompanyApi.companyDetail, ({ params, user }) => {
  const shop = requireShop(params.tenantId, user)
  const { phone: contactNumber, ...listed } = asListed(shop)
  const count = (kind: TradeKind) =>
    trades.filter((trade) => trade.shopId === shop.id && trade.kind === kind).length
  return {
    ...listed,
    contactNumber,
    creditCode: shop.creditCode,
    address: fullName(shop.area) + shop.address,
    buyNum: count('purchase'),
    saleNum: count('sale'),
  }
})

/** What the shops' own app stores: a picture of each product. */
export const pictureOf = ({ barCode }: Goods) => `${barCode}.png`
const pictures = new Map<string, Buffer>()

addRoutes((app) =>
  app.get<{ Params: { name: string } }>('/api/goods/:name', (request, reply) => {
    const { name } = request.params
    const shown = goods.find((one) => pictureOf(one) === name)
    if (!shown) return reply.code(404).send('图片不存在')
    if (!pictures.has(name)) pictures.set(name, drawPicture(shown.name, '#2e7d5b', 480, 480))
    return reply.type('image/png').header('Cache-Control', 'max-age=86400').send(pictures.get(name))
  }),
)
