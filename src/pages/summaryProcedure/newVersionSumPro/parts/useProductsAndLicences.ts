import { shallowRef } from 'vue'
import type { SimpleCaseRecord, SimpleProductForm } from '@/api/case/simple'
import type { Envelope } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { confirmDelete } from '@/components/dialog/confirmDelete'
import { usePagedList } from '@/components/list/usePagedList'
import { readPhotoIntoRecord } from '@/components/photo/recognise'
import { onShow } from '@/stack'

/** An operation that reads a product or a licence from a photo, and adds it to the case. */
export type Identify = (params: { file: File; simpleProcedureId: string }) => Promise<Envelope>

/**
 * The products and licences that a fine on the spot is about. `onLoaded` is told whether there are any, because the
 * step of the form then counts as filled.
 */
export function useProductsAndLicences(record: SimpleCaseRecord, onLoaded: (hasRows: boolean) => void) {
  const list = usePagedList<SimpleProductForm>(
    () => summaryProcedureApi.simpleProductFormList({ simpleProcedureId: record.id }),
    { allAtOnce: true, onAnswer: (data) => onLoaded((data as unknown[]).length > 0) },
  )
  onShow(list.reload)

  const editedRow = shallowRef<SimpleProductForm>()

  return {
    list,
    editedRow,
    async identify(operation: Identify) {
      if (await readPhotoIntoRecord((file) => operation({ file, simpleProcedureId: record.id })))
        list.reload()
    },
    async remove({ id }: SimpleProductForm) {
      const { simpleProductDelete } = summaryProcedureApi
      if (await confirmDelete(() => simpleProductDelete({ simpleProductFormId: id }))) list.reload()
    },
  }
}
