export {}

interface OfShop {
  /** The id of the shop. */
  tenantId: string
}
interface OfGoods extends OfShop {
  goodsId: string
}
/** The first and the last day to count, and the area as the codes of its levels. */
interface PeriodAndArea {
  startTime?: string
  endTime?: string
  provinceId?: string
  cityId?: string
  countyId?: string
  xiangzhengId?: string
}

declare module '@/stack' {
  interface Pages {
    'pages/agriculturalSupervision/index/detail': { args: OfShop }
    'pages/agriculturalSupervision/startChecking/checking': { args: OfGoods }
    'pages/agriculturalSupervision/startChecking/supplier': { args: OfGoods }
    'pages/agriculturalSupervision/startChecking/ledgerList': {
      args: OfGoods & {
        /** The type of ledger: `PURCHASES` or `SALES`. */
        leaderType: string
      }
    }
    'pages/agriculturalSupervision/leaderList/ledger': {
      args: OfShop & {
        /** "1" purchases, "2" sales, "3" packages taken back, "4" packages handed on. */
        pageType: string
      }
    }
    'pages/agriculturalSupervision/shopPro/index': { args: OfShop }
    'pages/agriculturalSupervision/shopPro/detail': { args: OfGoods }
    'pages/agriculturalSupervision/shopPrescrip/index': { args: OfShop }
    'pages/agriculturalSupervision/shopPrescrip/detail': {
      args: {
        recipeId: string
        /** The kind of prescription: "0" a usual one, "1" an expert's, "2" the shop's. */
        type: string
      }
    }
    'pages/agriculturalSupervision/checkRecords/index': { args: OfShop }
    'pages/agriculturalSupervision/checkRecords/detail': { args: OfGoods }
    'pages/agriculturalSupervision/statistics/product': {
      args: {
        /** What is counted: "1" sales, "2" purchases. */
        type?: string
        /** The category to begin with, as JSON. */
        product?: string
        /** The area from the province down, as JSON. */
        searchAddress?: string
        startTime?: string
        endTime?: string
      }
    }
    'pages/agriculturalSupervision/statistics/shopInfo': {
      args: PeriodAndArea & {
        /** A `GoodsStatistics` as JSON. */
        product: string
        /** "1" sales, "2" purchases. */
        goodsType: string
      }
    }
  }
}
