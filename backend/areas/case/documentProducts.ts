import type { AnyOperation } from '@/api/operation'
import { answer } from '../../server/answer'
import type { CaseDocuments, StoredDocument } from './caseDocuments'
import { documentLines } from './documentLines'

type ProductsApi = Record<'proSave' | 'proDetail' | 'proList' | 'proDelete', AnyOperation>

/**
 * Answers the operations that list, show, save and delete the products of a document. The kind of document hands the
 * two returned functions on to `caseDocuments()`: `giveIds` gives new products their ids after a save (`afterSave`),
 * and `onDelete` forgets the ids of a deleted document's products.
 */
export function documentProducts<R extends { prodList: Partial<P>[] }, P extends object>(
  /** Names the collection that says to which document each product belongs. */
  name: string,
  api: ProductsApi,
  /** A function, because the documents are declared after their products. */
  documents: () => CaseDocuments<R>,
  /** The fields of a product that hold its id (`idField`) and the id of its document (`ownerField`). */
  { idField, ownerField }: { idField: keyof P & string; ownerField: keyof P & string },
  /**
   * The sample documents, if they have products. The app asks for a product by its id alone, so the back end has to
   * know to which document each one belongs.
   */
  samples?: () => StoredDocument<R>[],
) {
  type Product = Partial<P>
  const products = documentLines<R, 'prodList', Product>(
    name,
    documents,
    'prodList',
    { idField, ownerField },
    samples,
  )
  /** Operations send the id under different names. */
  const idIn = (params: Record<string, string>) => params[idField] || params.id || params.ids

  answer(api.proList, ({ params, user }) => products.list(params[ownerField], user))
  answer(api.proDetail, ({ params, user }) => products.detail(idIn(params), user))
  answer(api.proSave, ({ params, user }) => products.save(params as Product, user))
  answer(api.proDelete, ({ params, user }) => products.remove(idIn(params), user))

  return {
    // Gets the whole stored document. One that never had products has no `prodList`.
    giveIds: ({ id, unitId, prodList }: StoredDocument<R>) =>
      prodList && ({ prodList: products.withIds(prodList, id, unitId) } as Partial<R>),
    onDelete: products.forgetIds,
  }
}
