import { ref, type Ref } from 'vue'
import { checklistApi, type CheckChange } from '@/api/checklist'
import { isSame } from '@/components/form/bothChanges'
import { useDraft } from '@/components/form/useDraft'
import { loadCurrentCheck, currentCheck, type CurrentCheck } from '@/services/openCheck'
import { usePage } from '@/stack'

interface Line {
  /** By which an officer knows it. */
  label: string
  /** Several lines have room for what two officers wrote. */
  kind?: 'multiline'
  /** Stands there until somebody writes it. */
  usual?: (check: Partial<CurrentCheck>) => string | undefined
}

/**
 * What an officer writes into the inspection in hand on this page, by the fields that hold it: kept until it is
 * saved, and compared with what a colleague wrote.
 */
export function useCheckTexts<K extends Exclude<keyof CheckChange, 'hasCredit'>>(
  lines: Record<K, Line>,
  takenUp?: (texts: Record<K, string>) => unknown,
) {
  const named = Object.entries<Line>(lines) as [K, Line][]
  const shownAs = (check: Partial<CurrentCheck>) =>
    Object.fromEntries(
      named.map(([key, { usual }]) => [key, check[key as keyof CurrentCheck] || usual?.(check) || '']),
    ) as Record<K, string>
  const check = currentCheck() ?? {}
  const { checklistId = '' } = check as Partial<CurrentCheck>
  const texts = ref(shownAs(check)) as Ref<Record<K, string>>
  const name = usePage().route.split('/').at(-1)
  const draft = useDraft(`${name}/${checklistId}`, texts, {
    shared: () => named.map(([key, line]) => ({ ...line, key })),
    onRestored: () => takenUp?.(texts.value),
  })

  return {
    texts,
    /** Whether the inspection says it now; `along` goes with it. */
    save: (along: CheckChange = {}) =>
      draft.save({
        read: () => loadCurrentCheck(checklistId),
        shownAs,
        async send(stored) {
          const written = Object.entries(texts.value).filter(
            ([key, text]) => !isSame(text, stored![key as keyof CurrentCheck] ?? ''),
          )
          const change = { ...along, ...Object.fromEntries(written) }
          if (Object.keys(change).length) return checklistApi.updateCheckInfo({ checklistId, ...change })
        },
      }),
  }
}
