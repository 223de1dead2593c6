import type { Product } from '../product'

/** The questions from whose answers the back end composes the facts of a decision. */
export interface FactsForm {
  /** The id of the template behind the form. */
  id: string
  variableList: FactsVariable[]
}

export interface FactsProduct extends Partial<Product> {
  pdtProductId?: string
  /** Its id among the products of the case. */
  onsiteProductId?: string
  /** The form shows the product's details. */
  open?: boolean
}

interface FactsQuestion {
  id: string
  name: string
  type: FactsVariableType
  /** 2: the officer is asked. Any other question is answered by the value that came with it. */
  status: number
  required: 'Y' | 'N'
  /**
   * A text, the value of a radio's option, the index of a picked option, or a product's id. For a product that came
   * with the form it is the word "id".
   */
  value?: string | number
  /** The officer's own answer to a `selectText`, if he picked its last option. */
  text?: string
  placeholder?: string
  valueList?: { label: string; value: string | number; checked?: 'true' | 'false' }[]
  product?: FactsProduct
  productList?: FactsProduct[]
}

/** A question, or a group of them. */
export interface FactsVariable extends FactsQuestion {
  children?: FactsQuestion[]
}

export type FactsVariableType =
  | 'text'
  /** An illegal act, typed like a `text`. */
  | 'lawEhavior'
  | 'textarea'
  | 'location'
  | 'radio'
  | 'checkbox'
  | 'select'
  | 'selectText'
  /** A day with its time. */
  | 'date1'
  /** A day, with or without its time. In a group it has none. */
  | 'date2'
  /** A month. */
  | 'date3'
  | 'product'
  | 'productArray'
  /** Not a question, but a group: the officer is asked its `children`. */
  | 'object'
