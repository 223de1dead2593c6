import {
  EVERY_CATEGORY,
  shopGoodsApi,
  shopStatisticsApi,
  type Category,
  type ShopGoodsDetail,
} from '@/api/shops'
import { categories, type Goods } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import {
  categoryName,
  requireGoods,
  goodsOfShop,
  matchesSearch,
  pictureOf,
  requireShop,
  stockOf,
} from './shops'

const categoriesIn = (parentId: string): Category[] =>
  categories
    .filter((one) => one.parentId === parentId)
    .map((one) => ({ categoryId: one.id, categoryName: one.name }))

answer(shopGoodsApi.category, ({ params }) => [
  { categoryId: EVERY_CATEGORY, categoryName: '全部' },
  ...categoriesIn(params.parentId),
])
answer(shopStatisticsApi.productCats, ({ params }) => categoriesIn(params.parentId))

/** Whether a product belongs to the category, or to one within it. */
const isInCategory = ({ categoryId }: Goods, id: string) =>
  categoryId === id || categories.some((one) => one.id === categoryId && one.parentId === id)

answer(shopGoodsApi.goodsListForApp, ({ params, user }) => {
  // The app never sends `EVERY_CATEGORY`. For 全部 within a category it sends that category, and for 全部 at the top none.
  const { categoryId, searchText } = params
  const shop = requireShop(params.tenantId, user)
  const matches = goodsOfShop(shop.id).filter(
    (one) => (!categoryId || isInCategory(one, categoryId)) && matchesSearch(searchText, one.name, one.pdno),
  )
  return page(matches, params, (one) => ({
    goodsId: one.id,
    goodsName: one.name,
    goodsImg: pictureOf(one),
    packageUnit: one.packageUnit,
    goodsCategory: categoryName(one),
    inventory: stockOf(one).inventory,
  }))
})

const detail = (one: Goods): ShopGoodsDetail => ({
  goodsId: one.id,
  goodsName: one.name,
  goodsImg: pictureOf(one),
  categoryName: categoryName(one),
  pdno: one.pdno,
  companyName: one.company,
  packingSpecification: one.packageUnit,
  inventoryStr: `${stockOf(one).inventory}${one.unit}`,
})

answer(shopGoodsApi.goodsDetail, ({ params, user }) => {
  const product = requireGoods(params.goodsId, user)
  return product.shopId === params.tenantId ? detail(product) : refuse('商品不存在')
})

answer(shopGoodsApi.barGoodsDetail, ({ params, user }) => {
  const shop = requireShop(params.tenantId, user)
  const product = goodsOfShop(shop.id).find((one) => one.barCode === params.barCode)
  // An empty list says that the shop has no such product.
  return product ? detail(product) : []
})
