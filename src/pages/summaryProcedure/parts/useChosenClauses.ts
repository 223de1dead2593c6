import { shallowRef } from 'vue'
import type { Clause } from '@/rules/penaltyClauses'

/** What was chosen already, and what is ticked now; all of it goes back. */
export function useChosenClauses<C extends Clause>(before: C[] = []) {
  const chosen = shallowRef(before)
  /** What was typed has no code, and is no article. */
  const has = ({ code }: Pick<Clause, 'code'>) => !!code && chosen.value.some((one) => one.code === code)
  return {
    chosen,
    has,
    toggle(clause: C) {
      chosen.value = has(clause)
        ? chosen.value.filter((one) => one.code !== clause.code)
        : [...chosen.value, clause]
    },
  }
}
