import { ok } from '@/api/operation'
import { shopGoodsApi, type ShopGoodsDetail } from '@/api/shops'
import { scanProduct } from '@/services/productScan'
import { hasRole } from '@/services/session'

/** Officers who only try the app out ("review_list") can read about shops, but not check them. */
export const mayCheckShops = () => !hasRole('review_list')

export const scanGoods = (tenantId: string) =>
  scanProduct<ShopGoodsDetail>(async (barCode) => {
    const reply = await shopGoodsApi.barGoodsDetail({ tenantId, barCode })
    if (!ok(reply)) return { ...reply, data: null }
    // The back end answers a list if the shop has no such product.
    return { ...reply, data: Array.isArray(reply.data) ? null : reply.data }
  }, '未查询到该商品信息')
