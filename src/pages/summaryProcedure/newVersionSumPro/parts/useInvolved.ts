/*
 * Ties the rows of one case to the back end: they are reloaded when the page shows, and after a
 * photo was read or a row deleted. Each answer also goes to `tell`, as whether there are rows.
 */
import { shallowRef } from 'vue'
import type { SimpleCaseRecord, SimpleProductForm } from '@/api/case/simple'
import type { Envelope } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { confirmDelete } from '@/components/dialog/confirmDelete'
import { usePagedList } from '@/components/list/usePagedList'
import { identifyPhoto } from '@/components/photo/recognise'
import { onShow } from '@/stack'

type Identify = (params: { file: File; simpleProcedureId: string }) => Promise<Envelope>

/** What a case is about beside the act: products or licences, which the back end reads from photos and codes. */
export function useInvolved(record: SimpleCaseRecord, tell: (filled: boolean) => void) {
  const rows = usePagedList<SimpleProductForm>(
    () => summaryProcedureApi.simpleProductFormList({ simpleProcedureId: record.id }),
    { whole: true, onAnswer: (found) => tell((found as unknown[]).length > 0) },
  )
  onShow(rows.reload)

  /** The row whose form is open. */
  const edited = shallowRef<SimpleProductForm>()

  return {
    rows,
    edited,
    async identify(operation: Identify) {
      // The caller chooses the operation, and the case's id is added here. Without a truthy result
      // the rows stay as they are.
      if (await identifyPhoto((file) => operation({ file, simpleProcedureId: record.id }))) rows.reload()
    },
    async remove({ id }: SimpleProductForm) {
      const { simpleProductDelete } = summaryProcedureApi
      // The deletion is handed over as a function, so it isn't sent before `confirmDelete` calls
      // it.
      if (await confirmDelete(() => simpleProductDelete({ simpleProductFormId: id }))) rows.reload()
    },
  }
}
