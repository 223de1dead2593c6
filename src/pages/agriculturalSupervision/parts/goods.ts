import { ok } from '@/api/operation'
import { shopGoodsApi, type ShopGoodsDetail } from '@/api/shops'
import { scanProduct } from '@/services/productScan'
import { hasRole } from '@/services/session'

/** Who only tries the app out reads what shops report, and checks nothing there. */
export const mayCheckShops = () => !hasRole('review_list')

/** The product of the shop whose code the officer scans. */
export const scanGoods = (tenantId: string) =>
  scanProduct<ShopGoodsDetail>(async (barCode) => {
    const reply = await shopGoodsApi.barGoodsDetail({ tenantId, barCode })
    if (!ok(reply)) return { ...reply, data: null }
    return { ...reply, data: Array.isArray(reply.data) ? null : reply.data }
  }, '未查询到该商品信息')
