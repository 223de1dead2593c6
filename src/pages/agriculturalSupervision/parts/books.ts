/*
 * Describes four ledgers of a shop as data: purchases, sales, packages taken back and packages
 * disposed of. Each entry of `books` pairs its API calls with the field names and text builders
 * that fit their answers. The id named by `idField` is what `detail` takes; the order in its reply
 * goes to `summary` and `lines`, and `lineTexts` then words one line at a time. Replies are passed
 * on as they come, so checking them is left to the caller.
 */
import type { Page, Reply } from '@/api/operation'
import {
  shopLedgerApi,
  type LedgerOrder,
  type LedgerOrderLine,
  type ShopLedgerQuery,
  type ShopLedgerRow,
} from '@/api/shops'

/** A book that a shop keeps, and how its entries are listed and shown. */
export interface Book {
  title: string
  placeholder: string
  /** The name of the filter by days. */
  period: string
  detailTitle: string
  /**
   * The name of the entry's id. In each book it is also the key under which `detail` sends that
   * id.
   */
  idField: 'buyOrderId' | 'saleOrderId' | 'recoveryOrderId' | 'disposeOrderId'
  list(query: ShopLedgerQuery): Promise<Reply<Page<ShopLedgerRow>>>
  /** The fields that a row of the list shows. */
  row: {
    heading: keyof ShopLedgerRow
    item: keyof ShopLedgerRow
    time: keyof ShopLedgerRow
    /**
     * Left out for purchases and sales, so code that shows a row has to allow for its absence.
     */
    money?: keyof ShopLedgerRow
  }
  detail(id: string): Promise<Reply<LedgerOrder>>
  /** The texts above an entry's lines. */
  summary(order: LedgerOrder): { partner: string; count: string; money: number | undefined; time: string }
  /**
   * Undefined if the order came without its list, so a caller must allow for that before looping.
   */
  lines(order: LedgerOrder): LedgerOrderLine[] | undefined
  /** The first text is shown in bold. */
  lineTexts(line: LedgerOrderLine): string[]
}

/**
 * Joins the parts without a separator. Null and undefined become empty texts, but 0 is kept: a
 * total of 0 gives 小计：0元, a missing one 小计：元. With `||` instead of `??` the zero would vanish.
 */
const joinTexts = (...parts: (string | number | null | undefined)[]) =>
  parts.map((part) => part ?? '').join('')

/** `act` is the word for buying or selling. */
const goodsTexts = (act: string, line: LedgerOrderLine, unit?: string, price?: number) => [
  `商品名称：${line.goodsName || '-'}`,
  `包装规格：${line.packageUnit || '-'}`,
  joinTexts(act, '数量：', line.goodsNumber, unit),
  joinTexts(act, '单价：', price),
  joinTexts('小计：', line.totalPrice, '元'),
]

/** The books by the numbers that addresses use for them (`pageType`). */
export const books: Record<string, Book> = {
  1: {
    title: '进货台账',
    placeholder: '供应商名称、商品名称',
    period: '进货时间',
    detailTitle: '进货台账详情',
    idField: 'buyOrderId',
    list: shopLedgerApi.stockListForApp,
    row: { heading: 'supplierName', item: 'goodsName', time: 'createTime' },
    detail: (buyOrderId) => shopLedgerApi.stockDetail({ buyOrderId }),
    // A missing count reads as 0件商品, while a missing amount stays undefined for the caller to
    // handle.
    summary: (order) => ({
      partner: `供应商：${order.supplierName || '-'}`,
      count: `${order.count || 0}件商品`,
      money: order.totalAmount,
      time: `进货时间：${order.orderTime || '-'}`,
    }),
    // One `LedgerOrder` type serves all four books, and each book finds its lines under a
    // different field.
    lines: (order) => order.buyDetailRespList,
    // For 5 units of 袋 at a price of 12 this gives 进货数量：5袋 and 进货单价：12.
    lineTexts: (line) => goodsTexts('进货', line, line.buyPackage, line.buyPrice),
  },
  2: {
    title: '销货台账',
    placeholder: '销货对象名称、商品名称',
    period: '销货时间',
    detailTitle: '销货台账详情',
    idField: 'saleOrderId',
    list: shopLedgerApi.salesListForApp,
    row: { heading: 'clientPerson', item: 'goodsName', time: 'createTime' },
    detail: (saleOrderId) => shopLedgerApi.saleDetail({ saleOrderId }),
    // The order is read by `clientName`, whereas the list row above uses `clientPerson`.
    summary: (order) => ({
      partner: `销货对象：${order.clientName || '-'}`,
      count: `${order.count || 0}件商品`,
      money: order.totalAmount,
      time: `销货时间：${order.orderTime || '-'}`,
    }),
    lines: (order) => order.saleDetailRespList,
    lineTexts: (line) => goodsTexts('销货', line, line.salePackage, line.salePrice),
  },
  3: {
    title: '回收记录',
    placeholder: '交回者',
    period: '回收时间',
    detailTitle: '回收详情',
    idField: 'recoveryOrderId',
    list: shopLedgerApi.wasteRecoveryList,
    row: { heading: 'clientPerson', item: 'packageName', time: 'recoveryTime', money: 'recoveryMoney' },
    detail: (recoveryOrderId) => shopLedgerApi.wasteRecoveryDetail({ recoveryOrderId }),
    summary: (order) => ({
      partner: `交回者：${order.clientPerson || '-'}`,
      count: `${order.count || 0}种包装`,
      money: order.recoveryMoney,
      time: `回收时间：${order.createTime || '-'}`,
    }),
    lines: (order) => order.appWasteRecoveryDetailList,
    // `detailDesc` falls back to an empty text, so there are always four texts in the same places.
    // A price of 2 per 个, 30 个 and 5 kg give 单价：2元/个、数量30个、重量：5kg.
    lineTexts: (line) => [
      `包装类型：${line.bigPackageName || '-'}`,
      line.detailDesc ?? '',
      joinTexts(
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
      joinTexts('支付金额：', line.recoveryMoney, '元'),
    ],
  },
  4: {
    title: '处置记录',
    placeholder: '处置单位',
    period: '处置时间',
    detailTitle: '处置详情',
    idField: 'disposeOrderId',
    list: shopLedgerApi.wasteDisposeList,
    row: { heading: 'unitName', item: 'packageName', time: 'disposeTime', money: 'disposeMoney' },
    detail: (disposeOrderId) => shopLedgerApi.wasteDisposeDetail({ disposeOrderId }),
    summary: (order) => ({
      partner: `处置单位：${order.unitName || '-'}`,
      count: `${order.count || 0}种包装`,
      money: order.disposeMoney,
      time: `处置时间：${order.createTime || '-'}`,
    }),
    lines: (order) => order.appWasteDisposeDetailList,
    // Laid out as for packages taken back, but the unit fields have `Unit` in their names here,
    // such as `pricePackageUnitName`. Both spellings exist on the line type, so the compiler
    // wouldn't notice a mix-up.
    lineTexts: (line) => [
      `包装类型：${line.bigPackageName || '-'}`,
      line.detailDesc ?? '',
      joinTexts(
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
      joinTexts('支付金额：', line.disposeMoney, '元'),
    ],
  },
}
