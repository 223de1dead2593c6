import { ref, type Ref } from 'vue'
import { checklistApi, type CheckChange } from '@/api/checklist'
import { isSame } from '@/components/form/bothChanges'
import { useDraft } from '@/components/form/useDraft'
import { loadCurrentCheck, currentCheck, type CurrentCheck } from '@/services/openCheck'
import { usePage } from '@/stack'

type TextFieldName = Exclude<keyof CheckChange, 'hasCredit'>

interface TextField {
  /** The name by which officers know the field. */
  label: string
  /** A `multiline` field has room for the words of both officers when two wrote into it. */
  kind?: 'multiline'
  /** The text that the page proposes while the inspection has none. */
  proposal?: (check: Partial<CurrentCheck>) => string | undefined
}

/**
 * The text fields of the current inspection that this page changes. What the officer types is kept on the phone until
 * it is saved, and compared with what a colleague wrote meanwhile. `onRestored` runs only when the officer goes on with
 * what an earlier visit left unsaved, and gets all texts of the page.
 */
export function useCheckTexts<K extends TextFieldName>(
  fields: Record<K, TextField>,
  onRestored?: (texts: Record<K, string>) => unknown,
) {
  const fieldEntries = Object.entries<TextField>(fields) as [K, TextField][]
  const openedCheck: Partial<CurrentCheck> = currentCheck() ?? {}
  const { checklistId = '' } = openedCheck
  function textsOf(check: Partial<CurrentCheck>) {
    const shownTexts = {} as Record<K, string>
    for (const [key, { proposal }] of fieldEntries) {
      const stored = check[key as keyof CurrentCheck] as string | undefined
      // The proposal stays as it was when the page opened. Another one would count as a colleague's change.
      shownTexts[key] = stored || proposal?.(openedCheck) || ''
    }
    return shownTexts
  }
  const texts = ref(textsOf(openedCheck)) as Ref<Record<K, string>>
  const pageName = usePage().route.split('/').at(-1)
  const draft = useDraft(`${pageName}/${checklistId}`, texts, {
    shared: () => fieldEntries.map(([key, field]) => ({ ...field, key })),
    onRestored: () => onRestored?.(texts.value),
  })

  return {
    texts,
    /**
     * Saves the texts that differ from the stored ones, even an untouched proposal, together with `alsoSaved`. True
     * once they are stored; if they aren't, the officer knows why and stays on the page.
     */
    save: (alsoSaved: CheckChange = {}) =>
      draft.save({
        read: () => loadCurrentCheck(checklistId),
        toFormFields: textsOf,
        async send(stored) {
          const change: Record<string, unknown> = { ...alsoSaved }
          for (const [key] of fieldEntries) {
            const text = texts.value[key]
            if (!isSame(text, stored![key as keyof CurrentCheck] ?? '')) change[key] = text
          }
          // If nothing differs, nothing is sent, and the texts count as saved.
          if (Object.keys(change).length) return checklistApi.updateCheckInfo({ checklistId, ...change })
        },
      }),
  }
}
