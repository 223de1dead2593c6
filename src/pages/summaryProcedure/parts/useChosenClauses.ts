import { shallowRef } from 'vue'
import type { Clause } from '@/rules/penaltyClauses'

/** The clauses that are ticked on a page, beginning with those that were chosen before. */
export function useChosenClauses<C extends Clause>(before: C[] = []) {
  const chosen = shallowRef(before)
  /** Clauses that were typed by hand have no code, and no row to tick. */
  const isChosen = ({ code }: Pick<Clause, 'code'>) => !!code && chosen.value.some((one) => one.code === code)
  return {
    chosen,
    isChosen,
    toggle(clause: C) {
      chosen.value = isChosen(clause)
        ? chosen.value.filter((one) => one.code !== clause.code)
        : [...chosen.value, clause]
    },
  }
}
