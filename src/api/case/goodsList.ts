import { get } from '../operation'
import { LAW_PATH } from '../paths'
import type { Product } from '../product'
import { documentApi } from './documentApi'
import type { LawPerson } from './investigation'

/** A place, a facility or a thing. Things are products, so they also have the fields of a product. */
export interface Goods extends Partial<Product> {
  id?: string
  name: string
  /** Of a place, its address. */
  spec: string
  unit: string
  /** How many or how much of the `unit`. */
  number: string
  remark?: string
  /** The id of the same thing among the products of the case. */
  proofProductId?: string
}

/** The places, the facilities or the things that a case is about. */
export interface GoodsList {
  id: string
  gpId: string
  /** 1 places, 2 facilities, 3 things. */
  type: number
  /** The number of the list among the documents of the case. */
  num: string
  gpGoodsDetailList: Goods[]
  gpGoodsLawUserList: LawPerson[]
  /** Back ends expect 2 with every save. */
  status: number
  litigantSign?: string
  witnessSign?: string
}

/** A list as documents name it. */
export interface GoodsListName {
  id: string
  name: string
  num: string
}

export const goodsListApi = {
  ...documentApi<GoodsList>('goodsList'),
  /** The first values of a new list, from its case. */
  defaultValue: get<
    { gpId: string },
    | { gpLawUserList: LawPerson[]; gpGoodsDetailList: Goods[]; litigantSign: string; witnessSign: string }
    | undefined
  >(LAW_PATH + '/app/general/goods/gpGoodsList/dataBack'),
}
