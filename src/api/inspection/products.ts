import type { CaseAct, LawPerson } from '../case/investigation'
import type { InspectedObject } from '../checklist'
import type { LawType } from '../lawType'
import { get, getToChange, post } from '../operation'
import { LAW_PATH } from '../paths'
import type { Product } from '../product'

interface ProductFields extends Omit<Product, 'lawTypeCode'> {
  /** Animals and their products aren't in the product library. The officer types their kind and their owner. */
  productVariety: string
  cargoOwner: string
  amount: string
  productDate: string
}

export interface InspProduct extends Partial<ProductFields> {
  productId: string
  lawTypeCode: string
  /** "1" if all its items are checked, or if the officer said that he is done with it. */
  isChecked: string
  illegalCount: number
}

export interface NewInspProduct extends Partial<ProductFields> {
  checklistId: string
  lawTypeId: string
  lawTypeCode: string
}

/** The fields that a case takes over from the inspection that led to it. */
export interface CaseSeed {
  checklistId: string
  inspObject?: InspectedObject
  lawEhaviorRespList: CaseAct[]
  inspChecklistPersonList: LawPerson[]
  inspProductList: Partial<ProductFields>[]
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

export const checkProductsApi = {
  getProductCheckDirectory: get<{ checklistId: string }, InspProduct[]>(CHECK + 'productList'),
  /** Removes a product with all of its items from the inspection. */
  delProductCheckDirectoryItem: getToChange<{ productId: string }, void>(CHECK + 'removeInspProduct'),
  /**
   * `productTypeSelectMethod` 1: the law types of the items that the officer has chosen to check on products; 2: all
   * law types that a product can belong to.
   */
  getProductCatList: post<{ checklistId: string; productTypeSelectMethod: number }, LawType[]>(
    CHECK + 'selectProductTypeList',
  ),
  /** Answers the product's id in this inspection. */
  saveProductInfo: post<NewInspProduct, string>(CHECK + 'saveInspProduct'),
  /** The law types in which the check found something. */
  getEvidenseCat: get<{ checklistId: string }, LawType[]>(CHECK + 'getIllegalLawTypeList'),
  /** What a new investigation takes over: party, officers, and what was found under one law type. Stores nothing. */
  getEvidenceBill: post<{ checklistId: string; lawType: LawType }, CaseSeed>(CHECK + 'getByLawType'),
}
