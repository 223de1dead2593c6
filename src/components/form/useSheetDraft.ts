import { ref, watch, type Ref } from 'vue'
import type { SharedField } from './bothChanges'
import { useDraft } from './useDraft'

/**
 * The draft of a sheet that opens over a page. Each time it opens, `begin` fills the form and answers the name of the
 * draft; without a name nothing is kept. `shared` is that of `useDraft`.
 */
export function useSheetDraft<R extends object>(
  show: Ref<boolean>,
  form: Ref<R>,
  { begin, shared }: { begin: () => string | undefined; shared?: () => SharedField<R>[] },
) {
  const openDraftName = ref<string>()
  const draft = useDraft(openDraftName, form, { shared })
  watch(show, (shown) => {
    // The former draft ends before the form is filled anew, and the next one starts after that. So what `begin` fills
    // in doesn't count as a change by the officer.
    openDraftName.value = undefined
    if (shown) openDraftName.value = begin()
  })

  /** “取消” throws away what the officer typed. If he goes back instead, the phone keeps it. */
  function close(byCancelButton: boolean) {
    if (byCancelButton) draft.drop()
    show.value = false
  }

  return { draft, close }
}
