import type { Product } from '../product'

/** The questions from whose answers the back end composes the facts of a decision. */
export interface FactsForm {
  /** The id of the template behind the form. */
  id: string
  variableList: FactsVariable[]
}

export interface FactsProduct extends Partial<Product> {
  /** Its id in the library of products. */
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
   * A text, the value of a radio's option, the index of a picked option, or the id of a picked product. If the product
   * came with the form, the text "id" stands here instead of its id.
   */
  value?: string | number
  /** The officer's own answer to a `selectText`, if he picked its last option. */
  text?: string
  placeholder?: string
  /** The options. `checked` is the answer to a `checkbox`. */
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
  /** A day, and perhaps its time. In a group the officer is asked for the day alone. */
  | 'date2'
  /** A month. */
  | 'date3'
  | 'product'
  | 'productArray'
  /** Not a question, but a group: the officer is asked its `children`. */
  | 'object'
