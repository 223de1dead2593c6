import { ref, type Ref } from 'vue'
import { checklistApi, type CheckChange } from '@/api/checklist'
import { isSame, type SharedField } from '@/components/form/bothChanges'
import { useDraft } from '@/components/form/useDraft'
import { askForCheck, checkInHand, type OpenCheck } from '@/services/openCheck'

/**
 * Fields of the inspection in hand, on the page where the officer writes them: kept under `name` until they are
 * saved. `shownAs` says how they stand there.
 */
export function useCheckFields<R extends CheckChange>(
  name: string,
  shownAs: (check: Partial<OpenCheck>) => R,
  shared: SharedField<R>[],
  takenUp?: (fields: R) => unknown,
) {
  const check: Partial<OpenCheck> = checkInHand() ?? {}
  const { checklistId = '' } = check
  const fields = ref(shownAs(check)) as Ref<R>
  const draft = useDraft(`${name}/${checklistId}`, fields, {
    shared: () => shared,
    takenUp: () => takenUp?.(fields.value),
  })

  return {
    fields,
    /** Whether the inspection says it now; `along` goes with it. */
    save: (along: CheckChange = {}) =>
      draft.save({
        read: () => askForCheck(checklistId),
        shownAs,
        async send(stored) {
          const written = Object.entries(fields.value).filter(
            ([field, value]) => !isSame(value, stored![field as keyof OpenCheck] ?? ''),
          )
          const change = { ...along, ...Object.fromEntries(written) }
          if (Object.keys(change).length) return checklistApi.updateCheckInfo({ checklistId, ...change })
        },
      }),
  }
}
