import type { Page, Reply } from '@/api/operation'
import {
  shopLedgerApi,
  type LedgerOrder,
  type LedgerOrderLine,
  type ShopLedgerQuery,
  type ShopLedgerRow,
} from '@/api/shops'

/** One of the books that a shop keeps. */
export interface Book {
  title: string
  placeholder: string
  period: string
  detailTitle: string
  key: 'buyOrderId' | 'saleOrderId' | 'recoveryOrderId' | 'disposeOrderId'
  list(query: ShopLedgerQuery): Promise<Reply<Page<ShopLedgerRow>>>
  row: {
    heading: keyof ShopLedgerRow
    what: keyof ShopLedgerRow
    time: keyof ShopLedgerRow
    money?: keyof ShopLedgerRow
  }
  detail(id: string): Promise<Reply<LedgerOrder>>
  /** What is said of the whole entry. */
  sum(order: LedgerOrder): { partner: string; count: string; money: number | undefined; time: string }
  lines(order: LedgerOrder): LedgerOrderLine[] | undefined
  /** What is said of each of its lines, the first in bold. */
  texts(line: LedgerOrderLine): string[]
}

/** Put together from parts that may be missing. */
const join = (...parts: (string | number | null | undefined)[]) => parts.map((part) => part ?? '').join('')

const goodsTexts = (word: string, line: LedgerOrderLine, unit?: string, price?: number) => [
  `商品名称：${line.goodsName || '-'}`,
  `包装规格：${line.packageUnit || '-'}`,
  join(word, '数量：', line.goodsNumber, unit),
  join(word, '单价：', price),
  join('小计：', line.totalPrice, '元'),
]

export const books: Record<string, Book> = {
  1: {
    title: '进货台账',
    placeholder: '供应商名称、商品名称',
    period: '进货时间',
    detailTitle: '进货台账详情',
    key: 'buyOrderId',
    list: shopLedgerApi.stockListForApp,
    row: { heading: 'supplierName', what: 'goodsName', time: 'createTime' },
    detail: (buyOrderId) => shopLedgerApi.stockDetail({ buyOrderId }),
    sum: (order) => ({
      partner: `供应商：${order.supplierName || '-'}`,
      count: `${order.count || 0}件商品`,
      money: order.totalAmount,
      time: `进货时间：${order.orderTime || '-'}`,
    }),
    lines: (order) => order.buyDetailRespList,
    texts: (line) => goodsTexts('进货', line, line.buyPackage, line.buyPrice),
  },
  2: {
    title: '销货台账',
    placeholder: '销货对象名称、商品名称',
    period: '销货时间',
    detailTitle: '销货台账详情',
    key: 'saleOrderId',
    list: shopLedgerApi.salesListForApp,
    row: { heading: 'clientPerson', what: 'goodsName', time: 'createTime' },
    detail: (saleOrderId) => shopLedgerApi.saleDetail({ saleOrderId }),
    sum: (order) => ({
      partner: `销货对象：${order.clientName || '-'}`,
      count: `${order.count || 0}件商品`,
      money: order.totalAmount,
      time: `销货时间：${order.orderTime || '-'}`,
    }),
    lines: (order) => order.saleDetailRespList,
    texts: (line) => goodsTexts('销货', line, line.salePackage, line.salePrice),
  },
  3: {
    title: '回收记录',
    placeholder: '交回者',
    period: '回收时间',
    detailTitle: '回收详情',
    key: 'recoveryOrderId',
    list: shopLedgerApi.wasteRecoveryList,
    row: { heading: 'clientPerson', what: 'packageName', time: 'recoveryTime', money: 'recoveryMoney' },
    detail: (recoveryOrderId) => shopLedgerApi.wasteRecoveryDetail({ recoveryOrderId }),
    sum: (order) => ({
      partner: `交回者：${order.clientPerson || '-'}`,
      count: `${order.count || 0}种包装`,
      money: order.recoveryMoney,
      time: `回收时间：${order.createTime || '-'}`,
    }),
    lines: (order) => order.appWasteRecoveryDetailList,
    texts: (line) => [
      `包装类型：${line.bigPackageName || '-'}`,
      join(line.detailDesc),
      join(
        '单价：',
        line.recoveryPrice,
        '元/',
        line.pricePackageName,
        '、数量',
        line.recoveryNumber,
        line.numberPackageName,
        '、重量：',
        line.recoveryWeight,
        line.weightPackageName,
      ),
      join('支付金额：', line.recoveryMoney, '元'),
    ],
  },
  4: {
    title: '处置记录',
    placeholder: '处置单位',
    period: '处置时间',
    detailTitle: '处置详情',
    key: 'disposeOrderId',
    list: shopLedgerApi.wasteDisposeList,
    row: { heading: 'unitName', what: 'packageName', time: 'disposeTime', money: 'disposeMoney' },
    detail: (disposeOrderId) => shopLedgerApi.wasteDisposeDetail({ disposeOrderId }),
    sum: (order) => ({
      partner: `处置单位：${order.unitName || '-'}`,
      count: `${order.count || 0}种包装`,
      money: order.disposeMoney,
      time: `处置时间：${order.createTime || '-'}`,
    }),
    lines: (order) => order.appWasteDisposeDetailList,
    texts: (line) => [
      `包装类型：${line.bigPackageName || '-'}`,
      join(line.detailDesc),
      join(
        '单价：',
        line.disposePrice,
        '元/',
        line.pricePackageUnitName,
        '、数量',
        line.disposeNumber,
        line.numberPackageUnitName,
        '、重量：',
        line.disposeWeight,
        line.weightPackageUnitName,
      ),
      join('支付金额：', line.disposeMoney, '元'),
    ],
  },
}
