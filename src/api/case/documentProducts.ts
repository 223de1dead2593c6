import { delForm, get, post } from '../operation'
import { LAW_PATH } from '../paths'
import type { Product } from '../product'

/** A product in a document. Each kind has names of its own for the product's id and the document's id. */
export interface DocumentProduct extends Product {
  /** The id of the case. */
  gpId: string
  /** The id of the same product among the products of the case. */
  proofProductId: string
  /** The quantity. */
  number: string
}

/** The app sends a product's id twice: as `id` or `ids`, and in the field `K`, which each kind names differently. */
type ProductId<K extends string> = { id?: string; ids?: string } & { [field in K]?: string }

/**
 * `Line` is the record of a product in a document, `IdField` the field for the product's id, and `OwnerField` the field
 * for the id of its document.
 */
export const documentProducts = <Line, IdField extends string, OwnerField extends string>(path: string) => ({
  proSave: post<Partial<Line>, void>(`${LAW_PATH}/app/general/proof/${path}/save`),
  proDetail: get<ProductId<IdField>, Line>(`${LAW_PATH}/app/general/proof/${path}/queryById`),
  proList: get<{ [field in OwnerField]: string }, Line[]>(`${LAW_PATH}/app/general/proof/${path}/list`),
  proDelete: delForm<ProductId<IdField>, void>(`${LAW_PATH}/app/general/proof/${path}/delete`),
})
