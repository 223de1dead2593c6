import { get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/** Shops that sell farm supplies, and the books that they keep with the authority. */

const SHOPS = LAW_PATH + '/app/nzjg/'
const CHECK = SHOPS + 'nytzjg/'

interface Shop {
  /** The id of the shop. */
  tenantId: string
  tenantName: string
  linkman: string
  /** The end of the term for which the shop may keep its books with the authority. */
  deadline: string
  /** "y" if that day has passed. */
  isExpired: string
  /**
   * Set if the shop sells restricted pesticides without a licence for them. For other shops a back end may send 0 or
   * false. If the type were `string`, the app would turn these into texts, which count as set.
   */
  isWarning: string | number
}

export interface SupervisedShop extends Shop {
  phone: string
}

interface SupervisedShopDetail extends Shop {
  contactNumber: string
  creditCode: string
  address: string
  /** How many purchases and sales the shop has booked. */
  buyNum: number
  saleNum: number
}

export const shopCompanyApi = {
  companyList: get<
    PageQuery & {
      provId: string
      cityId: string
      countyId: string
      xiangzhengId: string
      searchText: string
    },
    Page<SupervisedShop>
  >(SHOPS + 'companyList'),
  companyDetail: get<{ tenantId: string }, SupervisedShopDetail>(SHOPS + 'companyDetail'),
}

/** Names one product of one shop. */
interface ShopProduct {
  tenantId: string
  goodsId: string
}

export interface GoodsName {
  goodsId: string
  goodsName: string
  /** Tells products of one name apart. */
  pdno?: string
}

export interface CheckGoodsDetail extends ShopProduct {
  goodsName: string
  /** The number of its registration. */
  pdno: string
  companyName: string
  goodsCategory: string
  /** What one package holds, such as "200克/袋". */
  packageUnit: string
  inventory: number
  /** All that the shop has bought, and all that it has sold. */
  addUpStock: number
  addUpSale: number
  loss: number
  /** The unit in which these four are counted. */
  middleUnitName: string
}

export type CheckResult = '合格' | '不合格'

interface Period {
  /** First and last day; empty for no limit. */
  begin: string
  end: string
}

export type GoodsLedgerQuery = PageQuery & ShopProduct & Period

/** The line about one product in a purchase, in a sale, or in a return of either. */
export interface GoodsLedgerRow {
  id?: string
  createTime?: string
  saleTime?: string
  saleReturnTime?: string
  supplierName?: string
  clientPerson?: string
  /** What one package holds, such as "200克/袋". */
  packageUnit: string
  goodsNumber: number
  /** The unit in which `goodsNumber` is counted, such as "袋". */
  middleUnitName: string
}

export interface SupplierRecord {
  supplierId: string
  supplierName: string
  supplierPerson: string
  supplierPhone?: string
  regionName?: string
  address?: string
}

export const shopCheckApi = {
  selectGoodsNameList: get<PageQuery & { tenantId: string; goodsName?: string }, Page<GoodsName>>(
    SHOPS + 'selectGoodsNameList',
  ),
  goodsDetail: get<{ goodsId: string }, CheckGoodsDetail>(CHECK + 'goodsDetail'),
  checkRecordAdd: post<
    ShopProduct & {
      checkResult: string
      checkContent: string
      /** Stored paths joined by ",". */
      checkImage: string
    },
    void
  >(CHECK + 'checkRecordAdd'),
  supplierList: get<PageQuery & ShopProduct, SupplierRecord[]>(CHECK + 'supplierList'),
  supplierDetail: get<{ supplierId: string }, SupplierRecord>(CHECK + 'supplierDetail'),
  /** A shop's purchases (`stock…`) and sales of one product, and the returns of either. */
  stockList: get<GoodsLedgerQuery & { supplierName: string }, Page<GoodsLedgerRow>>(CHECK + 'stockList'),
  stockReturnList: get<GoodsLedgerQuery & { supplierName: string }, Page<GoodsLedgerRow>>(
    CHECK + 'stockReturnList',
  ),
  saleOrder: get<GoodsLedgerQuery & { clientPerson: string }, Page<GoodsLedgerRow>>(CHECK + 'saleOrder'),
  saleReturnList: get<GoodsLedgerQuery & { clientPerson: string }, Page<GoodsLedgerRow>>(
    CHECK + 'saleReturnList',
  ),
}

export type ShopLedgerQuery = PageQuery & Period & { tenantId: string; searchText: string }

/** An entry of one of the shop's books; each book fills its own fields. */
export interface ShopLedgerRow {
  buyOrderId?: string
  saleOrderId?: string
  recoveryOrderId?: string
  disposeOrderId?: string
  supplierName?: string
  clientPerson?: string
  unitName?: string
  goodsName?: string
  packageName?: string
  recoveryMoney?: number
  disposeMoney?: number
  createTime?: string
  recoveryTime?: string
  disposeTime?: string
}

export interface LedgerOrderLine {
  goodsName?: string
  /** What one package holds, such as "200克/袋". */
  packageUnit?: string
  goodsNumber?: number
  /** The unit in which a purchase counts `goodsNumber`, such as "袋", and that of a sale. */
  buyPackage?: string
  salePackage?: string
  buyPrice?: number
  salePrice?: number
  totalPrice?: number
  /** All further fields are about empty packages, which the shop takes back (`recovery…`) and hands on (`dispose…`). */
  bigPackageName?: string
  detailDesc?: string
  recoveryPrice?: number
  pricePackageName?: string
  recoveryNumber?: number
  numberPackageName?: string
  recoveryWeight?: number
  weightPackageName?: string
  recoveryMoney?: number
  disposePrice?: number
  pricePackageUnitName?: string
  disposeNumber?: number
  numberPackageUnitName?: string
  disposeWeight?: number
  weightPackageUnitName?: string
  disposeMoney?: number
}

export interface LedgerOrder {
  supplierName?: string
  clientName?: string
  clientPerson?: string
  unitName?: string
  /** How many lines it has. */
  count: number
  totalAmount?: number
  recoveryMoney?: number
  disposeMoney?: number
  orderTime?: string
  createTime?: string
  buyDetailRespList?: LedgerOrderLine[]
  saleDetailRespList?: LedgerOrderLine[]
  appWasteRecoveryDetailList?: LedgerOrderLine[]
  appWasteDisposeDetailList?: LedgerOrderLine[]
}

/** A shop's books: purchases (`stock…`), sales, and the empty packages that it takes back and hands on. */
export const shopLedgerApi = {
  stockListForApp: get<ShopLedgerQuery, Page<ShopLedgerRow>>(SHOPS + 'stockListForApp'),
  salesListForApp: get<ShopLedgerQuery, Page<ShopLedgerRow>>(SHOPS + 'salesListForApp'),
  wasteRecoveryList: get<ShopLedgerQuery, Page<ShopLedgerRow>>(SHOPS + 'wasteRecoveryList'),
  wasteDisposeList: get<ShopLedgerQuery, Page<ShopLedgerRow>>(SHOPS + 'wasteDisposeList'),
  stockDetail: get<{ buyOrderId: string }, LedgerOrder>(SHOPS + 'stockDetail'),
  saleDetail: get<{ saleOrderId: string }, LedgerOrder>(SHOPS + 'saleDetail'),
  wasteRecoveryDetail: get<{ recoveryOrderId: string }, LedgerOrder>(SHOPS + 'wasteRecoveryDetail'),
  wasteDisposeDetail: get<{ disposeOrderId: string }, LedgerOrder>(SHOPS + 'wasteDisposeDetail'),
}

export interface Category {
  categoryId: string
  categoryName: string
}

/**
 * The entry "全部" among the categories. It is never sent: for all goods within a category the app names that category,
 * and for all goods of the shop none.
 */
export const EVERY_CATEGORY = '-1'
/** The `categoryId` of pesticides, which the statistics are about. */
export const PESTICIDES = '2'

export interface ShopGoods {
  goodsId: string
  goodsName: string
  /** The picture's path, to be put behind the address for pictures of goods. */
  goodsImg: string
  /** What one package holds, such as "200克/袋". */
  packageUnit: string
  goodsCategory: string
  inventory: number
}

export interface ShopGoodsDetail {
  goodsId: string
  goodsName: string
  goodsImg: string
  categoryName: string
  pdno: string
  companyName: string
  packingSpecification: string
  /** How much the shop has in stock, with the unit. */
  inventoryStr: string
}

export const shopGoodsApi = {
  goodsListForApp: get<
    PageQuery & { tenantId: string; categoryId: string; searchText: string },
    Page<ShopGoods>
  >(SHOPS + 'goodsListForApp'),
  /** `EVERY_CATEGORY`, and then the categories within `parentId`. Those of the first level are within "0". */
  category: get<{ parentId: string }, Category[]>(SHOPS + 'category'),
  goodsDetail: get<ShopProduct, ShopGoodsDetail>(SHOPS + 'goodsDetail'),
  /** An empty list when the shop has no product with that code. */
  barGoodsDetail: get<{ tenantId: string; barCode: string }, ShopGoodsDetail | never[]>(
    SHOPS + 'barGoodsDetail',
  ),
}

export interface CropCategory extends Category {
  childrenNode?: Category[]
}

/** Where a recipe comes from: "0" a regular one, "1" by an expert, "2" the shop's own. */
export type RecipeType = '0' | '1' | '2'

/** Which products are recommended against a pest or a disease of a crop. */
export interface ShopRecipe {
  recipeId: string
  type: RecipeType
  name: string
  recipeCategoryName: string
  cropName: string
  preventionName: string
  /** A line for each product. */
  recipeGoods: string[]
}

export interface RecipeGoods {
  goodsName: string
  packagebigUnit: string
  packageSmallUnit: string
  useTime: string
  usageName: string
  dosage: string
  smallUnitName: string
}

export interface ShopRecipeDetail {
  name: string
  typeName: string
  cropCategoryName: string
  preventionName: string
  happenLevelDesc: string
  recipeGoodsList: RecipeGoods[]
  matters: string
  remark: string
}

export const shopRecipeApi = {
  selectCropCategoryTree: get<{ parentId: string }, CropCategory[]>(SHOPS + 'selectCropCategoryTree'),
  selectRecipePageForApp: get<
    PageQuery & { tenantId: string; cropCategoryId: string; searchText: string; type: string },
    Page<ShopRecipe>
  >(SHOPS + 'selectRecipePageForApp'),
  recipeDetail: get<{ recipeId: string; type: string }, ShopRecipeDetail>(SHOPS + 'recipeDetail'),
}

export interface CheckRecordGoods extends GoodsName {
  pdno: string
  /** The names of all officers who have checked it, joined by "、". */
  lawUserName: string
}

interface GoodsCheck {
  checkContent: string
  checkResult: string
  checkDate: string
  /** Stored paths. */
  imagePath: string[]
}

/** What one officer found at a product: his name (`law`) and his checks (`shuju`). */
export interface GoodsCheckGroup {
  map: { law: string; shuju: GoodsCheck[] }
}

export const shopCheckRecordApi = {
  checkRecordList: get<PageQuery & { tenantId: string; searchText: string }, Page<CheckRecordGoods>>(
    SHOPS + 'checkRecordListForApp',
  ),
  checkRecordDetail: get<ShopProduct, GoodsCheckGroup[]>(SHOPS + 'checkRecordDetail'),
}

/**
 * What the statistics count, sent as `goodsType`. In the addresses of the pages that show a shop's books it is the
 * other way round: 1 is purchases, 2 is sales.
 */
export const SOLD = '1'
export const BOUGHT = '2'

/** First and last day, each empty for no limit, and the ids of an area and of those above it. */
export interface StatisticsQuery {
  startTime: string
  endTime: string
  provinceId?: string
  cityId?: string
  countyId?: string
  xiangzhengId?: string
}

/** What was bought and sold of each category, in the order of `category`. All weights are in tonnes. */
interface CategoryStatistics {
  category: Category[]
  buy: number[]
  sale: number[]
}

export interface GoodsStatistics {
  pdno: string
  goodsName: string
  companyName: string
  weight: number
}

export interface ShopStatistics {
  tenantId: string
  tenantName: string
  linkman: string
  contactNumber: string
  address: string
  weight: number
}

export interface OrderStatistics {
  id?: string
  /** Who bought the product; for the shop's own purchases, its supplier. */
  clientName: string
  createTime: string
  goodsName: string
  /** What one package holds, such as "200克/袋". */
  packageUnit: string
  goodsNumber: number
  numberUnit: string
}

/**
 * The answer with a page of products in `data`, and beside it in `data1` the weight of the products on all pages. Some
 * back ends put both into `data` once more.
 */
interface GoodsTotal {
  data1?: number
  data: Partial<Page<GoodsStatistics>> & { data1?: number; data?: Page<GoodsStatistics> }
}

export const shopStatisticsApi = {
  /** The sums of each category of pesticides. `searchText` is always empty. */
  dataList: get<StatisticsQuery & { searchText: string }, CategoryStatistics>(SHOPS + 'statisticsByCategory'),
  productList: get<
    StatisticsQuery & PageQuery & { goodsType: string; categoryId: string; searchText: string },
    GoodsTotal
  >(SHOPS + 'statisticsByGoodsForApp', { answer: 'flat' }),
  productCats: get<{ parentId: string }, Category[]>(SHOPS + 'categoryList'),
  shopList: get<StatisticsQuery & PageQuery & { goodsType: string; pdno: string }, Page<ShopStatistics>>(
    SHOPS + 'selectTenantByPdno',
  ),
  orderList: get<
    PageQuery & {
      goodsType: string
      tenantId: string
      pdno: string
      startTime: string
      endTime: string
    },
    Page<OrderStatistics>
  >(SHOPS + 'orderDetail'),
}
