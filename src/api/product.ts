import { get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'
import type { Suggestion } from './common'
import type { QuickInputItem } from './license/hub'

/** What every list of products says of one. */
export interface Product {
  name: string
  /** The number of its variety, registration or approval. */
  productCode: string
  brand: string
  company: string
  /** The number of the maker's licence. */
  companyCode: string
  spec: string
  /** A date of production or the number of a batch. */
  batch: string
  /** The law type of its kind of products, such as pesticides. */
  lawTypeCode: string
}

export interface CaseProduct extends Product {
  id: string
  /** The same as `id`. Documents name the product by it. */
  proofProductId: string
  /** The case: an investigation has a `gpId`, a fine on the spot a `simpleProcedureId`. The other one is empty. */
  gpId: string
  simpleProcedureId: string
}

/** A product of the library: a registered one, or one that the officer's unit has added. */
export interface PdtProduct extends Product {
  pdtProductId: string
}

interface ProductQuery extends PageQuery {
  searchKey?: string
  /** Empty: of all law types. */
  lawTypeCode?: string
  /** `lawTypeCode` once more: searches are remembered by it. */
  searchContentType?: string
}

const LIBRARY = PDT_PATH + '/app/product/pdtProduct/'

export const productApi = {
  /**
   * The measures and packages of which officers put a `spec` together, such as "g" and "袋/箱". The local back end
   * answers the same ones for every product.
   */
  unitList: get<{ productId?: string }, QuickInputItem[]>(LIBRARY + 'unitList'),
  productList: get<ProductQuery, Page<PdtProduct>>(LIBRARY + 'appList', { history: 'pdtProduct' }),
  /** Adds a product to the library for the officer's whole unit, or changes the one that the unit has added before. */
  productSave: post<Partial<PdtProduct>, void>(LIBRARY + 'save'),
  productDetail: get<{ pdtProductId: string }, PdtProduct>(LIBRARY + 'appQueryById'),
  /** The product that a code on a package stands for. */
  proByscan: get<{ lawTypeCode: string; qrLink: string }, PdtProduct | null>(LIBRARY + 'selectByscan'),
  /** Suggests names of products. */
  proBylink: get<{ searchKey: string; lawTypeCode?: string }, Suggestion[]>(LIBRARY + 'link'),
  /** Adds products of an inspection to the case that came of it. */
  productListSave: post<Partial<CaseProduct>[], void>(
    LAW_PATH + '/app/general/proof/gpProofProduct/saveList',
  ),
}
